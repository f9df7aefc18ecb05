// The outlines of parts of gates: each is one collider that the ball meets once.
#pragma once

#include "games/colour_gates/palette.h"

namespace zorvane {

// With round ends, and a narrow gap to its neighbours.
class QuarterRing : public PolygonCollider {
 public:
  float radius = 2, thickness = 0.35f;  // of the middle line
  QuarterRing() { isTrigger = true; }
  void OnValuesChanged() override;
};

class RoundBar : public PolygonCollider {
 public:
  float length = 1, thickness = 0.35f;
  RoundBar() { isTrigger = true; }
  void OnValuesChanged() override;
};

// Gives the blocks below it their colours in turn.
class ColorOrder : public Component {
 public:
  std::vector<int> colors{0, 1, 2, 3};
  void OnCreate() override;
};

}  // namespace zorvane
