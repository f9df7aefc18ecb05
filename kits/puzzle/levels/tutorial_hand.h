// Shows a beginner what to do.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// A hand that pulls something to another place, again and again, until the player moves it, too: a tap
// doesn't show that it was understood. Without something to pull it taps, until the player touches the
// screen.
class TutorialHand : public Component {
 public:
  Ref<Object> from, to;
  float seconds = 1;          // of one pull
  bool endsWithTouch = true;  // false: the game ends it

  void OnEnable() override;
  void OnLateFrame() override;

 private:
  Routine Pull();
  Routine Tap();
  Vec2 home_;      // where `from` stood at first
  float way_ = 0;  // of the present pull, 0..1
};

}  // namespace puzzle
