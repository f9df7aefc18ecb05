// Tells what the pointer does over its object. Scenes and code bind what follows from it.
#pragma once

#include "games/pipe_colours/framework.h"

namespace harvask {

class PointerEvent : public Component {
 public:
  Event<> onEnter, onExit, onHover;  // hover: in every physics step while it is over the object
  Event<> onDown, onUp, onClick;     // of the left button, or a finger
  Event<> onRightDown, onRightUp, onRightClick;

  void OnPointerEnter(const Touch&) override {
    isOver_ = true;
    onEnter();
  }
  void OnPointerExit(const Touch&) override {
    isOver_ = false;
    onExit();
  }
  void OnDisable() override { isOver_ = isRightDown_ = false; }  // it won't hear of the pointer's way out
  void OnPhysicsStep() override {
    if (isOver_) onHover();
  }
  void OnFrame() override {
    const bool isDown = Touches().IsDown(Key::kRightButton);
    if (isOver_ && Touches().WentDown(Key::kRightButton)) {
      isRightDown_ = true;
      onRightDown();
    }
    if (isDown || !std::exchange(isRightDown_, false)) return;
    onRightUp();
    if (isOver_) onRightClick();
  }
  void OnPress(const Touch&) override { onDown(); }
  void OnRelease(const Touch&) override { onUp(); }
  void OnTap(const Touch&) override { onClick(); }

 private:
  bool isOver_ = false, isRightDown_ = false;
};

}  // namespace harvask
