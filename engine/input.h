// Touches and keys. One pointer is followed: the mouse, or a finger.
#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/ref.h"

namespace engine {

class Control;
class Object;

// The mouse, or a finger.
struct Finger {
  int64_t id = kMouse;
  Vec2 position;             // on the screen, in pixels from the lower left corner
  Vec2 moved;                // since the last frame, or the press
  bool wentDown = false;     // in this frame
  bool isOnControl = false;  // it came down on a button or the like, and means that

  static constexpr int64_t kMouse = -1;
  Vec3 World(float z = 0) const;             // through the main camera
  Vec3 WorldOn(const Object& object) const;  // on the plane of an object, through the camera that shows it
  Vec2 LocalOn(const Object& object) const;  // the same, in the object's own units
};

// The one that is followed, and what it does to objects.
struct Touch : Finger {
  Vec2 pressPosition;       // where it was pressed
  Vec2 wheel;               // for OnScroll
  int taps = 0;             // 2: the second of two quick ones
  double pressedSince = 0;  // real time
  Ref<Object> pressed;      // the object that took the press
  Ref<Object> dragged;
  Ref<Object> hit;           // the topmost under the pointer now
  bool isCancelled = false;  // a dialog or another window has ended it: what was held goes back
};

enum class Key {
  kEscape,
  kEnter,
  kSpace,
  kBackspace,
  kDelete,
  kTab,
  kLeft,
  kRight,
  kUp,
  kDown,
  kPageUp,
  kPageDown,
  kHome,
  kEnd,
  kA,
  kB,
  kC,
  kD,
  kE,
  kF,
  kG,
  kH,
  kI,
  kJ,
  kK,
  kL,
  kM,
  kN,
  kO,
  kP,
  kQ,
  kR,
  kS,
  kT,
  kU,
  kV,
  kW,
  kX,
  kY,
  kZ,
  k0,
  k1,
  k2,
  k3,
  k4,
  k5,
  k6,
  k7,
  k8,
  k9,
  kF1,
  kF12,
  kRightButton  // of the mouse; the left one is the touch
};

class Input {
 public:
  // This frame's pointer, also when a screen element took the press.
  bool WentDown() const { return touch_.wentDown; }
  bool IsDown() const { return isDown_; }
  bool WentUp() const { return wentUp_; }
  const Touch& Pointer() const { return touch_; }
  // It is too far from where it came down for a tap.
  bool IsDrag() const;
  // Something of the screen (not of the world) takes touches there.
  bool IsOverUi() const { return isOverUi_; }
  static bool IsOverUi(Vec2 place);  // the same of any place, as it is now

  // All that is pressed, the first one first: for what any number of fingers can hold.
  std::vector<Finger> Fingers() const { return fingers_; }
  // The one that steers: the first that is on no control.
  std::optional<Finger> Steering() const;
  // How far all have moved since the last frame: thumbs that steer take turns.
  Vec2 MovedByAll() const { return movedByAll_; }

  bool WentDown(Key key) const { return keysDown_.contains(key); }
  bool IsDown(Key key) const { return keysHeld_.contains(key); }
  // Whether it went down; whoever asks later in this frame hears that it did not.
  bool Take(Key key) { return keysDown_.erase(key) > 0; }
  const std::string& Typed() const { return typed_; }  // text of this frame

  // How far, in the window's units, a press must move to become a drag.
  float dragThreshold = 10;
  // A quick hand comes down with the next finger before it has lifted the last: then that one has tapped.
  // Without this, and while one draws, further fingers mean nothing, but the next has its turn if that one
  // soon lifts.
  bool multiTouch = true;
  bool isBlocked = false;  // nothing of the scene gets touches

  // --- For the stage and the play driver: what happened since the last frame ---
  void PointerMoved(Vec2 position, int64_t finger = Finger::kMouse);
  void PointerPressed(Vec2 position, int64_t finger = Finger::kMouse);
  void PointerReleased(Vec2 position, int64_t finger = Finger::kMouse);
  void Wheel(Vec2 amount);
  void KeyPressed(Key key);
  void KeyReleased(Key key);
  void TextTyped(const std::string& text) { typedNext_ += text; }
  void ReleaseAll();  // another window has the keyboard: what is held goes back
  void Cancel();      // ends a touch without a tap or a drop: something opens over what is held
  // Frames until the next picture: they share what happened since the last one, or a finger would leap where
  // pictures are rare.
  int framesToCome = 1;
  void BeginFrame();  // edges, then the touch callbacks
  void Select(const Ref<Object>& object);
  const Ref<Object>& Selected() const { return selected_; }

 private:
  struct Happening {
    enum Kind { kMove, kPress, kRelease, kWheel } kind;
    Vec2 at;
    int64_t finger = Finger::kMouse;
  };
  bool IsOfPointer(const Happening& happening);  // a press may take over, or wait for its turn
  void Follow(const Happening& happening);       // for Fingers()
  void Dispatch(const Happening& happening);     // for the pointer: first what it is over, then what it does
  void Hover();
  void Press(int64_t finger);
  void Drag();
  void Release();
  void Scroll(Vec2 notches);
  std::vector<Happening> happenings_;
  std::vector<Finger> fingers_;
  std::optional<Happening> next_;  // the press of a finger that waits for its turn
  double nextUntil_ = 0;           // real time
  Vec2 movedByAll_;
  Touch touch_;
  bool isDown_ = false, wentUp_ = false, isOverUi_ = false, cancelNext_ = false;
  std::set<Key> keysDown_, keysHeld_, keysDownNext_, keysUpNext_;
  std::string typed_, typedNext_;
  Ref<Object> hovered_, selected_, tapTarget_, dragTarget_;
  Ref<Control> lastControl_;  // that the last press hit
  double lastPressTime_ = -10;
  Vec2 lastPressPosition_;
};

}  // namespace engine
