// Actions and routines that go on when the object that asked for them is switched off or gone:
//
//   Coroutines::ActionDelayed([] { ... }, 0.5f);
//
// They end with the runner: on the return to the hub, not with a scene. An action that uses an object asks
// first whether it still exists.
#pragma once

#include "framework/singleton_mono.h"

namespace framework {

template <class Runner>
class CoroutinesOn {
 public:
  // In seconds of game time; 0 is the next frame, also while game time stands still.
  static void ActionDelayed(std::function<void()> action, float delay = 0) {
    RunnerNow()->After(delay, std::move(action));
  }
  static Ref<Task> StartCoroutine(Routine routine) { return RunnerNow()->Run(std::move(routine)); }
  static Ref<Task> StartCoroutine(std::function<Routine()> routine) {
    return RunnerNow()->Run(std::move(routine));
  }
  static void StopCoroutine(const Ref<Task>& task) {
    if (task) task->Stop();
  }
  static Ref<Object> Helper() { return RunnerNow()->object; }
  static void CheckHelperMono() { RunnerNow(); }

 private:
  static Ref<Runner> RunnerNow() {
    if (Ref<Runner> runner = Runner::instance) return runner;
    // The last one was destroyed in this very frame.
    return Object::Create("MonoHelper")->Add<Runner>();
  }
};

// Carries the routines.
class HelperMono : public SingletonMono<HelperMono> {};
using Coroutines = CoroutinesOn<HelperMono>;

// A routine that can be halted and resumed where it stood. It runs on the shared runner.
class CoroutineExtended {
 public:
  explicit CoroutineExtended(std::function<Routine()> routine, bool isRun = false);
  void Start();
  void Stop();
  bool isRunning() const { return task_ && task_->IsRunning(); }

 private:
  std::function<Routine()> routine_;
  Ref<Task> task_;
};

}  // namespace framework
