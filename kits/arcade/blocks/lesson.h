// A tutorial that asks for one move after the other on a prepared board, and says something in between.
#pragma once

#include "kits/arcade/blocks/guide.h"

namespace arcade {

// A move that the player has to make.
struct TetrimoDragStep {
  int clickableTetrimoSpawnPoint = 0;
  std::vector<std::string> clickableGridPieces;  // a text for each row, '#' where the piece belongs
};

// A game derives it with its script. It can be left at any time; the run that was going on is resumed then.
class Lesson : public MoveGuide {
 public:
  static constexpr LatestAs<Lesson> instance{};
  Ref<Object> tutorialObjects;  // all that is seen of it
  std::vector<std::string>
      tetrimoToSpawnConfigurations;  // the piece at each spawn point, as the game reads it
  std::vector<TetrimoDragStep> tetrimoDragSteps;
  std::vector<std::string> tutorialMessages;
  std::vector<Ref<Object>> tutorialPictures;  // for each message, if it has one
  Ref<Object> message, goOn;                  // its sheet, and the button on those that wait for the player
  Ref<Text> messageText;
  std::vector<Ref<Object>> hidden;  // meanwhile: what its messages would cover, and keys without use

  static bool HasTutorialEverBeenShown();
  static void SetTutorialShown();
  void ShowTutorial();
  void EndTutorial();
  bool IsShowingTutorial() const override { return isTutorialBeingShown_; }
  void OnTetrimoReleasedOverGrid() override { hasBeenCorrectlyDragged_ = true; }
  void OnMessageClick() { hasBeenClicked_ = true; }

  bool canClickUndo = false;  // the key that takes a move back is asked for
  virtual void Undo() {}

 protected:
  virtual Routine TutorialRoutine() = 0;
  virtual Piece PieceFrom(const std::string& configuration) const = 0;

  // The script's steps.
  Routine AskFor(size_t step);
  Routine Tell(size_t index);  // and waits until it was read
  void ShowTutorialMessage(size_t index);
  void HideTutorialMessages();

  int ClickableSlot() const override { return tetrimoDragSteps[step_].clickableTetrimoSpawnPoint; }
  bool IsAskedFor(Cell cell) const override;

 private:
  Routine Script();
  void HidePictures();
  Ref<Task> script_;
  size_t step_ = 0;
  bool isTutorialBeingShown_ = false, hasBeenCorrectlyDragged_ = false, hasBeenClicked_ = false;
};

}  // namespace arcade
