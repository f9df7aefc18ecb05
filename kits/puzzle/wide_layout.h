// Another arrangement for windows that are wider than high.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Gives its object another place, scale and size while the window is at least half as wide again as it is
// high. Whoever moves the object itself puts this on a parent.
class WideLayout : public Layout {
 public:
  Vec2 at;
  float scale = 1;
  Vec2 size;  // 0: as it is

  void OnCreate() override;
  void Arrange() override;

 private:
  struct Place {
    Vec2 at;
    float scale = 1;
    Vec2 size;
  };
  Place usual_;
  bool isWide_ = false;
};

}  // namespace puzzle
