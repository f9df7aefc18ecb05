#include "kits/arcade/blocks/guide.h"

#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/run.h"
#include "kits/arcade/routines.h"

namespace arcade {

// --- The hand ---

void TutorialHand::Show(std::function<TutorialHandMovement()> way) {
  StopMoveAndHide();
  moving_ = Run(MoveAndFade(std::move(way)));
}

void TutorialHand::StopMoveAndHide() {
  if (moving_) moving_->Stop();
  Get<SpriteView>()->color.a = 0;
}

Routine TutorialHand::MoveAndFade(std::function<TutorialHandMovement()> way) {
  constexpr float kGlide = 1.5f;
  // How much of the way it has gone, and its opacity.
  auto show = [&](Vec3 state) {
    const auto [start, end] = way();
    object->SetPosition(Mix(start, end, state.x));
    Get<SpriteView>()->color.a = state.y;
  };
  for (;;) {
    if (fade > 0) co_await PendryTweener::LerpVector(fade, {0, 0}, {0, 1}, show);
    co_await PendryTweener::LerpVector(kGlide, {0, 1}, {1, 1}, show);
    if (rest > 0) co_await PendryTweener::LerpVector(rest, {1, 1}, {1, 1}, show);
    if (fade > 0) co_await PendryTweener::LerpVector(fade, {1, 1}, {1, 0}, show);
    co_await NextFrame();
  }
}

// --- What is asked for ---

Ref<TetrimoSpawnPoint> MoveGuide::ClickableSpawnPoint() const {
  return TetrimoSpawner::instance->TetrimoSpawnPoints().at(size_t(ClickableSlot()));
}

bool MoveGuide::MayPick(const Tetrimo& piece) const {
  return !IsShowingTutorial() || piece.assignedSpawnPoint == ClickableSpawnPoint();
}

bool MoveGuide::CanGridPieceBeFilledAtCurrentStep(Cell cell) const {
  return !IsShowingTutorial() || IsAskedFor(cell);
}

std::vector<Cell> MoveGuide::FillableCells() const {
  std::vector<Cell> cells;
  const Layout& layout = Grid::instance->layout;
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) {
      if (CanGridPieceBeFilledAtCurrentStep({row, column})) cells.push_back({row, column});
    }
  }
  return cells;
}

// As a finger has to go: the piece floats above it.
void MoveGuide::ShowHand() {
  tutorialHand->Show([this]() -> TutorialHandMovement {
    const std::vector<Cell> cells = FillableCells();
    Vec2 end;
    for (Cell cell : cells) end += Grid::instance->layout.CenterOf(cell) / float(cells.size());
    const Ref<TetrimoSpawnPoint> from = ClickableSpawnPoint();
    if (from->assignedTetrimo) end.y -= from->assignedTetrimo->HeightAboveFinger();
    return {from->object->Position().xy(), end};
  });
}

void MoveGuide::SetIlluminated(bool illuminated) {
  for (const Ref<GridPiece>& piece : Stage().FindAll<GridPiece>()) piece->SetIlluminated(false);
  if (!illuminated) return;
  for (Cell cell : FillableCells()) Grid::instance->At(cell)->SetIlluminated(true);
}

Ref<Task> MoveGuide::Clear() {
  Ref<Grid> grid = Grid::instance;
  const Outcome outcome = grid->round.Clear();
  if (!outcome.clearings.empty()) BlockRun::instance->OnCleared(outcome);
  return grid->Run(grid->ShowClearings(outcome.clearings));
}

void MoveGuide::OnPicked() {
  if (IsShowingTutorial()) tutorialHand->StopMoveAndHide();
}
void MoveGuide::OnDropped() {
  if (IsShowingTutorial()) ShowHand();
}

REGISTER(TutorialHand, fade, rest);
REGISTER(MoveGuide, tutorialHand);

}  // namespace arcade
