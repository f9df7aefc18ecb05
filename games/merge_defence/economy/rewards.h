// Paying rewards, whoever they come from.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// `unit` is that of coins.
void PayReward(RewardId id, int value, int unit = 0);
// "2", or "+150 s" where it is time.
std::string RewardText(RewardId id, int value, int unit = 0);

}  // namespace cardefender
