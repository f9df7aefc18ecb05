#include "framework/coroutines.h"

namespace framework {

REGISTER(HelperMono);

CoroutineExtended::CoroutineExtended(std::function<Routine()> routine, bool isRun)
    : routine_(std::move(routine)) {
  if (isRun) Start();
}

void CoroutineExtended::Start() {
  if (isRunning()) return Log("Coroutine is running now! Can't start!");
  if (task_) task_->Resume();
  else task_ = Coroutines::StartCoroutine(routine_);
}

void CoroutineExtended::Stop() {
  if (!isRunning()) return Log("Coroutine is not running! Can't stop!");
  task_->Suspend();
  Log("Coroutine stopped!");
}

}  // namespace framework
