#include "kits/arcade/blocks/round.h"

#include <algorithm>
#include <utility>

namespace arcade {

Layout Rules::LayOut(engine::Vec2 cellSize, float distance, engine::Vec2 middle) const {
  return {rows, columns, cellSize * sizeInPitch + engine::Vec2{distance, distance}, middle, snapLimit};
}

void Round::Deal(engine::Random& random) {
  for (Piece& piece : tray) piece = rules_->drawPiece(random);
}

bool Round::IsTrayEmpty() const { return std::ranges::all_of(tray, &Piece::empty); }

bool Round::HasMove() const {
  return std::ranges::any_of(tray,
                             [&](const Piece& piece) { return !piece.empty() && board.FitsAnywhere(piece); });
}

std::vector<Move> Round::Moves() const {
  std::vector<Move> moves;
  for (int slot = 0; slot < kTraySlots; ++slot) {
    const Piece& piece = tray[size_t(slot)];
    for (int row = 0; !piece.empty() && row < board.Rows(); ++row) {
      for (int column = 0; column < board.Columns(); ++column) {
        if (board.Fits(piece, {row, column})) moves.push_back({slot, {row, column}});
      }
    }
  }
  return moves;
}

int Round::Place(int slot, std::span<const Cell> cells) {
  const Piece piece = std::exchange(tray[size_t(slot)], {});
  for (size_t i = 0; i < piece.size(); ++i) board.Set(cells[i], piece[i].content);
  landed_.assign(cells.begin(), cells.end());
  return int(piece.size()) * rules_->pointsPerPlacedBlock;
}

int Round::Clear(const Line& line) { return board.Empty(line) * rules_->pointsPerClearedBlock; }

int Round::Play(int slot, Cell first) {
  std::vector<Cell> cells;
  for (const Block& block : tray[size_t(slot)]) cells.push_back(first + block.offset);
  int points = Place(slot, cells);
  int cleared = 0;
  for (auto lines = Completed(); !lines.empty(); lines = Completed()) {
    for (const Line& line : lines) points += Clear(line);
    cleared += int(lines.size());
  }
  return points + BonusFor(cleared);
}

}  // namespace arcade
