#include "games/number_merge/timers.h"

namespace mergeblock {

void TimeReckon::StartTimerForSecond(float time, std::function<void()> action) {
  onComplete.Add(std::move(action));
  StopRoutines();  // with one action more, it counts anew
  Run(CountDown(time));
}

Routine TimeReckon::CountDown(float time) {
  co_await Seconds(time);
  const Event<> due = std::exchange(onComplete, {});
  if (target) due();
  co_await NextFrame();
  StopTimer();
}

void TimeReckon::StopTimer() {
  StopRoutines();
  TimeReckonManager::Instance()->RemoveTimeReckon(ReckonName);
  object->Destroy();
}

Ref<TimeReckon> TimeReckonManager::CreateTimeReckon(const std::string& reckonName,
                                                    const Ref<Object>& target) {
  const std::string name = Join("Timer For ", reckonName);
  if (auto known = reckonDic.find(name); known != reckonDic.end()) {
    if (const Ref<TimeReckon> running = known->second) running->StopTimer();
  }
  return Register(name, target);
}

Ref<TimeReckon> TimeReckonManager::CreateTimeReckon(const Ref<Object>& target) {
  const std::string first = Join("Timer For ", target->Name());
  std::string name = first;
  for (int number = 0; reckonDic.contains(name); ++number) name = Join(first, number);
  return Register(name, target);
}

Ref<TimeReckon> TimeReckonManager::Register(const std::string& name, const Ref<Object>& target) {
  const Ref<TimeReckon> timer = Object::Create(name)->Add<TimeReckon>();
  timer->target = target;
  timer->ReckonName = name;
  return reckonDic[name] = timer;
}

void Delay(const Ref<Object>& target, float seconds, std::function<void()> action) {
  TimeReckonManager::Instance()->CreateTimeReckon(target)->StartTimerForSecond(seconds, std::move(action));
}

REGISTER(TimeReckon, onComplete);

}  // namespace mergeblock
