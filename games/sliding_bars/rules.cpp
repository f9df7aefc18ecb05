#include "games/sliding_bars/rules.h"

#include <algorithm>

namespace unblockbar {
namespace {

// Cells from first to last along one axis.
struct Span {
  int first, last;
  bool Meets(Span o) const { return first <= o.last && o.first <= last; }
};
Span Columns(const BarInfo& bar) { return {bar.pos.x, bar.pos.x + bar.size.x - 1}; }
Span Rows(const BarInfo& bar) { return {bar.pos.y, bar.pos.y + bar.size.y - 1}; }

constexpr int kCellsBeyondExit = 3;

}  // namespace

int Board::Target() const {
  return int(std::find_if(bars_.begin(), bars_.end(), [](auto& bar) { return bar.IsTarget(); }) -
             bars_.begin());
}

Board::Limit Board::LimitOf(int index) const {
  const BarInfo& bar = bars_[index];
  auto along = bar.IsHorizontal() ? Columns : Rows, across = bar.IsHorizontal() ? Rows : Columns;
  Limit limit{0, size_ - 1 + (bar.IsTarget() ? kCellsBeyondExit : 0)};
  for (const BarInfo& other : bars_) {
    if (&other == &bar || !across(bar).Meets(across(other))) continue;
    if (along(other).first < along(bar).first) limit.low = std::max(limit.low, along(other).last + 1);
    else limit.high = std::min(limit.high, along(other).first - 1);
  }
  return limit;
}

bool Board::Move(Drag drag) {
  if (drag.cells == 0 || IsSolved()) return false;
  const BarInfo& bar = bars_[drag.bar];
  Span now = bar.IsHorizontal() ? Columns(bar) : Rows(bar);
  Limit limit = LimitOf(drag.bar);
  if (now.first + drag.cells < limit.low || now.last + drag.cells > limit.high) return false;
  Shift(drag);
  drags_.Add(drag);
  return true;
}

std::optional<Drag> Board::Undo() {
  if (IsSolved()) return std::nullopt;
  std::optional<Drag> last = drags_.Undo();
  if (last) Shift({last->bar, -last->cells});
  return last;
}

bool Board::IsSolved() const {
  const Drag* last = drags_.Last();
  return last && last->cells > 0 && bars_[last->bar].IsTarget() && IsWayOutFree();
}

void Board::Shift(Drag drag) {
  BarInfo& bar = bars_[drag.bar];
  (bar.IsHorizontal() ? bar.pos.x : bar.pos.y) += drag.cells;
}

}  // namespace unblockbar
