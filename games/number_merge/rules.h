// Numbers on a board of 5 x 5. A card changes the number of one block. Three or more equal neighbours merge
// into one that is higher by one, the columns close up, new blocks fall, and so it goes on until the board is
// at rest.
//
// Nothing here needs a scene or a clock: the board's page plays what a round says, and a bot plays a thousand
// rounds in seconds.
#pragma once

#include <optional>
#include <vector>

#include "games/number_merge/static_data.h"

namespace mergeblock {

struct Cell {
  int column = 0, line = 0;  // from the left, from the bottom
  bool operator==(const Cell&) const = default;
};

// Where the first two cards of the lesson belong.
inline constexpr Cell kLessonCells[]{{1, 2}, {2, 2}};

struct Block {
  int number = 0;
  bool isDiamond = false;  // pays a token to whoever merges or removes it
  bool operator==(const Block&) const = default;
};

// One block of a chain that slides to its neighbour on the way to the block where all merge.
struct MergeStepData {
  static constexpr float MergeTime = 0.1f;  // seconds for a step
  Cell target, merge;                       // it slides from `merge` to `target`
  int StepNumber = 1;                       // how far it is from the end of the way
};

struct Chain {
  Cell target;     // stays and grows
  int number = 0;  // of all its blocks
  std::vector<MergeStepData> steps;
  int stepCount = 0;  // of the longest way

  int Count() const { return int(steps.size()) + 1; }
  int BlockScore() const { return number * (Count() - 2) * 10; }
  int Score() const { return Count() * BlockScore(); }
};

// What a round does by itself, one thing after the other. Cells are those before it happened, except of a
// refill.
struct Happening {
  enum Kind { kMerge, kRemoval, kRefill } kind = kRefill;
  Chain chain;                  // of a merge
  std::vector<Cell> cells;      // the removed blocks, or the new ones
  std::optional<Cell> diamond;  // was collected there
};

// A round with all that a move changes in it. A copy of it can be played on its own.
class Round {
 public:
  std::vector<std::vector<Block>> columns;  // each from the bottom up
  std::vector<int> cards;                   // the front one first
  int curScore = 0;
  int curMaxNumber = GameStaticData::InitNumberMax;  // the highest of this round
  int rewardDiamond = 0;                             // tokens from diamonds
  int ReviveCount = GameStaticData::ReviveCount, FillCount = GameStaticData::FillCount;
  int mergeStep = 0;                                     // drops since the last diamond ...
  int diamondNeedStep = GameStaticData::DiamondMinStep;  // ... and how many bring the next one

  // --- Dealing ---
  void DealBoard(Random& chance);  // no two neighbours are equal
  void DealLesson();
  void DealCards(Random& chance);  // up to a full tray
  int GetCardNumber(Random& chance) const;
  int GetMergeNumber(Random& chance) const;  // of a new block
  void DrawDiamondStep(Random& chance);

  // --- Moves. Next() tells what follows, until it has nothing more to tell ---
  bool TakesCard(Cell cell) const { return At(cell).number < GameStaticData::MaxNumber; }
  // The front card changes this block. Returns whether that collected a diamond.
  bool PlayCard(Cell cell, Random& chance);
  Happening Remove(const std::vector<Cell>& cells, Random& chance);
  std::optional<Happening> Next(Random& chance);

  // --- Questions ---
  const Block& At(Cell cell) const { return columns[size_t(cell.column)][size_t(cell.line)]; }
  std::vector<Cell> CellsWith(int number) const;
  std::optional<Chain> GetMergeItemsBaseTarget(Cell start) const;  // the chain that this block belongs to
  std::optional<Chain> GetMergeItemsBaseStart() const;  // the one that begins highest, then leftmost
  std::optional<Cell> Diamond() const;

 private:
  Block& Change(Cell cell) { return columns[size_t(cell.column)][size_t(cell.line)]; }
  bool IsDealtBeside(Cell cell, int number) const;
  void Visit(Cell from, int step, Chain& chain) const;
  void RaiseNumber(Cell cell, int by);
  bool CollectDiamond(Cell cell, Random& chance);
  Happening Merge(const Chain& chain, Random& chance);
  Happening Refill(Random& chance);
  void Take(std::vector<Cell> cells);

  std::optional<Cell> played_;  // the card of this move lies there, and nothing has come of it yet
};

}  // namespace mergeblock
