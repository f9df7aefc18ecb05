// Make ten: numbered pieces are laid on the board, and rows and columns clear whose numbers add up to exactly
// ten. Cleared numbers score, and a clearing of several lines scores more.
#pragma once

#include <span>
#include <string_view>

#include "kits/arcade/blocks/round.h"

namespace ten {

extern const arcade::Rules kRules;

// The scene's cells, in world units.
inline constexpr float kCellSize = 1.6f;
inline constexpr float kCellDistance = 0.08f;

inline constexpr int kHighestNumber = 6;

struct TetrimoConfiguration {
  std::string_view drawing;  // as arcade::CellsOf reads it
  float weight = 1;
};
// The pieces that are dealt; a heavier one comes more often. None is larger than the inside of the board, so
// a revived run always goes on.
std::span<const TetrimoConfiguration> TetrimoConfigurations();

}  // namespace ten
