#include "games/merge_defence/economy/boosts.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"

namespace cardefender {

StoredTime& TimeOf(BoostKind kind) {
  switch (kind) {
    case BoostKind::SpeedUp:
      return player->TotalTimeSpeedUp;
    case BoostKind::MoreCash:
      return player->TotalTimeMoreCash;
    default:
      return player->TotalTimeMultiRewardCoins;
  }
}

// --- What is running ---

void BoostClock::OnCreate() {
  Singleton::OnCreate();
  Refresh();
  Every(1, [this] { Refresh(); });
}

// What has run out meanwhile must not raise the pay for the time away.
void BoostClock::OnPause(bool paused) {
  if (!paused) Refresh();
}

void BoostClock::Add(BoostKind kind, int seconds) {
  TimeOf(kind).Add(seconds);
  Refresh();
}

void BoostClock::Refresh() {
  auto runs = [](BoostKind kind) { return TimeOf(kind).Left() > 0; };
  Switch(contains->SpeedUpTimes, runs(BoostKind::SpeedUp) ? GameConfig::PercentDecreaseOfSpeedUp : 0,
         ActionID::SpeedUp);
  Switch(contains->MultiRewardFromCoins,
         runs(BoostKind::MoreCash) ? float(GameConfig::RevenueCanGetFromMoreCash - 1) : 0,
         ActionID::MoreCash);
  Switch(contains->MultiRewardFromLuckyWheel,
         runs(BoostKind::MultiRewardCoins) ? GameData::Instance().MultiRewardData.UpgradeValue + 1 : 0,
         ActionID::RefreshUIEquipments);
}

void BoostClock::Switch(float& factor, float to, ActionID told) {
  if (std::exchange(factor, to) == to) return;
  const bool isEquipment = told == ActionID::RefreshUIEquipments;
  PostActionEvent(told, isEquipment ? int(AbilityId::MultiRewardCoins) : to > 0);
  PostActionEvent(ActionID::UpdateEarningCoins);
}

void BoostTimer::OnFrame() {
  StoredTime& boost = TimeOf(kind);
  const int left = boost.Left();
  shown->SetActive(left > 0);
  if (time) time->text = ConvertToTime(left);
  if (bar) bar->fill = float(left) / float(boost.Most());
}

// --- Speed ---

void SpeedUpManager::OnOpen() { wasIdle_ = player->TotalTimeSpeedUp.Left() == 0; }

void SpeedUpManager::OnClose() {
  if (wasIdle_ && player->TotalTimeSpeedUp.Left() > 0) ShowEffect(PoolId::FxUIDisplaySpeedUp, {});
}

void SpeedUpManager::FreeSpeedUp() {
  if (IsFull()) return ShowMessage(Say("Text_description_boost_full"));
  WatchVideo([] { BoostClock::InstanceAwake()->Add(BoostKind::SpeedUp, GameConfig::TimeSpeedUp); });
}

void SpeedUpManager::BuySpeedUpDiamonds() {
  if (IsFull()) return ShowMessage(Say("Text_description_boost_full"));
  auto app = ApplicationManager::InstanceAwake();
  if (!app->IsMinusCurrency({GameConfig::_DiamondBuySpeedUp}, CurrencyId::Diamonds)) {
    return app->AlertNotEnoughCurrency(CurrencyId::Diamonds);
  }
  BoostClock::InstanceAwake()->Add(BoostKind::SpeedUp, GameConfig::TimeSpeedUp);
  ShowEffect(PoolId::FxTapDiamonds, GetPositionSpeedUpWithDiamonds());
}

bool SpeedUpManager::IsFull() {
  constexpr int kLeast = 10;  // seconds
  return player->TotalTimeSpeedUp.Most() - player->TotalTimeSpeedUp.Left() < kLeast;
}
void SpeedUpManager::OnFrame() {
  if (IsEnable()) videoButton->interactable = diamondButton->interactable = !IsFull();
}

// --- Cash ---

void MoreCashManager::InteractWatchAds() {
  if (IsFull()) return ShowMessage(Say("Text_description_boost_full"));
  WatchVideo([] { BoostClock::InstanceAwake()->Add(BoostKind::MoreCash, GameConfig::TimeMoreCash); });
}
void MoreCashManager::OnFrame() {
  if (IsEnable()) button_watch_ads->interactable = !IsFull();
}

// --- Time jumps ---

void BoostManager::OnOpen() {
  const std::vector<BoostRow>& offers = GameData::Instance().BoostData;
  while (list->ChildCount() < int(offers.size())) row->Copy(list);
  for (size_t i = 0; i < offers.size(); ++i) list->Child(int(i))->Get<BoostProperty>()->Init(offers[i]);
}

void BoostProperty::Init(const BoostRow& offer) {
  static constexpr int kDays[] = {1, 7, 14, 30};
  static constexpr const char* kLabels[] = {
      "Text_description_time_jump_1_day", "Text_description_time_jump_7_day",
      "Text_description_time_jump_14_day", "Text_description_time_jump_30_day"};
  offer_ = &offer;
  value_ = EarningManager::ProfitIn(kDays[int(offer.time_jump_id)] * 86400.0);
  description_jump_time->text = Say(kLabels[int(offer.time_jump_id)]);
  description_value_coins->text = Say("Text_label_get", {AppendFromCashUnit(value_)});
  label_price_buy->text = std::to_string(offer.price_diamonds);
  icon->sprite = Icon("time-jumps", offer.time_jump_id);
}

void BoostProperty::InteractBuy() {
  auto app = ApplicationManager::InstanceAwake();
  if (!app->IsMinusCurrency({double(offer_->price_diamonds)}, CurrencyId::Diamonds)) {
    return app->AlertNotEnoughCurrency(CurrencyId::Diamonds);
  }
  GameManager::InstanceAwake()->FxEarnCoin(value_, {});
}

REGISTER_ENUM(BoostKind, SpeedUp, MoreCash, MultiRewardCoins);
REGISTER(BoostClock);
REGISTER(BoostTimer, kind, shown, time, bar);
REGISTER(SpeedUpManager, view, videoButton, diamondButton, FreeSpeedUp, BuySpeedUpDiamonds, InteractClose);
REGISTER(MoreCashManager, view, button_watch_ads, InteractWatchAds, InteractClose);
REGISTER(BoostManager, view, list, row, InteractClose);
REGISTER(BoostProperty, description_jump_time, description_value_coins, label_price_buy, icon, InteractBuy);

}  // namespace cardefender
