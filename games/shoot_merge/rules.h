// Which bricks join, which of them stays, and which value is shot next: no scene, no component.
#pragma once

#include <optional>
#include <vector>

#include "engine/core/random.h"
#include "games/shoot_merge/constants.h"

namespace merge2048 {

// The values of five columns of bricks that hang from the top without gaps.
using Board = std::array<std::vector<int>, kColumns>;

// Codes of the neighbour that a brick slides to.
enum Direction { kNowhere, kLeft, kRight, kAbove, kBelow };

// What becomes of a brick in a merge: it is doubled so many times, or slides into a neighbour and is gone.
struct Fate {
  int doublings = 0;
  Direction slides = kNowhere;
};
using Fates = std::array<std::vector<Fate>, kColumns>;

// Each group of touching equal bricks becomes one brick that doubles once for every other one. Where two
// could stay, the one nearer to the column of the last shot does. None when no equal bricks touch.
std::optional<Fates> FindMerges(const Board& board, int lastShot);

// The board when all have slid and doubled.
Board AfterMerges(const Board& board, const Fates& fates);

int Log2(int value);  // of a power of two

// A value that can be drawn, and how often beside the others.
struct ValuePer {
  int Value = 0, Per = 0;
};
using ValueTable = std::vector<ValuePer>;
ValueTable ClassicValues();  // 2 to 64, all alike

// 0 when nothing can be drawn.
int DrawValue(const ValueTable& values, engine::Random& random);

}  // namespace merge2048
