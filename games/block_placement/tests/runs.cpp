// Bots that play whole runs of the plain rules: they show that every run ends, and how long players of
// different care stay alive with the present board and shapes.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <functional>

#include "games/block_placement/rules.h"

namespace blocks {
namespace {

using arcade::Board;
using arcade::Cell;
using arcade::Round;

struct Move {
  int slot;
  Cell first;
};

std::vector<Move> MovesOf(const Round& round) {
  std::vector<Move> moves;
  for (int slot = 0; slot < arcade::kTraySlots; ++slot) {
    const arcade::Piece& piece = round.tray[size_t(slot)];
    for (int row = 0; !piece.empty() && row < round.board.Rows(); ++row) {
      for (int column = 0; column < round.board.Columns(); ++column) {
        if (round.board.Fits(piece, {row, column})) moves.push_back({slot, {row, column}});
      }
    }
  }
  return moves;
}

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

using Player = std::function<Move(const Round&, const std::vector<Move>&, engine::Random&)>;

Move Careless(const Round&, const std::vector<Move>& moves, engine::Random& random) {
  return random.Pick(moves);
}

// Looks at every place for every piece, but never at what the next piece will need.
Move Careful(const Round& round, const std::vector<Move>& moves, engine::Random&) {
  const Move* best = nullptr;
  float least = 0;
  for (const Move& move : moves) {
    Round after = round;
    after.Play(move.slot, move.first);
    float trouble = Trouble(after.board);
    if (!best || trouble < least) best = &move, least = trouble;
  }
  return *best;
}

constexpr int kEndless = 20000;

struct Run {
  int placed = 0, score = 0;
};
Run PlayRun(const Player& player, uint64_t seed) {
  engine::Random random(seed);
  Round round(kRules);
  Run run;
  for (; run.placed < kEndless; ++run.placed) {
    if (round.IsTrayEmpty()) round.Deal(random);
    std::vector<Move> moves = MovesOf(round);
    EXPECT_EQ(moves.empty(), !round.HasMove());
    if (moves.empty()) break;
    Move move = player(round, moves, random);
    run.score += round.Play(move.slot, move.first);
  }
  return run;
}

struct Measured {
  int shortLife, life, longLife, longest;  // placed pieces: of 1 in 10, half, 9 in 10, all runs
};
Measured Measure(const char* name, const Player& player) {
  constexpr int kRuns = 1000;
  std::vector<int> placed, scores;
  for (int seed = 0; seed < kRuns; ++seed) {
    Run run = PlayRun(player, uint64_t(seed));
    placed.push_back(run.placed);
    scores.push_back(run.score);
  }
  std::ranges::sort(placed);
  std::ranges::sort(scores);
  Measured result{placed[kRuns / 10], placed[kRuns / 2], placed[kRuns * 9 / 10], placed.back()};
  std::printf("%s player: places %d to %d pieces, half of the runs %d; half score %d\n", name,
              result.shortLife, result.longLife, result.life, scores[kRuns / 2]);
  return result;
}

TEST(BlockRuns, CareIsRewardedAndEveryRunEnds) {
  Measured careless = Measure("careless", Careless);
  EXPECT_LT(careless.life, 30);

  Measured careful = Measure("careful", Careful);
  EXPECT_GE(careful.life, 80);
  EXPECT_LE(careful.life, 200);
  EXPECT_LT(careful.longest, kEndless);
}

}  // namespace
}  // namespace blocks
