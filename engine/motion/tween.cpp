#include "engine/motion/tween.h"

#include "engine/app.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine {

namespace {

constexpr float kNearly = 1e-5f;  // seconds

// A tween of a component belongs to its object too.
bool Concerns(const Ref<Shared>& target, const Ref<Shared>& wanted) {
  if (target == wanted) return true;
  Ref<Component> component = target.As<Component>();
  return component && Ref<Shared>(component->object) == wanted;
}

// How far a shaken thing is off, at each of its swings, fading to nothing.
std::function<Vec3(float)> Shaking(Vec3 strength, int swings) {
  // A generator of its own: effects must not change the chance of the rules.
  Random random(uint64_t(App::Current().clock.frame) + 77);
  std::vector<Vec3> offsets{{}};
  for (int i = 0; i < swings; ++i) {
    float rest = 1 - float(i) / float(swings), side = i % 2 == 0 ? 1.0f : -1.0f;
    auto part = [&] { return side * random.Float(0.6f, 1) * rest; };
    offsets.push_back({strength.x * part(), strength.y * part(), strength.z * part()});
  }
  offsets.push_back({});
  return [offsets](float part) {
    float at = std::clamp(part, 0.0f, 1.0f) * float(offsets.size() - 1);
    size_t index = std::min(size_t(at), offsets.size() - 2);
    return Mix(offsets[index], offsets[index + 1], at - float(index));
  };
}

std::function<Vec3(float)> Punch(Vec3 strength, int swings, float elasticity) {
  return [=](float part) {
    if (part >= 1) return Vec3();
    float wave = std::sin(part * kPi * float(std::max(swings, 1)));
    if (wave < 0) wave *= elasticity;
    return strength * (wave * (1 - part));
  };
}

}  // namespace

// --- What moves ---

TweenRef Tween::Start(const Ref<Shared>& target, float seconds, Motion motion) {
  auto tween = New<Tween>();
  tween->target_ = target;
  tween->seconds_ = seconds;
  tween->motion_ = std::move(motion);
  App::Current().tweens->tweens_.push_back(tween);
  return tween;
}

template <class V, class Read, class Write>
TweenRef Tween::Between(const Ref<Shared>& target, V to, float seconds, Read read, Write write) {
  auto from = std::make_shared<V>(to);
  Motion motion;
  motion.begin = [=] { *from = read(); };
  motion.apply = [=](float part) { write(part == 1 ? to : MixUnclamped(*from, to, part)); };
  motion.distance = [=] {
    if constexpr (std::is_same_v<V, float>) return std::abs(to - *from);
    else if constexpr (std::is_same_v<V, Color>) return 1.0f;
    else return (to - *from).Length();
  };
  return Start(target, seconds, std::move(motion));
}

TweenRef Tween::MoveTo(const Ref<Object>& o, Vec3 world, float seconds) {
  return Between(
      o, world, seconds, [o] { return o->Position(); }, [o](Vec3 v) { o->SetPosition(v); });
}
TweenRef Tween::MoveLocalTo(const Ref<Object>& o, Vec3 local, float seconds) {
  return Between(
      o, local, seconds, [o] { return o->LocalPosition(); }, [o](Vec3 v) { o->SetLocalPosition(v); });
}
TweenRef Tween::MoveAnchoredTo(const Ref<Object>& o, Vec2 to, float seconds) {
  return Between(
      o, to, seconds, [o] { return o->AnchoredPosition(); }, [o](Vec2 v) { o->SetAnchoredPosition(v); });
}
TweenRef Tween::MoveLocalX(const Ref<Object>& o, float x, float seconds) {
  return Between(
      o, x, seconds, [o] { return o->LocalPosition().x; },
      [o](float v) {
        o->SetLocalPosition({v, o->LocalPosition().y, o->LocalPosition().z});
      });
}
TweenRef Tween::MoveLocalY(const Ref<Object>& o, float y, float seconds) {
  return Between(
      o, y, seconds, [o] { return o->LocalPosition().y; },
      [o](float v) {
        o->SetLocalPosition({o->LocalPosition().x, v, o->LocalPosition().z});
      });
}

