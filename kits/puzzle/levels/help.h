// Help that the player pays for with the game's money.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// A hint, a skipped level. `help` says whether it could help, and only then it is paid.
//
//   PayFor(config.skipLevelCost, [this] { return Skip(); }, "You don't have enough rubies");
bool PayFor(int price, const std::function<bool()>& help, const std::string& messageWhenTooPoor = {});

}  // namespace puzzle
