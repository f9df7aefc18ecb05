// The board with the sums of its rows and columns.
#pragma once

#include "games/make_ten/framework.h"
#include "games/make_ten/rules.h"
#include "kits/arcade/blocks/grid.h"

namespace ten {
// The sum of a row or column, beside it. It lights up at ten.
class GridCounter : public Component {
 public:
  enum class Type { kColumn, kRow } pieceSetType = Type::kRow;
  int pieceSetToCheckIndex = 0;
  Ref<Text> text;
  Ref<Drawable> highlightedGraphic;
  Color normalColor, highlightedColor;  // of the text

  void RefreshValues(const Board& board);
  void Highlight(bool isLit);
};

class Grid : public arcade::Grid {
 public:
  static constexpr LatestAs<Grid> instance{};
  Ref<Object> gridCounter;       // template, unless the scene has placed all counters itself
  float counterDistance = 0.6f;  // from the board's edge to its middle

  Grid() : arcade::Grid(kRules, kCellSize, kCellDistance) {}

  void RefreshGridCounters() { OnShown(round.board); }
  void HighlightGridCounter(GridCounter::Type type, int index);

  void OnCreate() override;

 protected:
  void OnShown(const Board& board) override;

 private:
  std::vector<Ref<GridCounter>> gridCounters_;
};

}  // namespace ten
