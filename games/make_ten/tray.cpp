#include "games/make_ten/tray.h"

#include "games/make_ten/run.h"
#include "games/make_ten/grid.h"
#include "games/make_ten/tutorial.h"
#include "hub_services/ads/ads.h"

namespace ten {

namespace ads = kivora::ads;

BlockLook TetrimoSpawner::LookOf(Content number) const {
  const TetrimoPieceFace& face = faces.at(size_t(number - 1));
  return {face.backgroundPieceColorWhenActive, face.lip, face.number, face.color};
}

// --- A move ---

void InputHandler::Stop() {
  Drop();
  if (move_) move_->Stop();
}

void InputHandler::Place(const Ref<arcade::Tetrimo>& piece, const std::vector<Cell>& cells) {
  move_ = Run(Release(piece, cells));
}

Routine InputHandler::Release(Ref<arcade::Tetrimo> piece, std::vector<Cell> cells) {
  constexpr float kUnitsPerSecond = 5;
  Ref<Grid> grid = Grid::instance;
  const bool isTutorial = TutorialManager::instance->IsShowingTutorial();
  if (!isTutorial) GameSerializer::KeepStateBeforeLastMove();
  SoundsManager::instance->PlayTetrimoPlacement();
  std::vector<Vec2> centers;
  for (Cell cell : cells) centers.push_back(grid->layout.CenterOf(cell));
  co_await piece->GlideTo(centers, kUnitsPerSecond);
  grid->Place(piece, cells);
  grid->RefreshGridCounters();
  if (isTutorial) {
    TutorialManager::instance->OnPlaced();
    co_return;
  }

  co_await grid->ClearCompletedRowsAndColumns(true);
  if (grid->IsGameOver()) {
    PendryGameManager::instance->GameOver();
    co_return;
  }
  if (grid->round.IsTrayEmpty()) TetrimoSpawner::instance->DealNewTetrimos(false, true);
  PendryGameManager::instance->KeepForResume();
}

// --- Undo ---

bool UndoButton::CanUndo() const {
  if (TutorialManager::instance->IsShowingTutorial()) return TutorialManager::instance->CanClickUndo();
  return PendryGameManager::instance->gameState == PendryGameManager::GameState::kGame &&
         !InputHandler::instance->IsBusy() && GameSerializer::HasStateBeforeLastMove() &&
         ads::RewardedVideoLoaded();
}

void UndoButton::OnFrame() {
  Get<Button>()->interactable = CanUndo();
  video->SetActive(!TutorialManager::instance->IsShowingTutorial());
}

void UndoButton::OnClick() {
  if (!CanUndo()) return;
  if (TutorialManager::instance->IsShowingTutorial()) return TutorialManager::instance->Undo();
  ads::ShowRewardedVideo([button = Ref(this)](bool watched) {
    if (watched && button) button->UndoLatestMove();
  });
}

void UndoButton::UndoLatestMove() {
  if (PendryGameManager::instance->gameState != PendryGameManager::GameState::kGame) return;
  InputHandler::instance->Stop();
  GameSerializer::TakeLastMoveBack();
}

REGISTER_RECORD(TetrimoPieceFace, number, color, backgroundPieceColorWhenActive, lip);
REGISTER(TetrimoSpawner, tetrimo, faces);
REGISTER(InputHandler);
REGISTER(UndoButton, video, OnClick);

}  // namespace ten
