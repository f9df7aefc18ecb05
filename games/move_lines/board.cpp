#include "games/move_lines/board.h"

#include "games/move_lines/run.h"
#include "games/move_lines/saved.h"
#include "games/move_lines/sounds.h"
#include "games/move_lines/tutorial.h"

namespace line {
namespace {

// Where the play card can't be seen, however wide the window is.
float BesideTheScreen(const Ref<Object>& card) {
  constexpr float kHalfCard = 5;
  return Camera::Main()->VisibleWorld().width / 2 / card->Parent()->Scale().x + kHalfCard;
}

constexpr float kAboveTheScreen = 15;  // for the goal card

// The figure to copy stays bright while a lesson darkens the rest.
void RaiseAboveLesson(const Ref<Object>& part) {
  constexpr int kAbove = 51;  // the lesson's canvas has 50
  for (const Ref<Drawable>& one : part->GetAllBelow<Drawable>(true)) one->sortingOrder += kAbove;
}

TweenRef SlideX(const Ref<Object>& card, float to, float seconds) {
  Tween::StopAll(card);
  return Tween::MoveLocalX(card, to, seconds)->With(Ease::kOutQuad);
}

}  // namespace

// --- Levels ---

void GameControl::OnCreate() {
  for (int id = 0; id < kPoints; ++id) {
    const Vec2 place = PlaceOf(id);
    for (const Ref<Object>& card : {playCard, goalCard}) {
      Ref<PointCell> cell = pointCellPrefap->Copy(card)->Get<PointCell>();
      cell->id = id;
      cell->object->SetName(Join("Point ", id));
      cell->object->SetLocalPosition({place.x, place.y, 0});
      if (card == playCard) cells_.push_back(cell);
    }
  }
  RaiseAboveLesson(goalCard);
  undoButton->onRefused.Add(this, [this] { Play(undoButton->sound); });
}

void GameControl::StartLevel(const LevelModule& level, GameMode mode, int number) {
  level_ = level;
  ChooseColors(mode == GameMode::Double && number == 1);
  InitGoalLines();
  isWon_ = false;
  coming_ = Coming::kSlowly;
}

void GameControl::ComeIn() {
  goalCard->SetLocalPosition({0, kAboveTheScreen, 0});
  Tween::MoveLocalY(goalCard, 0, kCardComes / 2)->With(Ease::kOutQuad)->After(kCardComes / 4);
  BringCard();
}

void GameControl::ChangeCard() {
  const float seconds = coming_ == Coming::kQuickly ? kHurries : kCardLeaves;
  SlideX(playCard, -BesideTheScreen(playCard), seconds)->Then([this] { BringCard(); });
}

void GameControl::BringCard() {
  ClearLines();
  playCard->SetLocalPosition({BesideTheScreen(playCard), 0, 0});
  SlideCardHome();
}

void GameControl::SlideCardHome() {
  const bool isQuick = coming_ == Coming::kQuickly;
  SlideX(playCard, 0, isQuick ? kHurries : kCardComes)->Then([this, isQuick] {
    coming_ = Coming::kThere;
    InitLines(isQuick ? 0 : kGrowAfter);
  });
}

bool GameControl::Hurry() {
  if (coming_ != Coming::kSlowly) return false;
  coming_ = Coming::kQuickly;
  if (lines_.empty()) SlideCardHome();
  else ChangeCard();  // the solved figure is still there
  return true;
}

void GameControl::ChooseColors(bool inTheirOrder) {
  std::vector<Color> colors = listLineColors;
  for (int n = inTheirOrder ? 0 : int(colors.size()); n > 1; --n)
    std::swap(colors[size_t(n - 1)], colors[size_t(Dice().Below(n))]);
  colors_[0] = colors.at(0);
  colors_[1] = colors.at(1);
}

void GameControl::InitGoalLines() {
  for (const Ref<Line>& old : goalLines_) old->object->Destroy();
  goalLines_.clear();
  Figure second = level_.init_line_2;
  for (const Pull& tip : level_.tips_2) Apply(second, tip);
  for (Edge edge : level_.goal_line) {
    goalLines_.push_back(CreateLine(edge, LineType::goal_line, goalCard));
    if (Covers(second, edge)) goalLines_.back()->SetLook(colors_[1], true);
    RaiseAboveLesson(goalLines_.back()->object);
  }
}

void GameControl::ClearLines() {
  hint->Stop();
  StopRoutines();
  isWon_ = false;
  darkLayer->object->SetActive(false);
  for (Moves& moves : moves_) moves = {};
  for (const Ref<Line>& old : lines_) old->object->Destroy();
  lines_.clear();
  for (const Ref<PointCell>& cell : cells_) {
    cell->ShowFree();
    cell->HideRing();
  }
}

// They grow after a moment, and can be pulled at once.
void GameControl::InitLines(float growAfter) {
  ClearLines();
  for (Edge edge : level_.init_line) lines_.push_back(CreateLine(edge, LineType::init_line_1, playCard));
  for (Edge edge : level_.init_line_2) lines_.push_back(CreateLine(edge, LineType::init_line_2, playCard));
  for (const Ref<Line>& made : lines_) made->Grow(growAfter);
  SetMainLineType(LineType::init_line_1);
}

void GameControl::RestartLevel() {
  if (!tutorial->IsRunning() && !isWon_) InitLines();
}

Ref<Line> GameControl::CreateLine(Edge edge, LineType type, const Ref<Object>& card) {
  Ref<Line> made = linePrefap->Copy(card)->Get<Line>();
  made->Show(edge, type);
  made->SetLook(colors_[type == LineType::init_line_2], type == LineType::init_line_2);
  return made;
}

void GameControl::ClearLine(Edge edge) {
  const auto found = std::ranges::find_if(
      lines_, [&](const Ref<Line>& each) { return each->lineType == mainLineType_ && each->edge == edge; });
  if (found == lines_.end()) return;
  (*found)->object->Destroy();
  lines_.erase(found);
}

void GameControl::SetMainLineType(LineType type) {
  mainLineType_ = type;
  for (const Ref<Line>& each : lines_) each->SetMain(each->lineType == type);
  UpdatePoints();
  undoButton->interactable = Made().Count() > 0;
}

void GameControl::UpdatePoints() {
  for (const Ref<PointCell>& cell : cells_) {
    Ref<Line> shown;  // a line that ends here, of the set that is played if there is one
    for (const Ref<Line>& each : lines_) {
      const bool endsHere = each->edge.a == cell->id || each->edge.b == cell->id;
      if (endsHere && (!shown || each->lineType == mainLineType_)) shown = each;
    }
    if (shown) cell->ShowEndOf(*shown);
    else cell->ShowFree();
  }
}

Figure GameControl::Drawn(std::optional<LineType> type) const {
  Figure figure;
  for (const Ref<Line>& each : lines_) {
    if (!type || each->lineType == *type) figure.push_back(each->edge);
  }
  return figure;
}

// --- Moves ---

void GameControl::SwitchLines() {
  if (level_.init_line_2.empty()) return;
  AudioManager::instance->PlaySound(AudioClipType::AC_CHANGE_LINE);
  SetMainLineType(mainLineType_ == LineType::init_line_1 ? LineType::init_line_2 : LineType::init_line_1);
  tutorial->OnLinesSwitched();
}

void GameControl::MakeMove(const Pull& pull) {
  AudioManager::instance->PlaySound(AudioClipType::AC_TOUCHEND_CORRECT);
  Made().Add(pull);
  ClearLine({pull.a, pull.b});
  for (int end : {pull.a, pull.b}) lines_.push_back(CreateLine({end, pull.to}, mainLineType_, playCard));
  SetMainLineType(mainLineType_);
  hint->OnPulled(mainLineType_, pull);
  if (hint->IsRunning()) SetMainLineType(hint->Set());
  tutorial->OnPulled();
  CheckWin();
}

void GameControl::Undo() {
  if (tutorial->IsRunning() || isWon_) return;
  const std::optional<Pull> last = Made().Undo();
  if (!last) return;
  hint->Stop();
  ClearLine({last->a, last->to});
  ClearLine({last->b, last->to});
  lines_.push_back(CreateLine({last->a, last->b}, mainLineType_, playCard));
  lines_.back()->Bend(PlaceOf(last->to));
  lines_.back()->SpringBack();
  SetMainLineType(mainLineType_);
}

void GameControl::Hint() {
  if (tutorial->IsRunning() || isWon_) return;
  if (hint->IsRunning()) return hint->Show();
  if (DataSave().hintCount < 1) return GameManager::instance->SetState(GameState::Shopping);
  --DataSave().hintCount;
  DataSave().Save();
  constexpr float kBeginsAnew = 1;  // seconds: the player sees that the figure is as it was
  const bool hasMoved = moves_[0].Count() + moves_[1].Count() > 0;
  if (hasMoved) InitLines();
  hint->Start(level_, hasMoved ? kBeginsAnew : 0);
  if (hint->IsRunning()) SetMainLineType(hint->Set());
}

// --- The end ---

void GameControl::CheckWin() {
  if (!IsSolved(level_.goal_line, Drawn())) return;
  isWon_ = true;
  hint->Stop();
  GameManager::instance->CompleteLevel();
  Run(Win());
}

// A beam of light crosses the figure. A tap ends the show, except on a key.
Routine GameControl::Win() {
  constexpr float kSeconds = 2, kWay = 5.5f;
  darkLayer->object->SetActive(true);
  darkLayer->color.a = 0;
  Tween::FadeTo(darkLayer, 1, 0.4f);
  for (const Ref<Line>& each : lines_) {
    each->SetLook(Mix(each->body->color, kWhite, 0.3f), each->lineType == LineType::init_line_2);
    each->SetMain(true);
  }
  UpdatePoints();
  for (float passed = 0; passed < kSeconds; passed += Time().step) {
    co_await NextFrame();
    if (Touches().WentDown() && !Touches().IsOverUi()) break;
    for (const Ref<Line>& each : lines_) each->ShineAt(MixUnclamped(-kWay, kWay, passed / kSeconds));
  }
  GameManager::instance->SetState(GameState::Win);
}

REGISTER(GameControl, tutorial, hint, playCard, goalCard, linePrefap, pointCellPrefap, darkLayer, undoButton,
         listLineColors, RestartLevel, Undo, Hint);

}  // namespace line
