#include "games/make_ten/grid.h"

#include <numeric>

#include "games/make_ten/framework.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace ten {

constexpr std::string_view kClearings = "midgame_rew";

// --- Sums ---

void GridCounter::RefreshValues() {
  const Board& board = Grid::instance->round.board;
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
    Ref<GridCounter> counter = gridCounter->CopyAt(place, object)->Get<GridCounter>();
    counter->pieceSetType = type;
    counter->pieceSetToCheckIndex = index;
    gridCounters_.push_back(counter);
  };
  const Vec2 away = layout.pitch / 2 + Vec2{counterDistance, counterDistance};
  for (int row = 0; row < layout.rows; ++row) {
    add(GridCounter::Type::kRow, row, layout.CenterOf({row, 0}) - Vec2{away.x, 0});
  }
  for (int column = 0; column < layout.columns; ++column) {
    add(GridCounter::Type::kColumn, column, layout.CenterOf({0, column}) + Vec2{0, away.y});
  }
}

void Grid::RefreshGridCounters() {
  for (const Ref<GridCounter>& counter : gridCounters_) counter->RefreshValues();
}

void Grid::HighlightGridCounter(GridCounter::Type type, int index) {
  for (const Ref<GridCounter>& counter : gridCounters_) {
    if (counter->pieceSetType == type && counter->pieceSetToCheckIndex == index) counter->Highlight(true);
  }
}

// --- Tens ---

int Grid::TotalMidGameReward() { return PlayerPrefsManager::GetInt(kClearings); }

Routine Grid::ClearCompletedRowsAndColumns(bool scores) {
  int cleared = 0;
  auto lines = round.Completed();
  CountStreak(!lines.empty());
  if (lines.empty()) co_return;
  for (; !lines.empty(); lines = round.Completed()) {
    PlayerPrefsManager::SetInt(kClearings, TotalMidGameReward() + 1);
    int points = 0;
    float seconds = 0;
    for (const arcade::Line& line : lines) {
      seconds = std::max(seconds, ShowClearing(line, round.board));
      points += round.Clear(line);
      for (Cell cell : line) ShowCell(cell);
    }
    Praise(lines, points);
    co_await Seconds(seconds);
    if (scores) {
      ScoreHandler::instance->IncreaseScore(points);
      ScoreHandler::instance->IncreaseSpecialPoints(int(lines.size()));
    }
    RefreshGridCounters();
    cleared += int(lines.size());
  }
  if (scores && round.BonusFor(cleared) > 0) ScoreHandler::instance->IncreaseScore(round.BonusFor(cleared));
  kivora::NetworkStatsSender::instance->SubmitCustomStats({{"mid_round_reward", Join(TotalMidGameReward())}},
                                                          true);
}

Routine Grid::CollapseInside() {
  constexpr float kCollapse = 0.35f, kApart = 0.05f, kTurn = 90;
  const std::vector<Cell> cells = FilledInside(round.board);
  float wait = 0;
  for (Cell cell : cells) {
    const Ref<Object>& block = At(cell)->graphicWhenFilled->object;
    Tween::ScaleTo(block, 0, kCollapse)->After(wait)->OnStart([] {
      SoundsManager::instance->PlayPopSound();
    });
    Tween::TurnTo(block, kTurn, kCollapse)->After(wait);
    wait += kApart;
  }
  co_await Seconds(wait + kCollapse);
  round.board.Empty(cells);
  for (Cell cell : cells) {
    const Ref<Object>& block = At(cell)->graphicWhenFilled->object;
    Tween::StopAll(block);
    block->SetLocalScale(1);
    block->SetLocalAngle(0);
    ShowCell(cell);
  }
  RefreshGridCounters();
}

REGISTER_ENUM(GridCounter::Type, kColumn, kRow);
REGISTER(GridCounter, pieceSetType, pieceSetToCheckIndex, text, highlightedGraphic, normalColor,
         highlightedColor);
REGISTER(Grid, gridCounter, counterDistance);

}  // namespace ten
