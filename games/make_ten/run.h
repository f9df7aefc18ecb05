// A run from its start to its end, and what is kept of it.
#pragma once

#include "games/make_ten/framework.h"
#include "games/make_ten/saved.h"

namespace ten {
class PendryGameManager : public arcade::PendryGameManager {
 public:
  static constexpr LatestAs<PendryGameManager> instance{};
  PendryGameManager();

  void RestartGame();  // not while the tutorial shows
  void GoHome();       // to the menu; the run is forgotten
  void KeepForResume();

  static int CurrentGameId();  // each run has its own
  static void SetCurrentGameId(int id);

 protected:
  void StartMatch(bool resumeMatch) override;
  void CountGame() override;
  void OnGameStarted() override;
  void OnReady() override;
  Routine Revive() override;
  void OnRunLost() override;
};

// The run that goes on, in a file; and the latest move, to be taken back.
struct GameSerializer {
  static std::string SavePath();
  static void SaveCurrentStateToFile();
  static void LoadStateFromFile();  // throws when it can't be read

  static void KeepStateBeforeLastMove();
  static void ForgetStateBeforeLastMove();
  static bool HasStateBeforeLastMove();
  static void TakeLastMoveBack();  // unless it was made in another run

 private:
  static std::string SerializeGameState();
  static void LoadGameData(const GameData& data);
};

}  // namespace ten
