#include "games/merge_defence/economy/unlocks.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"

namespace cardefender {

// --- A new unit ---

void UnlockManager::UnlockItemLevel(int unitLevel) {
  DisableHud();
  const GameData& data = GameData::Instance();
  const ItemShopProperty& bars = data.GetShopItem(unitLevel);
  level_ = unitLevel;
  icon->sprite = UnitPicture(unitLevel);
  earningBar->fill = bars.Earning;
  speedBar->fill = bars.Speed;
  damageBar->fill = bars.Damage;
  unitName->text = ApplicationLanguage::InstanceAwake()->GetItemName(unitLevel);
  earning->text = Say("Text_description_earning_each_sec",
                      {AppendFromCashUnit(data.GetDataItemWithLevel(unitLevel).Profit(0), 2)});
  reward->text = AppendFromCashUnit(data.GetUnlockReward(unitLevel));
  PostMissionEvent(MissionId::ReachItems, unitLevel);
  EnableHud();
  Run(Enter());
}

Routine UnlockManager::Enter() {
  constexpr float kFull = 1.2f;
  isEntering_ = true;
  icon->object->SetLocalScale(0);
  co_await Seconds(0.5);
  PlayAudioSound(SoundId::NewItems);
  Tween::ScaleTo(icon->object, kFull, Durations::DurationScale)->With(Ease::kOutBack);
  co_await Seconds(Durations::DurationScale);
  ShowEffect(PoolId::FxTapFlower, icon->object->Position().xy());
  ShowEffect(PoolId::FxTapBox, icon->object->Position().xy());
  isEntering_ = false;
}

void UnlockManager::OnClose() {
  const Amount reward = GameData::Instance().GetUnlockReward(level_).Times(TakeTimes());
  GameManager::InstanceAwake()->FxEarnCoin(reward, {});
}

// --- A new level ---

void LevelPlayerManager::OnFrame() {
  if (!waiting_.empty() && !IsDialogOpen()) EnableHud();
}

void LevelPlayerManager::OnOpen() {
  const RewardLevelUpProperty& reward = GameData::Instance().GetLevelReward(waiting_.front());
  diamonds->text = std::to_string(reward.diamond_reward);
  coins->text = AppendFromCashUnit({reward.coins_reward, reward.coins_unit_reward});
  Run(Enter());
}

Routine LevelPlayerManager::Enter() {
  constexpr float kLarge = 1.5f;
  isEntering_ = true;
  const int level = waiting_.front();
  const Ref<Object>& number = text_level->object;
  text_level->text = std::to_string(level - 1);
  number->SetLocalScale(0);
  co_await Seconds(0.4);
  PlayAudioSound(SoundId::PlayerLevelUp);
  Tween::ScaleTo(number, kLarge, Durations::DurationScale)->With(Ease::kOutBack);
  co_await Seconds(Durations::DurationScale);
  Tween::TurnTo(badge, 360, 0.5f)->With(Ease::kInOutCubic)->Then([badge = badge] {
    badge->SetLocalAngle(0);
  });
  co_await Seconds(0.25);
  text_level->text = std::to_string(level);
  co_await Seconds(0.25);
  Tween::ScaleTo(number, 1, Durations::DurationScale)->With(Ease::kInBack);
  ShowEffect(PoolId::FxTapFlower, number->Position().xy());
  isEntering_ = false;
}

void LevelPlayerManager::OnClose() {
  const int times = TakeTimes();
  const RewardLevelUpProperty& reward = GameData::Instance().GetLevelReward(waiting_.front());
  waiting_.erase(waiting_.begin());
  GameActionManager::InstanceAwake()->InstanceFxDiamonds({}, reward.diamond_reward * times);
  GameManager::InstanceAwake()->FxEarnCoin(Amount{reward.coins_reward, reward.coins_unit_reward}.Times(times),
                                           {});
}

void LevelPlayerManager::PayAll() {
  DisableHud();
  while (!waiting_.empty()) OnClose();
}

REGISTER(UnlockManager, view, icon, earningBar, speedBar, damageBar, unitName, earning, reward, DoubleReward,
         InteractClose);
REGISTER(LevelPlayerManager, view, badge, text_level, diamonds, coins, DoubleReward, InteractClose);

}  // namespace cardefender
