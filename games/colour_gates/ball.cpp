#include "games/colour_gates/ball.h"

#include "games/colour_gates/movers.h"
#include "games/colour_gates/parts.h"
#include "games/colour_gates/run.h"
#include "games/colour_gates/screens.h"
#include "games/colour_gates/sounds.h"

namespace zorvane {

// --- Both balls ---

void Ball::SetColor(int setValue) {
  colorIndex = setValue;
  if (coloredObject) coloredObject->Wear(setValue);
}

void Ball::ChangeColor(int) { SetColor((colorIndex + 1) % int(GameController::instance->colorList.size())); }

void Ball::RandomColor(std::vector<int> possibleValues) {
  if (possibleValues.empty()) return;
  const size_t count = possibleValues.size(), drawn = size_t(Dice().Below(int(count)));
  const bool isSame = possibleValues[drawn] == colorIndex;
  SetColor(possibleValues[isSame ? (drawn + 1) % count : drawn]);
  PlayFrom(soundSourceTag, soundColor);
  if (Ref<Ball> other = Other()) other->SetColor(colorIndex);
}

void Ball::Leap(Vec2 velocity) {
  isJumping = true;
  Get<Body>()->SetVelocity(velocity);
}

// A tap throws a ball away from the middle, and it comes back by itself.
void Ball::ReturnToMiddle(float side) {
  constexpr float kNear = 0.11f;
  Ref<Body> body = Get<Body>();
  const float away = side * object->Position().x;
  if (away > 0) {
    body->SetVelocity({body->Velocity().x + velocityX * Time().step, 0});
    isJumping = false;
  } else if (!isJumping && away <= kNear) {
    body->SetVelocity({});
    object->SetPosition({0, object->Position().y});
  }
}

void Ball::BallExplode() {
  if (!deathEffect) return;
  Ref<Object> burst = deathEffect->CopyAt(object->Position());
  burst->SetAngle(object->Angle());
  Ref<GameController> run = GameController::instance;
  if (Ref<Drawable> drops = burst->Get<Drawable>(); drops && run->HasPaint(colorIndex))
    drops->color = run->PaintOf(colorIndex).face;
}

void Ball::Die2() {
  BallExplode();
  object->Destroy();
}

// --- The player's ball ---

void PlayerController::OnStart() {
  Ball::OnStart();
  ShowTextTap();
}

Ref<Ball> PlayerController::Other() const { return Ref<PlayerController2>(PlayerController2::instance); }

bool PlayerController::IsWaiting() const { return Get<Body>()->kind == Body::Kind::kKinematic; }

void PlayerController::ShowTextTap() {
  if (textTap_) return;
  textTap_ = PrefabsStorageController::instance->prefabTextTapToJump->Copy(object);
  Ref<GameController> run = GameController::instance;
  // Where the banner would cover it, it stands above the ball.
  constexpr float kCovered = 1.6f, kAbove = 1.35f;
  float y = textTap_->Position().y;
  if (y < run->mainCamera->VisibleWorld().y + kCovered) y = object->Position().y + kAbove;
  textTap_->SetPosition({run->mainCamera->object->Position().x, y});
  if (run->IsNewToPlayer()) textTap_->Child("Hint")->Get<Text>()->text = run->hint;
}

void PlayerController::HideTextTap() {
  if (textTap_) textTap_->Destroy();
}

void PlayerController::Jump() {
  if (isPreDie) return;
  HideTextTap();
  Get<Body>()->kind = Body::Kind::kDynamic;
  Ref<GameController> run = GameController::instance;
  run->Hold(false);
  switch (run->gameMode) {
    case GameMode::kFlyMode:
      Leap({velocityX, velocityY});
      break;
    case GameMode::kSplitMode:
      Leap({jumpPower, 0});
      break;
    default:
      Leap({0, jumpPower});
  }
  PlayFrom(soundSourceTag, jumps_.Next(soundJump, 0));
}

void PlayerController::OnLateFrame() {
  const GameMode mode = GameController::instance->gameMode;
  if (mode == GameMode::kSplitMode && !IsWaiting()) ReturnToMiddle(1);
  if (mode != GameMode::kReservedMode) return;
  Ref<Camera> camera = GameController::instance->mainCamera;
  const Vec3 there = camera->object->Position();
  if (object->Position().y < there.y) camera->object->SetPosition({there.x, object->Position().y, there.z});
}

void PlayerController::Die() {
  constexpr double kSafeSeconds = 0.5;  // after a revive
  Ref<GameController> run = GameController::instance;
  if (run->IsHeld() || run->gameState != GameState::kRunning || Time().now - timeRevive_ < kSafeSeconds)
    return;
  isPreDie = true;
  Get<Body>()->kind = Body::Kind::kKinematic;
  Get<Body>()->SetVelocity({});
  run->Hold(true);
  PlayFrom(soundSourceTag, soundWrong);
  OneMoreChanceController::instance->Activate(
      this, [this] { Revive(); }, [this] { DieForGood(); });
}

// The ball hangs where the player sees it, with nothing near it, until the next tap.
void PlayerController::Revive() {
  constexpr float kInside = 2;  // from the upper and lower edge: it may have died beyond them
  if (!std::exchange(isPreDie, false)) return;
  Ref<GameController> run = GameController::instance;
  const Rect view = run->mainCamera->VisibleWorld();
  const float x = run->gameMode == GameMode::kSplitMode ? 0 : object->Position().x;  // and away from the side
  object->SetPosition({x, std::clamp(object->Position().y, view.Min().y + kInside, view.Max().y - kInside)});
  ClearSurroundings();
  ShowTextTap();
  timeRevive_ = Time().now;
}

void PlayerController::ClearSurroundings() {
  for (const Ref<Obstacle>& part : Stage().FindAll<Obstacle>()) {
    if (!part->IsOfCourse()) continue;
    Ref<MovingObject> mover = part->object->GetAbove<MovingObject>();
    CheckRemoveTransform(mover ? mover->object : part->object);
  }
}

void PlayerController::CheckRemoveTransform(const Ref<Object>& obstacle) {
  constexpr float kAbove = 2.5f, kAboveTwo = 3.2f;  // a tap throws two balls apart: they must come back first
  const float room = GameController::instance->gameMode == GameMode::kSplitMode ? kAboveTwo : kAbove;
  if (obstacle->Position().y < object->Position().y + room) GameController::GiveBack(obstacle);
}

void PlayerController::DieForGood() {
  constexpr float kSeen = 0.3f;  // the burst, before the panel
  isPreDie = false;
  Ref<GameController> run = GameController::instance;
  if (isDead || !run->CanEnd()) return;
  isDead = true;
  run->Run(run->GameOver(kSeen));
  Die2();
  if (Ref<Ball> other = Other()) other->Die2();
}

Routine PlayerController::TimeScaler() {
  for (float t = 0.1f; t < timeFreeze; t += Time().realStep) {
    Time().scale = t / timeFreeze;
    co_await NextFrame();
  }
  Time().scale = 1;
}

// --- The second ball ---

Ref<Ball> PlayerController2::Other() const { return Ref<PlayerController>(PlayerController::instance); }

void PlayerController2::Jump() {
  isJumping = true;
  if (GameController::instance->gameMode == GameMode::kSplitMode) Leap({-jumpPower, 0});
  PlayFrom(soundSourceTag, jumps_.Next(soundJump, 0));
}

void PlayerController2::Die() {
  constexpr float kSeen = 0.5f;
  Ref<GameController> run = GameController::instance;
  if (isDead || run->IsHeld() || !run->CanEnd()) return;
  isDead = true;
  TagManager::FindWithTag("GameController")->Send("GameOver", kSeen);
  Die2();
  if (Ref<Ball> other = Other()) other->Die2();
}

REGISTER(Ball, velocityX, velocityY, jumpPower, colorIndex, coloredObject, deathEffect, soundJump, soundColor,
         soundSourceTag, isDead, isJumping, Jump, Die, Die2, BallExplode, SetColor, ChangeColor, NextColor,
         RandomColor);
REGISTER(PlayerController, isPreDie, timeFreeze, soundWrong, Revive, DieForGood, CheckRemoveTransform,
         TimeScaler);
REGISTER(PlayerController2);

}  // namespace zorvane
