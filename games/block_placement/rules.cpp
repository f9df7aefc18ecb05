#include "games/block_placement/rules.h"

#include <cmath>

#include "games/block_placement/shapes.h"
#include "kits/arcade/blocks/dealing.h"

namespace blocks {

using arcade::Board;
using arcade::Cell;

const arcade::Rules kRules{
    .rows = 10,
    .columns = 10,
    .sizeInPitch = 0.5f,
    .pointsPerPlacedBlock = 1,
    .completed = [](const Board& board, auto) { return board.LinesWhere(arcade::IsFull); },
    .drawPiece =
        [](engine::Random& random) {
          return PieceOf(arcade::PickByWeight(Shapes(), &Shape::weight, random));
        },
};

void ClearCenter(Board& board, const arcade::Layout& layout) {
  constexpr float kReach = 1.5f;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      engine::Vec2 center = layout.CenterOf({row, column});
      if (std::abs(center.x) <= kReach && std::abs(center.y) <= kReach) {
        board.Set({row, column}, arcade::kNothing);
      }
    }
  }
}

}  // namespace blocks
