// The puzzle kit as this game knows it, with its scenes, dialogs, tracks and sounds in their order.
#pragma once

#include "kits/puzzle/levels/levels.h"
#include "kits/puzzle/puzzle.h"

namespace hexa {
using namespace puzzle;

struct SceneNumber {
  enum { kHome, kWorlds, kLevels, kPlay };
};
struct DialogType {
  enum { Pause = 1, Complete = 8, DailyGift = 9, LevelGift = 10 };
};
struct Sound : puzzle::Sound {
  enum Others { Select, OnBoard, OnBottom, Replay, Complete };
};

}  // namespace hexa
