// The board of a block puzzle and the pieces that are laid on it, in whole cells.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

namespace arcade {

// Rows count downwards, columns to the right, both from 0.
struct Cell {
  int row = 0, column = 0;

  constexpr Cell operator+(Cell o) const { return {row + o.row, column + o.column}; }
  constexpr Cell operator-(Cell o) const { return {row - o.row, column - o.column}; }
  constexpr bool operator==(const Cell&) const = default;
};

// What lies on a cell, as the game counts it: a number, a colour, the piece that filled it. 0 is nothing.
using Content = int;
inline constexpr Content kNothing = 0;

// A piece is its blocks, each at its distance from the first one. Without blocks it is no piece.
struct Block {
  Cell offset;
  Content content = kNothing;
  constexpr bool operator==(const Block&) const = default;
};
using Piece = std::vector<Block>;

// The cells of a drawn shape, as distances from its first one: "## #." is a corner. Rows are parted by a
// blank, '#' is a cell and anything else a gap.
std::vector<Cell> CellsOf(std::string_view drawing);
// A piece whose contents are drawn as digits: "25" lies flat, "4 3" stands upright.
Piece PieceOf(std::string_view digits);

// Cells that clear together: a row from left to right, a column from top to bottom, or a group.
using Line = std::vector<Cell>;

class Board {
 public:
  Board(int rows, int columns);

  int Rows() const { return rows_; }
  int Columns() const { return columns_; }
  bool Contains(Cell cell) const {
    return cell.row >= 0 && cell.row < rows_ && cell.column >= 0 && cell.column < columns_;
  }
  // Of a cell on the board.
  Content At(Cell cell) const { return contents_[Index(cell)]; }
  void Set(Cell cell, Content content) { contents_[Index(cell)] = content; }
  bool IsFree(Cell cell) const { return Contains(cell) && At(cell) == kNothing; }
  // Every cell, row by row from the top left.
  std::span<const Content> Contents() const { return contents_; }
  std::span<Content> Contents() { return contents_; }

  // With its first block on `first`.
  bool Fits(const Piece& piece, Cell first) const;
  bool FitsAnywhere(const Piece& piece) const;

  // Empties the cells and tells how many of them held something.
  int Empty(std::span<const Cell> cells);
  // The filled cells that don't lie on the border.
  std::vector<Cell> FilledInside() const;

  Line Row(int index) const;
  Line Column(int index) const;
  // The rows, then the columns whose contents satisfy the condition; all are judged on the board as it is.
  std::vector<Line> LinesWhere(const std::function<bool(std::span<const Content>)>& condition) const;

  bool operator==(const Board&) const = default;

 private:
  size_t Index(Cell cell) const { return size_t(cell.row * columns_ + cell.column); }
  int rows_, columns_;
  std::vector<Content> contents_;
};

// Conditions for clearing a line.
bool IsFull(std::span<const Content> line);
bool SumsToTen(std::span<const Content> line);

}  // namespace arcade
