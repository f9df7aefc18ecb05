#include <gmock/gmock.h>

#include "engine/scene/data.h"
#include "kits/arcade/blocks/dealing.h"
#include "kits/arcade/blocks/saved_round.h"

namespace arcade {

// So that a failing test names cells.
static void PrintTo(Cell cell, std::ostream* out) { *out << "(" << cell.row << " " << cell.column << ")"; }

namespace {

using engine::Vec2;
using testing::ElementsAre;

Piece PieceFrom(std::string_view drawing, Content content = 1) {
  Piece piece;
  for (Cell cell : CellsOf(drawing)) piece.push_back({cell, content});
  return piece;
}

// Digits are contents, anything else is free; rows are parted by blanks.
Board BoardFrom(std::string_view drawing) {
  int columns = int(std::min(drawing.find(' '), drawing.size()));
  Board board(int(drawing.size() + 1) / (columns + 1), columns);
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < columns; ++column) {
      char mark = drawing[size_t(row * (columns + 1) + column)];
      if (mark >= '0' && mark <= '9') board.Set({row, column}, mark - '0');
    }
  }
  return board;
}

TEST(Blocks, AShapeIsMeasuredFromItsFirstCell) {
  EXPECT_THAT(CellsOf(".## ##."), ElementsAre(Cell{0, 0}, Cell{0, 1}, Cell{1, -1}, Cell{1, 0}));
}

TEST(Blocks, APieceFitsOnlyOnFreeCellsOfTheBoard) {
  Board board = BoardFrom("1.. ... ..1");
  Piece step = PieceFrom(".## ##.");
  EXPECT_TRUE(board.Fits(step, {0, 1}));
  EXPECT_FALSE(board.Fits(step, {0, 0})) << "hangs over the left edge";
  EXPECT_FALSE(board.Fits(PieceFrom("##"), {2, 1})) << "the corner is taken";
  EXPECT_FALSE(board.Fits(step, {2, 1})) << "hangs over the lower edge";

  EXPECT_TRUE(board.FitsAnywhere(PieceFrom("# # #")));
  EXPECT_FALSE(board.FitsAnywhere(PieceFrom("## ## ##")));
}

TEST(Blocks, APieceInTheHandLandsOnTheNearestCells) {
  constexpr float kAnywhere = 1e9f, kPitch = 1.5f;  // places are in cells, whatever their size
  struct Case {
    const char* what;
    std::vector<Vec2> blocks;
    float snapLimit;
    std::vector<Cell> cells;
  } cases[] = {
      {"near", {{-0.9f, 1.2f}, {0.1f, 1.2f}}, kAnywhere, {{0, 0}, {0, 1}}},
      {"a bar far below the board", {{-1, -9}, {0, -9}, {1, -9}}, kAnywhere, {{2, 0}, {2, 1}, {2, 2}}},
      {"the same with a limit", {{-1, -9}, {0, -9}, {1, -9}}, 0.8f, {}},
      {"half over the edge", {{1, 0}, {2, 0}}, kAnywhere, {}},
      {"just within the limit", {{1.79f, 0}}, 0.8f, {{1, 2}}},
      {"just beyond the limit", {{1.81f, 0}}, 0.8f, {}},
      {"between four cells", {{0.5f, 0.5f}}, Rules().snapLimit, {{0, 1}}},
  };
  for (const Case& c : cases) {
    for (Vec2 middle : {Vec2{}, Vec2{5, -3}}) {
      const Layout layout{3, 3, {kPitch, kPitch}, middle, c.snapLimit};
      std::vector<Vec2> blocks;
      for (Vec2 block : c.blocks) blocks.push_back(middle + block * kPitch);
      EXPECT_EQ(layout.LandingOf(blocks), c.cells) << c.what;
    }
  }
}

TEST(Blocks, TheScenesCellsDecideThePitch) {
  Rules rules{.rows = 3, .columns = 4, .sizeInPitch = 0.5f};
  Layout layout = rules.LayOut({1, 2}, 0.5f);
  EXPECT_EQ(layout.CenterOf({0, 0}), Vec2(-1.5f, 1.5f));
  EXPECT_EQ(layout.CenterOf({2, 3}), Vec2(1.5f, -1.5f));
}

// Scores like a game in which lines of ten clear.
const Rules kTens{
    .rows = 3,
    .columns = 3,
    .pointsPerClearedBlock = 1,
    .pointsForSeveralLines = 5,
    .completed = [](const Board& board, auto) { return board.LinesWhere(SumsToTen); },
};

