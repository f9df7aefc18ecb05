// Shows on a prepared board how the game is played. The run that was going on is resumed afterwards.
#pragma once

#include "games/make_ten/grid.h"
#include "kits/arcade/blocks/guide.h"

namespace ten {

// A move that the player has to make.
struct TetrimoDragStep {
  int clickableTetrimoSpawnPoint = 0;
  std::vector<std::string> clickableGridPieces;  // a text for each row, '#' where the piece belongs
};

class TutorialManager : public MoveGuide {
 public:
  static constexpr LatestAs<TutorialManager> instance{};
  Ref<Object> tutorialObjects;                            // all that is seen of it
  std::vector<std::string> tetrimoToSpawnConfigurations;  // the numbers of each piece, as PieceOf reads them
  std::vector<TetrimoDragStep> tetrimoDragSteps;
  std::vector<std::string> tutorialMessages;
  Ref<Object> message, goOn;  // its sheet, and the button on those that wait for the player
  Ref<Text> messageText;
  Ref<Object> undoButton;

  static bool HasTutorialEverBeenShown();
  void ShowTutorial();
  bool IsShowingTutorial() const override { return isTutorialBeingShown_; }
  bool CanClickUndo() const { return canClickUndo_; }
  void Undo();
  void OnPlaced() { hasBeenCorrectlyDragged_ = true; }
  void OnMessageClick() { hasBeenClicked_ = true; }

 protected:
  int ClickableSlot() const override { return tetrimoDragSteps[step_].clickableTetrimoSpawnPoint; }
  bool IsAskedFor(Cell cell) const override;

 private:
  Routine Begin();
  Routine TutorialRoutine();
  Routine AskFor(size_t step);
  Routine AskForUndo();
  Routine Tell(size_t index);  // and waits until it was read
  void ShowTutorialMessage(size_t index);
  void HideTutorialMessages();
  void EndTutorial();
  Ref<Task> script_;
  std::optional<Round> beforeLastMove_;
  size_t step_ = 0;
  bool isTutorialBeingShown_ = false, canClickUndo_ = false;
  bool hasBeenCorrectlyDragged_ = false, hasBeenClicked_ = false;
};

}  // namespace ten