TweenRef Tween::MoveAlong(const Ref<Object>& o, std::vector<Vec3> points, float seconds) {
  // The smooth curve through all points, as short straight pieces with their lengths: so its speed is even.
  std::vector<Vec3> path;
  constexpr int kPieces = 16;
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    Vec3 a = points[i > 0 ? i - 1 : i], b = points[i], c = points[i + 1],
         d = points[i + 2 < points.size() ? i + 2 : i + 1];
    for (int k = 0; k < kPieces; ++k) {
      float t = float(k) / kPieces;
      path.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                      (b * 3 - a - c * 3 + d) * (t * t * t)) *
                     0.5f);
    }
  }
  if (!points.empty()) path.push_back(points.back());
  std::vector<float> lengths{0};
  for (size_t i = 1; i < path.size(); ++i) lengths.push_back(lengths.back() + Distance(path[i - 1], path[i]));
  Motion motion;
  motion.begin = [] {};
  motion.distance = [lengths] { return lengths.back(); };
  motion.apply = [=](float part) {
    if (path.empty()) return;
    float wanted = std::clamp(part, 0.0f, 1.0f) * lengths.back();
    size_t next = size_t(std::lower_bound(lengths.begin(), lengths.end(), wanted) - lengths.begin());
    if (next == 0) return o->SetPosition(path[0]);
    float piece = lengths[next] - lengths[next - 1];
    o->SetPosition(Mix(path[next - 1], path[next], piece > 0 ? (wanted - lengths[next - 1]) / piece : 1));
  };
  return Start(o, seconds, std::move(motion));
}

TweenRef Tween::ScaleTo(const Ref<Object>& o, Vec3 scale, float seconds) {
  return Between(
      o, scale, seconds, [o] { return o->LocalScale(); }, [o](Vec3 v) { o->SetLocalScale(v); });
}
TweenRef Tween::ScaleTo(const Ref<Object>& o, float scale, float seconds) {
  return ScaleTo(o, Vec3{scale, scale, scale}, seconds);
}
TweenRef Tween::TurnTo(const Ref<Object>& o, float degrees, float seconds) {
  return Between(
      o, degrees, seconds, [o] { return o->LocalAngle(); }, [o](float v) { o->SetLocalAngle(v); });
}
TweenRef Tween::TurnTo(const Ref<Object>& o, Vec3 degrees, float seconds) {
  return Between(
      o, degrees, seconds, [o] { return o->LocalAngles(); }, [o](Vec3 v) { o->SetLocalAngles(v); });
}
TweenRef Tween::ColorTo(const Ref<Drawable>& d, Color color, float seconds) {
  return Between(
      d, color, seconds, [d] { return d->color; }, [d](Color v) { d->color = v; });
}
TweenRef Tween::FadeTo(const Ref<Drawable>& d, float alpha, float seconds) {
  return Between(
      d, alpha, seconds, [d] { return d->color.a; }, [d](float v) { d->color.a = v; });
}
TweenRef Tween::FadeTo(const Ref<Group>& g, float alpha, float seconds) {
  return Between(
      g, alpha, seconds, [g] { return g->alpha; }, [g](float v) { g->alpha = v; });
}
TweenRef Tween::FillTo(const Ref<Image>& i, float fill, float seconds) {
  return Between(
      i, fill, seconds, [i] { return i->fill; }, [i](float v) { i->fill = v; });
}

template <class Read, class Write>
TweenRef Tween::Swing(Swung what, const Ref<Object>& o, float seconds, Read read, Write write,
                      std::function<Vec3(float)> offset) {
  TweenRef swing = Start(o, seconds, {})->With(Ease::kLinear);
  auto home = std::make_shared<Vec3>();
  swing->swung_ = what;
  swing->motion_.begin = [=, self = swing.Memory()] {
    const auto& running = App::Current().tweens->tweens_;
    const auto before = std::find_if(running.begin(), running.end(), [&](const TweenRef& one) {
      return one.Memory() != self && one->state_ == State::kMoving && one->swung_ == what &&
             one->target_ == o;
    });
    if (before != running.end()) TweenRef(*before)->Finish();
    if (o) *home = read();  // the end of the other may have been its own
  };
  swing->motion_.apply = [=](float part) { write(*home + offset(part)); };
  swing->motion_.distance = [] { return 1.0f; };
  return swing;
}
TweenRef Tween::PunchScale(const Ref<Object>& o, Vec3 strength, float seconds, int swings, float elasticity) {
  return Swing(
      Swung::kScale, o, seconds, [o] { return o->LocalScale(); }, [o](Vec3 v) { o->SetLocalScale(v); },
      Punch(strength, swings, elasticity));
}
TweenRef Tween::PunchPosition(const Ref<Object>& o, Vec3 strength, float seconds, int swings,
                              float elasticity) {
  return Swing(
      Swung::kPlace, o, seconds, [o] { return o->LocalPosition(); }, [o](Vec3 v) { o->SetLocalPosition(v); },
      Punch(strength, swings, elasticity));
}
TweenRef Tween::ShakePosition(const Ref<Object>& o, Vec3 strength, float seconds, int swings) {
  return Swing(
      Swung::kPlace, o, seconds, [o] { return o->LocalPosition(); }, [o](Vec3 v) { o->SetLocalPosition(v); },
      Shaking(strength, swings));
}
TweenRef Tween::ShakeAngles(const Ref<Object>& o, Vec3 strength, float seconds, int swings) {
  return Swing(
      Swung::kAngles, o, seconds, [o] { return o->LocalAngles(); }, [o](Vec3 v) { o->SetLocalAngles(v); },
      Shaking(strength, swings));
}
TweenRef Tween::ShakeScale(const Ref<Object>& o, Vec3 strength, float seconds, int swings) {
  return Swing(
      Swung::kScale, o, seconds, [o] { return o->LocalScale(); }, [o](Vec3 v) { o->SetLocalScale(v); },
      Shaking(strength, swings));
}
TweenRef Tween::Refuse(const Ref<Object>& o, float swing) {
  return ShakePosition(o, {swing, 0, 0}, 0.24f, 3)->Named("refusal");
}

