// The rules: which tile can slide, and when a track leads to the goal.
#pragma once

#include <algorithm>
#include <optional>

#include "games/sliding_tiles/level.h"

namespace roll {

struct AMove {
  Cell fromPosition, toPosition;
  bool operator==(const AMove&) const = default;
};

class Grid {
 public:
  explicit Grid(const Level& level) : size_(level.size), tiles_(level.maps) {
    tiles_.resize(size_t(size_ * size_));
  }

  bool Contains(Cell cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < size_ && cell.y < size_; }
  // None where the cell is empty or outside.
  const TileP* At(Cell cell) const;
  // Whether the tile there slides by one step to the side.
  bool CanMove(Cell cell, Cell step) const;
  void Move(AMove move) { std::swap(tiles_[Index(move.fromPosition)], tiles_[Index(move.toPosition)]); }

  // The cells of an unbroken track from the start to the goal; empty when there is none.
  std::vector<Cell> Track() const;
  int StarsOn(const std::vector<Cell>& track) const;

 private:
  size_t Index(Cell cell) const { return size_t(cell.y * size_ + cell.x); }
  int size_;
  std::vector<TileP> tiles_;
};

// The shortest way to connect the goal, by a track with at least so many stars; none when there is none, or
// when it would take more than that many arrangements to find it. Boards of up to 16 cells.
std::optional<std::vector<AMove>> Solve(const Level& level, int stars = 0, size_t mostArrangements = 400'000);

}  // namespace roll
