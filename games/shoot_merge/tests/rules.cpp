// What merges, what is drawn and what a level asks for, without a scene.
#include <gmock/gmock.h>

#include "games/shoot_merge/bots.h"

namespace merge2048 {
namespace {

using testing::ElementsAre;

Board Merged(const Board& board, int lastShot) {
  const std::optional<Fates> fates = FindMerges(board, lastShot);
  return fates ? AfterMerges(board, *fates) : board;
}

TEST(Merging, AGroupBecomesOneBrick) {
  struct Case {
    const char* what;
    Board before;
    int lastShot;
    Board after;
  };
  const Case cases[] = {
      {"the upper one of a pair stays", {{{4, 4}}}, 0, {{{8}}}},
      {"side by side, the shot brick stays", {{{8}, {4}, {4}}}, 2, {{{8}, {}, {8}}}},
      {"and so it does from the other side", {{{}, {}, {4}, {4}}}, 2, {{{}, {}, {8}, {}}}},
      {"far from the shot the nearer one stays", {{{}, {2}, {}, {4}, {4}}}, 1, {{{}, {2}, {}, {8}, {}}}},
      {"a corner meets where it bends", {{{8, 4}, {4, 4}}}, 1, {{{8}, {16}}}},
      {"five in a row make four doublings", {{{2}, {2}, {2}, {2}, {2}}}, 1, {{{}, {32}, {}, {}, {}}}},
      {"a ring ends, in one brick", {{{2, 2}, {2, 2}}}, 1, {{{}, {16}}}},
      {"two forks are one group", {{{2}, {2, 2}, {16, 2}, {2, 2}, {2}}}, 2, {{{}, {}, {16, 128}, {}, {}}}},
      {"what is left from beyond the top never merges", {{{-1}, {-1}}}, 0, {{{-1}, {-1}}}},
  };
  for (const Case& one : cases) EXPECT_EQ(Merged(one.before, one.lastShot), one.after) << one.what;
}

// Every board that chance fills: a group leaves one brick with all of its doublings, whoever was shot last.
TEST(Merging, NothingIsLostOnAnyBoard) {
  engine::Random random(7);
  for (int round = 0; round < 3000; ++round) {
    Board board;
    for (std::vector<int>& column : board) {
      for (int row = random.Below(7); row > 0; --row) column.push_back(random.Chance(0.7) ? 2 : 4);
    }
    const std::optional<Fates> fates = FindMerges(board, random.Int(-1, kColumns));
    if (!fates) continue;
    int gone = 0, doublings = 0;
    for (const std::vector<Fate>& column : *fates) {
      for (const Fate& fate : column) {
        gone += fate.slides != kNowhere;
        doublings += fate.doublings;
      }
    }
    ASSERT_EQ(gone, doublings);
  }
}

TEST(Merging, AShotCanComeWhileOthersMerge) {
  Round round;
  round.board = {{{4}, {2}}};
  round.Shoot(0, 4);
  EXPECT_EQ(round.Next().kind, Happening::kMerge);
  round.Shoot(0, 8);
  round.Settle();
  EXPECT_EQ(round.board, (Board{{{16}, {2}}}));
  EXPECT_EQ(round.score, 8 + 16);
}

TEST(Drawing, FollowsTheWeights) {
  engine::Random random(3);
  const auto draw = [&](const ValueTable& values) { return DrawValue(values, random); };
  EXPECT_EQ(draw({}), 0);
  EXPECT_EQ(draw({{2, 0}, {4, 10}}), 4);
  EXPECT_EQ(draw({{16384, 10}, {8, 1}}), 8) << "no brick is worth more than 8192";
  std::map<int, int> drawn;
  for (int i = 0; i < 6000; ++i) ++drawn[draw(ClassicValues())];
  EXPECT_THAT(drawn, testing::SizeIs(6));
  for (const auto& [value, count] : drawn) EXPECT_NEAR(count, 1000, 120) << value;
}

TEST(Levels, ReadTheirRecord) {
  ShootLevel level;
  level.Picture = "2,,4,,8,16";
  EXPECT_THAT(level.Columns(), ElementsAre(std::pair(0, std::vector{2, 16}), std::pair(1, std::vector<int>{}),
                                           std::pair(2, std::vector{4}), std::pair(3, std::vector<int>{}),
                                           std::pair(4, std::vector{8})));
  EXPECT_TRUE(ShootLevel().Columns().empty());
}

TEST(Levels, KnowWhenAMissionIsComplete) {
  Round round;
  round.board = {{{32, 8}, {}, {32}}};
  round.merged[64] = 2;
  struct Case {
    Missiontype type;
    const char* detail;
    std::vector<int> done, wanted;  // of each goal
  };
  const Case cases[] = {
      {Missiontype::Position, "32,,,,,8", {1, 1}, {1, 1}},
      {Missiontype::Position, "32,0,x,32,,,32", {1}, {3}},
      {Missiontype::Existnum, "32,2,8,1", {2, 1}, {2, 1}},
      {Missiontype::Existnum, "32,3", {2}, {3}},
      {Missiontype::Mergenum, "64,2,128,1,7", {2, 0}, {2, 1}},
      {Missiontype::None, "64,2", {}, {}},
  };
  for (const Case& one : cases) {
    ShootLevel level;
    level.type = one.type;
    level.detail = one.detail;
    std::vector<int> done, wanted;
    for (const Goal& goal : level.Goals()) {
      done.push_back(goal.Done(round));
      wanted.push_back(goal.count);
    }
    EXPECT_EQ(done, one.done) << one.detail;
    EXPECT_EQ(wanted, one.wanted) << one.detail;
  }
}

// Whoever thinks gets further, and nobody plays for ever.
TEST(EndlessGame, RewardsCare) {
  constexpr int kGames = 20;
  int careful = 0, careless = 0;
  for (int seed = 1; seed <= kGames; ++seed) {
    careful += PlayOut({}, kGreedy, uint64_t(seed)).score;
    careless += PlayOut({}, kCareless, uint64_t(seed)).score;
  }
  RecordProperty("careful", careful / kGames);
  RecordProperty("careless", careless / kGames);
  EXPECT_GT(careful, 2 * careless);
}

}  // namespace
}  // namespace merge2048
