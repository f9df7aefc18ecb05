#include "games/block_placement/tutorial.h"

#include "games/block_placement/game_manager.h"
#include "hub_services/ads/ads.h"

namespace blocks {

namespace {
constexpr std::string_view kCompleted = "TUTORIALCOMPLETED";
constexpr int kUnderShadow = -8, kAboveShadow = 20;
}  // namespace

// --- The hand ---

void TutorialHand::Show(Vec2 from, Vec2 to) {
  StopMoveAndHide();
  moving_ = Run(MoveAndFade(from, to));
}

void TutorialHand::StopMoveAndHide() {
  if (moving_) moving_->Stop();
  Get<SpriteView>()->color.a = 0;
}

Routine TutorialHand::MoveAndFade(Vec2 from, Vec2 to) {
  constexpr float kFade = 0.4f, kGlide = 1.5f;
  auto fade = [view = Get<SpriteView>()](Vec3 alpha) { view->color.a = alpha.x; };
  for (;;) {
    object->SetPosition(from);
    co_await PendryTweener::LerpVector(kFade, {0, 0}, {1, 0}, fade);
    co_await PendryTweener::LerpVector(kGlide, from, to, [this](Vec3 at) { object->SetPosition(at); });
    co_await PendryTweener::LerpVector(kFade, {1, 0}, {0, 0}, fade);
    co_await NextFrame();
  }
}

// --- Beginning and end ---

void TutorialManager::ShowIfNeverAppeared() {
  if (SavedInt(kCompleted) == 0) Show();
}

void TutorialManager::Show() {
  SaveInt(kCompleted, 1);
  if (!run_) run_ = Grid::instance->round;
  GUIManager::instance->HideInGameGUI();
  kivora::ads::HideBanner();
  displayObjects->SetActive(true);
  InitializeTutorial(0);
}

void TutorialManager::EndTutorial() {
  if (!run_) return;
  StopRoutines();
  tutorialHand->StopMoveAndHide();
  SetIlluminated(false);
  displayObjects->SetActive(false);
  Ref<Grid> grid = Grid::instance;
  grid->round = *std::exchange(run_, std::nullopt);
  grid->ShowBoard();
  TetrimoSpawner::instance->ShowTray();
  GUIManager::instance->ShowInGameGUI();
  if (grid->IsGameOver()) PendryGameManager::instance->GameOver();
}

// --- Steps ---

void TutorialManager::InitializeTutorial(size_t index) {
  tutorial_ = index;
  title->text = Shown().title;
  title->object->SetActive(true);
  tutorialCompletedElements->SetActive(false);
  Ref<Grid> grid = Grid::instance;
  for (int row = 0; row < grid->layout.rows; ++row) {
    for (int column = 0; column < grid->layout.columns; ++column) {
      const bool isFilled = Shown().board.at(size_t(row)).at(size_t(column)) == '#';
      grid->round.board.Set({row, column}, isFilled ? 1 + Dice().Below(int(Shapes().size())) : kNothing);
    }
  }
  for (size_t slot = 0; slot < grid->round.tray.size(); ++slot) {
    const Content shape = NumberOf(Shown().tetrimoToSpawn.at(slot));
    grid->round.tray[slot] = shape ? PieceOf(ShapeOf(shape)) : Piece{};
  }
  grid->ShowBoard();
  TetrimoSpawner::instance->ShowTray();
  ShowTutorialStep(0);
}

void TutorialManager::ShowTutorialStep(size_t index) {
  step_ = index;
  SetIlluminated(true);
  for (const Ref<TetrimoSpawnPoint>& point : TetrimoSpawner::instance->TetrimoSpawnPoints()) {
    if (!point->assignedTetrimo) continue;
    point->assignedTetrimo->SetSortingOrder(point == ClickableSpawnPoint() ? kAboveShadow : kUnderShadow);
  }
  ShowHand();
}

void TutorialManager::ShowHand() {
  const std::vector<Cell> cells = FillableCells();
  Vec2 middle;
  for (Cell cell : cells) middle += Grid::instance->layout.CenterOf(cell) / float(cells.size());
  tutorialHand->Show(ClickableSpawnPoint()->object->Position().xy(), middle);
}

void TutorialManager::SetIlluminated(bool illuminated) {
  for (const Ref<GridPiece>& piece : Stage().FindAll<GridPiece>()) piece->SetIlluminated(false);
  if (!illuminated) return;
  for (Cell cell : FillableCells()) Grid::instance->At(cell)->SetIlluminated(true);
}

Ref<TetrimoSpawnPoint> TutorialManager::ClickableSpawnPoint() const {
  return TetrimoSpawner::instance->TetrimoSpawnPoints().at(size_t(Shown().steps.at(step_)));
}

std::vector<Cell> TutorialManager::FillableCells() const {
  std::vector<Cell> cells;
  const arcade::Layout& layout = Grid::instance->layout;
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) {
      if (IsFillable({row, column})) cells.push_back({row, column});
    }
  }
  return cells;
}

bool TutorialManager::IsFillable(Cell cell) const {
  return !run_ || Shown().board.at(size_t(cell.row)).at(size_t(cell.column)) == char('1' + step_);
}

bool TutorialManager::MayPick(const Tetrimo& piece) const {
  return !run_ || piece.assignedSpawnPoint == ClickableSpawnPoint();
}

void TutorialManager::OnPicked() {
  if (run_) tutorialHand->StopMoveAndHide();
}
void TutorialManager::OnDropped() {
  if (run_) ShowHand();
}

void TutorialManager::OnPlaced() {
  SetIlluminated(false);
  if (step_ + 1 < Shown().steps.size()) ShowTutorialStep(step_ + 1);
  else Run(ShowCompleted());
}

Routine TutorialManager::ShowCompleted() {
  constexpr float kZoom = 0.2f;
  co_await Seconds(1);
  title->object->SetActive(false);
  completedText->text = Shown().completed;
  tutorialCompletedElements->SetActive(true);
  onCompletedGraphic->SetLocalScale(0);
  Tween::ScaleTo(onCompletedGraphic, 1, kZoom)->With(Ease::kOutBack, 1.1f);
}

void TutorialManager::OnNextStepButtonClick() {
  if (tutorial_ + 1 < tutorialsSettings.size()) InitializeTutorial(tutorial_ + 1);
  else EndTutorial();
}

REGISTER_RECORD(TutorialSettings, title, completed, board, tetrimoToSpawn, steps);
REGISTER(TutorialHand);
REGISTER(TutorialManager, tutorialsSettings, displayObjects, tutorialHand, title, tutorialCompletedElements,
         onCompletedGraphic, completedText, Show, EndTutorial, OnNextStepButtonClick);

}  // namespace blocks
