// The patterns that the tower is built of, and the bricks in them. Nothing here needs a scene.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace hexagon {
using engine::Vec2;

constexpr int kColumns = 5;  // of the tower

// Rows are separated by a full stop, cells by blanks. Cells with the same id are one brick; "1-2" is a cell
// whose left half belongs to brick 1 and whose right half to brick 2.
extern const std::array<std::string_view, 27> brickResources;  // the first one is a full row

// A cell reaches to the right and down from its position.
struct CellInfo {
  std::string id;
  Vec2 position;   // column, and minus the row
  float size = 1;  // its width: 1, or 0.5 for half a cell
  bool used = false;
};

struct BrickInfo {
  std::string id;
  Vec2 position;  // the upper left corner around its cells
  std::vector<CellInfo> cells;
};

// In the order in which they begin, row by row.
std::vector<BrickInfo> GetBricks(std::string_view pattern);
int CountRows(std::string_view pattern);
// Turns a pattern by half a turn; one of a single row is mirrored.
std::string Reverse(std::string_view pattern);

// A side of a brick. The brick lies to its right.
struct Edge {
  Vec2 from, to;
  Vec2 Direction() const { return (to - from).Normalized(); }
  Vec2 Inwards() const { return {Direction().y, -Direction().x}; }
};
// The sides that no two cells of the brick share.
std::vector<Edge> OuterEdges(const std::vector<CellInfo>& cells);
// The corners of each closed way along the edges, moved inwards by so much.
std::vector<std::vector<Vec2>> Outlines(std::vector<Edge> edges, float inset);

}  // namespace hexagon
