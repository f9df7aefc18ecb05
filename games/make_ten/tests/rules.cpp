#include "games/make_ten/rules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "games/make_ten/saved.h"
#include "kits/arcade/blocks/bots.h"

namespace ten {
namespace {

using arcade::Board;
using arcade::Cell;

TEST(TenRules, AReviveMakesRoomForEveryShape) {
  Board board(kRules.rows, kRules.columns);
  std::ranges::fill(board.Contents(), 1);
  EXPECT_EQ(board.Empty(FilledInside(board)), 9);
  for (const Shape& shape : Shapes()) {
    arcade::Piece piece;
    for (Cell cell : arcade::CellsOf(shape.drawing)) piece.push_back({cell, 1});
    EXPECT_TRUE(board.FitsAnywhere(piece)) << shape.drawing;
  }
}

TEST(TenSavedRun, KeepsBoardAndTray) {
  arcade::Round round(kRules);
  round.board.Set({0, 1}, 6);
  round.tray = {PieceOf(".2 31"), {}, PieceOf("4 5 6")};
  const std::vector<engine::Vec2> places(3);
  const std::string text = engine::ToJson(DataOf(round, places));
  arcade::Round read(kRules);
  ReadRound(engine::FromJson<GameData>(text), read);
  EXPECT_EQ(read.board, round.board);
  EXPECT_EQ(read.tray, round.tray);
}

TEST(TenSavedRun, RefusesWhatCanNotBe) {
  arcade::Round round(kRules);
  round.board.Set({0, 1}, 6);
  round.tray[0] = PieceOf("12");
  const GameData good = DataOf(round, std::vector<engine::Vec2>(3));
  const std::pair<const char*, std::function<void(GameData&)>> faults[] = {
      {"a short board", [](GameData& data) { data.gridData.gridPiecesData.pop_back(); }},
      {"an unknown number",
       [](GameData& data) { data.gridData.gridPiecesData[1].placedTetrimoPiece.faceValue = 7; }},
      {"a piece without numbers",
       [](GameData& data) { data.tetrimoSpawnerData.tetrimoSpawnPoints[1].isFilled = true; }},
      {"two numbers on a cell",
       [](GameData& data) {
         auto& cells = data.tetrimoSpawnerData.tetrimoSpawnPoints[0].assiendTetrimo.tetrimoPieces;
         cells[1] = cells[0];
       }},
      {"a piece that spans the world",
       [](GameData& data) {
         data.tetrimoSpawnerData.tetrimoSpawnPoints[0].assiendTetrimo.tetrimoPieces[1].localPosition.x =
             1e30f;
       }},
  };
  for (const auto& [name, spoil] : faults) {
    GameData data = good;
    spoil(data);
    arcade::Round read = round;
    EXPECT_THROW(ReadRound(data, read), std::runtime_error) << name;
    EXPECT_EQ(read.board, round.board) << name;
    EXPECT_EQ(read.tray, round.tray) << name;
  }
}

// How hard a board is to play on: its filled cells, and the lines that can't reach ten any more by
// themselves.
float Trouble(const Board& board) {
  float trouble = 0;
  auto count = [&](const arcade::Line& line) {
    int sum = 0, filled = 0;
    for (Cell cell : line) sum += board.At(cell), filled += !board.IsFree(cell);
    trouble += float(filled);
    if (sum > 10) trouble += 4 + 0.5f * float(sum - 10);
    else if (filled == int(line.size())) trouble += 4;
    else if (sum > 0) trouble += 0.6f;
  };
  for (int i = 0; i < board.Rows(); ++i) count(board.Row(i));
  for (int i = 0; i < board.Columns(); ++i) count(board.Column(i));
  return trouble;
}

TEST(TenRuns, CareIsRewardedAndEveryRunEnds) {
  arcade::BotRuns careless = arcade::Measure("careless", kRules, arcade::PlayCarelessly);
  EXPECT_LT(careless.life, 20);

  arcade::BotRuns careful = arcade::Measure("careful", kRules, arcade::CarefulBot(Trouble));
  EXPECT_GE(careful.life, 60);
  EXPECT_LE(careful.life, 200);
  EXPECT_LT(careful.longest, arcade::kEndlessRun);
}

}  // namespace
}  // namespace ten
