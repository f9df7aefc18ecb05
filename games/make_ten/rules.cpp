#include "games/make_ten/rules.h"

#include "kits/arcade/blocks/dealing.h"

namespace ten {

using arcade::Board;
using arcade::Cell;
using arcade::Piece;

namespace {

constexpr TetrimoConfiguration kTetrimoConfigurations[] = {
    {"#", 3},  {"##", 3}, {"# #", 3}, {"###", 1.5f}, {"# # #", 1.5f},
    {"## #."}, {"## .#"}, {".# ##"},  {"#. ##"},     {"## ##"},
};

struct TetrimoPieceFaceProbability {
  int faceValue;
  float probability;
};
constexpr TetrimoPieceFaceProbability kTetrimoPieceFaceProbabilities[] = {
    {1, 25}, {2, 25}, {3, 20}, {4, 15}, {5, 10}, {kHighestNumber, 5}};

Piece DrawPiece(engine::Random& random, int) {
  Piece piece;
  for (Cell cell : arcade::CellsOf(
           arcade::PickByWeight(kTetrimoConfigurations, &TetrimoConfiguration::weight, random).drawing)) {
    piece.push_back({cell, arcade::PickByWeight(kTetrimoPieceFaceProbabilities,
                                                &TetrimoPieceFaceProbability::probability, random)
                               .faceValue});
  }
  return piece;
}

}  // namespace

const arcade::Rules kRules{
    .rows = 5,
    .columns = 5,
    .pointsPerClearedBlock = 1,
    .pointsForSeveralLines = 5,
    .completed = [](const Board& board, auto) { return board.LinesWhere(arcade::SumsToTen); },
    .drawPiece = DrawPiece,
};

std::span<const TetrimoConfiguration> TetrimoConfigurations() { return kTetrimoConfigurations; }

}  // namespace ten
