#include "games/make_ten/tutorial.h"

#include "games/make_ten/framework.h"
#include "games/make_ten/run.h"
#include "games/make_ten/tray.h"
#include "hub_services/ads/ads.h"

namespace ten {

constexpr std::string_view kShown = "has_tutorial_ever_been_shown";

// --- Beginning and end ---

bool TutorialManager::HasTutorialEverBeenShown() { return PlayerPrefsManager::GetInt(kShown) == 1; }

void TutorialManager::ShowTutorial() {
  if (!script_ || !script_->IsRunning()) script_ = Run(Begin());
}

Routine TutorialManager::Begin() {
  // A move that is still being shown belongs to the run that waits.
  if (InputHandler::instance->IsBusy()) {
    co_await Until([] { return !InputHandler::instance->IsBusy(); });
  }
  if (PendryGameManager::instance->gameState != PendryGameManager::GameState::kGame) co_return;
  PlayerPrefsManager::SetInt(kShown, 1);
  kivora::ads::HideBanner();
  isTutorialBeingShown_ = true;
  tutorialObjects->SetActive(true);

  Ref<Grid> grid = Grid::instance;
  grid->ClearGrid();
  grid->RefreshGridCounters();
  for (size_t slot = 0; slot < grid->round.tray.size(); ++slot) {
    grid->round.tray[slot] = PieceOf(tetrimoToSpawnConfigurations.at(slot));
  }
  TetrimoSpawner::instance->ShowTray();
  co_await TutorialRoutine();
  EndTutorial();
}

void TutorialManager::EndTutorial() {
  tutorialObjects->SetActive(false);
  isTutorialBeingShown_ = false;
  kivora::ads::ShowBanner();
  PendryGameManager::instance->StartGame();
}

// --- The script ---

Routine TutorialManager::TutorialRoutine() {
  Ref<Grid> grid = Grid::instance;
  constexpr int kExplained = 2;  // row and column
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
  co_await grid->ClearCompletedRowsAndColumns(false);

  // A move that does not help, to be taken back.
  beforeLastMove_ = grid->round;
  co_await AskFor(2);
  ShowTutorialMessage(4);
  co_await AskForUndo();

  ShowTutorialMessage(5);
  co_await AskFor(3);
  co_await Tell(6);
  HideTutorialMessages();
  co_await grid->ClearCompletedRowsAndColumns(false);
  co_await Seconds(0.5);
  co_await Tell(7);
}

Routine TutorialManager::AskFor(size_t step) {
  step_ = step;
  hasBeenCorrectlyDragged_ = false;
  SetIlluminated(true);
  ShowHand();
  co_await Until([this] { return hasBeenCorrectlyDragged_; });
  SetIlluminated(false);
  tutorialHand->StopMoveAndHide();
}

Routine TutorialManager::AskForUndo() {
  const Vec2 button = undoButton->WorldBounds().Center();
  tutorialHand->Show(button - Vec2{0, 3}, button);
  canClickUndo_ = true;
  co_await Until([this] { return !canClickUndo_; });
  tutorialHand->StopMoveAndHide();
}

void TutorialManager::Undo() {
  if (!std::exchange(canClickUndo_, false)) return;
  Ref<Grid> grid = Grid::instance;
  grid->round = *beforeLastMove_;
  grid->ShowBoard();
  grid->RefreshGridCounters();
  TetrimoSpawner::instance->ShowTray();
}

bool TutorialManager::IsAskedFor(Cell cell) const {
  return tetrimoDragSteps[step_].clickableGridPieces.at(size_t(cell.row)).at(size_t(cell.column)) == '#';
}

// --- Messages ---

void TutorialManager::ShowTutorialMessage(size_t index) {
  messageText->text = tutorialMessages.at(index);
  goOn->SetActive(false);
  message->SetActive(true);
}

Routine TutorialManager::Tell(size_t index) {
  ShowTutorialMessage(index);
  goOn->SetActive(true);
  hasBeenClicked_ = false;
  co_await Until([this] { return hasBeenClicked_; });
}

void TutorialManager::HideTutorialMessages() { message->SetActive(false); }

REGISTER_RECORD(TetrimoDragStep, clickableTetrimoSpawnPoint, clickableGridPieces);
REGISTER(TutorialManager, tutorialObjects, tetrimoToSpawnConfigurations, tetrimoDragSteps, tutorialMessages,
         message, goOn, messageText, undoButton, ShowTutorial, OnMessageClick);

}  // namespace ten
