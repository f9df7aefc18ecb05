#include "games/sliding_bars/bar_region.h"

#include "games/sliding_bars/end_level_dialog.h"
#include "games/sliding_bars/saved.h"
#include "games/sliding_bars/solver.h"

namespace unblockbar {

void BarRegion::OnStart() {
  const int world = LevelController::GetCurrentWorld(), level = LevelController::GetCurrentLevel(world);
  titleText->text = Join(Const::WORLD_NAMES.at(size_t(world - 1)), level < 10 ? " 0" : " ", level);
  try {
    const Level record = Utils::LoadLevelJson(world, level);
    SetUp(record);
    if (world == 1 && level == 1 && !RoadOf(world).IsSolved(level)) PlaceHand(record);
  } catch (const std::runtime_error& error) {
    LogError("world ", world, ", level ", level, ": ", error.what());
    CUtils::LoadLevel(SceneNumber::kLevels);
  }
}

void BarRegion::SetUp(const Level& level) {
  board_.emplace(level);
  designMove = level.move;
  matrixSize = level.matrix;
  barSize = int(object->Size().x) / matrixSize;
  for (int i = 0; i < int(level.bars.size()); ++i) {
    const Utils::BarInfo& info = level.bars[size_t(i)];
    Ref<Bar> bar = (info.IsTarget() ? redBarPrefab : barPrefab)->Copy(object)->Get<Bar>();
    bar->object->SetName(Join("Bar ", info.key));
    bar->Place(info, float(barSize));
    bar->onMoveBar.Add(this, [this, i](int cells) { OnMoveBar({i, cells}); });
    listBars.push_back(bar);
    if (bar->isRedBar) redBar = bar;
  }
  LayOutBackground();
  UpdateBarLimit();
  ShowMoves();
}

void BarRegion::LayOutBackground() {
  // What whole cells leave over goes to both sides.
  const float side = float(barSize * matrixSize);
  object->SetSize({side, side});
  const float cell = float(barSize) / boardBackground->object->LocalScale().x;
  boardBackground->object->SetSize(Vec2{cell, cell} * float(matrixSize));
  boardBackground->uvScale = Vec2{cell, cell} / boardBackground->sprite->size;

  constexpr float kRim = 10;  // between cells
  const int exitRow = matrixSize / 2;
  exitGate->SetSize({exitGate->Size().x, cell - kRim});
  exitGate->SetAnchoredPosition({exitGate->AnchoredPosition().x, (float(exitRow) + 0.5f) * float(barSize)});
}

void BarRegion::PlaceHand(const Level& level) {
  const std::vector<Drag> way = Solve(level);
  if (way.empty()) return;
  const Ref<Bar>& bar = listBars[size_t(way.front().bar)];
  const float distance = float(way.front().cells * barSize);
  const Vec3 pull = bar->isHorizontal ? Vec3{distance, 0, 0} : Vec3{0, distance, 0};
  hand->from = bar->object;
  hand->to->SetPosition(bar->object->Position() + object->ToWorld(pull) - object->ToWorld({}));
  hand->object->SetActive(true);
}

void BarRegion::OnMoveBar(Drag drag) {
  board_->Move(drag);
  ShowMoves();
  UpdateBarLimit();
  if (!board_->IsSolved()) return;
  constexpr float kUntilDialog = 0.5f;
  RecordSolved(MoveCount(), designMove);
  for (const Ref<Bar>& bar : listBars) bar->SetEnabled(false);
  After(0, [this] { SlideOut(); });
  After(kUntilDialog, [this] { ShowEndLevel(); });
}

void BarRegion::UpdateBarLimit() {
  for (int i = 0; i < int(listBars.size()); ++i) {
    const Board::Limit limit = board_->LimitOf(i);
    listBars[size_t(i)]->limit = {float(limit.low), float(limit.high)};
  }
}

void BarRegion::ShowMoves() {
  moveText->text = Join(MoveCount(), "/", designMove);
  undoButton->interactable = MoveCount() > 0 && !board_->IsSolved();
}

void BarRegion::Undo() {
  std::optional<Drag> last = board_ ? board_->Undo() : std::nullopt;
  if (!last) return;
  const Ref<Bar>& bar = listBars[size_t(last->bar)];
  const float back = float(-last->cells);
  bar->MoveTo(bar->isHorizontal ? Vec2{back, 0} : Vec2{0, back});
  ShowMoves();
  UpdateBarLimit();
}

void BarRegion::SlideOut() {
  constexpr float kSpeed = 800;  // board units a second
  constexpr float kCellsBeyondGate = 2;
  constexpr float kFade = 0.3f;
  const float gate = object->Size().x;
  const Vec2 place = redBar->object->AnchoredPosition();
  const float way = std::max(0.0f, gate - place.x) + kCellsBeyondGate * float(barSize);
  Tween::StopAll(redBar->object);
  Tween::MoveAnchoredTo(redBar->object, place + Vec2{way, 0}, kSpeed)->BySpeed()->With(Ease::kOutQuad);
  // In a wide window it would come to rest beside the board.
  Tween::FadeTo(redBar->Get<Group>(), 0, kFade)->After(std::max(0.0f, gate - place.x) / kSpeed);
}

void BarRegion::ShowEndLevel() {
  Ref<DialogController> dialogs = DialogController::instance;
  Ref<EndLevelDialog> dialog = dialogs->GetDialog<EndLevelDialog>(DialogType::EndGame);
  dialog->SetInfo(MoveCount(), designMove);
  dialogs->ShowDialog(dialog, DialogShow::REPLACE_CURRENT);
}

REGISTER(BarRegion, barPrefab, redBarPrefab, moveText, titleText, undoButton, boardBackground, exitGate, hand,
         Undo);

}  // namespace unblockbar
