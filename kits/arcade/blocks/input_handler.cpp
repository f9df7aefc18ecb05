#include "kits/arcade/blocks/input_handler.h"

#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/guide.h"
#include "kits/arcade/game_manager.h"

namespace arcade {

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
  if (tetrimoToMove_ || IsBusy() || Touches().IsOverUi() || Time().scale == 0) return;
  Ref<Tetrimo> touched = TouchedTetrimo();
  if (!touched || !MoveGuide::instance->MayPick(*touched)) return;
  MoveGuide::instance->OnPicked();
  tetrimoToMove_ = touched;
  touched->OnDrag();
}

void InputHandler::OnMouseButtonUp() {
  if (!tetrimoToMove_) return;
  const std::vector<Cell> cells = Grid::instance->LandingOf(*tetrimoToMove_);
  if (cells.empty()) return Drop();
  Grid::instance->HideLanding();
  Place(std::exchange(tetrimoToMove_, nullptr), cells);
}

void InputHandler::Drop() {
  constexpr float kSeconds = 0.1f;
  if (!tetrimoToMove_) return;
  Grid::instance->HideLanding();
  std::exchange(tetrimoToMove_, nullptr)->ReturnToSpawnPoint(kSeconds);
  MoveGuide::instance->OnDropped();
}

REGISTER(InputHandler);

}  // namespace arcade
