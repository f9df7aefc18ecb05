#include "games/sliding_bars/rules.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

namespace unblockbar {
namespace {

using ::testing::HasSubstr;
using ::testing::ThrowsMessage;

Board BoardOf(int size, std::string_view layout) { return Board({1, size, Utils::GetBars(layout)}); }

// The bar with that key, as the board's list numbers it.
int Bar(const Board& board, std::string_view key) {
  int i = 0;
  while (board.Bars().at(i).key != key) ++i;
  return i;
}

TEST(LevelRecord, ListsBarsInTheOrderTheyAreRead) {
  Level level =
      Utils::ReadLevel(R"({"move": " 12 ", "matrix": 4, "bars": " b - - a .b 0  0 a.- - - - . - c c c "})");
  EXPECT_EQ(level.move, 12);
  EXPECT_EQ(level.matrix, 4);
  EXPECT_EQ(level.bars,
            (std::vector<BarInfo>{
                {"b", {0, 2}, {1, 2}}, {"a", {3, 2}, {1, 2}}, {"0", {1, 2}, {2, 1}}, {"c", {1, 0}, {3, 1}}}));
}

TEST(LevelRecord, CellsOfOneKeyMakeOneBarWhereverTheyStand) {
  EXPECT_EQ(Utils::GetBars("- a - a . - - - - . a - - -"), (std::vector<BarInfo>{{"a", {0, 0}, {4, 3}}}));
}

TEST(LevelRecord, SaysWhatIsWrong) {
  struct {
    const char *record, *message;
  } cases[] = {
      {"", "expected an object"},
      {"[3, 4]", "expected an object"},
      {R"({"move": 3, "bars": "0 0 - -. . ."})", "\"matrix\" is missing"},
      {R"({"move": "three", "matrix": 4, "bars": "0 0 - -. . ."})", "found \"three\""},
      {R"({"move": 2.5, "matrix": 4, "bars": "0 0 - -. . ."})", "found \"2.5\""},
      {R"({"move": 3, "matrix": 3, "bars": "0 0 -. . "})", "4 to 10, found 3"},
      {R"({"move": 3, "matrix": 11, "bars": "0 0 -. . "})", "4 to 10, found 11"},
      {R"({"move": 3, "matrix": 4, "bars": "0 0 - a a. . ."})", "bar a leaves the board"},
      {R"({"move": 3, "matrix": 4, "bars": "0 0 - -. . . . -"})", "bar 0 leaves the board"},
      {R"({"move": 3, "matrix": 4, "bars": "- - a -. . ."})", "target bar 0 is missing"},
      {R"({"move": 3, "matrix": 4, "bars": "0 - - -. 0 - - -. ."})", "does not lie in a row"},
      {R"({"move": 3, "matrix": 4, "bars": "0 0 a -. - b - -. - - a b."})", "overlap"},
  };
  for (auto& [record, message] : cases) {
    EXPECT_THAT([&] { Utils::ReadLevel(record); }, ThrowsMessage<std::runtime_error>(HasSubstr(message)))
        << record;
  }
}

TEST(Board, BarsSlideAlongTheirAxisUpToTheNextOne) {
  Board board = BoardOf(6,
                        "a - - - - s."
                        "a - - b b -."
                        "- - - - - c."
                        "0 0 - - - c."
                        "d d d - - -."
                        "- - e - f f");
  struct {
    const char* key;
    int low, high;
  } cases[] = {
      {"a", 3, 5},               // above the target bar
      {"b", 1, 5},               // from the column of a to the edge
      {"c", 1, 4},               // between f and s
      {"0", 0, 4},               // c stands in the way out
      {"d", 0, 5}, {"e", 0, 0},  // a single cell moves up and down only, and d lies on it
      {"f", 3, 5}, {"s", 4, 5},
  };
  for (auto& [key, low, high] : cases) {
    Board::Limit limit = board.LimitOf(Bar(board, key));
    EXPECT_EQ(limit.low, low) << key;
    EXPECT_EQ(limit.high, high) << key;
  }
  EXPECT_FALSE(board.IsWayOutFree());
}

TEST(Board, CountsDragsAndTakesThemBack) {
  Board board = BoardOf(4, "- - a -. 0 0 a -. - - - -. - - - -");
  const std::vector<BarInfo> beginning = board.Bars();
  const int a = Bar(board, "a"), target = board.Target();

  EXPECT_FALSE(board.Undo());
  for (Drag blocked : {Drag{target, 1}, {target, -1}, {a, 1}, {a, -3}, {a, 0}})
    EXPECT_FALSE(board.Move(blocked));
  EXPECT_EQ(board.Bars(), beginning);
  EXPECT_EQ(board.MoveCount(), 0);

  EXPECT_TRUE(board.Move({a, -2}));
  EXPECT_EQ(board.Bars()[a].pos, (Utils::Cells{2, 0}));
  EXPECT_EQ(board.MoveCount(), 1);
  EXPECT_EQ(board.Undo(), (Drag{a, -2}));
  EXPECT_EQ(board.Bars(), beginning);
  EXPECT_EQ(board.MoveCount(), 0);
}

TEST(Board, IsSolvedByPullingTheTargetBarTowardsAFreeExit) {
  Board board = BoardOf(4, "- - - a. - 0 0 a. - - - -. - - - -");
  const int a = Bar(board, "a"), target = board.Target();

  EXPECT_TRUE(board.Move({target, -1}));
  EXPECT_TRUE(board.Move({target, 1}));  // to the right, but a still stands there
  EXPECT_FALSE(board.IsSolved());
  EXPECT_TRUE(board.Move({a, -2}));
  EXPECT_TRUE(board.IsWayOutFree());
  EXPECT_FALSE(board.IsSolved());
  EXPECT_TRUE(board.Move({target, -1}));
  EXPECT_FALSE(board.IsSolved());
  EXPECT_EQ(board.LimitOf(target).high, 6);  // three cells beyond the edge
  EXPECT_TRUE(board.Move({target, 1}));
  EXPECT_TRUE(board.IsSolved());

  // It stays as it was won.
  EXPECT_FALSE(board.Move({target, 1}));
  EXPECT_FALSE(board.Move({a, 1}));
  EXPECT_FALSE(board.Undo());
  EXPECT_EQ(board.MoveCount(), 5);
}

}  // namespace
}  // namespace unblockbar
