#include "kits/arcade/blocks/input_handler.h"

#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/guide.h"
#include "kits/arcade/blocks/run.h"
#include "kits/arcade/sounds_manager.h"

namespace arcade {

void InputHandler::OnFrame() {
  const bool isPlaying = BlockRun::instance->gameState == PendryGameManager::GameState::kGame;
  if (!isPlaying || Time().IsHalted()) return Drop();
  if (Touches().WentDown()) OnMouseButtonDown();
  if (tetrimoToMove_ && !Touches().IsDown()) OnMouseButtonUp();
}

// The piece has followed the finger by now, so a release lands it where its shadow was last seen.
void InputHandler::OnLateFrame() {
  if (!tetrimoToMove_) return;
  hasTravelled_ = hasTravelled_ || Touches().IsDrag();
  if (hasTravelled_) Grid::instance->ShowLandingOf(*tetrimoToMove_);
}

Ref<Tetrimo> InputHandler::GetClickedTetrimo() const {
  const Vec2 finger = Touches().Pointer().World().xy();
  for (const Ref<TetrimoSpawnPoint>& point : TetrimoSpawner::instance->TetrimoSpawnPoints()) {
    const Ref<Tetrimo>& piece = point->assignedTetrimo;
    if (piece && piece->object->IsActive() && point->Covers(finger)) return piece;
  }
  return nullptr;
}

void InputHandler::OnMouseButtonDown() {
  if (tetrimoToMove_ || Touches().IsOverUi()) return;
  Ref<Tetrimo> touched = GetClickedTetrimo();
  if (!touched || !MoveGuide::instance->MayPick(*touched)) return;
  MoveGuide::instance->OnPicked();
  SoundsManager::instance->Play(onPickSound);
  tetrimoToMove_ = touched;
  hasTravelled_ = false;
  touched->OnDrag();
}

void InputHandler::OnMouseButtonUp() {
  if (Touches().Pointer().isCancelled) return Drop();
  const std::vector<Cell> cells =
      hasTravelled_ ? Grid::instance->LandingOf(*tetrimoToMove_) : std::vector<Cell>{};
  const bool isPutBack = tetrimoToMove_->assignedSpawnPoint->Covers(Touches().Pointer().World().xy());
  if (cells.empty() && !isPutBack) SoundsManager::instance->Play(onNoDropSound);
  if (cells.empty()) return Drop();
  Grid::instance->HideLanding();
  SoundsManager::instance->Play(onDropSound);
  SoundsManager::instance->PlayTetrimoPlacement();
  BlockRun::instance->MakeMove(std::exchange(tetrimoToMove_, nullptr), cells);
}

void InputHandler::Drop() {
  constexpr float kSeconds = 0.1f;
  if (!tetrimoToMove_) return;
  Grid::instance->HideLanding();
  std::exchange(tetrimoToMove_, nullptr)->ReturnToSpawnPoint(kSeconds);
  MoveGuide::instance->OnDropped();
}

REGISTER(InputHandler, onPickSound, onDropSound, onNoDropSound);

}  // namespace arcade
