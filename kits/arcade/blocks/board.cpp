#include "kits/arcade/blocks/board.h"

#include <algorithm>
#include <numeric>
#include <string>

namespace arcade {

std::vector<Cell> CellsOf(std::string_view drawing) {
  std::vector<Cell> cells;
  Cell at;
  for (char mark : drawing) {
    if (mark == ' ') {
      at = {at.row + 1, 0};
      continue;
    }
    if (mark == '#') cells.push_back(at);
    ++at.column;
  }
  if (cells.empty()) return cells;
  Cell first = cells.front();
  for (Cell& cell : cells) cell = cell - first;
  return cells;
}

Piece PieceOf(std::string_view digits) {
  auto isDigit = [](char mark) { return mark >= '1' && mark <= '9'; };
  std::string drawing(digits), values;
  std::ranges::copy_if(digits, std::back_inserter(values), isDigit);
  std::ranges::replace_if(drawing, isDigit, '#');
  Piece piece;
  for (Cell cell : CellsOf(drawing)) piece.push_back({cell, values[piece.size()] - '0'});
  return piece;
}

Board::Board(int rows, int columns) : rows_(rows), columns_(columns), contents_(size_t(rows * columns)) {}

bool Board::Fits(const Piece& piece, Cell first) const {
  return std::ranges::all_of(piece, [&](const Block& block) { return IsFree(first + block.offset); });
}

bool Board::FitsAnywhere(const Piece& piece) const {
  for (int row = 0; row < rows_; ++row) {
    for (int column = 0; column < columns_; ++column) {
      if (Fits(piece, {row, column})) return true;
    }
  }
  return false;
}

int Board::Empty(std::span<const Cell> cells) {
  int emptied = 0;
  for (Cell cell : cells) {
    if (At(cell) != kNothing) ++emptied;
    Set(cell, kNothing);
  }
  return emptied;
}

std::vector<Cell> Board::FilledInside() const {
  std::vector<Cell> cells;
  for (int row = 1; row + 1 < rows_; ++row) {
    for (int column = 1; column + 1 < columns_; ++column) {
      if (!IsFree({row, column})) cells.push_back({row, column});
    }
  }
  return cells;
}

Line Board::Row(int index) const {
  Line row;
  for (int column = 0; column < columns_; ++column) row.push_back({index, column});
  return row;
}

Line Board::Column(int index) const {
  Line column;
  for (int row = 0; row < rows_; ++row) column.push_back({row, index});
  return column;
}

std::vector<Line> Board::LinesWhere(const std::function<bool(std::span<const Content>)>& condition) const {
  std::vector<Line> lines;
  for (int row = 0; row < rows_; ++row) {
    if (condition(Contents().subspan(Index({row, 0}), size_t(columns_)))) lines.push_back(Row(row));
  }
  std::vector<Content> contents(size_t(rows_), kNothing);
  for (int column = 0; column < columns_; ++column) {
    for (int row = 0; row < rows_; ++row) contents[size_t(row)] = At({row, column});
    if (condition(contents)) lines.push_back(Column(column));
  }
  return lines;
}

bool IsFull(std::span<const Content> line) {
  return std::ranges::none_of(line, [](Content content) { return content == kNothing; });
}

bool SumsToTen(std::span<const Content> line) { return std::accumulate(line.begin(), line.end(), 0) == 10; }

}  // namespace arcade
