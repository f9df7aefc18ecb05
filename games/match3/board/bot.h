// Plays levels without a scene: to measure how many moves they need, and to show that they can be won.
#pragma once

#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {

// The swap that helps the goals most. It foresees what the pieces that are there set off, not those that will
// come, looks two swaps ahead, and overlooks some swaps, as people do. None when there is no move.
std::optional<std::pair<Node*, Node*>> BestSwap(Field& field, Random& chance);

struct Outcome {
  bool isWon = false;
  int moves = 0;  // used
  int score = 0;  // with the moves that were left
  int deals = 0;  // anew, since no move was left
};
Outcome PlayLevel(const Level& level, int moves, uint64_t seed);

}  // namespace duvovorarevuvuvi
