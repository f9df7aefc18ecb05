// The record of a level, as it stands in a text file of the content folder:
//
//   {"move": 3, "matrix": 4, "bars": "1 - 2 -. 1 0 0 ..."}
//
// "bars" lists the rows from the top, "-" is an empty cell, and equal keys are one bar.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace unblockbar {

namespace GameUtils::Utils {

struct Cells {
  int x = 0, y = 0;
  bool operator==(const Cells&) const = default;
};

// A bar covers size.x by size.y cells from its lower left cell `pos`; the board's lowest row is 0.
struct BarInfo {
  std::string key;
  Cells pos, size;

  bool IsTarget() const { return key == "0"; }
  bool IsHorizontal() const { return size.x > size.y; }
  bool Overlaps(const BarInfo& o) const {
    return pos.x < o.pos.x + o.size.x && o.pos.x < pos.x + size.x && pos.y < o.pos.y + o.size.y &&
           o.pos.y < pos.y + size.y;
  }
  bool operator==(const BarInfo&) const = default;
};

struct Level {
  int move = 0;    // the drags it is designed for
  int matrix = 0;  // rows and columns of its board
  std::vector<BarInfo> bars;
};

// Boards that there are pictures for begin at the smaller size.
inline constexpr int kSmallestMatrix = 4, kLargestMatrix = 10;

// Throws std::runtime_error, which says what is wrong with the record. A level that is returned can be
// played: its bars lie side by side on the board, and one of them is a horizontal target bar.
Level ReadLevel(std::string_view record);

// The bars of a layout in the order in which their keys first occur. Cells of one key make one bar that
// covers them all, wherever they stand.
std::vector<BarInfo> GetBars(std::string_view layout);

}  // namespace GameUtils::Utils

namespace Utils = GameUtils::Utils;

}  // namespace unblockbar
