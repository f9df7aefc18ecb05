// The rules of the sliding bars.
#pragma once

#include "games/sliding_bars/level.h"
#include "kits/puzzle/levels/moves.h"

namespace unblockbar {

using Utils::BarInfo;
using Utils::Level;

// A bar pulled along its axis: right and up are positive. Any distance is one drag.
struct Drag {
  int bar = 0;
  int cells = 0;
  bool operator==(const Drag&) const = default;
};

// One attempt at a level: where the bars stand, the drags made so far, and whether the target bar is out.
// Bars are known by their place in the list. Nothing moves any more once the board is solved.
class Board {
 public:
  explicit Board(const Level& level) : size_(level.matrix), bars_(level.bars) {}

  const std::vector<BarInfo>& Bars() const { return bars_; }
  int Target() const;

  // How far a bar can go along its axis: the lowest cell for its first cell, the highest for its last one.
  struct Limit {
    int low = 0, high = 0;
  };
  // With nothing before it, the target bar can be pulled three cells out of the board.
  Limit LimitOf(int bar) const;
  bool IsWayOutFree() const { return LimitOf(Target()).high >= size_ - 1; }

  // False, and nothing has changed, when the bar does not move or something is in its way.
  bool Move(Drag drag);
  // Takes the last drag back and returns it as it was made.
  std::optional<Drag> Undo();
  int MoveCount() const { return drags_.Count(); }

  // The last drag pulled the target bar to the right, and nothing stands between it and the exit.
  bool IsSolved() const;

 private:
  void Shift(Drag drag);

  int size_;
  std::vector<BarInfo> bars_;
  puzzle::MoveHistory<Drag> drags_;
};

}  // namespace unblockbar
