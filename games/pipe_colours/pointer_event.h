// Tells what the pointer does over its object. Scenes and code bind what follows from it.
#pragma once

#include "games/pipe_colours/framework.h"

namespace harvask {

class PointerEvent : public Component {
 public:
  Event<> onEnter, onExit, onHover;  // hover: in every physics step while it is over the object
  Event<> onDown, onUp, onClick;

  void OnPointerEnter(const Touch&) override {
    isOver_ = true;
    onEnter();
  }
  void OnPointerExit(const Touch&) override {
    isOver_ = false;
    onExit();
  }
  void OnPhysicsStep() override {
    if (isOver_) onHover();
  }
  void OnPress(const Touch&) override { onDown(); }
  void OnRelease(const Touch&) override { onUp(); }
  void OnTap(const Touch&) override { onClick(); }

 private:
  bool isOver_ = false;
};

}  // namespace harvask
