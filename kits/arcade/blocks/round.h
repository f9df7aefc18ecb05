// One round of a block puzzle without its scene: a board, three pieces that wait, and the steps of a move.
#pragma once

#include <array>
#include <functional>
#include <limits>
#include <span>
#include <vector>

#include "engine/core/random.h"
#include "kits/arcade/blocks/board.h"
#include "kits/arcade/blocks/layout.h"

namespace arcade {

inline constexpr int kTraySlots = 3;
using Tray = std::array<Piece, kTraySlots>;  // a slot whose piece was placed holds no blocks

// What makes one block puzzle differ from another.
struct Rules {
  int rows = 0, columns = 0;
  // From one cell to the next it is this share of a cell's size and the scene's distance between cells.
  float sizeInPitch = 1;
  // Farther than this from its nearest cell, a block does not land. In world units.
  float snapLimit = std::numeric_limits<float>::infinity();

  int pointsPerPlacedBlock = 0;
  int pointsPerClearedBlock = 0;
  int pointsForSeveralLines = 0;  // once for a move that clears more than one

  // The lines that clear now, given the cells that the latest piece landed on. Asked again after each
  // clearing, until there are none.
  std::function<std::vector<Line>(const Board&, std::span<const Cell> landed)> completed = {};
  std::function<Piece(engine::Random&)> drawPiece = {};

  Layout LayOut(engine::Vec2 cellSize, float distance, engine::Vec2 middle = {}) const;
};

// A waiting piece, and the cell for its first block.
struct Move {
  int slot = 0;
  Cell first;
};

// A plain value: a copy is a snapshot to return to.
class Round {
 public:
  // The rules must outlive the round.
  explicit Round(const Rules& rules) : board(rules.rows, rules.columns), rules_(&rules) {}
  explicit Round(Rules&&) = delete;

  Board board;
  Tray tray;

  void Deal(engine::Random& random);
  bool IsTrayEmpty() const;
  // Whether a waiting piece fits anywhere. A round is over without a move, unless new pieces are due.
  bool HasMove() const;
  std::vector<Move> Moves() const;

  // The steps of a move, for a scene that shows something in between. Each returns its points.
  int Place(int slot, std::span<const Cell> cells);
  std::vector<Line> Completed() const { return rules_->completed(board, landed_); }
  int Clear(const Line& line);
  int BonusFor(int clearedLines) const { return clearedLines > 1 ? rules_->pointsForSeveralLines : 0; }

  // The whole move at once.
  int Play(int slot, Cell first);

 private:
  const Rules* rules_;
  std::vector<Cell> landed_;
};

}  // namespace arcade
