#include "games/block_placement/input_handler.h"

#include "games/block_placement/game_manager.h"
#include "games/block_placement/grid.h"
#include "games/block_placement/tutorial.h"

namespace blocks {

void InputHandler::OnFrame() {
  if (PendryGameManager::instance->gameState != PendryGameManager::GameState::kGame) return Drop();
  if (Touches().WentDown()) OnMouseButtonDown();
  if (Touches().WentUp()) OnMouseButtonUp();
}

// The piece has followed the finger by now, so a release lands it where its shadow was last seen.
void InputHandler::OnLateFrame() {
  if (tetrimoToMove_) Grid::instance->ShowLandingOf(*tetrimoToMove_);
}

Ref<Tetrimo> InputHandler::TouchedTetrimo() const {
  const Vec2 finger = Touches().Pointer().World().xy();
  for (const Ref<TetrimoSpawnPoint>& point : TetrimoSpawner::instance->TetrimoSpawnPoints()) {
    if (point->Covers(finger)) return point->assignedTetrimo;
  }
  return nullptr;
}

void InputHandler::OnMouseButtonDown() {
  if (tetrimoToMove_ || Touches().IsOverUi() || Time().scale == 0) return;
  Ref<Tetrimo> touched = TouchedTetrimo();
  if (!touched || !TutorialManager::instance->MayPick(*touched)) return;
  TutorialManager::instance->OnPicked();
  tetrimoToMove_ = touched;
  touched->OnDrag();
}

void InputHandler::OnMouseButtonUp() {
  if (!tetrimoToMove_) return;
  const std::vector<Cell> cells = Grid::instance->LandingOf(*tetrimoToMove_);
  if (cells.empty()) return Drop();
  Place(std::exchange(tetrimoToMove_, nullptr), cells);
}

void InputHandler::Drop() {
  constexpr float kSeconds = 0.1f;
  if (!tetrimoToMove_) return;
  Grid::instance->HideLanding();
  std::exchange(tetrimoToMove_, nullptr)->ReturnToSpawnPoint(kSeconds);
  TutorialManager::instance->OnDropped();
}

void InputHandler::Place(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells) {
  Ref<Grid> grid = Grid::instance;
  SoundsManager::instance->PlayTetrimoPlacement();
  const int points = grid->Place(piece, cells);
  grid->CleanCompletedRowsAndColumns(points);
  if (TutorialManager::instance->IsShowingTutorial()) return TutorialManager::instance->OnPlaced();

  ScoreHandler::instance->IncreaseScore(points);
  if (grid->IsGameOver()) {
    constexpr int kPartOfScore = 4;
    PendryGameManager::instance->GameOver();
    PendryGameManager::instance->PayForBestScore(kPartOfScore);
  }
  GameStateSerializer::SaveCurrentState();
  if (grid->round.IsTrayEmpty()) TetrimoSpawner::instance->DealNewTetrimos(true, true);
}

REGISTER(InputHandler);

}  // namespace blocks
