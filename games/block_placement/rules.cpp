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
    .snapLimit = 1,
    .pointsPerPlacedBlock = 1,
    .completed = [](const Board& board, auto) { return board.LinesWhere(arcade::IsFull); },
    .drawPiece = [](engine::Random& random,
                    int) { return PieceOf(arcade::PickByWeight(Shapes(), &Shape::weight, random)); },
};

std::vector<Cell> FilledCenter(const Board& board, const arcade::Layout& layout) {
  constexpr float kReach = 1.5f;
  std::vector<Cell> cells;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      const engine::Vec2 center = layout.CenterOf({row, column});
      const bool isNear = std::abs(center.x) <= kReach && std::abs(center.y) <= kReach;
      if (isNear && !board.IsFree({row, column})) cells.push_back({row, column});
    }
  }
  return cells;
}

}  // namespace blocks
