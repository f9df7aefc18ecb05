// A run from its start to its end, and what is kept of it.
#pragma once


#include "games/block_placement/framework.h"

namespace blocks {
class PendryGameManager : public arcade::PendryGameManager {
 public:
  static constexpr LatestAs<PendryGameManager> instance{};
  PendryGameManager();

 protected:
  void StartMatch(bool resumeMatch) override;
  void OnGameStarted() override;
  Routine Revive() override;

 private:
  void KeepForResume();
};

// The run that goes on: its board, its tray and its score.
struct GameStateSerializer {
  static void SaveCurrentState();
  static void LoadLastState();  // throws when the board can't be read
};

}  // namespace blocks
