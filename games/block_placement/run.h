// A run from its start to its end, and what is kept of it.
#pragma once

#include "games/block_placement/framework.h"
#include "kits/arcade/blocks/run.h"

namespace blocks {
class PendryGameManager : public BlockRun {
 public:
  static constexpr LatestAs<PendryGameManager> instance{};
  PendryGameManager();
  static int TotalClearLines();  // of all runs

 protected:
  void OnGameStarted() override;
  void OnCleared(const Outcome& outcome) override;
  Routine Revive() override;
  void Save() override;
  void Load() override;
};

}  // namespace blocks
