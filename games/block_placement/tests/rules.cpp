#include "games/block_placement/rules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "games/block_placement/saved.h"
#include "games/block_placement/shapes.h"

namespace blocks {
namespace {

using arcade::Board;
using arcade::Cell;
using arcade::Piece;
using arcade::Round;

Piece PieceNamed(std::string_view name) { return PieceOf(ShapeOf(NumberOf(name))); }
Board EmptyBoard() { return Board(kRules.rows, kRules.columns); }
const arcade::Layout kLayout = kRules.LayOut({kCellSize, kCellSize}, kCellDistance);

std::set<std::pair<int, int>> FromTheCorner(std::vector<std::pair<int, int>> cells) {
  int top = 99, left = 99;
  for (auto [row, column] : cells) top = std::min(top, row), left = std::min(left, column);
  std::set<std::pair<int, int>> moved;
  for (auto [row, column] : cells) moved.insert({row - top, column - left});
  return moved;
}

TEST(BlockShapes, AreConnectedAndComeInEveryTurn) {
  std::set<std::set<std::pair<int, int>>> all;
  for (const Shape& shape : Shapes()) {
    std::vector<std::pair<int, int>> cells;
    for (Cell cell : arcade::CellsOf(shape.drawing)) cells.push_back({cell.row, cell.column});
    EXPECT_TRUE(all.insert(FromTheCorner(cells)).second) << shape.name << " stands twice";

    std::vector<std::pair<int, int>> reached{cells[0]};
    for (size_t i = 0; i < reached.size(); ++i) {
      for (auto cell : cells) {
        int steps = std::abs(cell.first - reached[i].first) + std::abs(cell.second - reached[i].second);
        if (steps == 1 && !std::ranges::count(reached, cell)) reached.push_back(cell);
      }
    }
    EXPECT_EQ(reached.size(), cells.size()) << shape.name << " falls apart";
  }
  for (const auto& shape : all) {
    std::vector<std::pair<int, int>> turned;
    for (auto [row, column] : shape) turned.push_back({column, -row});
    EXPECT_TRUE(all.contains(FromTheCorner(turned)));
  }
}

TEST(BlockShapes, HaveNamesThatASavedRunCanHold) {
  std::set<std::string_view> names;
  for (const Shape& shape : Shapes()) {
    EXPECT_TRUE(names.insert(shape.name).second) << shape.name;
    EXPECT_EQ(shape.name.find_first_of(",;"), shape.name.npos) << shape.name;
    EXPECT_FALSE(shape.name.empty() || shape.name == "null" || shape.name == "none");
  }
}

TEST(BlockRules, OnePieceClearsARowAndAColumn) {
  Round round(kRules);
  for (int i = 1; i < 10; ++i) round.board.Set({0, i}, 1), round.board.Set({i, 0}, 1);
  round.board.Set({5, 5}, 2);
  round.tray = {PieceNamed("dot"), {}, {}};

  const arcade::Outcome outcome = round.Play({0, {0, 0}});
  EXPECT_EQ(outcome.points, 1) << "only placing scores";
  EXPECT_EQ(outcome.Lines(), 2);
  Board left = EmptyBoard();
  left.Set({5, 5}, 2);
  EXPECT_EQ(round.board, left);
}

TEST(BlockRules, AReviveMakesRoomForEveryShape) {
  Board board = EmptyBoard();
  std::ranges::fill(board.Contents(), 1);
  EXPECT_EQ(board.Empty(FilledCenter(board, kLayout)), 16);
  for (const Shape& shape : Shapes()) EXPECT_TRUE(board.FitsAnywhere(PieceOf(shape))) << shape.name;
}

TEST(SavedRun, KeepsBoardAndTray) {
  Board board(2, 2);
  board.Set({0, 0}, NumberOf("square2"));
  board.Set({0, 1}, NumberOf("dot"));
  EXPECT_EQ(SerializeGridState(board), "1,square2;1,dot;0,null;0,null");
  Board read(2, 2);
  LoadGridConfiguration(SerializeGridState(board), read);
  EXPECT_EQ(read, board);

  arcade::Tray tray{Piece{}, PieceNamed("step_up_flat"), Piece{}};
  EXPECT_EQ(SerializeSpawnerState(tray), "null,step_up_flat,null");
  EXPECT_EQ(LoadSpawnerConfiguration(SerializeSpawnerState(tray)), tray);
}

TEST(SavedRun, AnUnreadableBoardIsRefusedWhole) {
  for (const char* text :
       {"1,dot;1,gone", "1,dot;1", "1,dot;1,", "1,dot;", "", "dot", "1,dot;0,null;0,null"}) {
    Board board(1, 2);
    EXPECT_THROW(LoadGridConfiguration(text, board), UnreadableBoard) << text;
    EXPECT_EQ(board, Board(1, 2)) << text;
  }
}

TEST(SavedRun, ToleratesWhatItCanDoWithout) {
  Board board(1, 2);
  board.Set({0, 1}, 3);
  LoadGridConfiguration("0", board);
  EXPECT_EQ(board.At({0, 1}), 3) << "a short text leaves the other cells alone";
  EXPECT_EQ(LoadSpawnerConfiguration("gone,,dot,dot"), (arcade::Tray{Piece{}, Piece{}, PieceNamed("dot")}));
  EXPECT_EQ(LoadSpawnerConfiguration("null"), arcade::Tray{});
}

}  // namespace
}  // namespace blocks
