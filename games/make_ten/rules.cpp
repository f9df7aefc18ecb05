#include "games/make_ten/rules.h"

#include <algorithm>

#include "kits/arcade/blocks/dealing.h"

namespace ten {

using arcade::Board;
using arcade::Cell;
using arcade::Piece;

namespace {

constexpr Shape kShapes[] = {
    {"#", 3},  {"##", 3}, {"# #", 3}, {"###", 1.5f}, {"# # #", 1.5f},
    {"## #."}, {"## .#"}, {".# ##"},  {"#. ##"},     {"## ##"},
};

struct Number {
  int value;
  float weight;
};
constexpr Number kNumbers[] = {{1, 25}, {2, 25}, {3, 20}, {4, 15}, {5, 10}, {kHighestNumber, 5}};

Piece DrawPiece(engine::Random& random) {
  Piece piece;
  for (Cell cell : arcade::CellsOf(arcade::PickByWeight(kShapes, &Shape::weight, random).drawing)) {
    piece.push_back({cell, arcade::PickByWeight(kNumbers, &Number::weight, random).value});
  }
  return piece;
}

}  // namespace

const arcade::Rules kRules{
    .rows = 5,
    .columns = 5,
    .snapLimit = 0.8f,
    .pointsPerClearedBlock = 1,
    .pointsForSeveralLines = 5,
    .completed = [](const Board& board, auto) { return board.LinesWhere(arcade::SumsToTen); },
    .drawPiece = DrawPiece,
};

std::span<const Shape> Shapes() { return kShapes; }

Piece PieceOf(std::string_view numbers) {
  auto isNumber = [](char mark) { return mark >= '1' && mark <= '9'; };
  std::string drawing(numbers), values;
  std::ranges::copy_if(numbers, std::back_inserter(values), isNumber);
  std::ranges::replace_if(drawing, isNumber, '#');
  Piece piece;
  for (Cell cell : arcade::CellsOf(drawing)) piece.push_back({cell, values[piece.size()] - '0'});
  return piece;
}

std::vector<Cell> FilledInside(const Board& board) {
  std::vector<Cell> cells;
  for (int row = 1; row + 1 < board.Rows(); ++row) {
    for (int column = 1; column + 1 < board.Columns(); ++column) {
      if (!board.IsFree({row, column})) cells.push_back({row, column});
    }
  }
  return cells;
}

}  // namespace ten
