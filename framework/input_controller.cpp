#include "framework/input_controller.h"

#include "engine/draw/screen.h"

namespace framework {

REGISTER(InputController, onMouseDown, onMouseUp, onClick, onMouseDrag);

Vec3 InputController::position() const {
  return Touches().Pointer().position / App::Current().screen->Size();
}

void InputController::OnFrame() {
  constexpr float kLeastMoveSquared = 1e-10f;
  if (Touches().WentDown()) {
    isPressed_ = true;
    lastPosition_ = position();
    onMouseDown();
  }
  const bool isReleased = Touches().WentUp() && !Touches().Pointer().isCancelled;
  if (isReleased && !hasMoved_) onClick(isOverlapUI());
  // What opens over a press ends it, perhaps while nobody looks.
  if (isReleased || (isPressed_ && !Touches().IsDown())) {
    isPressed_ = hasMoved_ = false;
    onMouseUp();
  }
  if (isPressed_ && mouseDelta().LengthSquared() >= kLeastMoveSquared) {
    hasMoved_ = true;
    delta_ = mouseDelta();
    onMouseDrag(delta_, isOverlapUI());
  }
  lastPosition_ = position();
}

}  // namespace framework
