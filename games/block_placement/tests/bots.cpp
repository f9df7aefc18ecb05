// Bots that play whole runs of the plain rules: they show that every run ends, and how long players of
// different care stay alive with the present board and shapes.
#include "kits/arcade/blocks/bots.h"

#include <gtest/gtest.h>

#include "games/block_placement/rules.h"

namespace blocks {
namespace {

using arcade::Board;

// How hard a board is to play on: its filled cells, and the length of the border around its free ones.
float Trouble(const Board& board) {
  int filled = 0, border = 0;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      bool isFree = board.IsFree({row, column});
      filled += !isFree;
      border += isFree != board.IsFree({row, column + 1});
      border += isFree != board.IsFree({row + 1, column});
      if (row == 0) border += isFree;
      if (column == 0) border += isFree;
    }
  }
  return 1.5f * float(filled) + float(border);
}

TEST(BlockRuns, CareIsRewardedAndEveryRunEnds) {
  arcade::BotRuns careless = arcade::Measure("careless", kRules, arcade::PlayCarelessly);
  EXPECT_LT(careless.life, 30);

  arcade::BotRuns careful = arcade::Measure("careful", kRules, arcade::CarefulBot(Trouble));
  EXPECT_GE(careful.life, 80);
  EXPECT_LE(careful.life, 200);
  EXPECT_LT(careful.longest, arcade::kEndlessRun);
}

}  // namespace
}  // namespace blocks
