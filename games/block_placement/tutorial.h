// Shows by prepared boards how the game is played. The run that was going on waits meanwhile.
#pragma once

#include "games/block_placement/grid.h"
#include "kits/arcade/blocks/lesson.h"

namespace blocks {

struct TutorialSettings {
  std::string title, completed;  // what is asked for, and what was shown by it
  // The board, a text for each row: '#' is filled, '1' where the first step's piece belongs, and so on.
  std::vector<std::string> board;
  std::vector<std::string> tetrimoToSpawn;  // the piece at each spawn point, by its name; empty: none
  std::vector<TetrimoDragStep> steps;       // those that need the room of an earlier one draw their cells
  Ref<Object> onCompletedGraphic;           // zooms in when it is done
};

class TutorialManager : public MoveGuide {
 public:
  static constexpr LatestAs<TutorialManager> instance{};
  std::vector<TutorialSettings> tutorialsSettings;
  Ref<Object> displayObjects;  // all that is seen of it
  Ref<Text> title;
  Ref<Object> tutorialCompletedElements;  // what stands around the graphics, too
  Ref<Text> completedText;

  void Show(int tutorial = 0, int step = 0);  // from there on
  void ShowIfNeverAppeared();
  bool IsShowingTutorial() const override { return bool(run_); }
  void EndTutorial();  // the run goes on as it was

  void OnTetrimoReleasedOverGrid() override;
  void OnNextStepButtonClick();

 protected:
  int ClickableSlot() const override { return Shown().steps.at(step_).clickableTetrimoSpawnPoint; }
  bool IsAskedFor(Cell cell) const override;

 private:
  const TutorialSettings& Shown() const { return tutorialsSettings[tutorial_]; }
  void InitializeTutorial(size_t index, size_t step = 0);
  void ShowTutorialStep(size_t index);
  Routine ShowCompleted();

  std::optional<Round> run_;  // that waits
  size_t tutorial_ = 0, step_ = 0;
};

}  // namespace blocks
