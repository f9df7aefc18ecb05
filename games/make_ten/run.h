// A run from its start to its end, and what is kept of it.
#pragma once

#include "games/make_ten/framework.h"
#include "kits/arcade/blocks/undo.h"

namespace ten {
class PendryGameManager : public UndoableRun {
 public:
  static constexpr LatestAs<PendryGameManager> instance{};
  PendryGameManager();

  static int TotalMidGameReward();  // how often something was cleared, in all runs

 protected:
  void StartMatch(bool resumeMatch) override;
  void OnReady() override;
  void OnCleared(const Outcome& outcome) override;
  void OnMoveEndsRun() override {}  // it pays when no revive can follow
  void OnRunLost() override;
  void Load() override;
  std::string SerializeGameState() const override;
  void DeserializeGameState(const std::string& text) override;
};

}  // namespace ten
