#include "games/block_placement/grid.h"

namespace blocks {

std::vector<Cell> Grid::Collapsing() const { return FilledCenter(round.board, layout); }

REGISTER(Grid);

}  // namespace blocks