TEST(Blocks, AMoveClearsLinesAndScoresThem) {
  struct Case {
    const char* what;
    const char* board;
    Content placed;  // in the middle
    int points;
    const char* after;
  } cases[] = {
      {"nothing to clear", "... 4.. ...", 5, 0, "... 45. ..."},
      {"one line, whatever its free cells", "... 4.. .1.", 6, 2, "... ... .1."},
      {"two crossing lines score their shared cell once", ".7. 7.. ...", 3, 3 + 5, "... ... ..."},
      {"a line that becomes ten by a clearing", ".7. 9.1 ...", 3, 2 + 2 + 5, "... ... ..."},
  };
  for (const Case& c : cases) {
    Round round(kTens);
    round.board = BoardFrom(c.board);
    round.tray[1] = PieceFrom("#", c.placed);
    EXPECT_EQ(round.Play({1, {1, 1}}).points, c.points) << c.what;
    EXPECT_EQ(round.board, BoardFrom(c.after)) << c.what;
    EXPECT_TRUE(round.HasToSpawnNewTetrimos()) << c.what;
  }
}

TEST(Blocks, AGroupClearsByTheCellsOfTheLatestPiece) {
  Rules rules{.rows = 1, .columns = 4, .completed = [](const Board& board, std::span<const Cell> landed) {
                return board.At(landed[0]) == kNothing ? std::vector<Line>{}
                                                       : std::vector<Line>{{landed.begin(), landed.end()}};
              }};
  Round round(rules);
  round.board = BoardFrom("1...");
  round.tray[0] = PieceFrom("##", 2);
  round.Play({0, {0, 2}});
  EXPECT_EQ(round.board, BoardFrom("1..."));
}

const BlockFormat kDigits{
    .pitch = 1.5f,
    .write = [](Content digit, Data localPosition, int) -> Data {
      return {{"digit", digit}, {"localPosition", localPosition}};
    },
    .read =
        [](const Data& data) {
          if (data.at("digit") > 6) throw std::runtime_error("unknown digit");
          return data.at("digit").get<Content>();
        },
};

TEST(SavedRound, IsReadAsItWasOrNotAtAll) {
  Round round(kTens);
  round.board = BoardFrom(".6. ... ..1");
  round.tray = {PieceOf(".2 31"), {}, PieceOf("4 5 6")};
  const Data saved = DataOf(round, kDigits, std::vector<Vec2>(3));
  Round read(kTens);
  ReadRound(engine::ParseData(engine::JsonText(saved)), kDigits, read);
  EXPECT_EQ(read.board, round.board);
  EXPECT_EQ(read.tray, round.tray);

  const std::pair<const char*, std::function<void(Data & cells, Data & points)>> faults[] = {
      {"a short board", [](Data& cells, Data&) { cells.erase(8); }},
      {"a short tray", [](Data&, Data& points) { points.erase(2); }},
      {"an unknown block", [](Data& cells, Data&) { cells[1]["placedTetrimoPiece"]["digit"] = 7; }},
      {"a block without a place",
       [](Data&, Data& points) { points[0]["assiendTetrimo"]["tetrimoPieces"][1].erase("localPosition"); }},
      {"a piece without blocks", [](Data&, Data& points) { points[1]["isFilled"] = true; }},
      {"two blocks on a cell",
       [](Data&, Data& points) {
         Data& blocks = points[0]["assiendTetrimo"]["tetrimoPieces"];
         blocks[1] = blocks[0];
       }},
      {"a piece that spans the world",
       [](Data&, Data& points) {
         points[0]["assiendTetrimo"]["tetrimoPieces"][1]["localPosition"]["x"] = 1e30;
       }},
  };
  for (const auto& [name, spoil] : faults) {
    Data spoiled = saved;
    spoil(spoiled["gridData"]["gridPiecesData"], spoiled["tetrimoSpawnerData"]["tetrimoSpawnPoints"]);
    EXPECT_THROW(ReadRound(spoiled, kDigits, read), std::exception) << name;
    EXPECT_EQ(read.board, round.board) << name;
    EXPECT_EQ(read.tray, round.tray) << name;
  }
}

TEST(Blocks, ARoundHasAMoveWhileAWaitingPieceFits) {
  Round round(kTens);
  round.board = BoardFrom("1.1 1.1 111");
  EXPECT_FALSE(round.HasMove()) << "nothing waits";
  round.tray[0] = PieceFrom("##");
  EXPECT_FALSE(round.HasMove());
  round.tray[2] = PieceFrom("# #");
  EXPECT_TRUE(round.HasMove());
}

TEST(Blocks, ChoicesComeAsOftenAsTheyWeigh) {
  struct Choice {
    int value;
    int weight;
  };
  const std::vector<Choice> choices{{1, 10}, {2, 0}, {3, 30}};
  engine::Random random(7);
  int drawn[4] = {};
  for (int i = 0; i < 4000; ++i) ++drawn[PickByWeight(choices, &Choice::weight, random).value];
  EXPECT_NEAR(drawn[1], 1000, 100);
  EXPECT_EQ(drawn[2], 0);
  EXPECT_THROW(PickByWeight(std::vector<Choice>{{1, 0}}, &Choice::weight, random), std::invalid_argument);
}

}  // namespace
}  // namespace arcade
