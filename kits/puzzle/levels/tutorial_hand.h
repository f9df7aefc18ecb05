// Shows a beginner what to do.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// A hand that pulls from one place to another, again and again, until the player touches the screen. Without
// a place to pull from it taps.
class TutorialHand : public Component {
 public:
  Ref<Object> from, to;
  float seconds = 1;  // of one pull
  bool endsWithTouch = true;

  void OnEnable() override;
  void OnFrame() override;

 private:
  Routine Pull();
  Routine Tap();
  float way_ = 0;  // of the present pull, 0..1
};

}  // namespace puzzle
