#pragma once

#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// How long a level takes, from the button that starts it to the win.
class TimeTracker : public SingletonMono<TimeTracker> {
 public:
  void StartTimer();
  void StopTimerAndLogLevel(int level);
};

}  // namespace duvovorarevuvuvi
