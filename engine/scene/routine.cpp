#include "engine/scene/routine.h"

#include "engine/app.h"

namespace engine {

namespace {

bool AllDone(const std::vector<Ref<Task>>& tasks) {
  return std::none_of(tasks.begin(), tasks.end(),
                      [](const Ref<Task>& task) { return task && task->IsRunning(); });
}
// Sums of frame times miss a whole number of seconds by a hair.
constexpr double kHair = 1e-6;

}  // namespace

bool Routine::promise_type::WaitAwaiter::await_ready() const {
  return wait.kind == Wait::kTasks && AllDone(wait.tasks);
}

void Routine::promise_type::WaitAwaiter::await_suspend(std::coroutine_handle<promise_type> self) {
  Task& task = *promise.task;
  App& app = App::Current();
  task.next_ = self;
  task.frame_ = app.clock.frame;
  task.turn_ = ++app.routines->turn_;
  if (wait.kind == Wait::kSeconds) task.due_ = app.clock.now + wait.seconds;
  if (wait.kind == Wait::kRealSeconds) task.due_ = app.clock.realNow + wait.seconds;
  task.wait_ = std::move(wait);
}

void Task::Stop() {
  if (state_ == State::kInside) {
    wanted_ = State::kDone;
  } else if (state_ != State::kDone) {
    state_ = State::kDone;
    Ref<Task> keeper(this);
    Routine ended = std::move(routine_);  // its locals may do anything as they go
    closure_ = {};
    wait_ = {};
    host_ = nullptr;  // it may hold this task: neither would ever leave the memory
  }
}
void Task::Suspend() {
  if (wanted_ == State::kDone) return;  // it ends at its next wait
  if (state_ == State::kInside) wanted_ = State::kSuspended;
  else if (state_ == State::kWaiting) state_ = State::kSuspended;
}
void Task::Resume() {
  if (wanted_ == State::kDone) return;
  if (state_ == State::kInside) wanted_ = State::kWaiting;
  if (state_ == State::kSuspended) state_ = State::kWaiting;
}

Ref<Task> Routines::Start(Component* host, Routine routine) {
  auto task = New<Task>();
  task->routine_ = std::move(routine);
  Begin(task, host);
  return task;
}

Ref<Task> Routines::Start(Component* host, std::function<Routine()> closure) {
  auto task = New<Task>();
  task->closure_ = std::move(closure);
  task->routine_ = task->closure_();
  Begin(task, host);
  return task;
}

void Routines::Begin(const Ref<Task>& task, Component* host) {
  task->host_ = host;
  if (!task->routine_.handle_ || !host->object || !host->object->IsActive()) {
    if (task->routine_.handle_)
      LogWarning("a routine was not started: ", host->object.Memory()->Name(), " is switched off");
    return task->Stop();
  }
  task->routine_.handle_.promise().task = task.Get();
  task->next_ = task->routine_.handle_;
  tasks_.push_back(task);
  Continue(*task);
  const bool isDone = task->state_ == Task::State::kDone;
  if (isDone && running_ == 0 && !tasks_.empty() && tasks_.back() == task) tasks_.pop_back();
}

void Routines::Continue(Task& task) {
  Ref<Task> keeper(&task);
  task.state_ = task.wanted_ = Task::State::kInside;
  std::exchange(task.next_, nullptr).resume();
  if (task.routine_.handle_.done()) {
    if (std::exception_ptr error = task.routine_.handle_.promise().error) {
      Guarded(Join("routine of ", task.host_.Memory()->object.Memory()->Path()),
              [&] { std::rethrow_exception(error); });
    }
    task.wanted_ = Task::State::kDone;
  }
  task.state_ = Task::State::kWaiting;
  if (task.wanted_ == Task::State::kDone) task.Stop();
  if (task.wanted_ == Task::State::kSuspended) task.Suspend();
}

void Routines::StopAllOf(const Component* host) {
  for (size_t i = 0; i < tasks_.size(); ++i) {
    if (tasks_[i]->host_.Memory() == host) Ref<Task>(tasks_[i])->Stop();
  }
}

// Asking may end the routine, or suspend it; what the condition has captured stays until it has answered.
bool Routines::IsTrue(Task& task) {
  std::function<bool()> condition = std::move(task.wait_.condition);
  const bool answer = condition();
  if (task.state_ == Task::State::kDone) return false;
  task.wait_.condition = std::move(condition);
  return answer && task.state_ == Task::State::kWaiting;
}

bool Routines::IsDue(Task& task, Phase phase, uint64_t turn) const {
  if (task.state_ != Task::State::kWaiting || task.turn_ > turn) return false;
  const Clock& clock = App::Current().clock;
  bool isLater = clock.frame > task.frame_;
  switch (task.wait_.kind) {
    case Wait::kFrame:
      return phase == Phase::kFrame && isLater;
    case Wait::kFrameEnd:
      return phase == Phase::kFrameEnd;
    case Wait::kPhysicsStep:
      return phase == Phase::kPhysicsStep;
    case Wait::kSeconds:
      // What falls due in the very frame that halts time belongs to the time after.
      if (clock.IsHalted() && task.wait_.seconds > 0) return false;
      return phase == Phase::kFrame && isLater && clock.now >= task.due_ - kHair;
    case Wait::kRealSeconds:
      return phase == Phase::kFrame && isLater && clock.realNow >= task.due_ - kHair;
    case Wait::kCondition:
      return phase == Phase::kFrame && isLater && IsTrue(task);
    case Wait::kTasks:
      return AllDone(task.wait_.tasks);
  }
  return false;
}

void Routines::RunDue(Phase phase) {
  const App& app = App::Current();
  ++running_;
  uint64_t turn = turn_;
  for (size_t i = 0, count = tasks_.size(); i < count; ++i) {
    Ref<Task> task = tasks_[i];
    const Component* host = task->host_.Get();
    if (!host) {
      task->Stop();
      continue;
    }
    if (app.IsHeld(*host)) continue;
    bool isDue = false;
    if (!Guarded("a routine's condition", [&] { isDue = IsDue(*task, phase, turn); })) task->Stop();
    if (isDue) Continue(*task);
  }
  // Those that waited for routines which ended just now go on at once.
  for (bool someoneWent = true; someoneWent;) {
    someoneWent = false;
    for (size_t i = 0, count = tasks_.size(); i < count; ++i) {
      Ref<Task> task = tasks_[i];
      if (task->state_ != Task::State::kWaiting || task->wait_.kind != Wait::kTasks ||
          !AllDone(task->wait_.tasks))
        continue;
      if (!task->host_ || app.IsHeld(*task->host_)) continue;
      Continue(*task);
      someoneWent = true;
    }
  }
  if (--running_ == 0)
    std::erase_if(tasks_, [](const Ref<Task>& task) { return task->state_ == Task::State::kDone; });
}

// The program may end within a routine: then RunDue is walking the list, and empties it.
void Routines::Clear() {
  for (size_t i = 0; i < tasks_.size(); ++i) Ref<Task>(tasks_[i])->Stop();
  if (running_ == 0) tasks_.clear();
}
size_t Routines::Count() const {
  return size_t(
      std::count_if(tasks_.begin(), tasks_.end(), [](const Ref<Task>& task) { return task->IsRunning(); }));
}

}  // namespace engine
