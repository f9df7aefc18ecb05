// The ball, and what happens to it beyond the edges of the court.
#pragma once

#include "engine/engine.h"
#include "games/basketball/framework.h"

namespace Dunk {

enum class GameStates;

// Burns the more, the longer the combo is.
class ParticleController : public Component {
 public:
  float fromRate = 0.1f;    // of the combo, 0..1
  float multiplier = 1.5f;  // of the stream at the longest combo

  void SetRate(float rate);
  void OnCreate() override { Get<Particles>()->rateFactor = 0; }
};

// Jumps towards the basket with each tap.
class Ball : public Component {
 public:
  float jumpForce = 4, sideForce = 1;
  float spin = 200;  // degrees per second after a tap
  std::vector<Ref<ParticleController>> particles;
  Ref<SpriteView> fire;
  Curve fireOpacity;  // over the combo's rate
  Ref<Object> hint;   // shown until the first tap

  // Whether that is the ball, or a part of it: its name says so.
  static bool Is(const Ref<Object>& object);
  float Radius() const { return Get<CircleCollider>()->radius; }
  float Speed() const { return body_->Velocity().Length(); }

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void Follow(GameStates state);
  void Reset();
  void Jump();
  void ShowCombo();

  Ref<Body> body_;
  Vec3 startPosition_;
  bool _isPlaying = false;
  int positionIterations_ = 0, velocityIterations_ = 0;  // the world's own
};

// A ball that leaves the court on this side comes back on the other one.
class Teleporter : public Component {
 public:
  Ref<Teleporter> other;

  void OnTriggerEnter(const Contact& contact) override;
  void OnTriggerExit(const Contact& contact) override;

 private:
  void Send(const Ref<Object>& ball);
  bool ignoresBall_ = false;  // it has just arrived here
};

}  // namespace Dunk
