#include "engine/input.h"

#include "engine/app.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/ui/back_key.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"

namespace engine {

namespace {

constexpr double kDoubleTapSeconds = 0.3;
constexpr float kDoubleTapPixels = 30;
constexpr double kTurnSeconds = 0.2;  // fingers that take turns are both down for less

Ref<Object> WithCallback(Ref<Object> object, Component::Callback callback) {
  for (; object; object = object->Parent()) {
    for (const Ref<Component>& component : object->Components()) {
      if (component && component->IsActive() && component->Has(callback)) return object;
    }
  }
  return nullptr;
}

template <class Call>
void Tell(Ref<Object> object, Component::Callback callback, const Call& call) {
  if (!object || !object->IsActive()) return;
  for (const Ref<Component>& component : std::vector<Ref<Component>>(object->Components())) {
    if (!component || !component->IsActive() || !component->Has(callback)) continue;
    Guarded(Join(object.Memory()->Path(), " ", component->GetType().name), [&] { call(*component); });
  }
}

Ref<Control> ControlAt(Vec2 place) {
  const std::vector<Screen::Hit> hits = App::Current().screen->HitsAt(place);
  return hits.empty() ? nullptr : hits[0].object->GetAbove<Control>();
}

// A finger on a moving list stops it and means nothing else.
bool StopList(const Ref<Object>& touched) {
  Ref<ScrollView> list = touched ? touched->GetAbove<ScrollView>() : nullptr;
  return list && list->Catch();
}

}  // namespace

Vec3 Finger::World(float z) const {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->ToWorld(position, z) : Vec3();
}
Vec3 Finger::WorldOn(const Object& object) const {
  const Camera* camera = App::Current().screen->CameraOf(object);
  return camera ? camera->ToWorld(position, object.Position().z) : Vec3();
}
Vec2 Finger::LocalOn(const Object& object) const { return object.ToLocal(WorldOn(object)).xy(); }

// A hand is as steady on a dense display, where a window has several pixels for each of its units.
bool Input::IsDrag() const {
  constexpr float kOrdinaryDots = 160;  // an inch
  const Screen& screen = *App::Current().screen;
  const float dots = App::Current().options.dotsPerInch;
  const float density =
      dots > 0 ? std::max(dots / kOrdinaryDots, 1.0f) : screen.Size().x / screen.WindowSize().x;
  return Distance(touch_.position, touch_.pressPosition) >= dragThreshold * density;
}

bool Input::IsOverUi(Vec2 place) {
  return std::ranges::any_of(App::Current().screen->HitsAt(place), &Screen::Hit::isUi);
}

std::optional<Finger> Input::Steering() const {
  const auto finger = std::ranges::find(fingers_, false, &Finger::isOnControl);
  return finger != fingers_.end() ? std::optional(*finger) : std::nullopt;
}

// --- What happened since the last frame ---

void Input::PointerMoved(Vec2 at, int64_t finger) { happenings_.push_back({Happening::kMove, at, finger}); }
void Input::PointerPressed(Vec2 at, int64_t finger) {
  happenings_.push_back({Happening::kPress, at, finger});
}
void Input::PointerReleased(Vec2 at, int64_t finger) {
  happenings_.push_back({Happening::kRelease, at, finger});
}
void Input::Wheel(Vec2 amount) { happenings_.push_back({Happening::kWheel, amount}); }
void Input::KeyPressed(Key key) {
  keysDownNext_.insert(key);
  keysUpNext_.erase(key);  // let go and pressed again in one long frame: it is held
}
void Input::KeyReleased(Key key) { keysUpNext_.insert(key); }
void Input::ReleaseAll() {
  happenings_.clear();
  cancelNext_ = true;
  keysUpNext_.insert(keysHeld_.begin(), keysHeld_.end());
}

void Input::Cancel() {
  fingers_.clear();
  next_.reset();
  if (!isDown_) return;
  isDown_ = false;
  wentUp_ = true;
  touch_.isCancelled = true;
  Tell(std::exchange(touch_.pressed, nullptr), Component::kRelease,
       [&](Component& c) { c.OnRelease(touch_); });
  Tell(std::exchange(touch_.dragged, nullptr), Component::kDragEnd,
       [&](Component& c) { c.OnDragEnd(touch_); });
  tapTarget_ = dragTarget_ = nullptr;
}

void Input::BeginFrame() {
  keysDown_ = std::exchange(keysDownNext_, {});
  keysHeld_.insert(keysDown_.begin(), keysDown_.end());
  for (Key key : std::exchange(keysUpNext_, {})) keysHeld_.erase(key);
  typed_ = std::exchange(typedNext_, {});
  touch_.wentDown = wentUp_ = false;
  touch_.moved = movedByAll_ = {};
  for (Finger& finger : fingers_) finger.moved = {}, finger.wentDown = false;
  if (std::exchange(cancelNext_, false)) Cancel();
  if (next_ && !isDown_) {
    const Happening press = *std::exchange(next_, {});
    if (App::Current().clock.realNow < nextUntil_) Dispatch(press);
  }

  const auto share = long(std::ceil(double(happenings_.size()) / framesToCome));
  std::vector<Happening> all(happenings_.begin(), happenings_.begin() + share);
  happenings_.erase(happenings_.begin(), happenings_.begin() + share);
  // What follows a press waits for the next frame: games look at the pointer once per frame.
  for (size_t i = 0; i < all.size(); ++i) {
    const bool turns = all[i].kind == Happening::kPress || all[i].kind == Happening::kRelease;
    const bool isPointer = IsOfPointer(all[i]);
    if (isPointer && (touch_.wentDown || (turns && wentUp_))) {
      happenings_.insert(happenings_.begin(), all.begin() + long(i), all.end());
      break;
    }
    Follow(all[i]);
    if (isPointer) Dispatch(all[i]);
  }
  if (keysDown_.contains(Key::kEscape) && detail::PressBackKey()) keysDown_.erase(Key::kEscape);
}

bool Input::IsOfPointer(const Happening& happening) {
  const auto& [kind, at, finger] = happening;
  if (finger == touch_.id) return true;
  if (next_ && next_->finger == finger && kind == Happening::kRelease) {
    if (!isDown_) return true;  // it lifts with the last one: its turn comes in the next frame
    next_.reset();
  }
  // The mouse is followed while nothing is pressed, too; a finger that rests is none.
  if (kind != Happening::kPress) return !isDown_ && kind != Happening::kRelease && finger == Finger::kMouse;
  if (!isDown_) return true;
  const bool takesOver = multiTouch && !IsDrag();
  if (!takesOver) next_ = happening, nextUntil_ = App::Current().clock.realNow + kTurnSeconds;
  else if (!touch_.wentDown) Dispatch({Happening::kRelease, touch_.position, touch_.id});
  return takesOver;
}

void Input::Follow(const Happening& happening) {
  const auto& [kind, at, id] = happening;
  const auto finger = std::ranges::find(fingers_, id, &Finger::id);
  if (kind == Happening::kMove && finger != fingers_.end()) {
    finger->moved += at - finger->position;
    movedByAll_ += at - std::exchange(finger->position, at);
  }
  if (kind != Happening::kPress && kind != Happening::kRelease) return;
  if (finger != fingers_.end()) fingers_.erase(finger);
  if (kind == Happening::kPress) fingers_.push_back({id, at, {}, true, bool(ControlAt(at))});
}

void Input::Dispatch(const Happening& happening) {
  if (happening.kind != Happening::kWheel) {
    touch_.moved += happening.at - touch_.position;
    touch_.position = happening.at;
  }
  Hover();
  switch (happening.kind) {
    case Happening::kPress:
      return Press(happening.finger);
    case Happening::kMove:
      return Drag();
    case Happening::kRelease:
      return Release();
    case Happening::kWheel:
      return Scroll(happening.at);
  }
}

// Enter and exit reach every object between the one under the pointer and the root.
void Input::Hover() {
  std::vector<Screen::Hit> hits;
  if (!isBlocked) hits = App::Current().screen->HitsAt(touch_.position);
  touch_.hit = hits.empty() ? nullptr : hits[0].object;
  isOverUi_ = std::ranges::any_of(hits, &Screen::Hit::isUi);
  if (touch_.hit == hovered_) return;
  const Ref<Object> left = std::exchange(hovered_, touch_.hit);
  auto tellUp = [&](Ref<Object> thing, const Ref<Object>& other, Component::Callback callback, auto method) {
    while (thing && !(other && other->IsInside(thing.Get()))) {
      const Ref<Object> told = std::exchange(thing, thing->Parent());  // it may destroy itself
      Tell(told, callback, [&](Component& c) { (c.*method)(touch_); });
    }
  };
  tellUp(left, hovered_, Component::kPointerExit, &Component::OnPointerExit);
  tellUp(hovered_, left, Component::kPointerEnter, &Component::OnPointerEnter);
}

void Input::Press(int64_t finger) {
  const double now = App::Current().clock.realNow;
  const bool isSecond = now - lastPressTime_ < kDoubleTapSeconds &&
                        Distance(lastPressPosition_, touch_.position) < kDoubleTapPixels;
  // A double click means the control that it hit first, not one that has come in its place. A neighbour may
  // be tapped as quickly.
  const Ref<Control> control = touch_.hit ? touch_.hit->GetAbove<Control>() : nullptr;
  const bool isOther = isSecond && control && lastControl_.Memory() && control != lastControl_;
  if (isOther && (!lastControl_ || ControlAt(lastPressPosition_) != lastControl_)) return;
  lastControl_ = control;
  isDown_ = touch_.wentDown = true;
  touch_.id = finger;
  touch_.isOnControl = bool(control);
  touch_.moved = {};  // a finger comes down anywhere
  touch_.isCancelled = false;
  touch_.taps = isSecond && !isOther ? touch_.taps + 1 : 1;
  touch_.pressPosition = lastPressPosition_ = touch_.position;
  touch_.pressedSince = lastPressTime_ = now;
  touch_.dragged = nullptr;
  tapTarget_ = WithCallback(touch_.hit, Component::kTap);
  dragTarget_ = WithCallback(touch_.hit, Component::kDrag | Component::kDragBegin);
  touch_.pressed = WithCallback(touch_.hit, Component::kPress | Component::kRelease);
  if (StopList(touch_.hit)) tapTarget_ = touch_.pressed = nullptr;
  Select(WithCallback(touch_.hit, Component::kSelect));
  Tell(touch_.pressed, Component::kPress, [&](Component& c) { c.OnPress(touch_); });
}

void Input::Drag() {
  if (!isDown_ || !dragTarget_) return;
  if (!touch_.dragged && IsDrag()) {
    touch_.dragged = dragTarget_;
    // What is dragged by something around it (a button in a list) is no longer pressed.
    if (tapTarget_ != dragTarget_) {
      tapTarget_ = nullptr;
      Tell(std::exchange(touch_.pressed, nullptr), Component::kRelease,
           [&](Component& c) { c.OnRelease(touch_); });
    }
    Tell(touch_.dragged, Component::kDragBegin, [&](Component& c) { c.OnDragBegin(touch_); });
  }
  Tell(touch_.dragged, Component::kDrag, [&](Component& c) { c.OnDrag(touch_); });
}

void Input::Release() {
  if (!isDown_) return;
  isDown_ = false;
  wentUp_ = true;
  Tell(touch_.pressed, Component::kRelease, [&](Component& c) { c.OnRelease(touch_); });
  if (tapTarget_ && WithCallback(touch_.hit, Component::kTap) == tapTarget_) {
    Tell(tapTarget_, Component::kTap, [&](Component& c) { c.OnTap(touch_); });
  }
  if (touch_.dragged) {
    Tell(WithCallback(touch_.hit, Component::kDrop), Component::kDrop,
         [&](Component& c) { c.OnDrop(touch_); });
    Tell(touch_.dragged, Component::kDragEnd, [&](Component& c) { c.OnDragEnd(touch_); });
  }
  touch_.pressed = touch_.dragged = tapTarget_ = dragTarget_ = nullptr;
}

void Input::Scroll(Vec2 notches) {
  touch_.wheel = notches;
  Tell(WithCallback(touch_.hit, Component::kScroll), Component::kScroll,
       [&](Component& c) { c.OnScroll(touch_); });
  touch_.wheel = {};
}

void Input::Select(const Ref<Object>& object) {
  if (object == selected_) return;
  Ref<Object> before = std::exchange(selected_, object);
  Tell(before, Component::kSelect, [](Component& c) { c.OnDeselect(); });
  Tell(selected_, Component::kSelect, [](Component& c) { c.OnSelect(); });
}

REGISTER_ENUM(Key, kEscape, kEnter, kSpace, kBackspace, kDelete, kTab, kLeft, kRight, kUp, kDown, kPageUp,
              kPageDown, kHome, kEnd, kA, kB, kC, kD, kE, kF, kG, kH, kI, kJ, kK, kL, kM, kN, kO, kP, kQ, kR,
              kS, kT, kU, kV, kW, kX, kY, kZ, k0, k1, k2, k3, k4, k5, k6, k7, k8, k9, kF1, kF12,
              kRightButton);

}  // namespace engine
