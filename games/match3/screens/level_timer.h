// How long a level takes.
#pragma once

#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Runs from the button that starts a level to its win.
class TimeTracker : public SingletonMono<TimeTracker> {
 public:
  void StartTimer();
  double StopTimer_Seconds();  // 0 when it does not run
  void StopTimerAndLogLevel(int level);

 private:
  double timeStart_ = 0;  // UTC
  bool isCounting_ = false;
};

}  // namespace duvovorarevuvuvi
