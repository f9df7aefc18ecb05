#include "kits/arcade/blocks/layout.h"

#include <algorithm>
#include <cmath>

namespace arcade {

using engine::Vec2;

Vec2 Layout::CenterOf(Cell cell) const {
  return middle +
         Vec2{float(cell.column) - float(columns - 1) / 2, float(rows - 1) / 2 - float(cell.row)} * pitch;
}

bool Layout::Covers(Vec2 point) const {
  return engine::Rect::Around(middle, pitch * Vec2{float(columns), float(rows)}).Contains(point);
}

Cell Layout::NearestTo(Vec2 point) const {
  auto nearest = [](float steps, int count) {
    return int(std::clamp(std::ceil(steps - 0.5f), 0.0f, float(count - 1)));
  };
  Vec2 steps = (point - CenterOf({0, 0})) / pitch;
  return {nearest(-steps.y, rows), nearest(steps.x, columns)};
}

std::vector<Cell> Layout::LandingOf(std::span<const Vec2> blocks) const {
  std::vector<Cell> cells;
  for (Vec2 block : blocks) {
    Cell cell = NearestTo(block);
    const float away = ((block - CenterOf(cell)) / pitch).Length();
    if (away > snapLimit || std::ranges::count(cells, cell)) return {};
    cells.push_back(cell);
  }
  return cells;
}

}  // namespace arcade
