// What a tutorial asks the player to do on the board: which piece, and where to. A hand shows it.
#pragma once

#include <functional>

#include "kits/arcade/blocks/tray.h"

namespace arcade {

struct TutorialHandMovement {
  Vec2 start, end;
};

// A hand that glides from a piece to where the finger has to go, again and again.
class TutorialHand : public Component {
 public:
  float fade = 0.4f, rest = 0;  // seconds that it takes to appear and to go, and that it stays at its aim
  void Show(std::function<TutorialHandMovement()> way);  // asked for in each frame: the window may change
  void StopMoveAndHide();

 private:
  Routine MoveAndFade(std::function<TutorialHandMovement()> way);
  Ref<Task> moving_;
};

// A game's tutorial derives it. While no tutorial shows, everything may be picked and filled.
class MoveGuide : public Latest<MoveGuide> {
 public:
  Ref<TutorialHand> tutorialHand;

  virtual bool IsShowingTutorial() const = 0;
  bool MayPick(const Tetrimo& piece) const;
  bool CanGridPieceBeFilledAtCurrentStep(Cell cell) const;
  void OnPicked();
  void OnDropped();
  virtual void OnTetrimoReleasedOverGrid() {}  // the piece that was asked for

 protected:
  // Of the present step.
  virtual int ClickableSlot() const = 0;
  virtual bool IsAskedFor(Cell cell) const = 0;

  Ref<TetrimoSpawnPoint> ClickableSpawnPoint() const;
  void ShowHand();
  void SetIlluminated(bool illuminated);  // the cells that are asked for
  // What is complete on the board clears. It sets no record, but counts among all that was ever cleared.
  Ref<Task> Clear();

 private:
  std::vector<Cell> FillableCells() const;
};

}  // namespace arcade
