// Colours, turns and what solves a board, without a screen.
#include "games/pipe_colours/rules.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

namespace harvask {
namespace {

using enum PipeColor;

Board BoardOf(const std::string& rows, int row, int column) {
  return Board(ReadLevel("{\"row\":" + std::to_string(row) + ",\"column\":" + std::to_string(column) +
                         ",\"cellList\":[" + rows + "]}"));
}

TEST(Pipes, ColoursMixWhereTheyMeet) {
  struct Case {
    Colors colors;
    PipeColor mix;
  };
  for (const Case& one : {Case{0, None}, Case{Bit(A), A}, Case{Bit(A) | Bit(B), AB},
                          Case{Bit(A) | Bit(C), AC}, Case{Bit(C) | Bit(B), BC}, Case{7, ABC}})
    EXPECT_EQ(MixPipeColor(one.colors), one.mix);

  // Yellow from the left and pink from the right meet in a tee above an end that wants orange.
  const Board board = BoardOf(R"("S001 T00 S222", ". E334 .")", 2, 3);
  EXPECT_EQ(board.ColorOf(1, 0), AB);
  EXPECT_TRUE(board.IsSolved());
}

TEST(Pipes, ASolvedBoardHasNoColourThatRunsOut) {
  struct Case {
    const char *rows, *why;
    bool isSolved;
  };
  const Case cases[]{{R"("S001 I00 E221")", "as it should be", true},
                     {R"("S001 I10 E221")", "the pipe stands across", false},
                     {R"("S001 I00 E222")", "the end wants another colour", false},
                     {R"("S001 X00 E221")", "the crossing is open at the edge", false}};
  for (const Case& one : cases) EXPECT_EQ(BoardOf(one.rows, 1, 3).IsSolved(), one.isSolved) << one.why;
}

TEST(Pipes, ColourComesTheShortestWay) {
  const Board board = BoardOf(R"("S001 I00 I00 T00 S221", ". . . E331 .")", 2, 5);
  const auto way = [&board](int cell) { return board.At(cell).ways[0][0]; };
  EXPECT_THAT((std::vector{way(1), way(2), way(3), way(8)}), testing::ElementsAre(1, 2, 1, 2));
}

TEST(Pipes, TurnsUndoThemselvesAndHintsStay) {
  Board board = BoardOf(R"("S001 I10 E221")", 1, 3);
  EXPECT_THAT(board.HintCandidates(), testing::ElementsAre(1));
  board.Turn(1, 3 + 1);
  EXPECT_EQ(board.At(1).rotation, 0);
  EXPECT_TRUE(board.IsSolved());
  board.Turn(1, 1);
  board.Hint(1);
  EXPECT_TRUE(board.IsSolved());
  board.Turn(1, 1);
  EXPECT_TRUE(board.IsSolved()) << "a cell that a hint has fixed is not turned";
  EXPECT_TRUE(board.HintCandidates().empty());
  EXPECT_TRUE(BoardOf(R"("S011*")", 1, 1).HintCandidates().empty()) << "a source that no hint turns";
}

TEST(Pipes, ABridgeKeepsTwoColoursApart) {
  const Board board = BoardOf(R"(". S112 .", "S001 B00 E221", ". E332 .")", 3, 3);
  EXPECT_EQ(board.ColorOf(4, 0), B);
  EXPECT_EQ(board.ColorOf(4, 1), A);
  EXPECT_TRUE(board.IsSolved());
}

TEST(Pipes, ARecordThatCannotBePlayedIsRefused) {
  for (const char* record :
       {"", "[]", R"({"row":1,"column":2,"cellList":["I00"]})", R"({"row":99})",
        R"({"row":1,"column":1,"cellList":["Q00"]})", R"({"row":1,"column":1,"cellList":["I70"]})",
        R"({"row":1,"column":1,"cellList":["S000"]})", R"({"row":"x"})",
        R"({"row":1,"column":1,"cellList":[5]})"})
    EXPECT_THROW(ReadLevel(record), std::runtime_error) << record;
}

}  // namespace
}  // namespace harvask
