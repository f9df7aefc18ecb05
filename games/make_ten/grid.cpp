#include "games/make_ten/grid.h"

#include <numeric>

namespace ten {

void GridCounter::RefreshValues(const Board& board) {
  const arcade::Line line =
      pieceSetType == Type::kRow ? board.Row(pieceSetToCheckIndex) : board.Column(pieceSetToCheckIndex);
  const int sum = std::accumulate(line.begin(), line.end(), 0,
                                  [&](int so_far, Cell cell) { return so_far + board.At(cell); });
  text->text = Join(sum);
  Highlight(sum == 10);
}

void GridCounter::Highlight(bool isLit) {
  highlightedGraphic->SetEnabled(isLit);
  text->color = isLit ? highlightedColor : normalColor;
}

void Grid::OnCreate() {
  arcade::Grid::OnCreate();
  auto add = [&](GridCounter::Type type, int index, Vec2 place) {
    if (!gridCounter) return;
    Ref<GridCounter> counter = gridCounter->CopyAt(place, object)->Get<GridCounter>();
    counter->pieceSetType = type;
    counter->pieceSetToCheckIndex = index;
  };
  const Vec2 away = layout.pitch / 2 + Vec2{counterDistance, counterDistance};
  for (int row = 0; row < layout.rows; ++row) {
    add(GridCounter::Type::kRow, row, layout.CenterOf({row, 0}) - Vec2{away.x, 0});
  }
  for (int column = 0; column < layout.columns; ++column) {
    add(GridCounter::Type::kColumn, column, layout.CenterOf({0, column}) + Vec2{0, away.y});
  }
  gridCounters_ = object->GetAllBelow<GridCounter>();
}

void Grid::OnShown(const Board& board) {
  for (const Ref<GridCounter>& counter : gridCounters_) counter->RefreshValues(board);
}

void Grid::HighlightGridCounter(GridCounter::Type type, int index) {
  for (const Ref<GridCounter>& counter : gridCounters_) {
    if (counter->pieceSetType == type && counter->pieceSetToCheckIndex == index) counter->Highlight(true);
  }
}

REGISTER_ENUM(GridCounter::Type, kColumn, kRow);
REGISTER(GridCounter, pieceSetType, pieceSetToCheckIndex, text, highlightedGraphic, normalColor,
         highlightedColor);
REGISTER(Grid, gridCounter, counterDistance);

}  // namespace ten
