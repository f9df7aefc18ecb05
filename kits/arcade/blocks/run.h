// Leads a run of a block puzzle: makes its moves, deals new pieces, ends it and keeps it for the next start.
#pragma once

#include "kits/arcade/blocks/round.h"
#include "kits/arcade/blocks/tray.h"
#include "kits/arcade/game_manager.h"
#include "kits/arcade/score_handler.h"

namespace arcade {

class BlockRun : public PendryGameManager {
 public:
  static constexpr LatestAs<BlockRun> instance{};
  // Set in the scene: whether an ad comes on these two ways out of a run. Neither waits for it.
  bool showInterstitialOnRestart = false, showInterstitialOnHome = false;
  bool isNoNewGame = false;  // the next start: a lesson lies over it, or came before the first move

  // A piece was let go over these free cells. The move is made, scored and kept inside the call; what is seen
  // of it follows in its own time.
  void MakeMove(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells);
  void RestartGame();  // not while a tutorial shows
  void GoHome();       // to the menu; the run is forgotten
  void KeepForResume();
  virtual void OnCleared(const Outcome&) {}    // in a lesson, too
  bool OnBackKey() override { return false; }  // whoever has made a move finds the run again

 protected:
  // --- What only the game knows ---
  virtual void Save() = 0;
  virtual void Load() = 0;  // throws when the saved run can't be read
  virtual void OnMoveBegins() {}
  // No piece that still waits fits after the move; as a rule a part of a best score is paid then.
  virtual void OnMoveEndsRun() { ScoreHandler::instance->PayForBestScore(kPartOfScore); }
  static constexpr int kPartOfScore = 4;

  void StartMatch(bool resumeMatch) override;
  void CountGame() override;
  void OnGameStarted() override;
  Routine Revive() override;

 private:
  void Score(const Outcome& outcome);
  Routine Practise(Ref<Task> move);
  Routine EndWhenSeen(Ref<Task> move);
};

// Asks before a run that has points is thrown away. It stands on a dialog.
class RunQuestion : public Component {
 public:
  Event<> onYes;
  void Ask();
  void OnYesClick();
};

// Adds to what a game counts over all its runs under this name, and tells the statistics.
void CountMidRoundRewards(std::string_view name, int more);

}  // namespace arcade
