// Bricks hang in five columns from a press, which sinks to a line. The player shoots numbers at them; equal
// ones that touch merge, which pushes the press up, and so it goes on until the board is at rest.
//
// Nothing here needs a scene or a clock: the run shows what a round says, and bots play thousands of rounds
// in seconds.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/core/random.h"
#include "games/shoot_merge/constants.h"

namespace merge2048 {

// The values of five columns of bricks that hang from the top without gaps.
using Board = std::array<std::vector<int>, kColumns>;

struct Cell {
  int column = 0, row = 0;  // from the left, from the top
};
int At(const Board& board, Cell cell);  // 0 where no brick is
int Count(const Board& board, int value);
int Highest(const Board& board);
int Tallest(const Board& board);  // rows of the longest column

// Codes of the neighbour that a brick slides to.
enum Direction { kNowhere, kLeft, kRight, kAbove, kBelow };

// What becomes of a brick: it is doubled so many times, or slides away and is gone.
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

// What a board does by itself, one thing after the other.
struct Happening {
  enum Kind {
    kRest,      // nothing more
    kMerge,     // equal bricks slide together ...
    kGrowth,    // ... and have become one
    kClearing,  // one beyond the highest value drops all others
  } kind = kRest;
  Fates fates;                 // of kMerge and kClearing
  std::optional<int> landing;  // the column that a shot has reached just now
};

// A game with all that a shot changes in it. A copy of it can be played on its own.
class Round {
 public:
  static constexpr float HitValue = 12;        // by which a shot pushes the press up
  static constexpr float CombineValue = 6;     // and a merge, for each doubling that its value is worth
  static constexpr int MaxValueScore = 20000;  // for what is beyond the highest value

  Board board;
  int score = 0;
  float depth = 0;                           // units that the press has sunk
  float height = 0;                          // where it is seen: it follows smoothly
  float time = 0;                            // seconds that a level still gives
  std::map<int, int> merged = NoneMerged();  // how often each value was made

  // --- Moves. Next() tells what follows as soon as nothing moves any more, until the board is at rest ---
  void Shoot(int column, int value);
  Happening Next();
  void Settle();  // all of it at once
  void Sink(float speed, float seconds);
  void Continue();  // a second chance: the upper rows stay

  // --- Questions ---
  bool IsAtRest() const { return isAtRest_; }
  float Room() const;  // between the lowest brick and the line
  bool IsLost() const { return Room() <= 0 || time < 0; }
  bool MayStillMerge() const;  // it was left before all had merged: the next shot goes on with that
  static int ScoreOf(int made) { return made > GameConstant::BrickMaxValue ? MaxValueScore : made; }

 private:
  static std::map<int, int> NoneMerged();
  void Grow(const Fates& fates);
  void AddBrickNumDic(int value);
  std::optional<Fates> Clear();

  int m_LasetSelect = -1;  // column of the last shot
  bool isFlying_ = false, isAtRest_ = true;
  std::optional<Fates> merging_;  // what slides just now
};

// A value that can be drawn, and how often beside the others.
struct ValuePer {
  int Value = 0, Per = 0;
};
using ValueTable = std::vector<ValuePer>;
ValueTable ClassicValues();  // 2 to 64, all alike

// 0 when nothing can be drawn.
int DrawValue(const ValueTable& values, engine::Random& random);

}  // namespace merge2048
