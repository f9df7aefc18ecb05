#include "games/hexagon_tower/patterns.h"

#include <sstream>

namespace hexagon {

namespace {

constexpr char SEPARATOR = '.';

std::vector<CellInfo> ReadCells(std::string_view pattern) {
  std::vector<CellInfo> cells;
  std::istringstream rows{std::string(pattern)};
  float y = 0;
  for (std::string row; std::getline(rows, row, SEPARATOR); --y) {
    std::istringstream tokens(row);
    float x = 0;
    for (std::string token; tokens >> token; ++x) {
      if (token.size() == 1) {
        cells.push_back({token, {x, y}});
        continue;
      }
      std::istringstream halves(token);
      float left = x;
      for (std::string id; std::getline(halves, id, '-'); left += 0.5f)
        cells.push_back({id, {left, y}, 0.5f});
    }
  }
  return cells;
}

}  // namespace

const std::array<std::string_view, 27> brickResources{
    "1 1 1 1 1",
    "1 1 1 1 2",
    "1 1 1-2 2 2",
    "1 1 1-2 2 3",
    "1 2 2 2 3",
    "1 1 2 3 3",
    "1 1-3 3 4 4",
    "1 1-2 2 2-3 3",
    "1 1 3 3 3.1 2 2 4 4",
    "1 2 3 3 4.1 2 6 5 5",
    "1 1 1 1 2.1 3 3 2 2",
    "1 2 3 3 3.1 5 3 4 3",
    "1 2 2 2 3.5 4 2 6 3",
    "1 1 2 2 3.1 1 4 2 3",
    "1 1 2 2 5.3 1 2 2 4",
    "1 1 1 3 3.1 2 1 4 5",
    "1 2 2 4 3.1 2 3 3 3",
    "3 3 2 4 4.3 2 2 2 4",
    "1 1 2 3 3.1 1 2 3 3",
    "3 1 1 2 2.3 3 1 2 2",
    "1 1 2 2 2.1 1 1 2 2",
    "3 1 1 2 2.3 3 4 4 4.5 5 5 6 4",
    "1 1 2 3 3.4 4 2 5 5.6 2 2 2 7",
    "1 2 2 2 3.1 1 2 3 3.1 4 4 4 3",
    "1 2 2 2 3.1 5 5 5 3.1 4 4 4 3",
    "1 2 2 2 3.1 1 1 1 3.4 4 4 3 3",
    "1 1 1 2 2.1 3 3 4 2.4 4 4 4 2",
};

std::vector<BrickInfo> GetBricks(std::string_view pattern) {
  std::vector<CellInfo> cells = ReadCells(pattern);
  std::vector<BrickInfo> bricks;
  for (size_t first = 0; first < cells.size(); ++first) {
    if (cells[first].used) continue;
    BrickInfo brick{cells[first].id, cells[first].position, {}};
    for (size_t i = first; i < cells.size(); ++i) {
      CellInfo& cell = cells[i];
      if (cell.used || cell.id != brick.id) continue;
      cell.used = true;
      brick.position = {std::min(brick.position.x, cell.position.x),
                        std::max(brick.position.y, cell.position.y)};
      brick.cells.push_back(cell);
    }
    bricks.push_back(std::move(brick));
  }
  return bricks;
}

int CountRows(std::string_view pattern) {
  return 1 + int(std::count(pattern.begin(), pattern.end(), SEPARATOR));
}

std::string Reverse(std::string_view pattern) { return {pattern.rbegin(), pattern.rend()}; }

std::vector<Edge> OuterEdges(const std::vector<CellInfo>& cells) {
  std::vector<Edge> edges;
  for (const CellInfo& cell : cells) {
    const Vec2 corners[]{{0, 0}, {cell.size, 0}, {cell.size, -1}, {0, -1}};
    for (int k = 0; k < 4; ++k) {
      const Edge edge{cell.position + corners[k], cell.position + corners[(k + 1) % 4]};
      // The neighbour runs along the same side the other way.
      const auto shared = std::find_if(edges.begin(), edges.end(), [&](const Edge& other) {
        return other.from == edge.to && other.to == edge.from;
      });
      if (shared == edges.end()) edges.push_back(edge);
      else edges.erase(shared);
    }
  }
  return edges;
}

std::vector<std::vector<Vec2>> Outlines(std::vector<Edge> edges, float inset) {
  std::vector<std::vector<Vec2>> outlines;
  while (!edges.empty()) {
    std::vector<Edge> way{edges.back()};
    edges.pop_back();
    for (;;) {
      const auto next = std::find_if(edges.begin(), edges.end(),
                                     [&](const Edge& edge) { return edge.from == way.back().to; });
      if (next == edges.end()) break;
      way.push_back(*next);
      edges.erase(next);
    }
    std::vector<Vec2> corners;
    for (size_t i = 0; i < way.size(); ++i) {
      const Edge &before = way[(i + way.size() - 1) % way.size()], &edge = way[i];
      if (before.Direction() == edge.Direction()) continue;
      corners.push_back(edge.from + (before.Inwards() + edge.Inwards()) * inset);
    }
    outlines.push_back(std::move(corners));
  }
  return outlines;
}

}  // namespace hexagon
