// The puzzle kit as this game knows it, with its scenes, dialogs, tracks and sounds in their order.
#pragma once

#include "games/sliding_bars/framework.h"
#include "templates/puzzle/puzzle.h"

namespace unblockbar {
using namespace puzzle;

struct SceneNumber {
  enum { kHome, kWorlds, kLevels, kPlay };
};
struct DialogType {
  enum { QuitGame, Pause, YesNo, EndGame };
};
struct Music : puzzle::Music {
  enum Type { MainMusic };
};
struct Sound : puzzle::Sound {
  enum Others { Star1, Star2, Star3, Slide };
};

}  // namespace unblockbar
