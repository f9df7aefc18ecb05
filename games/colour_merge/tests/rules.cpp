#include "games/colour_merge/rules.h"

#include <gmock/gmock.h>

#include "games/colour_merge/saved.h"
#include "kits/arcade/blocks/bots.h"

namespace merge {
namespace {

using arcade::Board;
using arcade::Cell;
using arcade::PieceOf;
using arcade::Round;
using testing::ElementsAre;

Board BoardFrom(std::vector<std::string> drawing) {
  Board board(kRules.rows, kRules.columns);
  for (size_t row = 0; row < drawing.size(); ++row) {
    for (size_t column = 0; column < drawing[row].size(); ++column) {
      const char mark = drawing[row][column];
      if (mark != '.') board.Set({int(row), int(column)}, mark - '0');
    }
  }
  return board;
}

TEST(MergeRules, APieceMergesTheLargeGroupsThatItTouches) {
  const struct {
    const char* what;
    std::vector<std::string> board;
    std::string piece;
    Cell first;
    int points;
    std::vector<std::string> after;
  } cases[] = {
      {"three are too few", {"11", "2"}, "1", {0, 2}, 0, {"111", "2"}},
      {"four merge", {"111", "2"}, "1", {1, 1}, 4, {"", "2"}},
      {"a corner does not hang together", {"111"}, "1", {1, 3}, 0, {"111", "...1"}},
      {"one block joins two groups", {"11.11"}, "1", {0, 2}, 5, {}},
      {"two colours at once", {"111...", "222"}, "1 2", {0, 3}, 8, {}},
      {"a piece by itself", {}, "11 11", {2, 2}, 4, {}},
      {"a group far from the piece stays", {"1111", "", "2"}, "2", {3, 0}, 0, {"1111", "", "2", "2"}},
  };
  for (const auto& c : cases) {
    Round round(kRules);
    round.board = BoardFrom(c.board);
    round.tray[0] = PieceOf(c.piece);
    EXPECT_EQ(round.Play({0, c.first}).points, c.points) << c.what;
    EXPECT_EQ(round.board, BoardFrom(c.after)) << c.what;
  }
}

TEST(MergeRules, LooseEndsOfAGroupGoFirst) {
  const Cell a{0, 0}, b{0, 1}, c{0, 2}, d{0, 3}, below{1, 0}, corner{1, 1};
  EXPECT_THAT(WavesOf({a, b, c, d}), ElementsAre(ElementsAre(Slide{a, b}, Slide{d, c}),
                                                 ElementsAre(Slide{b, c}), ElementsAre(Slide{c, {}})));
  EXPECT_THAT(WavesOf({a, b, below, corner}),
              ElementsAre(ElementsAre(Slide{a, below}), ElementsAre(Slide{b, corner}, Slide{below, corner}),
                          ElementsAre(Slide{corner, {}})));
}

TEST(MergeRules, ABlastTakesWholeGroups) {
  const Board board = BoardFrom({"1.....", "1.2..3", "11...."});
  const arcade::Layout layout = kRules.LayOut({kCellSize, kCellSize}, kCellDistance);
  const engine::Vec2 center = layout.CenterOf({0, 1});
  EXPECT_THAT(TouchedBy(board, layout, center, 0.9f),
              ElementsAre(Cell{0, 0}, Cell{1, 0}, Cell{2, 0}, Cell{2, 1}));
  EXPECT_EQ(TouchedBy(board, layout, center, 1.6f).size(), 5u);
  EXPECT_THAT(TouchedBy(board, layout, {20, 20}, 1), ElementsAre());
}

TEST(MergeRules, AReviveMakesRoomForEveryShape) {
  Board board(kRules.rows, kRules.columns);
  std::ranges::fill(board.Contents(), 1);
  board.Empty(board.FilledInside());
  for (const TetrimoConfiguration& shape : TetrimoConfigurations()) {
    arcade::Piece piece;
    for (Cell cell : arcade::CellsOf(shape.drawing)) piece.push_back({cell, 1});
    EXPECT_TRUE(board.FitsAnywhere(piece)) << shape.drawing;
  }
}

TEST(MergeRules, ColoursComeOneAfterTheOther) {
  auto colorsAfter = [](const arcade::Rules& rules, int deals) {
    engine::Random random(5);
    std::set<int> colors;
    for (int i = 0; i < 300; ++i) {
      for (const arcade::Block& block : rules.drawPiece(random, deals)) colors.insert(block.content);
    }
    return colors.size();
  };
  EXPECT_EQ(colorsAfter(kRules, 0), 3u);
  EXPECT_EQ(colorsAfter(kRules, 6), 4u);
  EXPECT_EQ(colorsAfter(kFirstRunsRules, 6), 3u);
  EXPECT_EQ(colorsAfter(kRules, 99), 6u);
}

TEST(MergeSavedRun, IsReadAsItWasOrNotAtAll) {
  Round round(kRules);
  round.board = BoardFrom({"123456"});
  round.tray = {PieceOf("12 3."), {}, PieceOf("4 5")};
  round.deals = 7;
  const std::string saved =
      Serialize(round, {{.id = 5, .elapsedSecondsSinceStart = 61, .bombsCount = 2}, 37, true},
                std::vector<engine::Vec2>(3));
  Round read(kRules);
  const GameData data = Deserialize(saved, read);
  EXPECT_EQ(read.board, round.board);
  EXPECT_EQ(read.tray, round.tray);
  EXPECT_EQ(read.deals, 7);
  EXPECT_EQ(data.match.bombsCount, 2);
  EXPECT_EQ(data.score, 37);

  const std::pair<std::string, std::string> faults[] = {
      {R"("gridPieceScale":{"x":1.46)", R"("gridPieceScale":{"x":1.2)"},  // another board
      {R"("r":1.0)", R"("r":0.5)"},                                       // no such colour
      {R"("score":37)", R"("score":"many")"},
      {R"("spawns":7,)", ""},
      {R"("spawns":7)", ""},
  };
  for (const auto& [from, to] : faults) {
    std::string spoiled = saved;
    const size_t at = spoiled.find(from);
    if (at == spoiled.npos) continue;
    spoiled.replace(at, from.size(), to);
    EXPECT_THROW(Deserialize(spoiled, read), std::exception) << from;
    EXPECT_EQ(read.board, round.board) << from;
  }
}

// How hard a board is to play on: its blocks, walled-in ones above all, and holes; pairs and threes help.
float Trouble(const Board& board) {
  constexpr Cell kAround[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
  float trouble = 0;
  std::set<std::pair<int, int>> seen;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      const Cell cell{row, column};
      if (board.IsFree(cell)) {
        const auto walls =
            std::ranges::count_if(kAround, [&](Cell way) { return !board.IsFree(cell + way); });
        trouble += walls == 4 ? 1.5f : walls == 3 ? 0.6f : 0;
        continue;
      }
      trouble += 2;
      if (seen.contains({row, column})) continue;
      const arcade::Line group = GroupOf(board, cell);
      bool isOpen = false;
      for (Cell one : group) {
        seen.insert({one.row, one.column});
        isOpen = isOpen || std::ranges::any_of(kAround, [&](Cell way) { return board.IsFree(one + way); });
      }
      if (!isOpen) trouble += 2.5f * float(group.size());
      trouble -= group.size() == 2 ? 1.2f : group.size() == 3 ? 2.6f : 0;
    }
  }
  return trouble;
}

TEST(MergeRuns, CareIsRewardedAndEveryRunEnds) {
  const arcade::BotRuns careless = arcade::Measure("careless", kRules, arcade::PlayCarelessly);
  EXPECT_LT(careless.life, 25);
  const arcade::BotRuns careful = arcade::Measure("careful", kRules, arcade::CarefulBot(Trouble));
  EXPECT_GE(careful.life, 2 * careless.life);
  EXPECT_LT(careful.longest, arcade::kEndlessRun);
  const arcade::BotRuns beginner =
      arcade::Measure("careful, first", kFirstRunsRules, arcade::CarefulBot(Trouble));
  EXPECT_GT(beginner.life, careful.life);
}

}  // namespace
}  // namespace merge
