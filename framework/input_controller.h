// Press, release, click and drag of the pointer as events, wherever it is on the screen.
#pragma once

#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

// Positions and movements are fractions of the screen, from its lower left corner.
class InputController : public SingletonMono<InputController> {
 public:
  Event<> onMouseDown, onMouseUp;
  Event<bool> onClick;            // released without having moved; whether a screen element is there
  Event<Vec3, bool> onMouseDrag;  // the movement since the last frame; the same

  Vec3 position() const;
  Vec3 positionWorld() const { return Touches().Pointer().World(); }
  Vec3 delta() const { return delta_; }  // of the last drag
  Vec3 mouseDelta() const { return position() - lastPosition_; }
  bool isOverlapUI() const { return Touches().IsOverUi(); }

  void OnFrame() override;

 private:
  Vec3 lastPosition_, delta_;
  bool isPressed_ = false, hasMoved_ = false;
};

}  // namespace framework
