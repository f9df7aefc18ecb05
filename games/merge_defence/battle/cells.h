// Where the grid's cells lie, and which of them are open.
#pragma once

#include "games/merge_defence/framework.h"

namespace cardefender {

// A column from the left and a row from the top.
struct Cell {
  int x = -1, y = -1;
  bool operator==(const Cell&) const = default;
};

// Cells open row by row. Things stand on the lower edge of their cell, so its place is there.
class Cells {
 public:
  Vec2 center;
  Vec2 size{1.15f, 1.15f};
  float gap = 0.15f;
  int maxColumns = 4, maxRows = 5;

  void Open(int count);
  int Rows() const { return rows_; }
  bool IsOpen(Cell cell) const;
  std::vector<Cell> All() const;  // that are open, column by column

  Vec2 GetPositionWithIndex(Cell cell) const;
  // The cell under a point. Beside the grid it is the nearest one for the width of a cell.
  Cell At(Vec2 point) const;
  // The cell that something standing at this place covers most.
  Cell Below(Vec2 place) const;

 private:
  int rows_ = 0, count_ = 0;
};

}  // namespace cardefender
