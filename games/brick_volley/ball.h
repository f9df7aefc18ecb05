// The balls of a volley, from their launch until they are home again.
#pragma once

#include "games/brick_volley/field.h"

namespace ballhit {

// Also stands at the launcher, as the model of the others.
class Ball : public Component {
 public:
  float velocity = 400;               // the force of its launch
  float pointerReturnVelocity = 8;    // world units a second
  std::string currentBallSpriteName;  // the skin that it wears

  void Shoot(float direction);  // degrees from straight up
  void Push(Vec2 force);        // from rest
  void OnSpeedUp();
  bool IsSpeededUp() const { return speededUp_; }
  bool IsTired() const { return flightSeconds_ > kTiredAfter; }  // it sinks, and no bonus throws it up again
  void ForgetWalls() { boundOnlyHits_ = 0; }
  void DestroyBall() { object->Destroy(); }

  void OnLateFrame() override;
  void OnContactBegin(const Contact& contact) override;

 private:
  static constexpr float kTiredAfter = 15;  // seconds
  enum class Way { kNone, kFlying, kHomeFirst, kHome } way_ = Way::kNone;
  void WearSkin();
  void HoldSpeed();
  bool LeavesFlatWay(Vec2 before);
  bool Sinks();
  void StayInField();
  void ComeHome();
  void FlyHome();

  float speed_ = 0;  // world units a second, since its last push
  Vec2 heading_;
  float flightSeconds_ = 0, flatSeconds_ = 0;
  bool speededUp_ = false, collidedWithSomething_ = false, isFixedOnce_ = false, hasLanded_ = false;
  int boundOnlyHits_ = 0;  // walls in a row
  int fixPosCounter_ = 0;
  float moveToPointerTime_ = 0;
  Ref<Body> body_;
};

// Holds the balls in flight.
class BallsContainer : public Latest<BallsContainer> {
 public:
  int ChildCount() const { return object->ChildCount(); }
  void Reset();
  void OnFrame() override;
};

// The floor knows whether the first ball of a volley is down: it decides where the next volley starts.
class BottomBound : public Latest<BottomBound> {
 public:
  bool firstBallReturnedToPointer = false;
};

// A ball that meets nothing but walls gets a bonus in its way.
class StuckFixer : public Latest<StuckFixer> {
 public:
  int maxOnlyBoundHits = 15;
  void CreateBouncerAtCenterScreen(float y);
};

}  // namespace ballhit
