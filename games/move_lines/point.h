// A point of the grid.
#pragma once

#include "games/move_lines/line.h"

namespace line {

// Shows a dot where lines end, and a ring around it while one of them is held.
class PointCell : public Component {
 public:
  Ref<Disc> point, ring;

  int id = 0;
  void ShowEndOf(const Line& line);
  void ShowFree();       // no line ends here
  void ScaleRingIn();    // its line is taken
  void ScaleRingOut();   // and has got a new point
  void ScaleRingZero();  // or springs back
  void HideRing() { ring->object->SetActive(false); }

 private:
  void ScaleRing(float from, float to, float seconds);
  bool isEnablePoint_ = false;
};

}  // namespace line
