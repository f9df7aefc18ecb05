// Levels and tracks.
#include "games/sliding_tiles/rules.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/sliding_tiles/saved.h"

namespace roll {
namespace {

Level With(const std::string& maps) {
  return ReadLevel(R"({"mode": "Classic", "size": 3, "targetMove": 1, "hintPath": "0,0 1,0", "maps": ")" +
                   maps + "\"}");
}

TEST(Tracks, LeadToTheGoalThroughItsOpeningOnly) {
  EXPECT_EQ(Grid(With("SR -LR GL")).Track().size(), 3u);
  EXPECT_EQ(Grid(With("SR -LU . GR -LD .")).Track().size(), 4u);
  for (const char* broken : {"SR -LR GU", "SR -UD GL", "SR . GL", "SR - GL", "SL -LR GL", "SR -LD GL"})
    EXPECT_TRUE(Grid(With(broken)).Track().empty()) << broken;
}

TEST(Levels, AreRefusedWhenTheyCantBePlayed) {
  for (const char* wrong :
       {"SR -LR", "SR SR GL", "SR -L GL", "SR XLR GL", "SR -LL GL", "S GL", "SR GL . . . . . . . ."})
    EXPECT_THROW(With(wrong), std::runtime_error) << wrong;
  EXPECT_THROW(ReadLevel(""), std::runtime_error);
  const Level level = With("SR* -LR* FLR* -LR* GL");
  EXPECT_TRUE(level.maps[2].hasStar);
  EXPECT_FALSE(level.maps[3].hasStar) << "a level has three stars at most";
}

TEST(Levels, CanAllBeSolvedInTheirMoves) {
  Play play{"sliding_tiles"};
  for (const char* mode : {"Classic", "Star"}) {
    for (int world = 0; world < Const::NUMWORLD; ++world) {
      size_t before = 0;
      for (int number = 0; number < Const::NUMLEVEL; ++number) {
        SCOPED_TRACE(Join(mode, " ", world, " ", number));
        const Level level = LoadLevelAt({mode, world, number});
        const bool isStar = level.mode == Level::Star;
        ASSERT_EQ(isStar, mode == std::string("Star"));
        const auto way = Solve(level, isStar ? 3 : 0);
        ASSERT_TRUE(way);
        EXPECT_GE(way->size(), before) << "they become harder";
        before = way->size();
        EXPECT_EQ(level.targetMove, isStar ? 0 : int(way->size()));
        if (isStar && (world > 0 || number >= 9)) {
          EXPECT_LT(Solve(level)->size(), way->size()) << "the stars ask for more than the shortest way";
        }
        Grid grid(level);
        for (AMove move : *way) {
          ASSERT_TRUE(grid.CanMove(move.fromPosition, move.toPosition - move.fromPosition));
          ASSERT_TRUE(grid.Track().empty());
          grid.Move(move);
        }
        EXPECT_EQ(grid.Track(), level.hintPath);
      }
    }
  }
}

}  // namespace
}  // namespace roll
