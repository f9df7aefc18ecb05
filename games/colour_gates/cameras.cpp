#include "games/colour_gates/cameras.h"

#include "engine/draw/screen.h"
#include "games/colour_gates/movers.h"
#include "games/colour_gates/run.h"

namespace zorvane {

void CameraFollow::OnPhysicsStep() {
  constexpr float kEachSecond = 5;
  if (!target) return;
  const Vec3 way = target->Position() - object->Position();
  object->SetPosition(object->Position() + Vec3(way.x, way.y) * (kEachSecond * Clock::kPhysicsStep) + offset);
}

void MoveCamera::OnStart() {
  if (!playerObject) return SetEnabled(false);
  lastX_ = playerObject->Position().x;
  deltaX_ = object->Position().x - lastX_;
}

void MoveCamera::OnLateFrame() {
  Ref<GameController> run = GameController::Instance;
  if (!playerObject || run->gameState != GameState::kRunning) return;
  const Vec3 ball = playerObject->Position(), here = object->Position();
  if (run->gameMode == GameMode::kFlyMode) {
    if (ball.x < lastX_) return;
    lastX_ = ball.x;
    object->SetPosition({ball.x + deltaX_, here.y, here.z});
  } else if (ball.y > here.y) {
    object->SetPosition({here.x, SmoothDamp(here.y, ball.y, velocity_, smoothTime, Time().step), here.z});
  }
}

Routine ShakeCamera::Begin() {
  if (Ref<Camera> camera = Camera::Main()) mainCamera_ = camera->object;
  cameraOrigin_ = mainCamera_->Position();
  if (!playOnAwake) co_return;
  co_await Seconds(delay);
  StartShake();
}

void ShakeCamera::StartShake() {
  isShaking_ = true;
  now_ = strength;
  left_ = shakeTime;
}

void ShakeCamera::OnFrame() {
  if (!isShaking_ || !cameraObject) return;
  if (left_ > 0) {
    left_ -= Time().step;
    const Vec3 swing{Dice().Float(-now_.x, now_.x), Dice().Float(-now_.y, now_.y),
                     Dice().Float(-now_.z, now_.z)};
    mainCamera_->SetPosition(cameraOrigin_ + swing);
    now_ *= decay;
  } else {
    mainCamera_->SetPosition(cameraOrigin_);
    isShaking_ = false;
  }
}

void FieldView::Fit() {
  const Vec2 screen = App::Current().screen->Size(), reference = Canvas().reference;
  const float unit = std::min(screen.x / reference.x, screen.y / reference.y);  // in pixels
  const float width = std::min(1.0f, widest * unit / screen.x);
  Get<Camera>()->viewport = {(1 - width) / 2, 0, width, 1 - head * unit / screen.y};
}

void ScreenEdge::Fit() {
  const Rect view = Camera::Main()->VisibleWorld();
  object->SetPosition(view.Center() + side * (view.Size() / 2 + Vec2{outside, outside}));
}

REGISTER(CameraFollow, target, offset);
REGISTER(MoveCamera, playerObject, smoothTime);
REGISTER(ShakeCamera, cameraObject, strength, decay, shakeTime, playOnAwake, delay, StartShake);
REGISTER(FieldView, head, widest);
REGISTER(ScreenEdge, side, outside);

}  // namespace zorvane
