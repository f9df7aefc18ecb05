// One round of a block puzzle without its scene: a board, three pieces that wait, and what a move brings.
#pragma once

#include <array>
#include <functional>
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
  // Farther than this from its nearest cell, a block does not land. In cells: with less than 0.71 it is
  // refused above the corners of free ones.
  float snapLimit = 0.75f;

  int pointsPerPlacedBlock = 0;
  int pointsPerClearedBlock = 0;
  int pointsForSeveralLines = 0;  // once for a move that clears more than one

  // The lines that clear now, given the cells that the latest piece landed on. Asked again after each
  // clearing, until there are none.
  std::function<std::vector<Line>(const Board&, std::span<const Cell> landed)> completed = {};
  std::function<Piece(engine::Random&, int earlierDeals)> drawPiece = {};

  Layout LayOut(engine::Vec2 cellSize, float distance) const;
};

// A waiting piece, and the cell for its first block.
struct Move {
  int slot = 0;
  Cell first;
};

// Lines that clear at the same time.
struct Clearing {
  std::vector<Line> lines;
  Board before, after;  // as they lay on it, and without them
  int points = 0;
};

// What a move brings: its points in all, and its clearings, each made possible by the one before.
struct Outcome {
  int points = 0;
  std::vector<Clearing> clearings;
  int Lines() const;
};

// A plain value: a copy is a snapshot to return to.
class Round {
 public:
  // The rules must outlive the round.
  explicit Round(const Rules& rules) : board(rules.rows, rules.columns), rules_(&rules) {}
  explicit Round(Rules&&) = delete;

  Board board;
  Tray tray;
  int deals = 0;

  void Deal(engine::Random& random);
  bool HasToSpawnNewTetrimos() const;
  // Whether a waiting piece fits anywhere.
  bool HasMove() const;
  // No piece that waits fits any more, and no new ones are due.
  bool IsOver() const { return !HasToSpawnNewTetrimos() && !HasMove(); }
  std::vector<Move> Moves() const;

  Outcome Play(int slot, std::span<const Cell> cells);
  Outcome Play(const Move& move);

  // The two halves of a move, for a lesson that talks in between.
  void Place(int slot, std::span<const Cell> cells);
  Outcome Clear();

 private:
  const Rules* rules_;
  std::vector<Cell> landed_;
};

}  // namespace arcade
