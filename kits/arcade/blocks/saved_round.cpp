#include "kits/arcade/blocks/saved_round.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/data.h"

namespace arcade {

using engine::Vec2;
using engine::Vec3;

namespace {

constexpr int kOrderOnBoard = 6, kOrderInTray = 20;

Data PieceData(const Piece& piece, const BlockFormat& format, Vec2 place) {
  Data blocks = Data::array();
  auto [left, right] = std::ranges::minmax(piece, {}, [](const Block& one) { return one.offset.column; });
  auto [top, bottom] = std::ranges::minmax(piece, {}, [](const Block& one) { return one.offset.row; });
  const Vec2 middle{float(left.offset.column + right.offset.column) / 2,
                    float(top.offset.row + bottom.offset.row) / 2};
  for (const Block& block : piece) {
    const Vec2 local{float(block.offset.column) - middle.x, middle.y - float(block.offset.row)};
    blocks.push_back(format.write(block.content, PlaceData(local * format.pitch), kOrderInTray));
  }
  return {{"tetrimoPieces", blocks}, {"position", PlaceData(place)}};
}

Piece ReadPiece(const Data& data, const BlockFormat& format, const Board& board) {
  Piece piece;
  const Data& blocks = data.at("tetrimoPieces");
  for (const Data& one : blocks) {
    const Data &place = one.at("localPosition"), &first = blocks.front().at("localPosition");
    const float right = (place.at("x").get<float>() - first.at("x").get<float>()) / format.pitch,
                down = (first.at("y").get<float>() - place.at("y").get<float>()) / format.pitch;
    if (!(std::abs(right) < float(board.Columns()) && std::abs(down) < float(board.Rows()))) {
      throw std::runtime_error("The saved run has a piece that is larger than the board");
    }
    const Cell offset{int(std::lround(down)), int(std::lround(right))};
    if (std::ranges::count(piece, offset, &Block::offset)) {
      throw std::runtime_error("The saved run has a piece with two blocks on one cell");
    }
    piece.push_back({offset, format.read(one)});
  }
  if (piece.empty()) throw std::runtime_error("The saved run has a piece without blocks");
  return piece;
}

}  // namespace

Data PlaceData(Vec3 place) {
  auto rounded = [](float value) { return std::round(double(value) * 1e4) / 1e4; };
  return {{"x", rounded(place.x)}, {"y", rounded(place.y)}, {"z", rounded(place.z)}};
}

Data DataOf(const Round& round, const BlockFormat& format, std::span<const Vec2> waiting) {
  Data cells = Data::array(), points = Data::array();
  for (Content content : round.board.Contents()) {
    const int order = content == kNothing ? 0 : kOrderOnBoard;
    cells.push_back({{"placedTetrimoPiece", format.write(content, PlaceData({}), order)},
                     {"isFilled", content != kNothing}});
  }
  for (size_t slot = 0; slot < round.tray.size(); ++slot) {
    const Piece& piece = round.tray[slot];
    points.push_back({{"assiendTetrimo",
                       piece.empty() ? Data{{"tetrimoPieces", Data::array()}, {"position", PlaceData({})}}
                                     : PieceData(piece, format, waiting[slot])},  // saved runs spell it so
                      {"isFilled", !piece.empty()}});
  }
  return {{"gridData", {{"gridPiecesData", cells}}},
          {"tetrimoSpawnerData", {{"tetrimoSpawnPoints", points}}}};
}

void ReadRound(const Data& data, const BlockFormat& format, Round& round) {
  const Data &cells = data.at("gridData").at("gridPiecesData"),
             &points = data.at("tetrimoSpawnerData").at("tetrimoSpawnPoints");
  if (cells.size() < round.board.Contents().size() || points.size() < round.tray.size()) {
    throw std::runtime_error(engine::Join("The saved run has ", cells.size(), " cells and ", points.size(),
                                          " spawn points, but there are ", round.board.Contents().size(),
                                          " and ", round.tray.size()));
  }
  Round read = round;
  for (size_t i = 0; i < read.board.Contents().size(); ++i) {
    const bool isFilled = cells[i].at("isFilled").get<bool>();
    read.board.Contents()[i] = isFilled ? format.read(cells[i].at("placedTetrimoPiece")) : kNothing;
  }
  for (size_t slot = 0; slot < read.tray.size(); ++slot) {
    const bool isFilled = points[slot].at("isFilled").get<bool>();
    read.tray[slot] = isFilled ? ReadPiece(points[slot].at("assiendTetrimo"), format, read.board) : Piece{};
  }
  round = read;
}

}  // namespace arcade
