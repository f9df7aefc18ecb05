// Shows by prepared boards how the game is played. The run that was going on waits meanwhile.
#pragma once

#include "games/block_placement/grid.h"

namespace blocks {

struct TutorialSettings {
  std::string title, completed;  // what is asked for, and what was shown by it
  // The board, a text for each row: '#' is filled, '1' where the first step's piece belongs, and so on.
  std::vector<std::string> board;
  std::vector<std::string> tetrimoToSpawn;  // the piece at each spawn point, by its name; empty: none
  std::vector<int> steps;                   // the spawn point of each step's piece
};

// A hand that glides from a piece to where the finger has to go, again and again.
class TutorialHand : public Component {
 public:
  void Show(Vec2 from, Vec2 to);
  void StopMoveAndHide();

 private:
  Routine MoveAndFade(Vec2 from, Vec2 to);
  Ref<Task> moving_;
};

class TutorialManager : public Latest<TutorialManager> {
 public:
  std::vector<TutorialSettings> tutorialsSettings;
  Ref<Object> displayObjects;  // all that is seen of it
  Ref<TutorialHand> tutorialHand;
  Ref<Text> title;
  Ref<Object> tutorialCompletedElements, onCompletedGraphic;  // the graphic zooms in
  Ref<Text> completedText;

  void Show();  // from the first one on
  void ShowIfNeverAppeared();
  bool IsShowingTutorial() const { return bool(run_); }
  void EndTutorial();  // the run goes on as it was

  // Outside of a tutorial everything may be picked and filled.
  bool MayPick(const Tetrimo& piece) const;
  bool IsFillable(Cell cell) const;
  void OnPicked();
  void OnDropped();
  void OnPlaced();
  void OnNextStepButtonClick();

 private:
  const TutorialSettings& Shown() const { return tutorialsSettings[tutorial_]; }
  Ref<TetrimoSpawnPoint> ClickableSpawnPoint() const;
  std::vector<Cell> FillableCells() const;
  void InitializeTutorial(size_t index);
  void ShowTutorialStep(size_t index);
  void ShowHand();
  void SetIlluminated(bool illuminated);
  Routine ShowCompleted();

  std::optional<Round> run_;  // that waits
  size_t tutorial_ = 0, step_ = 0;
};

}  // namespace blocks
