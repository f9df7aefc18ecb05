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
  // What opens over a press ends it, perhaps while nobody looks.
  const bool isLost =
      isPressed_ && !Touches().IsDown() && (!Touches().WentUp() || Touches().Pointer().isCancelled);
  if (Touches().WentUp() || isLost) {
    if (!hasMoved_ && !isLost) onClick(isOverlapUI());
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
