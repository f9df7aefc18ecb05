#include "games/block_placement/shapes.h"

#include <algorithm>

namespace blocks {

namespace {
constexpr Shape kShapes[] = {
    {"dot", "#", 2},
    {"bar3_flat", "###", 1},
    {"bar3_tall", "# # #", 1},
    {"bar4_flat", "####", 2},
    {"bar4_tall", "# # # #", 2},
    {"square2", "## ##", 1},
    {"square3", "### ### ###", 2},
    {"corner_top_left", "## #.", 1},
    {"corner_top_right", "## .#", 1},
    {"corner_bottom_right", ".# ##", 1},
    {"corner_bottom_left", "#. ##", 1},
    {"angle_top_left", "### #.. #..", 2},
    {"angle_top_right", "### ..# ..#", 2},
    {"angle_bottom_right", "..# ..# ###", 2},
    {"angle_bottom_left", "#.. #.. ###", 2},
    {"step_up_flat", ".## ##.", 2},
    {"step_up_tall", "#. ## .#", 2},
    {"step_down_flat", "##. .##", 1},
    {"step_down_tall", ".# ## #.", 1},
};
}  // namespace

std::span<const Shape> Shapes() { return kShapes; }

const Shape& ShapeOf(arcade::Content number) { return kShapes[number - 1]; }

arcade::Content NumberOf(std::string_view name) {
  auto found = std::ranges::find(kShapes, name, &Shape::name);
  return found == std::end(kShapes) ? arcade::kNothing : int(found - kShapes) + 1;
}

arcade::Piece PieceOf(const Shape& shape) {
  arcade::Piece piece;
  for (arcade::Cell cell : arcade::CellsOf(shape.drawing)) piece.push_back({cell, NumberOf(shape.name)});
  return piece;
}

}  // namespace blocks
