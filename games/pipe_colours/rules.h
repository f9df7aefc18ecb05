// How colours flow: cells are turned, sources pour, and what meets in a pipe mixes.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "games/pipe_colours/level.h"

namespace harvask {

enum class CellType { Blank, Start, Middle, End };
enum class Side { L, R, T, B };

// Sides of a cell that are open, and colours that have reached a pipe: one bit each.
using Sides = unsigned;
using Colors = unsigned;
constexpr Side kSides[]{Side::L, Side::R, Side::T, Side::B};
constexpr Sides Bit(Side side) { return 1u << int(side); }
Side Facing(Side side);  // the side of the neighbour there
constexpr Colors Bit(PipeColor color) { return 1u << (int(color) - 1); }

struct CellKind {
  CellType type;
  int correctRotateDelta;                  // turned so often it looks the same again
  std::vector<Sides> pipes;                // as they stand unturned
  std::vector<std::string_view> pictures;  // of each pipe
};
extern const std::array<CellKind, 9> kCellKinds;

PipeColor MixPipeColor(Colors colors);
Sides Turned(Sides sides, int quarters);  // clockwise

class Board {
 public:
  explicit Board(const Level& level);

  using Ways = std::array<int, 7>;  // of each colour
  struct Cell {
    int kind = 0, rotation = 0, rightRotation = 0;
    PipeColor defaultColor = PipeColor::None;
    bool redundant = false, isHint = false;
    std::vector<Colors> fill{};  // of each pipe
    std::vector<Ways> ways{};    // how many pipes each colour has come through

    const CellKind& Kind() const { return kCellKinds[size_t(kind)]; }
    Sides Open(size_t pipe) const { return Turned(Kind().pipes[pipe], rotation); }
    bool HasSide(Side side) const;
    bool IsInRightRotation() const { return (rotation - rightRotation) % Kind().correctRotateDelta == 0; }
    bool HasAnyColor() const;
  };
  int Rows() const { return rows_; }
  int Columns() const { return columns_; }
  int Count() const { return int(cells_.size()); }
  const Cell& At(int index) const { return cells_[size_t(index)]; }

  void Turn(int index, int rotation);  // not one that a hint has fixed
  void Hint(int index);                // turns it as it belongs, for good
  std::vector<int> HintCandidates() const;
  // What the picture of a pipe shows.
  PipeColor ColorOf(int index, size_t pipe) const;
  bool HasItsColor(int end) const;
  // The colour of a source that stands right there and pours into this pipe.
  PipeColor SourceAt(int index, size_t pipe, Side side) const;
  // Open on that side, to a neighbour that is open to it.
  bool IsJoined(int index, Side side) const;
  int Neighbour(int index, Side side) const;  // -1 at the edge and beside a blank
  // Every end has just its colour, and no colour runs out.
  bool IsSolved() const;

 private:
  void Flow();
  void Pour(PipeColor color);
  int rows_, columns_;
  std::vector<Cell> cells_;
};

}  // namespace harvask
