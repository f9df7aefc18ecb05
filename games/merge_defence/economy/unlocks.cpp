#include "games/merge_defence/economy/unlocks.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"

namespace cardefender {

// --- A new unit ---

// Not before it stands in the grid.
bool UnlockManager::IsDue() const {
  return player->UnitRewarded < player->LastLevelUnlocked && !GameManager::InstanceAwake()->IsMerging();
}

void UnlockManager::OnOpen() {
  const GameData& data = GameData::Instance();
  const int level = player->UnitRewarded + 1;
  const ItemShopProperty& bars = data.GetShopItem(level);
  icon->sprite = UnitPicture(level);
  earningBar->fill = bars.Earning;
  speedBar->fill = bars.Speed;
  damageBar->fill = bars.Damage;
  unitName->text = ApplicationLanguage::InstanceAwake()->GetItemName(level);
  upgrades->text = Say("Text_description_lv", {"0"});
  earning->text = Say("Text_description_earning_each_sec",
                      {AppendFromCashUnit(data.GetDataItemWithLevel(level).Profit(0), 2)});
  reward->text = AppendFromUnit(data.GetUnlockReward(level));
  PostMissionEvent(MissionId::ReachItems, level);
  RewardPanel::OnOpen();
}

Routine UnlockManager::Enter() {
  constexpr float kFull = 1.2f;
  icon->object->SetLocalScale(0);
  co_await Seconds(0.5);
  PlayAudioSound(SoundId::NewItems);
  Tween::ScaleTo(icon->object, kFull, Durations::DurationScale)->With(Ease::kOutBack);
  co_await Seconds(Durations::DurationScale);
  ShowEffect(PoolId::FxTapFlower, icon->object->Position().xy());
  ShowEffect(PoolId::FxTapBox, icon->object->Position().xy());
}

void UnlockManager::OnGetReward(int times) {
  player->UnitRewarded += 1;
  GameManager::InstanceAwake()->FxEarnCoin(
      GameData::Instance().GetUnlockReward(player->UnitRewarded).Times(times), {});
}

// --- A new level ---

void LevelPlayerManager::OnOpen() {
  const RewardLevelUpProperty& reward = GameData::Instance().GetLevelReward(player->LevelRewarded + 1);
  diamonds->text = std::to_string(reward.diamond_reward);
  coins->text = AppendFromCashUnit({reward.coins_reward, reward.coins_unit_reward});
  RewardPanel::OnOpen();
}

Routine LevelPlayerManager::Enter() {
  constexpr float kLarge = 1.15f, kTurn = 0.5f;
  const int before = player->LevelRewarded;
  text_level->text = std::to_string(before);
  text_level->color.a = 1;
  badge->SetLocalScale(1);
  co_await Seconds(0.4);
  PlayAudioSound(SoundId::PlayerLevelUp);
  Tween::ScaleTo(badge, kLarge, Durations::DurationScale)->With(Ease::kOutBack);
  co_await Seconds(Durations::DurationScale);
  Tween::TurnTo(badge, 360, kTurn)->With(Ease::kInOutCubic)->Then([badge = badge] {
    badge->SetLocalAngle(0);
  });
  Tween::FadeTo(text_level, 0, kTurn / 2);
  co_await Seconds(kTurn / 2);
  text_level->text = std::to_string(before + 1);
  Tween::FadeTo(text_level, 1, kTurn / 2);
  co_await Seconds(kTurn / 2);
  Tween::ScaleTo(badge, 1, Durations::DurationScale)->With(Ease::kInBack);
  ShowEffect(PoolId::FxTapFlower, badge->Position().xy());
}

void LevelPlayerManager::OnGetReward(int times) {
  player->LevelRewarded += 1;
  const RewardLevelUpProperty& reward = GameData::Instance().GetLevelReward(player->LevelRewarded);
  auto game = GameManager::InstanceAwake();
  game->FxEarnDiamonds(reward.diamond_reward * times, {});
  game->FxEarnCoin(Amount{reward.coins_reward, reward.coins_unit_reward}.Times(times), {});
}

REGISTER(UnlockManager, view, icon, earningBar, speedBar, damageBar, unitName, upgrades, earning, reward,
         keys, DoubleReward, InteractClose);
REGISTER(LevelPlayerManager, view, badge, text_level, diamonds, coins, keys, DoubleReward, InteractClose);

}  // namespace cardefender
