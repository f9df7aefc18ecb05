// The board, on which neighbours of one colour hold on to each other and large groups merge.
#pragma once

#include "games/colour_merge/interlocks.h"
#include "games/colour_merge/rules.h"
#include "kits/arcade/blocks/grid.h"

namespace merge {

class Grid : public arcade::Grid {
 public:
  static constexpr LatestAs<Grid> instance{};
  Ref<Interlocks> interlocks;
  Ref<Object> mergingBlock, mergingGroup;  // templates
  Ref<Object> glow, glowJoin;              // behind a group: of a block, and between two
  Ref<Object> splash;
  std::vector<Ref<Clip>> mergeSounds;  // of the smallest group, of one block more and so on

  Grid() : arcade::Grid(kRules, kCellSize, kCellDistance) {}

  // The blocks that a bomb aims at are black.
  void ShowAimedAt(const std::vector<Cell>& cells);
  void BlowAway(const std::vector<Cell>& cells);

 protected:
  void OnShown(const Board& board) override { interlocks->Show(board); }
  Routine ShowClearing(Clearing clearing) override;

 private:
  Routine Merge(arcade::Line group, Content color);
  void ShowGlow(const arcade::Line& group, const Ref<Object>& merging);
  void ShowSplash(Cell cell, Content color, int worth = 1);
  std::vector<Cell> aimedAt_;
};

}  // namespace merge
