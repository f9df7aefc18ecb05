// Where the cells of a board lie in the world, and which of them a piece in the hand would land on.
#pragma once

#include <span>
#include <vector>

#include "engine/core/math.h"
#include "kits/arcade/blocks/board.h"

namespace arcade {

struct Layout {
  int rows = 0, columns = 0;
  engine::Vec2 pitch;  // from one cell's centre to the next, in world units
  engine::Vec2 middle;
  float snapLimit = 0.75f;  // from a block to its nearest cell, in cells

  engine::Vec2 CenterOf(Cell cell) const;
  bool Covers(engine::Vec2 point) const;
  // Between two cells at one distance, the upper and the left one.
  Cell NearestTo(engine::Vec2 point) const;
  // The cell for each block of a piece, given the blocks' centres. Empty when a block is too far away or two
  // blocks would share a cell. Whether the cells are free is for the board to say.
  std::vector<Cell> LandingOf(std::span<const engine::Vec2> blocks) const;
};

}  // namespace arcade
