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
  void ShowFree();  // no line ends here
  void RingIn();
  void RingOut();
  void HideRing() { ring->object->SetActive(false); }

 private:
  bool isEnablePoint_ = false;
};

}  // namespace line
