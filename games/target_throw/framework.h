// The puzzle kit as this game knows it, with its own preferences.
#pragma once

#include "kits/puzzle/puzzle.h"

namespace arrows {
using namespace puzzle;
using PlayerPrefsManager = framework::PlayerPrefsOf<"arrows">;
}  // namespace arrows
