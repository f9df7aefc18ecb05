#include "games/merge_defence/hud.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/boosts.h"
#include "games/merge_defence/economy/earnings.h"
#include "games/merge_defence/economy/missions.h"
#include "games/merge_defence/economy/settings.h"
#include "games/merge_defence/economy/shop.h"
#include "games/merge_defence/economy/tutorial.h"
#include "games/merge_defence/economy/wheel.h"

namespace cardefender {

namespace {
constexpr float kBoxEvery = 12;  // seconds
}

void OpensAtLevel::OnFrame() {
  constexpr float kClosed = 0.35f;
  icon->color.a = player->Level >= level ? 1 : kClosed;
}

void UIGameManager::OnCreate() {
  Singleton::OnCreate();
  untilBox_ = kBoxEvery;
  RegisterActionEvent(ActionID::RefreshUICoins, this, &UIGameManager::UpdateTextCoins);
  RegisterActionEvent(ActionID::RefreshUIDiamonds, this, &UIGameManager::UpdateTextDiamonds);
  RegisterActionEvent(ActionID::RefreshUICoca, this, &UIGameManager::UpdateTextCoca);
  RegisterActionEvent(ActionID::UpdateEarningCoins, this, &UIGameManager::UpdateTextProfitPerSec);
  RegisterActionEvent(ActionID::RefreshLanguage, this, &UIGameManager::UpdateTextProfitPerSec);
  RegisterActionEvent(ActionID::RefreshLanguage, this, &UIGameManager::UpdateTextLevel);
  RegisterActionEvent(ActionID::UpdateDiscountBuy, this, &UIGameManager::RefreshPriceBuy);
  RegisterActionEvent(ActionID::RefreshUICompleteMission, this, &UIGameManager::RefreshMissions);
  RegisterActionEvent(ActionID::SetStateInteractUI, this, &UIGameManager::SetInteract);
}

void UIGameManager::OnStart() {
  InitDataBuy(1);
  UpdateTextCoins();
  UpdateTextDiamonds();
  UpdateTextCoca();
  UpdateTextProfitPerSec();
  RefreshMissions();
  UpdateTextLevel();
  UpdateTextExp();
}

// --- Balances ---

// Without what is still on its way.
void UIGameManager::UpdateTextCoins() {
  auto flights = GameActionManager::InstanceAwake();
  _TextCoins->text = AppendFromCashUnit(flights ? player->Coins.MinusValue(flights->coinsOnTheirWay)
                                                : Amount(player->Coins));
  RefreshPriceBuy();
}
void UIGameManager::UpdateTextDiamonds() {
  auto flights = GameActionManager::InstanceAwake();
  const int flying = flights ? flights->diamondsOnTheirWay : 0;
  _TextDiamonds->text = AppendFromUnit({double(std::max(0, player->Diamonds - flying))});
}
void UIGameManager::UpdateTextCoca() { _TextCoca->text = AppendFromUnit(player->Coca); }
void UIGameManager::UpdateTextProfitPerSec() {
  _TextProfitPerSec->text = Say("Text_description_earning_each_sec", {EarningManager::GetProfitPerSec()});
}
void UIGameManager::RefreshMissions() {
  auto missions = MissionManager::InstanceAwake();
  const bool hasReward = missions && missions->IsHaveMissionCompleted();
  icon_new_mission->SetActive(hasReward);
  _FxMissionAura->SetActive(hasReward);
}
// The wheel's icon goes round while the player has a turn.
void UIGameManager::RefreshWheel() {
  const bool hasTurn = player->Level >= GameConfig::UnlockLuckyWheelLevel && WheelLuckyManager::HasTurn();
  wheelMark->SetActive(hasTurn);
  if (wheelIcon->IsPlaying() == hasTurn) return;
  if (hasTurn) return wheelIcon->Play();
  wheelIcon->Rewind();
  wheelIcon->Stop();
}

void UIGameManager::FxShakeDiamonds() {
  Tween::PunchScale(transform_diamonds, {0.3f, 0.3f}, Durations::DurationShakeScale);
}

void UIGameManager::UpdateTextLevel() {
  _TextLevel->text = Say("Text_description_lv", {std::to_string(player->Level)});
}

void UIGameManager::UpdateTextExp() {
  Tween::FinishAll(_LevelProcess);
  if (contains->ExpNeedReach <= 0) {
    _LevelProcess->fill = 1;
    _TextExp->text = "MAX";
    return;
  }
  Tween::FillTo(_LevelProcess, std::min(1.0f, float(player->Exp) / float(contains->ExpNeedReach)),
                Durations::DurationFillAmount);
  _TextExp->text = Join(int(player->Exp), "/", contains->ExpNeedReach);
}

Vec2 UIGameManager::Anchor(Place place) {
  auto hud = InstanceAwake();
  if (!hud) return {};
  const Ref<Object> anchors[] = {hud->_TextCoins->object, hud->_TextDiamonds->object,
                                 hud->_LevelProcess->object};
  return anchors[place]->Position().xy();
}

// --- Keys ---

void UIGameManager::SetInteract(int can) {
  _IsInteractReady = can != 0;
  for (const Ref<Group>& keys : panelKeys) keys->isInteractable = _IsInteractReady;
}

template <class T>
void UIGameManager::Open(int fromLevel) {
  if (_IsInteractReady && !ApplicationManager::InstanceAwake()->AlertLevelRequire(fromLevel)) {
    T::InstanceAwake()->EnableHud();
  }
}
void UIGameManager::OpenKittyShop() { Open<ShopManager>(); }
void UIGameManager::OpenUpgradeShop() { Open<EquipmentManager>(); }
void UIGameManager::OpenSpeedUp() { Open<SpeedUpManager>(); }
void UIGameManager::OpenTradeCoca() { Open<CocaManager>(); }
void UIGameManager::OpenDiamondsShop() { Open<DiamondManager>(); }
void UIGameManager::OpenWheelLucky() { Open<WheelLuckyManager>(GameConfig::UnlockLuckyWheelLevel); }
void UIGameManager::OpenMission() { Open<MissionManager>(GameConfig::UnlockMissionLevel); }
void UIGameManager::InteractBoostShop() { Open<BoostManager>(GameConfig::UnlockBoosterLevel); }
void UIGameManager::InteractMoreCash() { Open<MoreCashManager>(); }
void UIGameManager::OpenSettings() { Open<SettingManager>(); }

// --- Quick buy: the unit that was last bought for coins ---

void UIGameManager::InitDataBuy(int unitLevel) {
  level_buying_ = unitLevel;
  item_icon->sprite = UnitPicture(unitLevel);
  RefreshPriceBuy();
}
void UIGameManager::RefreshPriceBuy() {
  constexpr float kTooDear = 0.6f;
  item_price_buy->text = AppendFromCashUnit(Prices::OfUnit(level_buying_));
  item_price_buy->color.a = CanBuy() ? 1 : kTooDear;
}

bool UIGameManager::CanBuy() const { return player->Coins >= Prices::OfUnit(level_buying_); }

// Also while a lesson has locked the other keys: its hand points here.
void UIGameManager::InteractBuyItems() {
  auto app = ApplicationManager::InstanceAwake();
  auto game = GameManager::InstanceAwake();
  PlayAudioSound(SoundId::TapOnCraft);
  ShowEffect(PoolId::FxTapBox, GetPositionTouchBox());
  Pop(item_icon->object);
  if (!game->IsFreeIndexGrid()) return ShowMessage(Say("Text_description_no_more_park"));
  if (!app->IsMinusCurrency(Prices::OfUnit(level_buying_), CurrencyId::Cash)) {
    return app->AlertNotEnoughCurrency(CurrencyId::Cash);
  }
  player->ShopItemProfitPercent.Set(level_buying_ - 1,
                                    player->GetNumberBuyItemProfitCoefficient(level_buying_) + 1);
  RefreshPriceBuy();
  game->SetBoxReward(level_buying_);
  PostCompletedTutorial(TutorialId::HowToTouchBox);
  PostMissionEvent(MissionId::BuyItem);
}

// --- Time ---

void UIGameManager::OnFrame() {
  roundText->text = Say("Text_description_new_wave", {std::to_string(player->LevelRound)});
  RefreshWheel();
  // Empty while it stands still: a full one would promise a box.
  boxProgress->fill = untilBox_ > 0 ? 1 - untilBox_ / kBoxEvery : 0;
  if (player->IsTutorialCompleted(TutorialId::HowToPlayGame)) DropRandomBox();  // lessons need free cells
}

// On a full grid its time stops at the end, and begins anew with the next free cell.
void UIGameManager::DropRandomBox() {
  auto game = GameManager::InstanceAwake();
  const bool hasStopped = untilBox_ == 0;
  untilBox_ = std::max(0.0f, untilBox_ - Time().step);
  if (untilBox_ > 0 || !game->IsFreeIndexGrid()) return;
  if (!hasStopped) game->SetRandomTouchBoxReward();
  untilBox_ = kBoxEvery;
}

// --- Between two rounds ---

namespace {
// Words fade: scaled, each of their sizes would be drawn anew.
void Appear(const Ref<Group>& shown) {
  shown->object->SetActive(true);
  shown->alpha = 0;
  Tween::FadeTo(shown, 1, Durations::DurationScale);
}
void Vanish(const Ref<Group>& shown) {
  Tween::FadeTo(shown, 0, Durations::DurationScale)->Then([shown] { shown->object->SetActive(false); });
}
}  // namespace

Routine UIGameManager::EnableNewWave(std::string text) {
  text_new_wave->text = text;
  Appear(transform_new_wave);
  co_await Seconds(Durations::DurationScale + 2);
  Vanish(transform_new_wave);
}

Routine UIGameManager::EnableGameOver(std::string title, std::string description) {
  text_game_over->text = title;
  text_description_game_over->text = description;
  text_description_tips_game->text = ApplicationLanguage::InstanceAwake()->GetRandom("Text_tips_game");
  gameOverWords->object->SetActive(false);
  Appear(transform_game_over);
  co_await Seconds(Durations::DurationScale + 1);
  Appear(gameOverWords);
  co_await Seconds(Durations::DurationScale + 2.5);
  Vanish(transform_game_over);
}

REGISTER(OpensAtLevel, level, icon);
REGISTER(UIGameManager, _TextCoins, _TextDiamonds, _TextCoca, _TextProfitPerSec, _TextLevel, _TextExp,
         roundText, _LevelProcess, icon_new_mission, _FxMissionAura, wheelMark, wheelIcon, transform_diamonds,
         transform_shop_button, transform_speed_up_button, item_icon, item_price_buy, transform_game_over,
         gameOverWords, transform_new_wave, text_game_over, text_description_game_over,
         text_description_tips_game, text_new_wave, confetti, boxProgress, panelKeys, OpenKittyShop,
         OpenUpgradeShop, OpenSpeedUp, OpenTradeCoca, OpenDiamondsShop, OpenWheelLucky, OpenMission,
         InteractBoostShop, InteractMoreCash, OpenSettings, InteractBuyItems);

}  // namespace cardefender
