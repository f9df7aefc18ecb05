// The puzzle kit as this game knows it, with its scenes, dialogs and sounds in their order.
#pragma once

#include "kits/puzzle/levels/levels.h"
#include "kits/puzzle/puzzle.h"

namespace roll {
using namespace puzzle;

struct SceneNumber {
  enum { kHome, kWorlds, kLevels, kPlay };
};
struct DialogType {
  enum { Pause = 3, Win = 10, SkipLevel = 12 };
};
struct Sound : puzzle::Sound {
  enum Others { Slide, Win, GetStar, BallEnd };
};

struct GameConfig : puzzle::GameConfig {
  int skipLevelCost = 20;  // rubies
};
class ConfigController : public puzzle::ConfigControllerOf<GameConfig> {};

}  // namespace roll
