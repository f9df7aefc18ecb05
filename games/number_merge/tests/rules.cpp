// The rules without a scene, and what bots make of them.
#include "games/number_merge/rules.h"

#include <algorithm>
#include <map>

#include "games/number_merge/tests/player.h"

namespace mergeblock {
namespace {

// Everything that follows from the latest change; returns how many chains there were.
int Settle(Round& round, Random& chance) {
  int chains = 0;
  while (std::optional<Happening> next = round.Next(chance)) chains += next->kind == Happening::kMerge;
  return chains;
}

TEST(NumberMergeRules, AnOpeningBoardHasNoEqualNeighbours) {
  Random chance(3);
  std::map<int, int> seen;
  for (int i = 0; i < 200; ++i) {
    Round round;
    round.DealBoard(chance);
    for (int column = 0; column < 5; ++column) {
      for (int line = 0; line < 5; ++line) {
        const int number = round.At({column, line}).number;
        ++seen[number];
        EXPECT_TRUE(column == 0 || number != round.At({column - 1, line}).number);
        EXPECT_TRUE(line == 0 || number != round.At({column, line - 1}).number);
      }
    }
  }
  EXPECT_EQ(seen.size(), 5u);
  EXPECT_EQ(seen.begin()->first, 1);
}

TEST(NumberMergeRules, CardsAndNewBlocksAreDrawnAsTheyShould) {
  Random chance(5);
  Round round;
  std::map<int, int> cards;
  for (int i = 0; i < 20000; ++i) ++cards[round.GetCardNumber(chance)];
  for (auto [card, share] : std::map<int, double>{{1, 0.8}, {-1, 0.1}, {2, 0.05}, {-2, 0.05}}) {
    EXPECT_NEAR(cards[card] / 20000.0, share, 0.01) << card;
  }
  EXPECT_EQ(cards.size(), 4u);

  for (auto [highest, most] : std::map<int, int>{{5, 5}, {8, 5}, {9, 6}, {20, 17}}) {
    round.curMaxNumber = highest;
    int low = 99, high = 0;
    for (int i = 0; i < 1000; ++i) {
      const int number = round.GetMergeNumber(chance);
      low = std::min(low, number), high = std::max(high, number);
    }
    EXPECT_EQ(low, 1);
    EXPECT_EQ(high, most) << "with a highest block of " << highest;
  }
}

TEST(NumberMergeRules, ACardOnABlock) {
  struct Case {
    const char* what;
    std::vector<std::string> lines;
    int card;
    Cell cell;
    int score;
    std::string column;  // of that cell afterwards, from the bottom, without what has fallen in
  };
  for (const Case& c : std::vector<Case>{
           {"nothing", {"54545", "45454", "54545", "45454", "54645"}, 1, {2, 0}, 0, "74545"},
           {"two are not enough", {"54545", "45454", "54745", "45654", "54545"}, 1, {2, 1}, 0, "57745"},
           {"three ones", {"54545", "45454", "54545", "45154", "54125"}, -1, {3, 0}, 30, "25454"},
           {"four twos in a corner", {"54545", "45454", "54545", "22454", "12545"}, 1, {0, 0}, 160, "3545"},
           {"five threes around it", {"54545", "45354", "53235", "45354", "54545"}, 1, {2, 2}, 450, "545"},
           {"down to nothing", {"54545", "45454", "54545", "45154", "54545"}, -1, {2, 1}, 0, "5545"},
           {"below nothing", {"54545", "45454", "54545", "45154", "54545"}, -2, {2, 1}, 0, "5545"}}) {
    Random chance(1);
    Round round = RoundOf(c.lines, {c.card, 1});
    round.PlayCard(c.cell, chance);
    round.Next(chance);
    std::string column;
    for (const Block& block : round.columns[size_t(c.cell.column)]) column += std::to_string(block.number);
    EXPECT_EQ(column, c.column) << c.what;
    EXPECT_EQ(round.curScore, c.score) << c.what;
    EXPECT_EQ(round.cards.size(), c.score > 0 ? 2u : 1u) << c.what << ": only a chain brings a card";
  }
}

TEST(NumberMergeRules, TheFarthestBlocksOfAChainSlideFirst) {
  // Found from the lower left 2: right and round the corner first, then up.
  const Chain chain = *RoundOf({"54545", "45454", "54545", "24254", "22245"}).GetMergeItemsBaseTarget({0, 0});
  ASSERT_EQ(chain.Count(), 5);
  EXPECT_EQ(chain.stepCount, 3);
  std::vector<std::pair<Cell, int>> steps;
  for (const MergeStepData& step : chain.steps) steps.push_back({step.merge, step.StepNumber});
  EXPECT_EQ(steps, (std::vector<std::pair<Cell, int>>{{{1, 0}, 1}, {{2, 0}, 2}, {{2, 1}, 3}, {{0, 1}, 1}}));
}

TEST(NumberMergeRules, ADiamondComesAfterManyDropsAndPaysOnce) {
  Random chance(2);
  Round round = RoundOf({"54545", "45454", "54545", "45154", "54545"}, {-1, 1, 1});
  round.mergeStep = 27, round.diamondNeedStep = 28;
  EXPECT_FALSE(round.PlayCard({2, 1}, chance));
  EXPECT_EQ(round.Next(chance)->kind, Happening::kRemoval);
  const Happening refill = *round.Next(chance);
  const std::optional<Cell> diamond = round.Diamond();
  ASSERT_TRUE(diamond);
  EXPECT_EQ(*diamond, refill.cells[0]) << "on the block that has just fallen";

  EXPECT_TRUE(round.PlayCard(*diamond, chance));
  EXPECT_EQ(round.rewardDiamond, 1);
  EXPECT_FALSE(round.Diamond());
  EXPECT_EQ(round.mergeStep, 0);
  EXPECT_TRUE(round.diamondNeedStep >= 25 && round.diamondNeedStep <= 34);
}

TEST(NumberMergeRules, TheLessonLeadsToTwoChains) {
  Random chance(1);
  Round round;
  round.DealLesson();
  EXPECT_FALSE(round.GetMergeItemsBaseStart());
  round.PlayCard(kLessonCells[0], chance);
  EXPECT_EQ(Settle(round, chance), 0);
  round.PlayCard(kLessonCells[1], chance);
  EXPECT_EQ(round.Next(chance)->kind, Happening::kMerge);
  EXPECT_EQ(round.curScore, 60);
  EXPECT_GE(Settle(round, chance), 1) << "the merged block meets two equal ones";
  EXPECT_GE(round.curScore, 150);
}

// --- Bots ---

struct Result {
  int score = 0, drops = 0;
};

// What a card there is worth at once: the chain, or else the equal neighbours that wait for a third.
int Worth(Round round, Cell cell, Random& chance) {
  const int before = round.curScore;
  round.PlayCard(cell, chance);
  const int number = round.At(cell).number;
  int neighbours = 0;
  for (Cell other : round.CellsWith(number)) {
    neighbours += std::abs(other.column - cell.column) + std::abs(other.line - cell.line) == 1;
  }
  round.Next(chance);
  return round.curScore > before ? 10 + round.curScore - before : neighbours;
}

// Plays to the end of the tray. The careful one looks a move ahead; the other drops anywhere.
Result PlayRound(uint64_t seed, bool isCareful) {
  Random chance(seed);
  Round round;
  round.DealBoard(chance);
  round.DealCards(chance);
  Result result;
  while (!round.cards.empty() && result.drops < 2000) {
    std::vector<Cell> cells;
    for (int column = 0; column < 5; ++column) {
      for (int line = 0; line < 5; ++line) {
        if (round.TakesCard({column, line})) cells.push_back({column, line});
      }
    }
    Cell best = chance.Pick(cells);
    if (isCareful) {
      int bestWorth = -1;
      for (Cell cell : cells) {
        const int worth = Worth(round, cell, chance);
        if (worth > bestWorth) bestWorth = worth, best = cell;
      }
    }
    round.PlayCard(best, chance);
    Settle(round, chance);
    ++result.drops;
  }
  result.score = round.curScore;
  return result;
}

TEST(NumberMergeRules, WhoLooksGoesFarAndWhoDoesNotEndsSoon) {
  Result median[2];
  for (bool isCareful : {false, true}) {
    std::vector<int> scores, drops;
    for (uint64_t seed = 1; seed <= 1000; ++seed) {
      const Result result = PlayRound(seed, isCareful);
      scores.push_back(result.score);
      drops.push_back(result.drops);
    }
    std::nth_element(scores.begin(), scores.begin() + 500, scores.end());
    std::nth_element(drops.begin(), drops.begin() + 500, drops.end());
    median[isCareful] = {scores[500], drops[500]};
  }
  RecordProperty("careful_score", median[1].score);
  RecordProperty("careful_drops", median[1].drops);
  EXPECT_TRUE(median[0].drops >= 5 && median[0].drops <= 9) << median[0].drops;
  EXPECT_TRUE(median[1].score >= 12000 && median[1].score <= 28000) << median[1].score;
  EXPECT_TRUE(median[1].drops >= 45 && median[1].drops <= 95) << median[1].drops;
}

}  // namespace
}  // namespace mergeblock
