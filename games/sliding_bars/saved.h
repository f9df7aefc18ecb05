// The four worlds, and what a player has reached in them.
#pragma once

#include <array>

#include "games/sliding_bars/framework.h"
#include "games/sliding_bars/level.h"
#include "kits/puzzle/levels/road.h"

namespace unblockbar {

// By world, the first one at 0.
struct Const {
  static constexpr int NUM_WORLDS = 4;
  static constexpr std::array<const char*, NUM_WORLDS> WORLD_NAMES{"Beginner", "Advanced", "Master",
                                                                   "Expert"};
  static constexpr std::array<int, NUM_WORLDS> WORLD_LEVELS{64, 64, 64, 64};
  static constexpr std::array<int, NUM_WORLDS> UNLOCK_STAR{0, 80, 150, 200};  // of all worlds together
};

struct GameState {
  enum Mode { Challenge, Multiplayer };
  static inline const PerApp<Mode> currentMode;
};

// Worlds and levels count from 1.
LevelRoad RoadOf(int world);
std::vector<LevelRoad> AllRoads();

int StarsFor(int moves, int designMove);
// The present level is solved: keeps its stars and best move, opens the next level and reports the score.
void RecordSolved(int moves, int designMove);

namespace GameUtils::Utils {
// The first level of all stands in for one that is missing. Throws as ReadLevel does.
Level LoadLevelJson(int world, int level);
}  // namespace GameUtils::Utils

}  // namespace unblockbar
