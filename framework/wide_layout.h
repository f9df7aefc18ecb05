// Another arrangement for windows that are wider than high.
#pragma once

#include "engine/engine.h"

namespace framework {

bool IsWideWindow();  // at least half as wide again as it is high

// Gives its object another place, scale and size in a wide window. Whoever moves the object itself puts this
// on a parent.
class WideLayout : public engine::Layout {
 public:
  engine::Vec2 at;
  float scale = 1;
  engine::Vec2 size;  // as a scene gives it; 0: as it is

  void OnCreate() override;
  void Arrange() override;

 private:
  struct Place {
    engine::Vec2 at;
    float scale = 1;
    engine::Vec2 size;
  };
  Place usual_;
  bool isWide_ = false;
};

// Lets a camera stand closer in a wide window, and elsewhere. Its canvases keep their units: `worldUnit: 0`.
class WideView : public engine::Layout {
 public:
  engine::Vec2 at;
  float halfHeight = 9.6f;

  void OnCreate() override;
  void Arrange() override;

 private:
  engine::Vec2 usualPlace_;
  float usualHalfHeight_ = 0;
  bool isWide_ = false;
};

}  // namespace framework
