// One-shot timers. Each stands on an object of its own and belongs to another one: it calls back as long as
// that exists, also while it is hidden. On game time.
#pragma once

#include <map>
#include <string>

#include "games/number_merge/framework.h"

namespace mergeblock {

class TimeReckon : public Component {
 public:
  Event<> onComplete;
  Ref<Object> target;
  std::string ReckonName;

  void StartTimerForSecond(float time, std::function<void()> action);  // 0: the next frame
  void StopTimer();                                                    // without calling back

 private:
  Routine CountDown(float time);
};

class TimeReckonManager : public Singletion<TimeReckonManager> {
 public:
  // Takes the place of the running timer of that name, if there is one.
  Ref<TimeReckon> CreateTimeReckon(const std::string& reckonName, const Ref<Object>& target);
  Ref<TimeReckon> CreateTimeReckon(const Ref<Object>& target);
  void RemoveTimeReckon(const std::string& name) { reckonDic.erase(name); }

  std::map<std::string, Ref<TimeReckon>> reckonDic;  // by their full name

 private:
  Ref<TimeReckon> Register(const std::string& name, const Ref<Object>& target);
};

// The usual way: Delay(object, 0.3f, [] { ... }).
void Delay(const Ref<Object>& target, float seconds, std::function<void()> action);

}  // namespace mergeblock
