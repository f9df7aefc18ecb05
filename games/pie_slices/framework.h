// The puzzle kit and the shared classes as this game knows them.
#pragma once

#include "framework/vibration.h"
#include "kits/puzzle/puzzle.h"

namespace slices {
using namespace puzzle;
using framework::HapticTypes;
using framework::KivoraEvents;
using framework::Vibration;
using PlayerPrefsManager = framework::PlayerPrefsOf<"slices">;

// Numbers that a designer turns; they stand in the game master.
struct GameConfig : puzzle::GameConfig {
  int baseScore = 20;                   // the target of level 1
  int unlockSliceInEvery_xx_Level = 3;  // levels for each new skin
  int unlockSliceNumWatchAd = 1;        // what a locked skin says that it costs, in videos
};
class ConfigController : public puzzle::ConfigControllerOf<GameConfig> {};

}  // namespace slices
