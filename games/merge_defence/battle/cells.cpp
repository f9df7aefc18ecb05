#include "games/merge_defence/battle/cells.h"

namespace cardefender {

void Cells::Open(int count) {
  constexpr int kLeast = 4, kLeastRows = 2;
  count_ = std::max(kLeast, count);
  rows_ = std::clamp((count_ + maxColumns - 1) / maxColumns, kLeastRows, maxRows);
}

bool Cells::IsOpen(Cell cell) const {
  return cell.x >= 0 && cell.x < maxColumns && cell.y >= 0 && cell.y < rows_ &&
         maxColumns * cell.y + cell.x < count_;
}

std::vector<Cell> Cells::All() const {
  std::vector<Cell> all;
  for (int x = 0; x < maxColumns; ++x) {
    for (int y = 0; y < rows_; ++y) {
      if (IsOpen({x, y})) all.push_back({x, y});
    }
  }
  return all;
}

Vec2 Cells::GetPositionWithIndex(Cell cell) const {
  const Vec2 fromMiddle{float(cell.x) - float(maxColumns - 1) / 2, float(rows_ - 1) / 2 - float(cell.y)};
  return center + fromMiddle * (size + Vec2{gap, gap});
}

Cell Cells::At(Vec2 point) const {
  const Vec2 pitch = size + Vec2{gap, gap};
  const float x = (point.x + size.x / 2 - center.x) / pitch.x + float(maxColumns - 1) / 2;
  const float y = (center.y - point.y + size.y) / pitch.y + float(rows_ - 1) / 2;
  auto whole = [](float value) { return value <= -1 ? -1 : int(value); };
  return {whole(x), whole(y)};
}

Cell Cells::Below(Vec2 place) const { return At(place + Vec2{gap, size.y - gap} / 2); }

REGISTER_RECORD(Cells, center, size, gap, maxColumns, maxRows);

}  // namespace cardefender
