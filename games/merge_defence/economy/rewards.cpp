#include "games/merge_defence/economy/rewards.h"

#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/boosts.h"

namespace cardefender {

void PayReward(RewardId id, int value, int unit) {
  auto game = GameManager::InstanceAwake();
  switch (id) {
    case RewardId::X5RewardCoins:
      return BoostClock::InstanceAwake()->Add(BoostKind::MultiRewardCoins, value);
    case RewardId::SpeedUp:
      return BoostClock::InstanceAwake()->Add(BoostKind::SpeedUp, value);
    case RewardId::Diamonds:
      return game->FxEarnDiamonds(value, {});
    case RewardId::Cash:
      return game->FxEarnCoin({double(value), unit}, {});
    case RewardId::Box:
      for (int i = 0; i < value; ++i) game->SetRandomReward();
      return;
  }
  throw std::out_of_range("id");
}

std::string RewardText(RewardId id, int value, int unit) {
  const std::string amount = AppendFromUnit({double(value), unit});
  const bool isTime = id == RewardId::SpeedUp || id == RewardId::X5RewardCoins;
  return isTime ? Say("Text_description_add_seconds", {amount}) : amount;
}

}  // namespace cardefender
