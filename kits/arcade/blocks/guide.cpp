#include "kits/arcade/blocks/guide.h"

#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/routines.h"

namespace arcade {

// --- The hand ---

void TutorialHand::Show(std::function<Way()> way) {
  StopMoveAndHide();
  moving_ = Run(MoveAndFade(std::move(way)));
}

void TutorialHand::StopMoveAndHide() {
  if (moving_) moving_->Stop();
  Get<SpriteView>()->color.a = 0;
}

Routine TutorialHand::MoveAndFade(std::function<Way()> way) {
  constexpr float kFade = 0.4f, kGlide = 1.5f;
  auto fade = [view = Get<SpriteView>()](Vec3 alpha) { view->color.a = alpha.x; };
  for (;;) {
    const auto [from, to] = way();
    object->SetPosition(from);
    co_await PendryTweener::LerpVector(kFade, {0, 0}, {1, 0}, fade);
    co_await PendryTweener::LerpVector(kGlide, from, to, [this](Vec3 at) { object->SetPosition(at); });
    co_await PendryTweener::LerpVector(kFade, {1, 0}, {0, 0}, fade);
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

bool MoveGuide::IsFillable(Cell cell) const { return !IsShowingTutorial() || IsAskedFor(cell); }

std::vector<Cell> MoveGuide::FillableCells() const {
  std::vector<Cell> cells;
  const Layout& layout = Grid::instance->layout;
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) {
      if (IsFillable({row, column})) cells.push_back({row, column});
    }
  }
  return cells;
}

void MoveGuide::ShowHand() {
  tutorialHand->Show([this]() -> TutorialHand::Way {
    const std::vector<Cell> cells = FillableCells();
    Vec2 middle;
    for (Cell cell : cells) middle += Grid::instance->layout.CenterOf(cell) / float(cells.size());
    return {ClickableSpawnPoint()->object->Position().xy(), middle};
  });
}

void MoveGuide::SetIlluminated(bool illuminated) {
  for (const Ref<GridPiece>& piece : Stage().FindAll<GridPiece>()) piece->SetIlluminated(false);
  if (!illuminated) return;
  for (Cell cell : FillableCells()) Grid::instance->At(cell)->SetIlluminated(true);
}

void MoveGuide::OnPicked() {
  if (IsShowingTutorial()) tutorialHand->StopMoveAndHide();
}
void MoveGuide::OnDropped() {
  if (IsShowingTutorial()) ShowHand();
}

REGISTER(TutorialHand);
REGISTER(MoveGuide, tutorialHand);

}  // namespace arcade
