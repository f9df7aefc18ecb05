// Hexagonal cells, the shapes made of them, and the record of a level.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace hexa {

// A column and a row in it. Odd columns stand half a row higher than even ones.
struct Cell {
  int x = 0, y = 0;
  Cell operator+(Cell o) const { return {x + o.x, y + o.y}; }
  Cell operator-(Cell o) const { return {x - o.x, y - o.y}; }
  auto operator<=>(const Cell&) const = default;
};
using Cells = std::vector<Cell>;

struct Hexagon {  // flat at the top; in board units
  static constexpr float EDGE_SIZE = 42, WIDTH = 84, HEIGHT = 72.744f;
};
engine::Vec2 GetLocalPosition(Cell cell);  // of its middle
// What a shape covers when its first cell lies there. Cells keep their order.
Cells GetMatchPositions(const Cells& shape, Cell at);
std::vector<Cell> Neighbours(Cell cell);

struct PieceRecord {
  Cells defaultPositions;  // where it lies when the level is solved, the reference cell first
  Cell bottomPosition;     // of the reference cell, in the tray
  bool isExtra = false;    // not needed for the solution
};

// A level is a text of two lines, with entries divided by "|":
//
//   0,0|0,1|1,0,s                   the cells of the board; a third field makes a stone
//   0,0-0,1-2,0|...                 the pieces: their cells, then the place in the tray; "-r" marks an extra
//   one
struct GameLevel {
  Cells free, stones;
  std::vector<PieceRecord> pieces;

  // Throws engine::DataError on what is not a level.
  static GameLevel Read(const std::string& text);
  std::string Write() const;
};

// What the player has done with a piece.
struct PieceState {
  std::optional<Cell> onBoard{};  // where its reference cell lies
  bool isInTray = false;
  bool isHinted = false;
  bool isOutlined = false;  // the place where it belongs, for itself or one of its likes
};
struct Hint {
  int piece = 0;  // that should be moved
  int place = 0;  // to where this one belongs, which has the same shape
};
// First a piece that lies wrong, then one in the tray; no place is outlined twice. None when all needed ones
// lie right or are hinted.
std::optional<Hint> ChooseHint(const std::vector<PieceRecord>& pieces, const std::vector<PieceState>& states);

}  // namespace hexa
