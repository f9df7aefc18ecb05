// Routines: work that takes time, written from top to bottom.
//
//   Routine Ring() {
//     Play(sound);
//     co_await Seconds(0.5f);
//     Stop(sound);
//   }
//   ...
//   Run(Ring());      // in a component
//
// The first stretch runs inside Run. A routine ends with the object that hosts it, or when that object is
// switched off; switching off only the component does not end it. The component whose method it is stays in
// memory as long as the routine, so a routine never touches freed memory. Arguments are taken by value, never
// by reference.
//
// A lambda that captures more than plain values (a Ref, a text) gets a name before it is waited for: of one
// that is written inside the co_await, GCC 12 destroys the captured values twice.
//
//   auto isThere = [load] { return load->isDone; };
//   co_await Until(isThere);
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/ref.h"

namespace engine {

class Component;
class Task;

// What a waiting routine waits for.
struct Wait {
  enum Kind { kFrame, kFrameEnd, kPhysicsStep, kSeconds, kRealSeconds, kCondition, kTasks } kind = kFrame;
  double seconds = 0;
  std::function<bool()> condition;  // tested once per frame
  std::vector<Ref<Task>> tasks;
};
inline Wait NextFrame() { return {}; }
inline Wait FrameEnd() { return {Wait::kFrameEnd, 0, {}, {}}; }
inline Wait PhysicsStep() { return {Wait::kPhysicsStep, 0, {}, {}}; }
// Game time: stands still while the time scale is 0. Resumes in the first frame at or past the moment; 0
// means the next frame.
inline Wait Seconds(double seconds) { return {Wait::kSeconds, seconds, {}, {}}; }
// Unaffected by the time scale.
inline Wait RealSeconds(double seconds) { return {Wait::kRealSeconds, seconds, {}, {}}; }
template <class Condition>
Wait Until(Condition&& condition) {
  static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                "give this lambda a name before the co_await: see the top of routine.h");
  return {Wait::kCondition, 0, std::forward<Condition>(condition), {}};
}

class Routine {
 public:
  struct promise_type {
    // The component whose method this is comes as the first argument; it must outlive the routine's frame.
    template <class Host, class... Args>
    promise_type(Host& host, Args&...) {
      if constexpr (std::is_base_of_v<Shared, Host>) keeper = Ref<Shared>(&host);
    }
    promise_type() = default;

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> self) noexcept {
        auto& promise = self.promise();
        return promise.waiting ? promise.waiting : std::noop_coroutine();
      }
      void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct WaitAwaiter {
      Wait wait;
      promise_type& promise;
      bool await_ready() const;
      void await_suspend(std::coroutine_handle<promise_type> self);
      void await_resume() {}
    };
    WaitAwaiter await_transform(Wait wait) { return {std::move(wait), *this}; }

    // Another routine: runs at once, as a part of this one.
    struct RoutineAwaiter;
    RoutineAwaiter await_transform(Routine routine);

    // One or more routines that run by themselves: waits until none of them runs.
    WaitAwaiter await_transform(Ref<Task> task) { return await_transform(std::vector{std::move(task)}); }
    WaitAwaiter await_transform(std::vector<Ref<Task>> tasks) {
      return {{Wait::kTasks, 0, {}, std::move(tasks)}, *this};
    }

    Ref<Shared> keeper;
    Task* task = nullptr;
    std::coroutine_handle<> waiting;
    std::exception_ptr error;
  };

  Routine() = default;
  Routine(Routine&& o) noexcept : handle_(std::exchange(o.handle_, nullptr)) {}
  Routine& operator=(Routine&& o) noexcept {
    std::swap(handle_, o.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

 private:
  friend class Task;
  friend class Routines;
  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  std::coroutine_handle<promise_type> handle_;
};

struct Routine::promise_type::RoutineAwaiter {
  Routine routine;
  promise_type& parent;

  bool await_ready() { return !routine.handle_; }
  std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> self) {
    auto& child = routine.handle_.promise();
    child.task = parent.task;
    child.waiting = self;
    return routine.handle_;
  }
  void await_resume() {
    if (routine.handle_ && routine.handle_.promise().error)
      std::rethrow_exception(routine.handle_.promise().error);
  }
};
inline Routine::promise_type::RoutineAwaiter Routine::promise_type::await_transform(Routine routine) {
  return {std::move(routine), *this};
}

// A started routine.
class Task : public Shared {
 public:
  bool IsRunning() const { return state_ == State::kWaiting || state_ == State::kInside; }
  // Ends it where it stands; called from within itself, at its next wait.
  void Stop();
  // Halts it; Resume goes on at the step where it stood, or ends at once when nothing is left.
  void Suspend();
  void Resume();

 private:
  friend class Routines;
  friend struct Routine::promise_type;
  enum class State { kWaiting, kInside, kSuspended, kDone };
  Routine routine_;
  std::function<Routine()> closure_;  // keeps the captures of a lambda that is a routine
  Ref<Component> host_;
  std::coroutine_handle<> next_;
  Wait wait_;
  uint64_t frame_ = 0, turn_ = 0;  // when it began to wait
  double due_ = 0;
  State state_ = State::kWaiting, wanted_ = State::kWaiting;  // wanted: what its next wait turns into
};

// All routines of the app. Called by the stage.
class Routines {
 public:
  Ref<Task> Start(Component* host, Routine routine);
  Ref<Task> Start(Component* host, std::function<Routine()> closure);
  void StopAllOf(const Component* host);
  enum class Phase { kFrame, kFrameEnd, kPhysicsStep };
  void RunDue(Phase phase);
  void Clear();
  size_t Count() const;

 private:
  friend class Task;
  friend struct Routine::promise_type;
  void Begin(const Ref<Task>& task, Component* host);
  void Continue(Task& task);
  bool IsDue(Task& task, Phase phase, uint64_t turn) const;
  static bool IsTrue(Task& task);
  std::vector<Ref<Task>> tasks_;
  uint64_t turn_ = 0;  // grows with each wait, so that a phase resumes nobody twice
  int running_ = 0;
};

}  // namespace engine
