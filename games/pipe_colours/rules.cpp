#include "games/pipe_colours/rules.h"

#include <algorithm>
#include <bit>
#include <deque>

namespace harvask {

namespace {

constexpr Sides L = Bit(Side::L), R = Bit(Side::R), T = Bit(Side::T), B = Bit(Side::B);

}  // namespace

Side Facing(Side side) {
  switch (side) {
    case Side::L:
      return Side::R;
    case Side::R:
      return Side::L;
    case Side::T:
      return Side::B;
    default:
      return Side::T;
  }
}

const std::array<CellKind, 9> kCellKinds{{
    {CellType::Blank, 1, {}, {}},
    {CellType::Start, 4, {R}, {"start"}},
    {CellType::End, 4, {R}, {"end"}},
    {CellType::Middle, 2, {L | R}, {"straight"}},
    {CellType::Middle, 4, {L | B}, {"corner"}},
    {CellType::Middle, 4, {L | R | B}, {"tee"}},
    {CellType::Middle, 1, {L | R | T | B}, {"cross"}},
    {CellType::Middle, 2, {L | B, R | T}, {"half-corner", "half-corner"}},
    {CellType::Middle, 1, {T | B, L | R}, {"bridge-under", "bridge-over"}},
}};

PipeColor MixPipeColor(Colors colors) {
  using enum PipeColor;
  const auto has = [colors](PipeColor color) { return (colors & Bit(color)) != 0; };
  if (std::has_single_bit(colors)) return PipeColor(std::countr_zero(colors) + 1);
  if (has(A) && has(B)) return has(C) ? ABC : AB;
  if (has(A) && has(C)) return AC;
  return has(B) && has(C) ? BC : None;
}

Sides Turned(Sides sides, int quarters) {
  for (int i = 0; i < quarters % 4; ++i) {
    Sides next = 0;
    if (sides & T) next |= R;
    if (sides & R) next |= B;
    if (sides & B) next |= L;
    if (sides & L) next |= T;
    sides = next;
  }
  return sides;
}

bool Board::Cell::HasSide(Side side) const {
  for (size_t pipe = 0; pipe < fill.size(); ++pipe)
    if (Open(pipe) & Bit(side)) return true;
  return false;
}
bool Board::Cell::HasAnyColor() const {
  return std::any_of(fill.begin(), fill.end(), [](Colors colors) { return colors != 0; });
}

Board::Board(const Level& level) : rows_(level.row), columns_(level.column) {
  for (const LevelCellData& data : level.cellList) {
    Cell cell{data.CellIndex, data.CurrentRotationValue, data.RightRotationValue, data.DefaultColor,
              data.Redundant};
    cell.fill.resize(cell.Kind().pipes.size());
    cell.ways.resize(cell.fill.size());
    cells_.push_back(std::move(cell));
  }
  Flow();
}

void Board::Turn(int index, int rotation) {
  Cell& cell = cells_[size_t(index)];
  if (cell.isHint) return;
  cell.rotation = (rotation % 4 + 4) % 4;
  Flow();
}

void Board::Hint(int index) {
  Turn(index, At(index).rightRotation);
  cells_[size_t(index)].isHint = true;
}

std::vector<int> Board::HintCandidates() const {
  std::vector<int> candidates;
  for (int i = 0; i < Count(); ++i) {
    const Cell& cell = At(i);
    if (cell.Kind().type != CellType::Blank && !cell.isHint && !cell.redundant && !cell.IsInRightRotation())
      candidates.push_back(i);
  }
  return candidates;
}

int Board::Neighbour(int index, Side side) const {
  int x = index % columns_, y = index / columns_;
  if (side == Side::L) --x;
  if (side == Side::R) ++x;
  if (side == Side::T) --y;
  if (side == Side::B) ++y;
  if (x < 0 || y < 0 || x >= columns_ || y >= rows_) return -1;
  const int next = y * columns_ + x;
  return At(next).Kind().type == CellType::Blank ? -1 : next;
}

void Board::Flow() {
  for (Cell& cell : cells_) std::fill(cell.fill.begin(), cell.fill.end(), 0);
  for (int color = int(PipeColor::A); color <= int(PipeColor::ABC); ++color) Pour(PipeColor(color));
}

// From all sources of a colour at once, from pipe to pipe, the nearest first. Sources take nothing in; ends
// pass on what they get.
void Board::Pour(PipeColor color) {
  struct Step {
    int cell;
    Side through;  // the side by which the colour leaves
    int way;
  };
  std::deque<Step> open;
  auto leave = [&](int cell, Sides sides, int way) {
    for (Side side : kSides)
      if (sides & Bit(side)) open.push_back({cell, side, way});
  };
  for (int i = 0; i < Count(); ++i) {
    if (At(i).Kind().type == CellType::Start && At(i).defaultColor == color) leave(i, At(i).Open(0), 1);
  }
  for (; !open.empty(); open.pop_front()) {
    const auto [from, through, way] = open.front();
    const int next = Neighbour(from, through);
    if (next < 0 || At(next).Kind().type == CellType::Start) continue;
    Cell& cell = cells_[size_t(next)];
    for (size_t pipe = 0; pipe < cell.fill.size(); ++pipe) {
      const Sides sides = cell.Open(pipe);
      if (!(sides & Bit(Facing(through))) || (cell.fill[pipe] & Bit(color))) continue;
      cell.fill[pipe] |= Bit(color);
      cell.ways[pipe][size_t(color) - 1] = way;
      leave(next, sides & ~Bit(Facing(through)), way + 1);
    }
  }
}

PipeColor Board::ColorOf(int index, size_t pipe) const {
  const Cell& cell = At(index);
  return cell.Kind().type == CellType::Middle ? MixPipeColor(cell.fill[pipe]) : cell.defaultColor;
}

bool Board::HasItsColor(int end) const { return MixPipeColor(At(end).fill[0]) == At(end).defaultColor; }

PipeColor Board::SourceAt(int index, size_t pipe, Side side) const {
  const int next = Neighbour(index, side);
  const bool pours = next >= 0 && At(next).Kind().type == CellType::Start &&
                     (At(index).Open(pipe) & Bit(side)) && At(next).HasSide(Facing(side));
  return pours ? At(next).defaultColor : PipeColor::None;
}

bool Board::IsJoined(int index, Side side) const {
  const int next = Neighbour(index, side);
  return At(index).HasSide(side) && next >= 0 && At(next).HasSide(Facing(side));
}

bool Board::IsSolved() const {
  for (int i = 0; i < Count(); ++i) {
    const Cell& cell = At(i);
    if (cell.Kind().type == CellType::End && !HasItsColor(i)) return false;
    for (size_t pipe = 0; pipe < cell.fill.size(); ++pipe) {
      if (ColorOf(i, pipe) == PipeColor::None) continue;
      for (Side side : kSides) {
        if (!(cell.Open(pipe) & Bit(side))) continue;
        if (!IsJoined(i, side)) return false;
      }
    }
  }
  return true;
}

}  // namespace harvask
