#include "games/move_lines/drag.h"

#include "games/move_lines/run.h"
#include "games/move_lines/tutorial.h"

namespace line {
namespace {

float DistanceTo(Edge edge, Vec2 place) {
  const Vec2 a = PlaceOf(edge.a), way = PlaceOf(edge.b) - a, from = place - a;
  const float part = (from.x * way.x + from.y * way.y) / (way.x * way.x + way.y * way.y);
  return Distance(place, a + way * std::clamp(part, 0.0f, 1.0f));
}

}  // namespace

void LineDrag::OnFrame() {
  if (GameManager::instance->State() != GameState::Playing || game->IsWon()) {
    if (selected_) Release(true);  // a dialog opened under the finger: no move
    return;
  }
  const Touch& finger = Touches().Pointer();
  const Vec2 place = game->playCard->ToLocal(finger.World()).xy();
  const bool isTap = !Touches().IsDrag();
  if (game->IsComing()) {
    lastTap_.reset();
    if (Touches().WentDown() && !Touches().IsOverUi()) GameManager::instance->Hurry();
    return;
  }
  if (Touches().WentDown() && !Touches().IsOverUi()) Pick(place);
  const bool isPulled = midPoint->object->IsActive();
  if (selected_ && (isPulled || !isTap)) Pull(place + fingerDistance);
  if (selected_ && !Touches().IsDown()) Release(isTap || finger.isCancelled);
  if (Touches().WentUp()) CountTap(isTap && !Touches().IsOverUi(), place);
}

// The second may take its time: a single tap does nothing.
void LineDrag::CountTap(bool isTap, Vec2 place) {
  constexpr double kSeconds = 1;
  const bool isSecond = isTap && lastTap_ && Time().realNow - lastTap_->time < kSeconds &&
                        Distance(lastTap_->place, place) < snap;
  lastTap_.reset();
  if (isSecond) game->SwitchLines();
  else if (isTap) lastTap_ = {Time().realNow, place};
}

Ref<Line> LineDrag::LineAt(Vec2 place, bool isOffered) const {
  Ref<Line> nearest;
  float distance = reach;
  for (const Ref<Line>& each : game->Lines()) {
    // A beginner who has switched once too often can take the line all the same.
    const bool mayBeTaken =
        tutorial->IsRunning() ? tutorial->MayTake(each->edge) : each->lineType == game->MainLineType();
    const float found = DistanceTo(each->edge, place);
    if (mayBeTaken != isOffered || found >= distance) continue;
    distance = found;
    nearest = each;
  }
  return nearest;
}

void LineDrag::Pick(Vec2 place) {
  selected_ = LineAt(place, true);
  if (!selected_) {
    if (const Ref<Line> resting = LineAt(place, false)) resting->Swing();
    return;
  }
  Play(takenClip);
  if (selected_->lineType != game->MainLineType()) game->SetMainLineType(selected_->lineType);
  for (int end : {selected_->edge.a, selected_->edge.b}) game->Cell(end)->ScaleRingIn();
}

void LineDrag::Pull(Vec2 place) {
  target_.reset();
  float distance = snap;
  Vec2 held = place;
  for (int id = 0; id < kPoints; ++id) {
    if (const float found = Distance(PlaceOf(id), place); found < distance) {
      distance = found;
      held = PlaceOf(id);
      target_ = id;
    }
  }
  selected_->Bend(held);
  midPoint->color = selected_->body->color;
  midPoint->object->SetActive(true);
  midPoint->object->SetLocalPosition({held.x, held.y, 0});
  const auto crossing = CrossingOfBent(game->Drawn(game->MainLineType()), selected_->edge, held);
  crossSprite->object->SetActive(crossing.has_value());
  if (crossing) crossSprite->object->SetLocalPosition({crossing->x, crossing->y, 0});
}

// A line that is back where it was taken has not been moved.
void LineDrag::Release(bool isTap) {
  const Ref<Line> dropped = std::exchange(selected_, nullptr);
  const auto [a, b] = dropped->edge;
  const line::Pull pull{a, b, std::exchange(target_, std::nullopt).value_or(a)};
  midPoint->object->SetActive(false);
  crossSprite->object->SetActive(false);
  const bool isMove = !isTap && CanPull(game->Drawn(game->MainLineType()), pull) && tutorial->MayPull(pull);
  for (int end : {a, b}) {
    if (isMove) game->Cell(end)->ScaleRingOut();
    else game->Cell(end)->ScaleRingZero();
  }
  if (isMove) return game->MakeMove(pull);
  if (!isTap) Play(refusedClip);
  dropped->SpringBack();
}

REGISTER(LineDrag, game, tutorial, midPoint, crossSprite, takenClip, refusedClip, reach, snap,
         fingerDistance);

}  // namespace line
