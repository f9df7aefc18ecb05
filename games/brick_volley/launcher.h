// Where the balls start, and what the player sees while aiming.
#pragma once

#include "games/brick_volley/field.h"

namespace ballhit {

class Ball;

// Turns towards the touch, and moves to where the first ball of a volley came down.
class Pointer : public Latest<Pointer> {
 public:
  float rotationLimit = 85;          // degrees to either side
  float moveToPointerVelocity = 10;  // world units a second

  // Whether letting go now would fire: the finger came down on the field, and is neither below the launcher
  // nor over the screen's controls.
  bool IsShotAllowed() const { return isShotAllowed_; }
  float LastRotation() const { return object->LocalAngle(); }
  void PlaceAt(float x);
  Routine MoveToBall(Ref<Ball> ball);
  void OnFrame() override;

 private:
  bool isAiming_ = false, isShotAllowed_ = false;
};

// The ball that waits at the launcher. Its child "Ball" is the model of all others.
class MainBall : public Latest<MainBall> {
 public:
  void Reset();  // for a new volley
};

// The figure below the launcher, which holds the ball.
class Character : public Latest<Character> {
 public:
  Ref<Object> ball;

  void HideBallSprite() { ShowSkin(false); }
  void ShowBallSprite() { ShowSkin(true); }
  void OnLateFrame() override;

 private:
  void ShowSkin(bool isShown);
  bool isQuiet_ = false;  // no ball is on its way
};

// Grows while the player aims.
class Arrow : public Latest<Arrow> {
 public:
  float showVelocity = 2.5f;  // of its scale, a second
  bool IsShowing() const;
  void OnCreate() override;
  void OnFrame() override;

 private:
  float maxScale_ = 1;
};

// Dots from the launcher to the first thing that a ball would meet. They grow with the arrow.
class HelpLine : public Component {
 public:
  Ref<Object> dot;  // the first one
  int count = 24;
  float distance = 0.25f, ballRadius = 0.11f;  // world units
  void OnStart() override;
  void OnLateFrame() override;

 private:
  std::vector<Ref<Object>> dots_;
};

// How many balls the next volley has, or are still to be launched.
class AvailableBallsText : public Component {
 public:
  float animationVelocity = 1;  // of its scale, a second
  float halfWidth = 0.28f;      // world units: it stays inside the field
  void OnCreate() override { originalScale_ = object->LocalScale().x; }
  void OnLateFrame() override;

 private:
  float originalScale_ = 1;
};

// Marks where the player first touched the field.
class TouchPoint : public Component {
 public:
  float spawnVelocity = 10;  // of its scale, a second
  void Show();
  void Hide() { isShowing_ = false; }
  void OnCreate() override;
  void OnFrame() override;

 private:
  float originalScale_ = 1;
  bool isShowing_ = false, canSetNewTouchPoint_ = true;
};

// A hint for the first turn: it goes when the balls do.
class TutorialElements : public Component {
 public:
  Ref<TouchPoint> touchPoint;
  void OnFrame() override;
};

}  // namespace ballhit
