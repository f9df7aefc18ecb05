// Draws the eye to a button now and then.
#pragma once

#include "engine/engine.h"

namespace puzzle {
using namespace engine;

// Its animator hears "shake" again and again, as long as the button is there.
class ButtonShake : public Component {
 public:
  Ref<Animator> anim;
  bool shakeOnStart = true;
  float repeatRateSeconds = 8, inTimeSeconds = 1;
  void OnEnable() override;
};

}  // namespace puzzle
