#include "games/pipe_colours/sketch.h"

#include <algorithm>
#include <bit>

namespace harvask {

namespace {

constexpr int kStart = 1, kEnd = 2;  // of kCellKinds

}  // namespace

void Sketch::Begin(Level first) {
  if (std::any_of(level.cellList.begin(), level.cellList.end(), [](auto& cell) { return cell.CellIndex; }))
    Remember();
  level = std::move(first);
  Resize(level.row, level.column);
}

void Sketch::TakeBack() {
  while (!before_.empty()) {
    const Level last = std::move(before_.back());
    before_.pop_back();
    if (last == level) continue;
    level = last;
    return;
  }
}

void Sketch::Resize(int rows, int columns) {
  std::vector<LevelCellData> cells(size_t(rows * columns));
  for (int y = 0; y < std::min(rows, level.row); ++y) {
    for (int x = 0; x < std::min(columns, level.column); ++x) {
      const size_t old = size_t(y * level.column + x);
      if (old < level.cellList.size()) cells[size_t(y * columns + x)] = level.cellList[old];
    }
  }
  level.row = rows;
  level.column = columns;
  level.cellList = std::move(cells);
}

void Sketch::Put(int index, int kind, PipeColor color) {
  LevelCellData& cell = At(index);
  if (kind == 0) {
    cell = {};
    return;
  }
  const bool hasColor = kind == kStart || kind == kEnd;
  cell.CellIndex = kind;
  cell.DefaultColor = hasColor ? color : PipeColor::None;
  cell.Redundant = cell.Redundant && !hasColor;
}

void Sketch::Draw(int from, int to, PipeColor color) {
  const int step = to - from;
  const Side side = step == 1 ? Side::R : step == -1 ? Side::L : step > 0 ? Side::B : Side::T;
  Open(from, side, kStart, color);
  Open(to, Facing(side), kEnd, color);
  const Board board = Solution();
  for (int i = 0; i < board.Count(); ++i) {
    if (At(i).CellIndex == kEnd && board.At(i).fill[0])
      At(i).DefaultColor = MixPipeColor(board.At(i).fill[0]);
  }
}

void Sketch::Open(int index, Side side, int cap, PipeColor color) {
  const Board board = Solution();
  if (board.At(index).HasSide(side)) return;
  LevelCellData& cell = At(index);
  Sides sides = Bit(side);  // to which it leads from now on
  for (Side other : kSides) {
    if (cell.CellIndex != kStart && board.IsJoined(index, other)) sides |= Bit(other);
  }
  const bool isCap = std::has_single_bit(sides), wasCap = cell.DefaultColor != PipeColor::None;
  int kind = !isCap ? kEnd + 1 : wasCap ? cell.CellIndex : cap, quarters = 0;
  while (Turned(kCellKinds[size_t(kind)].pipes[0], quarters) != sides) {
    if (++quarters == 4) quarters = 0, ++kind;
  }
  Put(index, kind, wasCap ? cell.DefaultColor : color);
  cell.CurrentRotationValue = cell.RightRotationValue = quarters;
}

void Sketch::Mix(const std::function<int(int)>& below) {
  constexpr int kTries = 50;  // crossings alone can't be mixed
  for (int i = 0; i < kTries; ++i) {
    for (LevelCellData& cell : level.cellList) {
      if (cell.CellIndex != 0) cell.CurrentRotationValue = below(4);
    }
    if (!Board(level).IsSolved()) return;
  }
}

Board Sketch::Solution() const {
  Level solved = level;
  for (LevelCellData& cell : solved.cellList) cell.CurrentRotationValue = cell.RightRotationValue;
  return Board(solved);
}

std::string Sketch::Fault() const {
  const Board solution = Solution();
  int ends = 0;
  for (int i = 0; i < solution.Count(); ++i) {
    if (solution.At(i).Kind().type != CellType::End) continue;
    if (!solution.HasItsColor(i)) return "An end lacks its colour.";
    ++ends;
  }
  if (ends == 0) return "Draw a line: a source, its pipes and an end.";
  if (!solution.IsSolved()) return "A colour runs out.";
  if (Board(level).IsSolved()) return "It begins solved: mix it.";
  return "";
}

}  // namespace harvask
