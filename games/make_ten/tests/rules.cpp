#include "games/make_ten/rules.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "kits/arcade/blocks/bots.h"

namespace ten {
namespace {

using arcade::Board;
using arcade::Cell;

TEST(TenRules, AReviveMakesRoomForEveryShape) {
  Board board(kRules.rows, kRules.columns);
  std::ranges::fill(board.Contents(), 1);
  EXPECT_EQ(board.Empty(board.FilledInside()), 9);
  for (const TetrimoConfiguration& shape : TetrimoConfigurations()) {
    arcade::Piece piece;
    for (Cell cell : arcade::CellsOf(shape.drawing)) piece.push_back({cell, 1});
    EXPECT_TRUE(board.FitsAnywhere(piece)) << shape.drawing;
  }
}

// How hard a board is to play on: its filled cells, and the lines that can't reach ten any more by
// themselves.
float Trouble(const Board& board) {
  float trouble = 0;
  auto count = [&](const arcade::Line& line) {
    int sum = 0, filled = 0;
    for (Cell cell : line) sum += board.At(cell), filled += !board.IsFree(cell);
    trouble += float(filled);
    if (sum > 10) trouble += 4 + 0.5f * float(sum - 10);
    else if (filled == int(line.size())) trouble += 4;
    else if (sum > 0) trouble += 0.6f;
  };
  for (int i = 0; i < board.Rows(); ++i) count(board.Row(i));
  for (int i = 0; i < board.Columns(); ++i) count(board.Column(i));
  return trouble;
}

TEST(TenRuns, CareIsRewardedAndEveryRunEnds) {
  arcade::BotRuns careless = arcade::Measure("careless", kRules, arcade::PlayCarelessly);
  EXPECT_LT(careless.life, 20);

  arcade::BotRuns careful = arcade::Measure("careful", kRules, arcade::CarefulBot(Trouble));
  EXPECT_GE(careful.life, 60);
  EXPECT_LE(careful.life, 200);
  EXPECT_LT(careful.longest, arcade::kEndlessRun);
}

}  // namespace
}  // namespace ten
