// Tweens: values that move to their aim over time.
//
//   Tween::MoveTo(card, home, 0.18f)->With(Ease::kInOutCubic)->Then([this] { Land(); });
//
// A tween starts at the next update, never inside the creating call, and reads its start value then. One to
// the present value still lasts its whole time. It runs on while its object is switched off, and ends when
// its object is destroyed; callbacks of the dead are dropped.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/curve.h"
#include "engine/core/math.h"
#include "engine/scene/object.h"

namespace engine {

class Component;
class Drawable;
class Group;
class Image;
class Tween;
using TweenRef = Ref<Tween>;

class Tween : public Shared {
 public:
  // --- What moves ---
  static TweenRef MoveTo(const Ref<Object>& object, Vec3 world, float seconds);
  static TweenRef MoveLocalTo(const Ref<Object>& object, Vec3 local, float seconds);
  static TweenRef MoveAnchoredTo(const Ref<Object>& object, Vec2 anchored, float seconds);
  static TweenRef MoveLocalX(const Ref<Object>& object, float x, float seconds);
  static TweenRef MoveLocalY(const Ref<Object>& object, float y, float seconds);
  // Through all points, smoothly, at constant speed; begins at the first of them.
  static TweenRef MoveAlong(const Ref<Object>& object, std::vector<Vec3> world, float seconds);
  static TweenRef ScaleTo(const Ref<Object>& object, Vec3 scale, float seconds);
  static TweenRef ScaleTo(const Ref<Object>& object, float scale, float seconds);
  static TweenRef TurnTo(const Ref<Object>& object, float degrees, float seconds);  // local, about z
  static TweenRef TurnTo(const Ref<Object>& object, Vec3 degrees, float seconds);
  static TweenRef ColorTo(const Ref<Drawable>& drawable, Color color, float seconds);
  static TweenRef FadeTo(const Ref<Drawable>& drawable, float alpha, float seconds);
  // Also behind an ad that comes meanwhile, if it goes in real time; what follows it waits.
  static TweenRef FadeTo(const Ref<Group>& group, float alpha, float seconds);
  static TweenRef FillTo(const Ref<Image>& image, float fill, float seconds);
  // Out of its place and back: `strength` is the first swing. One that begins in the midst of another ends
  // that first, so that the thing comes home.
  static TweenRef PunchScale(const Ref<Object>& object, Vec3 strength, float seconds, int swings = 10,
                             float elasticity = 1);
  static TweenRef PunchPosition(const Ref<Object>& object, Vec3 strength, float seconds, int swings = 10,
                                float elasticity = 1);
  static TweenRef ShakePosition(const Ref<Object>& object, Vec3 strength, float seconds, int swings = 10);
  static TweenRef ShakeAngles(const Ref<Object>& object, Vec3 strength, float seconds, int swings = 10);
  static TweenRef ShakeScale(const Ref<Object>& object, Vec3 strength, float seconds, int swings = 10);
  static TweenRef Refuse(const Ref<Object>& object, float swing = 10);  // "no": a short shake sideways
  // Any number; `apply` gets it each frame. It lives as long as `owner`.
  static TweenRef Value(const Ref<Shared>& owner, float from, float to, float seconds,
                        std::function<void(float)> apply);
  // Nothing but time.
  static TweenRef Pause(const Ref<Shared>& owner, float seconds);
  // One after the other; they must not have started, and none may go BySpeed. Repeated, each goes from where
  // it began the first time. One that is stopped, or whose thing is gone, leaves its time empty.
  static TweenRef Sequence(const Ref<Shared>& owner, std::vector<TweenRef> parts);

  // --- How; all return the same tween ---
  TweenRef With(Ease ease, float overshoot = 1.70158f);
  TweenRef With(Curve curve);
  TweenRef After(float seconds);                          // waits before it starts
  TweenRef BySpeed();                                     // `seconds` was units per second
  TweenRef Repeat(int times, bool backAndForth = false);  // -1: endless
  TweenRef InRealTime();
  TweenRef Named(std::string name);  // to be stopped by it
  TweenRef OnStart(std::function<void()> action);
  TweenRef Then(std::function<void()> action);

  // --- While it runs ---
  bool IsRunning() const { return state_ != State::kDone; }
  void Stop();    // where it stands; without Then
  void Finish();  // at its end, and Then is called
  // All tweens of a thing (an object's include those of its components), or only those of a name.
  static void StopAll(const Ref<Shared>& target, const std::string& name = {});
  static void FinishAll(const Ref<Shared>& target);
  static bool IsAnyRunning(const Ref<Shared>& target);

 private:
  friend class Tweens;
  enum class State { kWaiting, kMoving, kDone };
  // What it moves: reads where it begins, then applies a part of the way (1 is the end; easings may
  // overshoot).
  struct Motion {
    std::function<void()> begin;
    std::function<void(float part)> apply;
    std::function<float()> distance;  // for BySpeed, after begin
  };
  static TweenRef Start(const Ref<Shared>& target, float seconds, Motion motion);
  template <class V, class Read, class Write>
  static TweenRef Between(const Ref<Shared>& target, V to, float seconds, Read read, Write write);
  enum class Swung { kNothing, kPlace, kAngles, kScale };
  template <class Read, class Write>
  static TweenRef Swing(Swung what, const Ref<Object>& object, float seconds, Read read, Write write,
                        std::function<Vec3(float part)> offset);
  void Step(float step);
  void FadeOn(float step);             // behind an ad
  void GoTo(float time, bool isBack);  // of the sequence that it is a part of
  void Show();                         // as it is after the time that has passed
  void ApplyAt(float part);
  void Begin();
  void End();
  Motion motion_;
  Ref<Shared> target_;
  std::string name_;
  Curve curve_;
  Ease ease_ = Ease::kSmooth;
  float overshoot_ = 1.70158f, seconds_ = 0, delay_ = 0, passed_ = 0;
  int round_ = 0;
  int repeats_ = 1;
  bool hasCurve_ = false, backAndForth_ = false, realTime_ = false, bySpeed_ = false, hasBegun_ = false;
  State state_ = State::kWaiting;
  Swung swung_ = Swung::kNothing;
  std::function<void()> onStart_, onEnd_;
  std::vector<TweenRef> parts_;  // of a sequence
  bool isPart_ = false;          // its sequence moves it on
};

// All tweens of the app. Called by the stage.
class Tweens {
 public:
  void Update(float step, float realStep);
  void Clear();
  size_t Count() const { return tweens_.size(); }

 private:
  friend class Tween;
  std::vector<TweenRef> tweens_;
  bool isUpdating_ = false;
};

}  // namespace engine
