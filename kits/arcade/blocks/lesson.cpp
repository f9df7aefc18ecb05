#include "kits/arcade/blocks/lesson.h"

#include "hub_services/ads/ads.h"
#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/input_handler.h"
#include "kits/arcade/blocks/run.h"
#include "kits/arcade/soft_reload.h"

namespace arcade {

constexpr std::string_view kShown = "has_tutorial_ever_been_shown";

// --- Beginning and end ---

bool Lesson::HasTutorialEverBeenShown() { return Saved::GetInt(kShown) != 0; }
void Lesson::SetTutorialShown() { Saved::SetInt(kShown, 1); }

void Lesson::ShowTutorial() {
  if (isTutorialBeingShown_ || BlockRun::instance->gameState != PendryGameManager::GameState::kGame) return;
  if (HasTutorialEverBeenShown()) {  // the first one comes with the game itself
    FadeFromHere();
    BlockRun::instance->isNoNewGame = !BlockRun::instance->HasToResumeGameState();
  }
  SetTutorialShown();
  kivora::ads::HideBanner();
  InputHandler::instance->Drop();
  isTutorialBeingShown_ = true;
  tutorialObjects->SetActive(true);
  for (const Ref<Object>& thing : hidden) thing->SetActive(false);

  Ref<Grid> grid = Grid::instance;
  grid->ClearGrid();
  for (size_t slot = 0; slot < grid->round.tray.size(); ++slot) {
    grid->round.tray[slot] = PieceFrom(tetrimoToSpawnConfigurations.at(slot));
  }
  TetrimoSpawner::instance->ShowTray();
  script_ = Run(Script());
}

Routine Lesson::Script() {
  co_await TutorialRoutine();
  EndTutorial();
}

void Lesson::EndTutorial() {
  if (!std::exchange(isTutorialBeingShown_, false)) return;
  FadeFromHere();
  script_->Stop();
  SetIlluminated(false);
  tutorialHand->StopMoveAndHide();
  HideTutorialMessages();
  tutorialObjects->SetActive(false);
  for (const Ref<Object>& thing : hidden) thing->SetActive(true);
  kivora::ads::ShowBanner();
  BlockRun::instance->StartGame();
}

// --- The script's steps ---

Routine Lesson::AskFor(size_t step) {
  step_ = step;
  hasBeenCorrectlyDragged_ = false;
  SetIlluminated(true);
  ShowHand();
  co_await Until([this] { return hasBeenCorrectlyDragged_; });
  SetIlluminated(false);
  tutorialHand->StopMoveAndHide();
}

bool Lesson::IsAskedFor(Cell cell) const {
  return tetrimoDragSteps[step_].clickableGridPieces.at(size_t(cell.row)).at(size_t(cell.column)) == '#';
}

void Lesson::ShowTutorialMessage(size_t index) {
  messageText->text = tutorialMessages.at(index);
  HidePictures();
  if (index < tutorialPictures.size() && tutorialPictures[index]) tutorialPictures[index]->SetActive(true);
  goOn->SetActive(false);
  message->SetActive(true);
}

Routine Lesson::Tell(size_t index) {
  ShowTutorialMessage(index);
  goOn->SetActive(true);
  hasBeenClicked_ = false;
  co_await Until([this] { return hasBeenClicked_; });
}

void Lesson::HideTutorialMessages() {
  message->SetActive(false);
  HidePictures();
}
void Lesson::HidePictures() {
  for (const Ref<Object>& picture : tutorialPictures) {
    if (picture) picture->SetActive(false);
  }
}

REGISTER_RECORD(TetrimoDragStep, clickableTetrimoSpawnPoint, clickableGridPieces);
REGISTER(Lesson, tutorialObjects, tetrimoToSpawnConfigurations, tetrimoDragSteps, tutorialMessages,
         tutorialPictures, message, goOn, messageText, hidden, ShowTutorial, EndTutorial, OnMessageClick);

}  // namespace arcade
