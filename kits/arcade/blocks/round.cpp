#include "kits/arcade/blocks/round.h"

#include <algorithm>
#include <utility>

namespace arcade {

Layout Rules::LayOut(engine::Vec2 cellSize, float distance) const {
  return {rows, columns, cellSize * sizeInPitch + engine::Vec2{distance, distance}, {}, snapLimit};
}

int Outcome::Lines() const {
  int lines = 0;
  for (const Clearing& clearing : clearings) lines += int(clearing.lines.size());
  return lines;
}

void Round::Deal(engine::Random& random) {
  for (Piece& piece : tray) piece = rules_->drawPiece(random, deals);
  ++deals;
}

bool Round::HasToSpawnNewTetrimos() const { return std::ranges::all_of(tray, &Piece::empty); }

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

Outcome Round::Play(int slot, std::span<const Cell> cells) {
  const int placed = int(tray[size_t(slot)].size());
  Place(slot, cells);
  Outcome outcome = Clear();
  outcome.points += placed * rules_->pointsPerPlacedBlock;
  return outcome;
}

Outcome Round::Play(const Move& move) {
  std::vector<Cell> cells;
  for (const Block& block : tray[size_t(move.slot)]) cells.push_back(move.first + block.offset);
  return Play(move.slot, cells);
}

void Round::Place(int slot, std::span<const Cell> cells) {
  const Piece piece = std::exchange(tray[size_t(slot)], {});
  for (size_t i = 0; i < piece.size(); ++i) board.Set(cells[i], piece[i].content);
  landed_.assign(cells.begin(), cells.end());
}

Outcome Round::Clear() {
  Outcome outcome;
  for (auto lines = rules_->completed(board, landed_); !lines.empty();
       lines = rules_->completed(board, landed_)) {
    Clearing clearing{lines, board, board};
    for (const Line& line : lines) clearing.points += board.Empty(line) * rules_->pointsPerClearedBlock;
    clearing.after = board;
    outcome.points += clearing.points;
    outcome.clearings.push_back(std::move(clearing));
  }
  if (outcome.Lines() > 1) outcome.points += rules_->pointsForSeveralLines;
  return outcome;
}

}  // namespace arcade
