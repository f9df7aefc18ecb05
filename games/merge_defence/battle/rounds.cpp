// Rounds: how the battle begins and ends, what is lost, what comes next.
#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/enemies.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"
#include "games/merge_defence/economy/tutorial.h"
#include "games/merge_defence/hud.h"
#include "hub_services/ads/counted_ads.h"

namespace cardefender {

void TriggerCollider::OnLateFrame() {
  const Rect area = Rect::Around(object->Position().xy(), size);
  std::vector<Ref<Object>> now;
  for (const Ref<EnemyBehaviour>& enemy : AllEnemies()) {
    if (area.Overlaps(enemy->Body())) now.push_back(enemy->object);
  }
  const std::vector<Ref<Object>> before = std::exchange(inside_, now);
  auto holds = [](const std::vector<Ref<Object>>& list, const Ref<Object>& one) {
    return std::find(list.begin(), list.end(), one) != list.end();
  };
  for (const Ref<Object>& one : now) {
    if (!holds(before, one)) _OnTriggerEnter(one);
  }
  for (const Ref<Object>& one : before) {
    if (!holds(now, one)) _OnTriggerExit(one);
  }
}

// --- Beginning and end ---

void GameManager::OnCreate() {
  Singleton::OnCreate();
  InitGrids();
  InstanceBase();
  hub->onReturnBegins.Add(this, &GameManager::Leave);
}

void GameManager::OnStart() {
  LoadBase();
  if (auto offline = OfflineManager::InstanceAwake())
    offline->EnableOfflineProfit(EarningManager::ProfitPerSec());
  if (auto sounds = SoundManager::InstanceAwake()) sounds->PlayMusic(MusicId::Background);
  RegisterActionEvent(ActionID::SetStateInteractGame, this, &GameManager::SetInteract);
  RegisterActionEvent(ActionID::RefreshEquipmentData, this, &GameManager::RefreshEquipment);
  RefreshEquipment();
  trigger_collider_box_death->_OnTriggerEnter.Add(this, &GameManager::OnBreach);
  if (!player->IsTutorialCompleted(TutorialId::HowToPlayGame)) ExecuteTutorial(TutorialId::HowToPlayGame);
  ApplicationManager::IsGameReady = true;
}

void GameManager::RefreshEquipment() {
  auto factor = [](AbilityId ability) { return float(EarningManager::GetEquipmentPercents(ability) / 100); };
  contains->EquipmentPercentIncreaseDamage = factor(AbilityId::IncreaseDamage);
  contains->EquipmentPercentIncreaseCritAmount = factor(AbilityId::IncreaseCritAmount);
  contains->EquipmentPercentIncreaseCritRate = factor(AbilityId::IncreaseCritRate);
}

// The panel that is open pays.
void GameManager::Leave() {
  auto app = ApplicationManager::InstanceAwake();
  if (!app) return;
  app->CloseDialog();
  app->NoteOnline();
}

void GameManager::OnPause(bool paused) {
  if (paused) LetGo();
}

// --- Money ---

void GameManager::FxEarnCoin(Amount coins, Vec2 from) {
  auto effects = GameActionManager::InstanceAwake();
  if (!effects) return GiveCoins(coins);
  effects->InstanceFxCoins(from, coins);
  ShowText(PoolId::FxUIRaiseGold, from, "+" + AppendFromUnit(coins));
}

void GameManager::FxEarnDiamonds(int diamonds, Vec2 from) {
  if (auto effects = GameActionManager::InstanceAwake()) return effects->InstanceFxDiamonds(from, diamonds);
  player->Diamonds += diamonds;
  PostActionEvent(ActionID::RefreshUIDiamonds);
}

void GameManager::FxDisplayEarnCoin(Amount coins, Vec2 from) {
  ShowText(PoolId::FxRaiseGold, from, AppendFromUnit(coins));
  player->Coins.AddValue(coins);
  PostActionEvent(ActionID::RefreshUICoins);
}

// --- Rounds ---

void GameManager::RefreshStateShooter(bool mayShoot) {
  for (const Ref<NodeComponent>& node : Nodes()) node->SetStatePause(mayShoot);
}

// Whoever gets through has won the round, even if he was the last: nothing is counted any more.
void GameManager::OnBreach(const Ref<Object>& enemy) {
  if (!enemy || !enemy->Get<EnemyBehaviour>()) return;
  FxShakeCamera();
  ShowEffect(PoolId::FxTrapExplode, enemy->Position().xy());
  PlayAudioSound(SoundId::Breach);
  EnableGameOver();
}

void GameManager::EnableGameOver() {
  if (!std::exchange(isBetweenRounds_, true)) Run(GameOver());
}
void GameManager::EnableNextGame(bool isNewBest) {
  if (!std::exchange(isBetweenRounds_, true)) Run(NextGame(isNewBest));
}

void GameManager::HaltBattle() {
  RefreshStateShooter(false);
  auto enemies = EnemyManager::InstanceAwake();
  if (!enemies) return;
  enemies->RemoveLevel();
  enemies->isReady = false;
}

Routine GameManager::GameOver() {
  constexpr double kLostPercent = 2;
  HaltBattle();
  const int lostRound = player->LevelRound;
  // Whoever lets the game run by itself pays once: an hour of lost rounds would take half of what he has.
  const bool isFree = !std::exchange(isAttended_, false);
  const Amount loss = isFree ? Amount() : player->Coins.Times(kLostPercent / 100);
  player->Coins = player->Coins.MinusValue(loss);
  player->Coins.Save();
  player->LevelRound = std::max(1, player->HighLevelRound - 1);
  PostActionEvent(ActionID::RefreshUICoins);
  co_await NextFrame();
  const std::string title = Say("Text_description_wave_failed", {std::to_string(lostRound)});
  const std::string price = isFree ? Say("Text_description_wave_lost_free")
                                   : Say("Text_description_wave_lost",
                                         {std::to_string(int(kLostPercent)), AppendFromCashUnit(loss)});
  if (auto hud = UIGameManager::InstanceAwake()) co_await hud->EnableGameOver(title, price);
  co_await NextGame();
}

Routine GameManager::NextGame(bool isNewBest) {
  HaltBattle();
  co_await NextFrame();
  if (std::exchange(isAdDue_, false)) kivora::ads::ShowCountedInterstitial();
  PlayAudioSound(SoundId::Round);
  const std::string round = Say("Text_description_new_wave", {std::to_string(player->LevelRound)});
  if (auto hud = UIGameManager::InstanceAwake()) {
    if (isNewBest) hud->confetti->Play();
    co_await hud->EnableNewWave(round);
  }
  if (auto enemies = EnemyManager::InstanceAwake()) {
    enemies->ReloadLevel(player->LevelRound);
    enemies->isReady = true;
  }
  isBetweenRounds_ = false;
  RefreshStateShooter(true);
}

REGISTER(TriggerCollider, size, _OnTriggerEnter, _OnTriggerExit);
REGISTER(GameManager, cells, _TransformNode, _TransformStartPosition, trigger_collider_box_death,
         transform_delete_house, deleteIsNear);

}  // namespace cardefender
