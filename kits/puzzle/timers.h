// Things that happen later, and texts that count towards them.
#pragma once

#include <deque>

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// Runs a task once, after so many seconds of game time (0: in the next frame), unless its host is gone by
// then.
//
//   Timer::Schedule(this, 0.5f, [this] { ShowEnd(); });
struct Timer {
  using Task = std::function<void()>;
  static inline const PerApp<Ref<Component>> behaviour;  // the host of the last task

  static void Schedule(const Ref<Component>& host, float delay, Task task) {
    behaviour = host;
    host->After(delay, std::move(task));
  }
  // The same as a routine: host->Run(Timer::DoTask(...)).
  static Routine DoTask(Task task, float delay) {
    co_await Seconds(delay);
    task();
  }
};

// "01:02:05"; without hours 3725 seconds are "02:05".
std::string ClockDigits(int seconds, bool showHour, bool showSecond);

// Counts seconds down or up in the text of its object.
class TimerText : public Component {
 public:
  bool countUp = false, runOnStart = false;
  int timeValue = 0;  // seconds
  bool showHour = false, showMinute = true, showSecond = true;
  Event<> onCountDownComplete;  // a second after 00:00 was shown

  void SetTime(int seconds);
  void AddTime(int seconds);
  void Run();
  void Stop();
  bool IsRunning() const { return ticking_ && ticking_->IsRunning(); }

  void OnStart() override;
  void OnDisable() override { Stop(); }

 private:
  Routine Tick();
  void UpdateText();
  Ref<Task> ticking_;
};

// Counts down to the moment in which an action of CUtils::IsActionAvailable can be done again.
class ClockText : public Component {
 public:
  std::string action;
  int duration = 0;  // seconds
  std::string contentWhenComplete;
  bool availableFirstTime = true;
  Event<> onClockComplete;

  void ShowClockText();
  void UpdateTimeClockText();  // after the action's time has changed
  int remainingTime = 0;       // seconds

 private:
  Routine Count();
  void ClockComplete();
  Ref<Task> counting_;
};

// Short messages, one at a time. A message that has waited for more than two seconds is out of date and never
// shows.
class Toast : public framework::OneOfScene<Toast> {
 public:
  Ref<Object> backgroundTransform, messageTransform;
  float margin = 30;  // how much wider than the message the background is
  Ref<Animator> anim;

  // For 1.5 s unless told otherwise.
  void ShowMessage(const std::string& message, std::optional<float> duration = {});
  void SetEnabled(bool enabled);
  bool IsShowing() const { return isShowing_; }

  void OnStart() override { SetEnabled(isShowing_); }

 private:
  struct AToast {
    std::string msg;
    float duration;
    double requestTime;
  };
  void ShowOldestToast();
  void Show(const AToast& toast);
  void Hide();
  void CompleteHiding();
  std::deque<AToast> queue_;
  bool isShowing_ = false;
};

}  // namespace puzzle
