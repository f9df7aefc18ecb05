// The record of a level, as it stands in a text file of the content folder:
//
//   {"mode": "Star", "size": 4, "targetMove": 0, "maps": "SR -LR* -DL . ...", "hintPath": "0,0 1,0 ..."}
//
// "maps" lists the cells from the lowest row up, each from the left. A word is the tile's kind (S start, G
// goal, F fixed, - one that slides), the sides through which its track leaves it (U D L R), and * for a star;
// a dot is an empty cell.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace roll {

struct Cell {
  int x = 0, y = 0;  // y grows upwards
  bool operator==(const Cell&) const = default;
  Cell operator+(Cell o) const { return {x + o.x, y + o.y}; }
  Cell operator-(Cell o) const { return {x - o.x, y - o.y}; }
};

enum class Path { Up, Down, Left, Right };
Cell GetPathVector(Path path);

struct TileP {
  enum Type { Start, Goal, Fixed, Normal, None };
  Type type = None;
  std::vector<Path> paths;  // one for start and goal, otherwise two, or none on a bare tile
  bool hasStar = false;
  bool operator==(const TileP&) const = default;
};

struct Level {
  enum LevelMode { Classic, Star };
  static constexpr int kSmallestSize = 2, kLargestSize = 10, kMostStars = 3;
  LevelMode mode = Classic;
  int size = 4;
  int targetMove = 0;  // none
  std::vector<TileP> maps;
  std::vector<Cell> hintPath;  // from the start to the goal
};

// "Classic" or "Star".
std::string NameOf(Level::LevelMode mode);

// Throws std::runtime_error, which says what is wrong with the record. A level that is returned can be
// played: it has one start, one goal, and a hint path on the board.
Level ReadLevel(std::string_view record);
std::string WriteLevel(const Level& level);

}  // namespace roll