TweenRef Tween::Value(const Ref<Shared>& owner, float from, float to, float seconds,
                      std::function<void(float)> apply) {
  return Between(
      owner, to, seconds, [from] { return from; }, std::move(apply));
}
TweenRef Tween::Pause(const Ref<Shared>& owner, float seconds) {
  return Value(owner, 0, 1, seconds, [](float) {});
}

TweenRef Tween::Sequence(const Ref<Shared>& owner, std::vector<TweenRef> parts) {
  float seconds = 0;
  for (const TweenRef& part : parts) {
    part->isPart_ = true;
    part->delay_ += seconds;
    part->repeats_ = std::max(part->repeats_, 1);
    seconds = part->delay_ + part->seconds_ * float(part->repeats_);
  }
  TweenRef sequence = Start(owner, seconds, {})->With(Ease::kLinear);
  sequence->parts_ = std::move(parts);
  sequence->motion_.begin = [] {};
  sequence->motion_.distance = [seconds] { return seconds; };
  sequence->motion_.apply = [seconds, self = sequence.Memory(), now = 0.0f](float part) mutable {
    const float time = part * seconds;
    const bool isBack = time < std::exchange(now, time);
    const size_t count = self->parts_.size();
    for (size_t i = 0; i < count; ++i) self->parts_[isBack ? count - 1 - i : i]->GoTo(time, isBack);
  };
  return sequence;
}

// --- How ---

TweenRef Tween::With(Ease ease, float overshoot) {
  return ease_ = ease, overshoot_ = overshoot, hasCurve_ = false, this;
}
TweenRef Tween::With(Curve curve) { return curve_ = std::move(curve), hasCurve_ = true, this; }
TweenRef Tween::After(float seconds) { return delay_ = seconds, this; }
TweenRef Tween::BySpeed() { return bySpeed_ = true, this; }
TweenRef Tween::Repeat(int times, bool backAndForth) {
  return repeats_ = times, backAndForth_ = backAndForth, this;
}
TweenRef Tween::InRealTime() { return realTime_ = true, this; }
TweenRef Tween::Named(std::string name) { return name_ = std::move(name), this; }
TweenRef Tween::OnStart(std::function<void()> action) { return onStart_ = std::move(action), this; }
TweenRef Tween::Then(std::function<void()> action) { return onEnd_ = std::move(action), this; }

// --- While it runs ---

// What has died moves no more and tells nobody.
void Tween::ApplyAt(float part) {
  if (!target_) return;
  if (backAndForth_ && round_ % 2 == 1) part = 1 - part;
  motion_.apply(hasCurve_ ? curve_.At(part * curve_.Length()) : Eased(ease_, part, overshoot_));
}

void Tween::Step(float step) {
  TweenRef keeper(this);
  passed_ += step;
  if (state_ == State::kWaiting) {
    if (passed_ + kNearly < delay_) return;
    passed_ -= delay_;
    Begin();
  }
  Show();
}

// A window that was just fading when an ad came would flash after it. What follows the fade waits.
void Tween::FadeOn(float step) {
  if (!realTime_ || !target_.As<Group>()) return;
  if (state_ == State::kWaiting && delay_ <= 0) Begin();
  if (state_ != State::kMoving) return;
  passed_ = std::min(passed_ + step, seconds_);
  ApplyAt(passed_ < seconds_ ? passed_ / seconds_ : 1);
}

