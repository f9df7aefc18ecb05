#include "games/move_lines/board.h"

#include "games/move_lines/screens.h"
#include "games/move_lines/tutorial.h"

namespace line {
namespace {

float DistanceTo(Edge edge, Vec2 place) {
  const Vec2 a = PlaceOf(edge.a), way = PlaceOf(edge.b) - a, from = place - a;
  const float part = (from.x * way.x + from.y * way.y) / (way.x * way.x + way.y * way.y);
  return Distance(place, a + way * std::clamp(part, 0.0f, 1.0f));
}

}  // namespace

// --- Points ---

void PointCell::SetColor(Color color) { point->color = ring->color = color; }

void PointCell::SetEnabledPoint(bool isShown) {
  if (isShown == isShown_) return;
  isShown_ = isShown;
  point->object->SetActive(isShown);
  if (!isShown) return;
  point->object->SetLocalScale(2);
  Tween::ScaleTo(point->object, 1, 0.3f);
}

void PointCell::RingIn() {
  ring->object->SetActive(true);
  ring->object->SetLocalScale(2);
  Tween::ScaleTo(ring->object, 1, 0.2f);
}

void PointCell::RingOut() {
  if (!ring->object->IsActive()) return;
  Tween::ScaleTo(ring->object, 0, 0.2f)->Then([ring = ring] { ring->object->SetActive(false); });
}

// --- Levels ---

void GameControl::OnCreate() {
  for (int id = 0; id < kPoints; ++id) {
    const Vec2 place = PlaceOf(id);
    for (const Ref<Object>& card : {playCard, goalCard}) {
      Ref<PointCell> cell = pointCellPrefap->Copy(card)->Get<PointCell>();
      cell->id = id;
      cell->object->SetName(engine::Join("Point ", id));
      cell->object->SetLocalPosition({place.x, place.y, 0});
      if (card == playCard) cells_.push_back(cell);
    }
  }
}

void GameControl::StartLevel(const LevelModule& level, GameMode mode, int number) {
  level_ = level;
  std::vector<Color> colors = listLineColors;
  if (mode != GameMode::Double || number != 1) {
    for (int n = int(colors.size()); n > 1; --n)
      std::swap(colors[size_t(n - 1)], colors[size_t(Dice().Below(n))]);
  }
  colors_[0] = colors.at(0);
  colors_[1] = colors.at(1);
  for (const Ref<Line>& old : goalLines_) old->object->Destroy();
  goalLines_.clear();
  Figure second = level.init_line_2;
  for (const Pull& tip : level.tips_2) Apply(second, tip);
  for (Edge edge : level.goal_line) {
    goalLines_.push_back(Create(edge, LineType::goal_line, goalCard));
    if (Covers(second, edge)) goalLines_.back()->body->color = colors_[1];
  }
  playCard->SetLocalPosition({12, playCard->LocalPosition().y, 0});
  Tween::MoveLocalX(playCard, 0, 0.5f);
  InitLines(0.4f);
}

void GameControl::InitLines(float delay) {
  StopHint();
  StopRoutines();
  isWon_ = false;
  selected_ = nullptr;
  midPoint->object->SetActive(false);
  crossSprite->object->SetActive(false);
  for (Moves& moves : moves_) moves = {};
  for (const Ref<Line>& old : lines_) old->object->Destroy();
  lines_.clear();
  for (const Ref<PointCell>& cell : cells_) {
    cell->SetEnabledPoint(false);
    cell->ring->object->SetActive(false);
  }
  for (Edge edge : level_.init_line) lines_.push_back(Create(edge, LineType::init_line_1, playCard));
  for (Edge edge : level_.init_line_2) lines_.push_back(Create(edge, LineType::init_line_2, playCard));
  for (const Ref<Line>& made : lines_) made->Grow(delay);
  SetMainLineType(LineType::init_line_1);
}

void GameControl::RestartLevel() {
  if (!tutorial->IsRunning() && !isWon_) InitLines(0);
}

Ref<Line> GameControl::Create(Edge edge, LineType type, const Ref<Object>& card) {
  Ref<Line> made = linePrefap->Copy(card)->Get<Line>();
  if (type == LineType::goal_line) made->shadow->object->SetActive(false);
  made->Show(edge, type, colors_[type == LineType::init_line_2]);
  return made;
}

void GameControl::SetMainLineType(LineType type) {
  mainLineType_ = type;
  for (const Ref<Line>& each : lines_) each->SetMain(each->lineType == type);
  UpdateDots();
}

void GameControl::UpdateDots() {
  for (const Ref<PointCell>& cell : cells_) {
    bool isEnd = false, isMainEnd = false;
    for (const Ref<Line>& each : lines_) {
      if (each->edge.a != cell->id && each->edge.b != cell->id) continue;
      const bool isMain = each->lineType == mainLineType_;
      if (isMain || !isMainEnd) cell->SetColor(each->body->color);
      isEnd = true;
      isMainEnd |= isMain;
    }
    cell->SetEnabledPoint(isEnd);
    cell->point->sortingOrder = isMainEnd || !isEnd ? 11 : 8;
    cell->point->object->SetLocalPosition({0, isMainEnd || !isEnd ? 0 : -0.1f, 0});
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

void GameControl::OnFrame() {
  if (manager->State() != GameState::Playing || isWon_) {
    target_.reset();
    if (selected_) Drop();  // a dialog opened under the finger: no move
    return;
  }
  const Vec3 world = Touches().Pointer().World();
  const Vec3 local = playCard->ToLocal(world);
  if (Touches().WentDown() && !Touches().IsOverUi() && !selected_) {
    if (Touches().Pointer().taps == 2 && !level_.init_line_2.empty()) SwitchLines();
    else Pick(local.xy());
  }
  if (!selected_) return;
  if (Touches().IsDown() || Touches().WentUp()) DragTo(local.xy());
  if (!Touches().IsDown()) Drop();
}

void GameControl::SwitchLines() {
  if (level_.init_line_2.empty()) return;
  manager->Play(manager->changeLineSound);
  SetMainLineType(mainLineType_ == LineType::init_line_1 ? LineType::init_line_2 : LineType::init_line_1);
  tutorial->OnLinesSwitched();
}

void GameControl::Pick(Vec2 place) {
  Ref<Line> nearest;
  float distance = reach;
  for (const Ref<Line>& each : lines_) {
    if (each->lineType != mainLineType_ || !each->CanBeChosen() || !tutorial->MayTake(each->edge)) continue;
    if (const float found = DistanceTo(each->edge, place); found < distance) {
      distance = found;
      nearest = each;
    }
  }
  if (!nearest) return;
  selected_ = nearest;
  midPoint->color = nearest->body->color;
  midPoint->object->SetActive(true);
  for (int end : {nearest->edge.a, nearest->edge.b}) Cell(end)->RingIn();
}

void GameControl::DragTo(Vec2 place) {
  target_.reset();
  held_ = place;
  float distance = snap;
  for (int id = 0; id < kPoints; ++id) {
    if (const float found = Distance(PlaceOf(id), place); found < distance) {
      distance = found;
      held_ = PlaceOf(id);
      target_ = id;
    }
  }
  selected_->Bend(held_);
  midPoint->object->SetLocalPosition({held_.x, held_.y, 0});
  const auto crossing = CrossingOfBent(Drawn(mainLineType_), selected_->edge, held_);
  crossSprite->object->SetActive(crossing.has_value());
  if (crossing) crossSprite->object->SetLocalPosition({crossing->x, crossing->y, 0});
}

void GameControl::Drop() {
  const Ref<Line> dropped = selected_;
  const Edge edge = dropped->edge;
  selected_ = nullptr;
  midPoint->object->SetActive(false);
  crossSprite->object->SetActive(false);
  for (int end : {edge.a, edge.b}) Cell(end)->RingOut();

  const Touch& finger = Touches().Pointer();
  const bool isTap = Distance(finger.position, finger.pressPosition) < Touches().dragThreshold;
  const Pull pull{edge.a, edge.b, target_.value_or(edge.a)};
  if (isTap || !CanPull(Drawn(mainLineType_), pull) || !tutorial->MayPull(pull)) {
    dropped->SpringBack(held_);
    return;
  }
  manager->Play(manager->correctSound);
  Made().Add(pull);
  std::erase(lines_, dropped);
  dropped->object->Destroy();
  for (int end : {edge.a, edge.b}) lines_.push_back(Create({end, pull.to}, mainLineType_, playCard));
  SetMainLineType(mainLineType_);
  if (IsHinting()) {
    const auto [type, tip] = hints_.front();
    if (type == mainLineType_ && tip.to == pull.to && Edge{tip.a, tip.b} == edge) {
      hints_.erase(hints_.begin());
      ShowHint();
    } else {
      StopHint();
    }
  }
  tutorial->OnPulled();
  CheckWin();
}

void GameControl::Remove(Edge edge) {
  for (const Ref<Line>& each : lines_) {
    if (each->lineType != mainLineType_ || each->edge != edge) continue;
    each->object->Destroy();
    std::erase(lines_, Ref<Line>(each));
    return;
  }
}

void GameControl::Undo() {
  if (tutorial->IsRunning() || isWon_ || selected_) return;
  const std::optional<Pull> last = Made().Undo();
  if (!last) return;
  StopHint();
  Remove({last->a, last->to});
  Remove({last->b, last->to});
  lines_.push_back(Create({last->a, last->b}, mainLineType_, playCard));
  lines_.back()->SpringBack(PlaceOf(last->to));
  SetMainLineType(mainLineType_);
}

void GameControl::CheckWin() {
  if (!IsSolved(level_.goal_line, Drawn())) return;
  isWon_ = true;
  StopHint();
  manager->CompleteLevel();
  Run(Win());
}

Routine GameControl::Win() {
  for (const Ref<PointCell>& cell : cells_) {
    if (!cell->point->object->IsActive()) continue;
    Tween::PunchScale(cell->point->object, {0.8f, 0.8f, 0}, 0.6f, 3);
    co_await Seconds(0.06f);
  }
  co_await Seconds(0.6f);
  manager->SetState(GameState::Win);
}

// --- Hints ---

void GameControl::Hint() {
  if (tutorial->IsRunning() || isWon_ || IsHinting()) return;
  if (!manager->TakeHint()) return;
  if (moves_[0].Count() + moves_[1].Count() > 0) InitLines(0);
  for (const Pull& tip : level_.tips) hints_.push_back({LineType::init_line_1, tip});
  for (const Pull& tip : level_.tips_2) hints_.push_back({LineType::init_line_2, tip});
  ShowHint();
}

void GameControl::ShowHint() {
  if (hints_.empty()) return StopHint();
  const auto& [type, tip] = hints_.front();
  if (type != mainLineType_) SetMainLineType(type);
  const Vec2 from = (PlaceOf(tip.a) + PlaceOf(tip.b)) / 2, way = PlaceOf(tip.to) - from;
  hintLine->object->SetActive(true);
  hintLine->points = {from, from};
  hintArrow->SetActive(false);
  Tween::Value(hintLine, 0, 1, 0.5f, [this, from, way](float part) {
    hintLine->points = {from, from + way * part};
  })->Then([this, from, way] {
    if (!IsHinting()) return;
    hintArrow->SetActive(true);
    hintArrow->SetLocalPosition({from.x + way.x, from.y + way.y, 0});
    hintArrow->SetLocalAngle(std::atan2(way.y, way.x) * 57.29578f - 90);
  });
}

void GameControl::StopHint() {
  hints_.clear();
  hintLine->object->SetActive(false);
  hintArrow->SetActive(false);
}

REGISTER(PointCell, point, ring);
REGISTER(GameControl, manager, tutorial, playCard, goalCard, linePrefap, pointCellPrefap, midPoint,
         crossSprite, hintLine, hintArrow, listLineColors, reach, snap, RestartLevel, Undo, Hint);

}  // namespace line
