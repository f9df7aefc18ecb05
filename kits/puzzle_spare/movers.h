// Decoration that moves along, simple projectiles, and what follows a target. World units and seconds.
#pragma once

#include "engine/physics/physics.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// --- Along a way ---

class MoveOnLine : public Component {
 public:
  Ref<Object> pointA, pointB;
  float speed = 1;
  Ease easetype = Ease::kInOutSine;
  void OnStart() override;  // there and back, for ever
};

class MoveOnPath : public Component {
 public:
  std::vector<Ref<Object>> paths;
  float speed = 1;
  enum class LoopType { kNone, kLoop, kPingPong } loopType = LoopType::kLoop;
  Ease easeType = Ease::kLinear;
  void OnStart() override;
};

class MoveOnCircle : public Component {
 public:
  Ref<Object> center;
  float radius = 1, speed = 90;  // degrees per second
  void OnFrame() override;

 private:
  float angle_ = 0;
};

class CRotate : public Component {
 public:
  float speed = 90;  // degrees per second
  void OnFrame() override { object->Turn(speed * Time().step); }
};

class SpawnAndMoveObjects : public Component {
 public:
  Ref<Object> original;
  int quality = 1;  // how many
  float gapTime = 1, speed = 1;
  std::vector<Ref<Object>> path;
  void OnEnable() override;
  void OnDisable() override { StopRoutines(); }

 private:
  int made_ = 0;
};

// --- Projectiles ---

class PathedProjectile : public Component {
 public:
  Ref<Object> destination;
  float speed = 1;
  void OnFrame() override;

 private:
  std::optional<Vec3> aim_;  // where the destination is, or was last
};
class PathedProjectileSpawner : public Component {
 public:
  Ref<Object> destination, projectile;
  float speed = 1, fireRate = 1;
  void OnEnable() override;
  void OnDisable() override { StopRoutines(); }
};

class Projectile : public Component {
 public:
  enum class State { STAND, MOVE } state = State::STAND;
  Vec2 velocity;
  Event<> onDestroyed;
  void OnFrame() override;
  void OnDestroy() override { onDestroyed(); }
};
class Shooter : public Component {
 public:
  Ref<Object> projectile;
  Vec2 direction{0, 1};
  float speed = 1;
  Ref<Projectile> Shoot();
};

// --- Followers ---

class FollowTarget2D : public Component {
 public:
  Ref<Object> target;
  Vec2 offset;
  void OnLateFrame() override;
};
class Rb2DFollowTarget : public Component {
 public:
  Ref<Object> target;
  Vec2 offset;
  void OnPhysicsStep() override;
};
// Glides after its target, and looks ahead where it is going.
class Camera2DFollow : public Component {
 public:
  Ref<Object> target;
  float damping = 0.3f, lookAheadFactor = 1, lookAheadMoveThreshold = 0.1f;
  void OnStart() override {
    if (target) lastTarget_ = target->Position();
  }
  void OnLateFrame() override;

 private:
  Vec3 lastTarget_;
  float ahead_ = 0;
};

// --- Touching, coming and going ---

class DontGoThroughThings : public Component {
 public:
  void OnCreate() override { Get<Body>()->isBullet = true; }
};
class CollisionTrigger : public Component {
 public:
  Event<const Ref<Object>&> onTriggerEnter, onTriggerExit, onCollisionEnter, onCollisionExit;
  void OnTriggerEnter(const Contact& contact) override { onTriggerEnter(contact.otherObject); }
  void OnTriggerExit(const Contact& contact) override { onTriggerExit(contact.otherObject); }
  void OnContactBegin(const Contact& contact) override { onCollisionEnter(contact.otherObject); }
  void OnContactEnd(const Contact& contact) override { onCollisionExit(contact.otherObject); }
};
class DestroyAfterTime : public Component {
 public:
  float time = 1;
  void OnStart() override;  // also while it is switched off
};
class InstantiateObject : public Component {
 public:
  Ref<Object> gameObj;
  bool isChild = true, repeatsForever = false;
  float delayTime = 0, gapTime = 1;
  int numRepeat = 1;
  void OnEnable() override;
  void OnDisable() override { StopRoutines(); }

 private:
  int made_ = 0;
};

}  // namespace puzzle
