// Block placement: three pieces at a time are laid on the board, and full rows and columns clear. A piece
// scores its blocks; clearing makes room but scores nothing.
#pragma once

#include "kits/arcade/blocks/round.h"

namespace blocks {

extern const arcade::Rules kRules;

// The scene's cells, in world units. The board's middle lies at the world's origin.
inline constexpr float kCellSize = 0.88f;
inline constexpr float kCellDistance = 0.5f;

// What a revive frees: the filled cells around the world's origin.
std::vector<arcade::Cell> FilledCenter(const arcade::Board& board, const arcade::Layout& layout);

}  // namespace blocks
