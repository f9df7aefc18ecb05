#include "games/block_placement/tutorial.h"

#include "games/block_placement/run.h"
#include "games/block_placement/tray.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/soft_reload.h"

namespace blocks {

namespace {
constexpr std::string_view kCompleted = "TUTORIALCOMPLETED";
constexpr int kUnderShadow = -8, kAboveShadow = 20;
}  // namespace

// --- Beginning and end ---

void TutorialManager::ShowIfNeverAppeared() {
  if (Saved::GetInt(kCompleted) != 0) return;
  kivora::ads::HideBanner();  // it came in this frame, and has no place yet that could fade
  Show();
}

void TutorialManager::Show(int tutorial, int step) {
  Saved::SetInt(kCompleted, 1);
  FadeFromHere();
  if (!run_) run_ = Grid::instance->round;
  GUIManager::instance->HideInGameGUI();
  kivora::ads::HideBanner();
  displayObjects->SetActive(true);
  InitializeTutorial(size_t(tutorial), size_t(step));
}

void TutorialManager::EndTutorial() {
  if (!run_) return;
  FadeFromHere();
  StopRoutines();
  tutorialHand->StopMoveAndHide();
  SetIlluminated(false);
  displayObjects->SetActive(false);
  Ref<Grid> grid = Grid::instance;
  grid->round = *std::exchange(run_, std::nullopt);
  grid->ShowBoard();
  TetrimoSpawner::instance->ShowTray();
  GUIManager::instance->ShowInGameGUI();
  if (grid->round.IsOver()) PendryGameManager::instance->GameOver();
}

// --- Steps ---

void TutorialManager::InitializeTutorial(size_t index, size_t step) {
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
  ShowTutorialStep(step);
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

bool TutorialManager::IsAskedFor(Cell cell) const {
  const std::vector<std::string>& own = Shown().steps.at(step_).clickableGridPieces;
  const std::vector<std::string>& drawing = own.empty() ? Shown().board : own;
  return drawing.at(size_t(cell.row)).at(size_t(cell.column)) == (own.empty() ? char('1' + step_) : '#');
}

void TutorialManager::OnTetrimoReleasedOverGrid() {
  Clear();
  SetIlluminated(false);
  if (step_ + 1 < Shown().steps.size()) ShowTutorialStep(step_ + 1);
  else Run(ShowCompleted());
}

Routine TutorialManager::ShowCompleted() {
  constexpr float kZoom = 0.2f;
  co_await Seconds(1);
  title->object->SetActive(false);
  completedText->text = Shown().completed;
  const Ref<Object>& graphic = Shown().onCompletedGraphic;
  for (const TutorialSettings& one : tutorialsSettings)
    one.onCompletedGraphic->SetActive(one.onCompletedGraphic == graphic);
  tutorialCompletedElements->SetActive(true);
  graphic->SetLocalScale(0);
  Tween::ScaleTo(graphic, 1, kZoom)->With(Ease::kOutBack, 1.1f);
}

void TutorialManager::OnNextStepButtonClick() {
  if (tutorial_ + 1 == tutorialsSettings.size()) return EndTutorial();
  FadeFromHere();
  InitializeTutorial(tutorial_ + 1);
}

REGISTER_RECORD(TutorialSettings, title, completed, board, tetrimoToSpawn, steps, onCompletedGraphic);
REGISTER(TutorialManager, tutorialsSettings, displayObjects, title, tutorialCompletedElements, completedText,
         Show, EndTutorial, OnNextStepButtonClick);

}  // namespace blocks
