#include "games/block_placement/shapes.h"

#include <algorithm>

namespace blocks {

namespace {
constexpr Shape kShapes[] = {
    {"dot", "#"},
    {"bar3_flat", "###"},
    {"bar3_tall", "# # #"},
    {"bar4_flat", "####"},
    {"bar4_tall", "# # # #"},
    {"square2", "## ##"},
    {"square3", "### ### ###"},
    {"corner_top_left", "## #."},
    {"corner_top_right", "## .#"},
    {"corner_bottom_right", ".# ##"},
    {"corner_bottom_left", "#. ##"},
    {"angle_top_left", "### #.. #.."},
    {"angle_top_right", "### ..# ..#"},
    {"angle_bottom_right", "..# ..# ###"},
    {"angle_bottom_left", "#.. #.. ###"},
    {"step_up_flat", ".## ##."},
    {"step_up_tall", "#. ## .#"},
    {"step_down_flat", "##. .##"},
    {"step_down_tall", ".# ## #."},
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
