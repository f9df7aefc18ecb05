#include "games/brick_volley/launcher.h"

#include "games/brick_volley/ball.h"
#include "games/brick_volley/run.h"
#include "games/brick_volley/volley.h"

namespace ballhit {

namespace {

bool IsFieldQuiet() {
  return !ShootHandler::instance->isShooting && BallsContainer::instance->ChildCount() == 0;
}

}  // namespace

// --- The launcher ---

void Pointer::OnFrame() {
  if (Touches().WentDown()) isAiming_ = !Touches().IsOverUi();
  if (!Touches().IsDown()) return;
  const Vec2 here = object->Position().xy(), touch = Touches().Pointer().World().xy();
  float angle = (touch - here).AngleDegrees() - 90;
  if (angle < -180) angle += 360;
  object->SetLocalAngle(std::clamp(angle, -rotationLimit, rotationLimit));
  isShotAllowed_ = isAiming_ && touch.y >= here.y && !Touches().IsOverUi();
}

void Pointer::PlaceAt(float x) {
  Vec3 place = object->Position();
  object->SetPosition({x, place.y, place.z});
}

Routine Pointer::MoveToBall(Ref<Ball> ball) {
  constexpr float kPatience = 2.5f;
  const float goal = GameBounds::instance->ClampX(ball->object->Position().x);
  for (float time = 0; ball && object->Position().x != goal; time += Time().step) {
    if (time > kPatience) {
      Log("Im STUCK TOO");
      PlaceAt(goal);
    } else {
      PlaceAt(MoveTowards(object->Position().x, goal, moveToPointerVelocity * Time().step));
    }
    co_await NextFrame();
  }
  if (!ball) co_return;  // a new game has begun
  Character::instance->ShowBallSprite();
  ball->DestroyBall();
}

void MainBall::Reset() { Character::instance->ShowBallSprite(); }

void Character::OnLateFrame() {
  Vec3 place = object->Position();
  object->SetPosition({Pointer::instance->object->Position().x, place.y, place.z});
  const bool wasQuiet = std::exchange(isQuiet_, IsFieldQuiet());
  if (isQuiet_ && !wasQuiet) ShowBallSprite();
}
void Character::ShowSkin(bool isShown) {
  if (Ref<Object> skin = ball->Child("Skin")) skin->SetActive(isShown);
}

// --- Aiming ---

bool Arrow::IsShowing() const {
  return Touches().IsDown() && Pointer::instance->IsShotAllowed() && IsFieldQuiet() &&
         GameManager::instance->gameState == GameManager::GameState::kGame;
}
void Arrow::OnCreate() {
  Latest::OnCreate();
  maxScale_ = object->LocalScale().x;
  object->SetLocalScale(0);
}
void Arrow::OnFrame() {
  float goal = IsShowing() ? maxScale_ : 0;
  object->SetLocalScale(MoveTowards(object->LocalScale().x, goal, showVelocity * Time().step));
}

void HelpLine::OnStart() {
  dots_ = {dot};
  while (int(dots_.size()) < count) dots_.push_back(dot->Copy(object));
  for (int i = 0; i < count; ++i) dots_[size_t(i)]->SetLocalPosition({0, distance * float(i + 2)});
}
void HelpLine::OnLateFrame() {
  const float scale = Arrow::instance->object->LocalScale().x;
  float free = 0;
  if (scale > 0) {
    constexpr uint32_t kSolidThings = 1;  // the layers of bonuses and balls are others
    const float most = distance * float(count + 2);
    const Vec2 way = Vec2{0, 1}.Rotated(object->Angle());
    RayHit hit = Space().CircleCast(object->Position().xy(), ballRadius, way, most, kSolidThings);
    free = hit ? hit.distance : most;
  }
  for (const Ref<Object>& one : dots_) {
    one->SetActive(one->LocalPosition().y <= free);
    one->SetLocalScale(scale);
  }
}

// --- Texts and hints ---

void AvailableBallsText::OnLateFrame() {
  const ShootHandler& volley = *ShootHandler::instance;
  const bool isEmpty = !IsFieldQuiet() && (!volley.isShooting || volley.ballsToShoot == 0);
  Get<Text>()->text = Join("x", isEmpty ? 0 : volley.isShooting ? volley.ballsToShoot : volley.ammos);
  const Rect& field = GameBounds::instance->Inside();
  Vec3 place = object->Position();
  place.x = std::clamp(object->Parent()->Position().x, field.Min().x + halfWidth, field.Max().x - halfWidth);
  object->SetPosition(place);
  float goal = isEmpty ? 0 : originalScale_;
  object->SetLocalScale(MoveTowards(object->LocalScale().x, goal, animationVelocity * Time().step));
}

void TouchPoint::OnCreate() {
  originalScale_ = object->LocalScale().x;
  object->SetLocalScale(0);
}
void TouchPoint::Show() {
  if (std::exchange(canSetNewTouchPoint_, false)) object->SetPosition(Touches().Pointer().World());
  isShowing_ = true;
}
void TouchPoint::OnFrame() {
  float goal = isShowing_ ? originalScale_ : 0;
  object->SetLocalScale(MoveTowards(object->LocalScale().x, goal, spawnVelocity * Time().step));
}

void TutorialElements::OnFrame() {
  if (ShootHandler::instance->isShooting) return object->SetActive(false);
  if (const Ref<Object> text = object->Child("Text"))
    text->SetActive(ScoreHandler::instance->Score() <= 1);  // later, bricks may lie there
  if (!touchPoint) return;
  if (Arrow::instance->IsShowing()) touchPoint->Show();
  else touchPoint->Hide();
}

REGISTER(Pointer, rotationLimit, moveToPointerVelocity);
REGISTER(MainBall);
REGISTER(Character, ball, HideBallSprite, ShowBallSprite);
REGISTER(Arrow, showVelocity);
REGISTER(HelpLine, dot, count, distance, ballRadius);
REGISTER(AvailableBallsText, animationVelocity, halfWidth);
REGISTER(TouchPoint, spawnVelocity, Show, Hide);
REGISTER(TutorialElements, touchPoint);

}  // namespace ballhit
