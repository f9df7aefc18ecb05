#include "games/block_placement/grid.h"

#include "games/block_placement/framework.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace blocks {

constexpr std::string_view kLinesCleared = "lines_cleared";

int Grid::TotalClearLines() { return PlayerPrefsManager::GetInt(kLinesCleared); }

void Grid::CleanCompletedRowsAndColumns(int points) {
  const std::vector<arcade::Line> lines = round.Completed();
  CountStreak(!lines.empty());
  if (lines.empty()) return;
  PlayerPrefsManager::SetInt(kLinesCleared, TotalClearLines() + int(lines.size()));
  kivora::NetworkStatsSender::instance->SubmitCustomStats({{"mid_round_reward", Join(TotalClearLines())}},
                                                          true);
  const Board before = round.board;
  for (const arcade::Line& line : lines) {
    round.Clear(line);
    for (Cell cell : line) ShowCell(cell);
    ShowClearing(line, before);
  }
  Praise(lines, points);
}

void Grid::ClearCenter() {
  blocks::ClearCenter(round.board, layout);
  ShowBoard();
}

REGISTER(Grid);

}  // namespace blocks
