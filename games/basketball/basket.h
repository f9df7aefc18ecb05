// The baskets: how a dunk is noticed, and how they come and go.
#pragma once

#include "engine/engine.h"
#include "games/basketball/framework.h"

namespace Dunk {

// Knows what is inside its trigger, or touches it, and passes on what comes and goes.
class ColliderChecker : public Component {
 public:
  Event<const Contact&> onTriggerEnter, onTriggerExit, onCollisionEnter, onCollisionExit;

  const std::vector<Ref<Object>>& Inside() const { return inside_; }
  Ref<Object> FindBall() const;
  bool HasBall() const { return bool(FindBall()); }

  void OnTriggerEnter(const Contact& contact) override;
  void OnTriggerExit(const Contact& contact) override;
  void OnContactBegin(const Contact& contact) override;
  void OnContactEnd(const Contact& contact) override;
  void OnDisable() override { inside_.clear(); }

 private:
  void Leave(const Contact& contact);
  std::vector<Ref<Object>> inside_;
};

// A ring. The ball has to come from above through all of its zones.
class Basket : public Component {
 public:
  std::vector<Ref<ColliderChecker>> _colliders;  // the zones, from above
  Ref<ColliderChecker> _checkerNet;              // the net brakes a falling ball
  float fallInNet = 3.5f;                        // world units per second, at most
  // Seconds after which a new try begins, and within which a perfect ball falls through.
  float _timeResetDetection = 2, _timePerfect = 0.5f;
  Ref<Object> textPoint;
  Ref<Object> perfectEffect;                // a template
  std::vector<std::string> textMotivators;  // by the length of the combo

  void Reset();  // to its place, with no ball in it
  void OnCreate() override;
  void OnEnable() override { Reset(); }
  void OnStart() override;
  void OnPhysicsStep() override;

 private:
  void Enter(size_t zone, const Contact& contact);
  void Leave(const Contact& contact);
  void Check();
  void ForgetBall();
  void ShowPoints(int points);

  std::vector<bool> _stats;  // which zones the ball has come through
  double _timeBallEnter = 0, _timeLastBallEnter = 0;
  bool _isDunk = false;
  Vec3 startPosition_;
  float startAngle_ = 0;
};

// A whole basket, that slides into the court and out of it.
class BasketEnabler : public Component {
 public:
  float _hideDistance = 1, _hideTime = 0.3f;
  Ref<Body> _ring;

  void NotePlaces();  // it is shown where it stands now
  void HideAtOnce();
  void Show();
  void Hide() { SlideTo(_posHidden, false); }
  bool IsSliding() const { return isSliding_; }
  void OnPhysicsStep() override;

 private:
  void SlideTo(float x, bool isShown);
  void Arrive();

  float _posDefault = 0, _posHidden = 0;
  float from_ = 0, to_ = 0, passed_ = 0;
  bool isSliding_ = false, staysOn_ = true;
};

}  // namespace Dunk