// On the way back it tells nobody.
void Tween::GoTo(float time, bool isBack) {
  if (!target_ || (state_ == State::kDone && !isBack)) return;
  const float way = time - delay_;
  if (isBack && state_ != State::kWaiting) {
    if (way > 0 && way + kNearly >= seconds_ * float(repeats_)) return;  // not there yet
    state_ = State::kMoving;
    round_ = way > 0 ? int(way / seconds_) : 0;
  }
  if (!isBack && state_ == State::kWaiting && way + kNearly >= 0) Begin();
  passed_ = way - float(round_) * seconds_;
  Show();
  if (isBack && way <= 0) state_ = State::kWaiting;
}

void Tween::Show() {
  const bool isSequence = !parts_.empty();  // its parts begin and end in each round
  while (state_ == State::kMoving && passed_ + kNearly >= seconds_) {
    const bool isLast = repeats_ >= 0 && round_ + 1 >= repeats_;
    if (isLast || isSequence) ApplyAt(1);
    if (state_ != State::kMoving) return;
    if (isLast) return End();
    ++round_;
    passed_ -= seconds_;
    if (isSequence) ApplyAt(0);
    if (seconds_ <= 0) break;
  }
  if (state_ == State::kMoving) ApplyAt(passed_ < seconds_ ? std::clamp(passed_ / seconds_, 0.0f, 1.0f) : 1);
}

void Tween::Begin() {
  state_ = State::kMoving;
  if (onStart_ && target_) Guarded("tween", onStart_);
  if (state_ == State::kDone || !target_ || std::exchange(hasBegun_, true)) return;
  motion_.begin();
  if (bySpeed_) seconds_ = seconds_ > 0 ? motion_.distance() / seconds_ : 0;
}

void Tween::End() {
  state_ = State::kDone;
  auto action = std::exchange(onEnd_, {});
  if (action && target_) Guarded("tween's end", action);
  if (isPart_) onEnd_ = std::move(action);  // for its next round
  else Stop();
}

void Tween::Stop() {
  state_ = State::kDone;
  target_ = {};
  onEnd_ = {};
  for (const TweenRef& part : parts_) part->isPart_ = false, part->Stop();
}

void Tween::Finish() {
  TweenRef keeper(this);
  if (state_ == State::kWaiting) Begin();
  if (state_ == State::kDone) return;
  if (repeats_ > 0) round_ = repeats_ - 1;
  Guarded("tween", [&] { ApplyAt(1); });
  End();
}

void Tween::StopAll(const Ref<Shared>& target, const std::string& name) {
  for (const TweenRef& tween : std::vector<TweenRef>(App::Current().tweens->tweens_)) {
    if (Concerns(tween->target_, target) && (name.empty() || tween->name_ == name)) tween->Stop();
  }
}
void Tween::FinishAll(const Ref<Shared>& target) {
  for (const TweenRef& tween : std::vector<TweenRef>(App::Current().tweens->tweens_)) {
    if (Concerns(tween->target_, target)) tween->Finish();
  }
}
bool Tween::IsAnyRunning(const Ref<Shared>& target) {
  const auto& tweens = App::Current().tweens->tweens_;
  return std::any_of(tweens.begin(), tweens.end(), [&](const TweenRef& tween) {
    return tween->IsRunning() && Concerns(tween->target_, target);
  });
}

void Tweens::Update(float step, float realStep) {
  const App& app = App::Current();
  isUpdating_ = true;
  for (size_t i = 0, count = tweens_.size(); i < count; ++i) {
    const TweenRef keeper = tweens_[i];
    Tween& tween = *keeper;
    if (!tween.IsRunning() || tween.isPart_) continue;
    if (!tween.target_) {
      tween.Stop();
      continue;
    }
    Ref<Object> object = tween.target_.As<Object>();
    if (!object) {
      if (Ref<Component> component = tween.target_.As<Component>()) object = component->object;
    }
    const bool isHeld = object && app.IsHeld(*object);
    const auto move = [&] {
      isHeld ? tween.FadeOn(realStep) : tween.Step(tween.realTime_ ? realStep : step);
    };
    if (!Guarded("tween", move)) tween.Stop();
  }
  isUpdating_ = false;
  std::erase_if(tweens_, [](const TweenRef& tween) {
    if (tween->IsRunning() || tween->isPart_) return false;
    tween->motion_ = {};  // only now: it may have ended in the midst of its own motion
    tween->onStart_ = {};
    return true;
  });
}

// The program may end with a tween: then Update is walking the list, and empties it.
void Tweens::Clear() {
  for (size_t i = 0; i < tweens_.size(); ++i) TweenRef(tweens_[i])->Stop();
  if (!isUpdating_) tweens_.clear();
}

}  // namespace engine
