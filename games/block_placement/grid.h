// The board.
#pragma once

#include "games/block_placement/framework.h"
#include "games/block_placement/rules.h"
#include "kits/arcade/blocks/grid.h"

namespace blocks {
class Grid : public arcade::Grid {
 public:
  static constexpr LatestAs<Grid> instance{};
  Grid() : arcade::Grid(kRules, kCellSize, kCellDistance) {}
  std::vector<Cell> Collapsing() const override;
};

}  // namespace blocks
