// Leads a run of an arcade game from the menu to its end.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// What happens when no move is left, or the player is hit. Each game says in which order.
enum class EndStep {
  kOfferRevive,      // a revived run goes on, and the steps after this one are dropped
  kStop,             // the run is over: nothing is resumed any more
  kShowNoMoreMoves,  // if the game asks for it
  kWait,             // as long as the game asks for
  kTellHub,
  kPlaySound,
  kHideInGame,  // before the offer; kShowGameOver does it anyway, and a revive has to show it again
  kShowGameOver,
  kReportScore,
  kShowInterstitial,
};

// A game derives its manager, puts it into its play scene and fills in what only it knows. Which parts exist
// in the scene (score, sounds, windows, revive offer, splash) is up to the game: a missing one is passed
// over.
class PendryGameManager : public Latest<PendryGameManager> {
 public:
  enum class GameState { kMenu, kGame, kGameover, kShop } gameState = GameState::kMenu;
  bool oneMoreChanceUsed = false;  // this run was revived
  // From which run on, counted over all visits, the first run of a visit begins with an interstitial; below
  // 0: never.
  int minPersistentMatchesCountToShowInterstitialOnFirstGame = -1;

  // For the play button, the restart button and the end of a tutorial. A run that was interrupted is resumed.
  void StartGame();
  // Forgets the run that is going on, or its save, and starts a new one.
  void RestartGame();
  // Nothing happens unless a run is going on: a move and the pieces after it may both find that it is over.
  void GameOver(float delay = 0, bool doNoMoreMovesAnimation = true);
  // The run goes on as after a second chance, with or without an offer.
  void GoOn();
  // The player leaves a run that goes on: to the menu, to all games or by closing the program.
  void LeaveRun();

  bool HasToResumeGameState() const;
  void SetHasToResumeGameState(bool resumes);
  int PersistentMatchesCount() const;
  int CurrentSessionMatchesCount() const;  // of this visit of the game

  void OnStart() override;
  void OnQuit() override { LeaveRun(); }
  bool OnBackKey() override;  // asks before a run ends that can't be resumed

 protected:
  // --- What a game's constructor sets ---
  std::vector<EndStep> ending{
      EndStep::kOfferRevive, EndStep::kStop,         EndStep::kShowNoMoreMoves, EndStep::kWait,
      EndStep::kPlaySound,   EndStep::kShowGameOver, EndStep::kReportScore,     EndStep::kShowInterstitial};
  std::string resumeKey = "hasToResumeGameState";

  // --- What only the game knows ---
  // The board, the obstacles, the pieces. Whatever it throws while it resumes makes the game forget the saved
  // run and begin at its menu.
  virtual void StartMatch(bool resumeMatch) { (void)resumeMatch; }
  virtual void CountGame();        // among all that were played
  virtual void OnGameStarted() {}  // the run is going on
  virtual Routine Revive() { co_return; }
  virtual void OnRunLost() {}  // for good: the last chance to change the score
  // In place of OnRunLost, when the player has left a run that can't be resumed: it still counts and pays,
  // but nothing more is shown.
  virtual void OnRunLeft() {}
  // After the splash; as a rule it resumes a saved run.
  virtual void OnReady();

  void ResetGame(bool resetScore, bool resetOneMoreChance);
  void StopEnding();  // the move that has ended the run is taken back

 private:
  Routine GetReady();
  bool HasToDeactivateSplashScreen() const;
  bool IsFirstInterstitialDue() const;
  Routine End(float delay, bool doNoMoreMovesAnimation);
  Routine Take(EndStep step, float delay, bool doNoMoreMovesAnimation);
  Routine OfferRevive();
  Routine TakeChance();
  Ref<Task> end_;
  bool isCounted_ = true;  // lost or left; before the first run, too
  enum class Answer { kNone, kRevive, kEnd } answer_ = Answer::kNone;
};

}  // namespace arcade
