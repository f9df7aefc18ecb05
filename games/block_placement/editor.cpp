#include "games/block_placement/editor.h"

namespace blocks {

namespace {

// The filled cells as arcade::CellsOf reads them.
std::string DrawingOf(const Board& board, Cell low, Cell high) {
  std::string drawing;
  for (int row = low.row; row <= high.row; ++row) {
    if (!drawing.empty()) drawing += ' ';
    for (int column = low.column; column <= high.column; ++column) {
      drawing += board.IsFree({row, column}) ? '.' : '#';
    }
  }
  return drawing;
}

}  // namespace

void TetrimoGenerator::OnFrame() {
  Ref<Grid> grid = Grid::instance;
  const Vec2 place = Touches().Pointer().World().xy();
  if (!Touches().WentDown() || !grid->layout.Covers(place)) return;
  const Cell cell = grid->layout.NearestTo(place);
  grid->round.board.Set(cell, grid->round.board.IsFree(cell) ? 1 : kNothing);
  grid->ShowBoard();
}

void TetrimoGenerator::Generate() {
  Ref<Grid> grid = Grid::instance;
  const Board& board = grid->round.board;
  Piece piece;
  Cell low{board.Rows(), board.Columns()}, high;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      const Cell cell{row, column};
      if (board.IsFree(cell)) continue;
      piece.push_back({cell, 1});
      low = {std::min(low.row, row), std::min(low.column, column)};
      high = {std::max(high.row, row), std::max(high.column, column)};
    }
  }
  grid->round.tray = {piece};
  ShowTray();
  line->text = piece.empty() ? "" : Join("{\"RENAME\", \"", DrawingOf(board, low, high), "\"},");
  if (piece.empty()) return;
  const Ref<Object> made = TetrimoSpawnPoints().front()->assignedTetrimo->object;
  made->SetName("New Generated Tetrimo (RENAME)");
  for (int i = 0; i < made->ChildCount(); ++i) made->Child(i)->SetName(Join(i));
  const Cell size = high - low + Cell{1, 1};
  made->Add<BoxCollider>()->size = grid->layout.pitch * Vec2{float(size.column), float(size.row)};
}

REGISTER(TetrimoGenerator, seed, line, Generate);

}  // namespace blocks
