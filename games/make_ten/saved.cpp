#include "games/make_ten/saved.h"

#include <algorithm>
#include <cmath>

#include "games/make_ten/rules.h"

namespace ten {

using arcade::Cell;
using arcade::Piece;
using engine::Vec2;

namespace {

constexpr float kPitch = kCellSize + kCellDistance;
constexpr int kPlacedOrder = 6, kWaitingOrder = 20;

int ReadNumber(const TetrimoPieceData& data) {
  if (data.faceValue >= 1 && data.faceValue <= kHighestNumber) return data.faceValue;
  throw std::runtime_error(engine::Join("The saved run has the unknown number ", data.faceValue));
}

TetrimoData DataOf(const Piece& piece, Vec2 place) {
  TetrimoData data{{}, {place.x, place.y, 0}};
  auto [left, right] = std::ranges::minmax(piece, {}, [](const auto& one) { return one.offset.column; });
  auto [top, bottom] = std::ranges::minmax(piece, {}, [](const auto& one) { return one.offset.row; });
  const Vec2 middle{float(left.offset.column + right.offset.column) / 2,
                    float(top.offset.row + bottom.offset.row) / 2};
  for (const arcade::Block& block : piece) {
    const Place local{(float(block.offset.column) - middle.x) * kPitch,
                      (middle.y - float(block.offset.row)) * kPitch, 0};
    data.tetrimoPieces.push_back({block.content, local, kWaitingOrder});
  }
  return data;
}

Piece ReadPiece(const TetrimoData& data) {
  Piece piece;
  for (const TetrimoPieceData& one : data.tetrimoPieces) {
    const Place& first = data.tetrimoPieces.front().localPosition;
    const float right = (one.localPosition.x - first.x) / kPitch,
                down = (first.y - one.localPosition.y) / kPitch;
    if (!(std::abs(right) < float(kRules.columns) && std::abs(down) < float(kRules.rows))) {
      throw std::runtime_error("The saved run has a piece that is larger than the board");
    }
    const Cell offset{int(std::lround(down)), int(std::lround(right))};
    if (std::ranges::count(piece, offset, &arcade::Block::offset)) {
      throw std::runtime_error("The saved run has a piece with two numbers on one cell");
    }
    piece.push_back({offset, ReadNumber(one)});
  }
  if (piece.empty()) throw std::runtime_error("The saved run has a piece without numbers");
  return piece;
}

}  // namespace

GameData DataOf(const arcade::Round& round, std::span<const Vec2> waiting) {
  GameData data;
  for (arcade::Content number : round.board.Contents()) {
    GridPieceData cell;
    if (number != arcade::kNothing) cell = {{number, {}, kPlacedOrder}, true};
    data.gridData.gridPiecesData.push_back(cell);
  }
  for (size_t slot = 0; slot < round.tray.size(); ++slot) {
    TetrimoSpawnPointData point;
    if (!round.tray[slot].empty()) point = {DataOf(round.tray[slot], waiting[slot]), true};
    data.tetrimoSpawnerData.tetrimoSpawnPoints.push_back(point);
  }
  return data;
}

void ReadRound(const GameData& data, arcade::Round& round) {
  const std::vector<GridPieceData>& cells = data.gridData.gridPiecesData;
  if (cells.size() < round.board.Contents().size()) {
    throw std::runtime_error(engine::Join("The saved run has ", cells.size(), " cells, but the board has ",
                                          round.board.Contents().size()));
  }
  arcade::Round read = round;
  for (size_t i = 0; i < read.board.Contents().size(); ++i) {
    read.board.Contents()[i] = cells[i].isFilled ? ReadNumber(cells[i].placedTetrimoPiece) : arcade::kNothing;
  }
  const std::vector<TetrimoSpawnPointData>& points = data.tetrimoSpawnerData.tetrimoSpawnPoints;
  read.tray = {};
  for (size_t slot = 0; slot < std::min(points.size(), read.tray.size()); ++slot) {
    if (points[slot].isFilled) read.tray[slot] = ReadPiece(points[slot].assiendTetrimo);
  }
  round = read;
}

REGISTER_RECORD(Place, x, y, z);
REGISTER_RECORD(TetrimoPieceData, faceValue, localPosition, sortingOrder);
REGISTER_RECORD(TetrimoData, tetrimoPieces, position);
REGISTER_RECORD(TetrimoSpawnPointData, assiendTetrimo, isFilled);
REGISTER_RECORD(TetrimoSpawnerData, tetrimoSpawnPoints);
REGISTER_RECORD(GridPieceData, placedTetrimoPiece, isFilled);
REGISTER_RECORD(GridData, gridPiecesData);
REGISTER_RECORD(GameData, gridData, tetrimoSpawnerData, score, currentGameId, oneMoreChanceUsed);

}  // namespace ten
