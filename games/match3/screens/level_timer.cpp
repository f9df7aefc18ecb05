#include "games/match3/screens/level_timer.h"

namespace duvovorarevuvuvi {

void TimeTracker::StartTimer() {
  timeStart_ = App::Current().wallClock->UtcNow();
  isCounting_ = true;
}

double TimeTracker::StopTimer_Seconds() {
  return std::exchange(isCounting_, false) ? App::Current().wallClock->UtcNow() - timeStart_ : 0;
}

void TimeTracker::StopTimerAndLogLevel(int level) {
  const double time = StopTimer_Seconds();
  if (time < 0.00001) Log("Nothing to log!");
  else Log("### Log: AchievedLevel   time:", float(time), "  level: ", level);
}

REGISTER(TimeTracker);

}  // namespace duvovorarevuvuvi
