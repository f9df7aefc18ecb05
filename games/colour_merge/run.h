// A run from its start to its end, and what is kept of it.
#pragma once

#include "games/colour_merge/bomb.h"
#include "games/colour_merge/saved.h"
#include "kits/arcade/blocks/undo.h"

namespace merge {

class PendryGameManager : public UndoableRun {
 public:
  static constexpr LatestAs<PendryGameManager> instance{};
  Match currentMatch;
  Ref<Object> droppableBomb;  // template

  // One is left, none lies there, there is something to blow away, and the run isn't lost.
  bool CanSpawnBomb() const;
  // It comes once all that was laid is seen. The waiting pieces hide until it has exploded.
  void SpawnBomb() { Run(BringBomb()); }
  void RemoveBomb();
  void LoadGameData(const std::string& text);  // a saved run, which shows at once

  void OnStart() override;

 protected:
  void StartMatch(bool resumeMatch) override;
  void OnGameStarted() override;
  void OnCleared(const Outcome& outcome) override;
  std::string SerializeGameState() const override;
  void DeserializeGameState(const std::string& text) override;

 private:
  Routine BringBomb();
  Ref<Bomb> spawnedBomb_;
};

}  // namespace merge
