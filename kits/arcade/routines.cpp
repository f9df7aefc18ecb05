#include "kits/arcade/routines.h"

namespace arcade {

namespace {

Routine CallAfter(std::vector<Ref<Task>> group, std::function<void()> onCompletion) {
  for (const Ref<Task>& task : group) {
    if (task->IsRunning()) co_await task;
  }
  if (onCompletion) onCompletion();
}

}  // namespace

void CoroutineExecutor::ExecuteCoroutines(std::vector<Routine> routines) {
  group_.clear();
  for (Routine& routine : routines) group_.push_back(caller_->Run(std::move(routine)));
}
bool CoroutineExecutor::AllCoroutinesFinishedExecution() const {
  return std::none_of(group_.begin(), group_.end(), [](const Ref<Task>& task) { return task->IsRunning(); });
}
Ref<Task> CoroutineExecutor::WaitForAllCoroutines(std::function<void()> onCompletion) {
  return caller_->Run(CallAfter(group_, std::move(onCompletion)));
}

Routine PendryTweener::LerpVector(float time, Vec3 startVector, Vec3 endVector,
                                  std::function<void(Vec3)> onVectorChanged) {
  for (float t = Time().step / time; t < 1; t += Time().step / time) {
    onVectorChanged(Mix(startVector, endVector, t));
    co_await FrameEnd();
  }
  onVectorChanged(endVector);
}

}  // namespace arcade
