// First steps: what the player is shown on the levels that bring something new.
#pragma once

#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

class Help : public Component {
 public:
  static inline const PerApp<Ref<Help>> instance;

  int step = 0;         // shown last
  Ref<Object> current;  // that is shown
  bool help = false;    // the tutorial runs
  bool onMap = false;

  bool Show();            // the board waits for the player; false: there is nothing (more) to show
  void Hide();            // a swap begins, a booster is used
  void HideOnSwapBack();  // the swap made no run
  void SelfDisactive();   // the tutorial ends: hints begin
  void ShowOnMap();
};

}  // namespace duvovorarevuvuvi
