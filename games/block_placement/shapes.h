// The shapes of the game. Each is a template of the same name in the game's package.
#pragma once

#include <span>
#include <string_view>

#include "kits/arcade/blocks/board.h"

namespace blocks {

struct Shape {
  std::string_view name;     // stands in saved runs: without "," and ";", neither "null" nor "none"
  std::string_view drawing;  // as arcade::CellsOf reads it
  float weight = 1;
};

// All equally likely: how often a kind comes is decided by how many turns of it stand here. No shape is
// larger than the middle that a revive clears, so a revived run always goes on.
std::span<const Shape> Shapes();

// A filled cell holds the number of the shape that filled it, counted from 1.
const Shape& ShapeOf(arcade::Content number);
arcade::Content NumberOf(std::string_view name);  // nothing when no shape has that name
arcade::Piece PieceOf(const Shape& shape);

}  // namespace blocks
