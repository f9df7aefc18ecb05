#include "games/make_ten/tutorial.h"

#include "games/make_ten/grid.h"
#include "games/make_ten/tray.h"

namespace ten {

Routine TutorialManager::TutorialRoutine() {
  Ref<Grid> grid = Grid::instance;
  constexpr int kExplained = 2;  // row and column
  canClickUndo = false;
  ShowTutorialMessage(0);
  co_await AskFor(0);
  grid->HighlightGridCounter(GridCounter::Type::kRow, kExplained);
  grid->HighlightGridCounter(GridCounter::Type::kColumn, kExplained);
  co_await Tell(1);

  grid->RefreshGridCounters();
  ShowTutorialMessage(2);
  co_await AskFor(1);
  co_await Tell(3);
  HideTutorialMessages();
  co_await Clear();

  // A move that does not help, to be taken back.
  beforeLastMove_ = grid->round;
  co_await AskFor(2);
  ShowTutorialMessage(4);
  co_await AskForUndo();

  ShowTutorialMessage(5);
  co_await AskFor(3);
  co_await Tell(6);
  HideTutorialMessages();
  co_await Clear();
  co_await Seconds(0.5);
  co_await Tell(7);
}

Routine TutorialManager::AskForUndo() {
  tutorialHand->Show([this]() -> TutorialHandMovement {
    const Vec2 button = undoButton->WorldBounds().Center();
    return {button - Vec2{0, 0.3f}, button};  // it presses the key
  });
  canClickUndo = true;
  co_await Until([this] { return !canClickUndo; });
  tutorialHand->StopMoveAndHide();
}

void TutorialManager::Undo() {
  if (!std::exchange(canClickUndo, false)) return;
  Ref<Grid> grid = Grid::instance;
  grid->round = *beforeLastMove_;
  grid->ShowBoard();
  TetrimoSpawner::instance->ShowTray();
}

REGISTER(TutorialManager, undoButton);

}  // namespace ten
