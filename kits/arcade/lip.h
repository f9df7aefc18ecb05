// What lies below a thing of the world, seen from above: its dark edge, or its shadow.
#pragma once

#include "engine/engine.h"

namespace arcade {
using namespace engine;

// Stays below the object that holds it, however that one turns.
class Lip : public Component {
 public:
  float depth = 0.05f;  // world units
  void OnLateFrame() override;
};

}  // namespace arcade
