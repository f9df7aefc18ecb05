#include "games/colour_gates/cameras.h"

#include "engine/draw/screen.h"
#include "games/colour_gates/movers.h"
#include "games/colour_gates/run.h"

namespace zorvane {

void MoveCamera::OnStart() {
  if (!playerObject) return SetEnabled(false);
  lastX_ = playerObject->Position().x;
  deltaX_ = object->Position().x - lastX_;
}

void MoveCamera::OnLateFrame() {
  Ref<GameController> run = GameController::instance;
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

void FieldView::Fit() {
  const Vec2 screen = App::Current().screen->Size(), reference = Canvas().reference;
  const float unit = std::min(screen.x / reference.x, screen.y / reference.y);  // in pixels
  const float width = std::min(1.0f, widest * unit / screen.x);
  const float low = foot * unit / screen.y, high = 1 - head * unit / screen.y;
  Get<Camera>()->viewport = {(1 - width) / 2, low, width, high - low};
}

void ScreenEdge::Fit() {
  const Rect view = Camera::Main()->VisibleWorld();
  object->SetPosition(view.Center() + side * (view.Size() / 2 + Vec2{outside, outside}));
}

REGISTER(MoveCamera, playerObject, smoothTime);
REGISTER(FieldView, head, foot, widest);
REGISTER(ScreenEdge, side, outside);

}  // namespace zorvane
