// Bodies and colliders. World units are metres, y points up, each frame has its step.
//
// Colliders follow their object's place and scale (mirrored and zero scales included). Bodies move their
// object, and follow it when it is moved otherwise: by a tween, by a parent. All fields may change at any
// time. Contacts are delivered after the step, so callbacks may do anything.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/component.h"

class b2Body;

namespace engine {

class Body;

struct Material2D {
  float friction = 0.4f, bounce = 0, density = 1;
  bool operator==(const Material2D&) const = default;
};

// One thing touched another. Passed to the components of the collider's object, of its parent and of its
// body's object: once each when the two begin to touch and when they part, however many pieces they have.
struct Contact {
  // What was destroyed or switched off parts, too: then `other` and its objects may read as none.
  Ref<Collider> own, other;
  Ref<Object> ownObject, otherObject;  // the colliders' objects
  Ref<Object> otherBody;               // the object whose body carries the other; without one the collider's
  // Of the first touch of solid colliders: where, the direction away from the other, and the other's speed
  // as seen from here, before they bounced.
  Vec2 point, normal, relativeVelocity;
};

// A shape that others touch. It belongs to the nearest body on its object or above; without one it stands
// still for the others, even when it is moved.
class Collider : public Component {
 public:
  bool isTrigger = false;  // notices, does not push
  Material2D material;
  Vec2 offset;
  // Contacts of one step are delivered in descending priority of the two together: a knife before wood.
  int priority = 0;

  Ref<Body> GetBody() const;
  // As it stands now, also when it is switched off.
  Rect WorldBounds() const;
  bool Covers(Vec2 world) const;

  ~Collider() override;
  struct Native;
  struct Outline;

 protected:
  Collider();
  virtual Outline GetOutline() const = 0;

 private:
  friend class Physics;
  void OnEnable() final;
  void OnDisable() final;
  std::unique_ptr<Native> native_;
};

class BoxCollider : public Collider {
 public:
  Vec2 size{1, 1};

 private:
  Outline GetOutline() const override;
};
class CircleCollider : public Collider {
 public:
  float radius = 0.5f;

 private:
  Outline GetOutline() const override;
};
// Concave shapes are cut into convex parts that count as one collider.
class PolygonCollider : public Collider {
 public:
  std::vector<Vec2> points;

 private:
  Outline GetOutline() const override;
};
// Two-sided lines. They stop bodies, and triggers notice them, but lines do not stop lines.
class EdgeCollider : public Collider {
 public:
  std::vector<Vec2> points;
  bool isClosed = false;
  float radius = 0;

 private:
  Outline GetOutline() const override;
};

// Lets its object and the colliders on it and below it move by the laws of motion.
class Body final : public Component {
 public:
  // Dynamic ones fall, and are pushed; kinematic ones only move as they are told.
  enum class Kind { kDynamic, kKinematic, kStatic } kind = Kind::kDynamic;
  float gravityScale = 1;
  float mass = 0;  // 0: from the colliders' densities
  float damping = 0, angularDamping = 0.05f;
  bool fixedRotation = false;
  bool isBullet = false;    // never passes through other bodies either, however fast
  bool sleeps = true;       // rests when nothing happens to it
  bool isSimulated = true;  // false: neither moves nor touches anything

  Vec2 Velocity() const;
  void SetVelocity(Vec2 velocity);
  float AngularVelocity() const;  // degrees per second
  void SetAngularVelocity(float degrees);
  // Pushes once, in the next step, as long as kPush: speed = force * kPush / mass.
  static constexpr float kPush = 0.02f;  // seconds
  void AddForce(Vec2 force);
  void AddImpulse(Vec2 impulse);  // at once
  void AddTorque(float torque);
  void AddAngularImpulse(float impulse);
  void MoveTo(Vec2 position);  // within the next step, pushing what is in the way
  void TurnTo(float degrees);
  bool IsAwake() const;

  Body();
  ~Body() override;
  struct Native;

 private:
  friend class Collider;
  friend class Physics;
  void OnEnable() override;
  void OnDisable() override;
  b2Body* Ready(bool withMass = false) const;
  std::unique_ptr<Native> native_;
};

// Holds the body of its object to another one, or to the world.
class Joint final : public Component {
 public:
  enum class Kind {
    kSpring,  // keeps the anchors `length` apart
    kHinge,   // turns about the anchors
    kWeld,    // neither moves nor turns
    kBend,    // like a weld, but it bends and springs back
  } kind = Kind::kHinge;
  Ref<Body> connected;           // none: the world
  Vec2 anchor, connectedAnchor;  // in the units of the two objects
  float frequency = 4,
        dampingRatio = 0.5f;  // of springs: swings per second, and how soon they end (1: at once)
  float length = 0;
  bool limitsAngle = false;  // of a hinge: degrees from how the two stood at first
  float lowerAngle = 0, upperAngle = 0;

  Joint();
  ~Joint() override;
  struct Native;

 private:
  friend class Physics;
  void OnEnable() override;
  void OnDisable() override;
  std::unique_ptr<Native> native_;
};

struct RayHit {
  Ref<Collider> collider;
  Vec2 point, normal;
  float distance = 0;
  explicit operator bool() const { return bool(collider); }
};

class Physics {
 public:
  Physics();
  ~Physics();

  // The world's settings. The hub puts them back after each game.
  struct Settings {
    Vec2 gravity{0, -9.81f};
    int velocityIterations = 8, positionIterations = 3;
    float bounceThreshold = 1;  // slower touches do not bounce
    uint32_t masks[32];         // which layers meet: a bit each; both must agree
    Settings();
    bool operator==(const Settings&) const = default;
  };
  Settings settings;
  void SetLayersMeet(int a, int b, bool meet);
  // Two colliders pass through each other unnoticed, for as long as both exist.
  void IgnorePair(const Ref<Collider>& a, const Ref<Collider>& b, bool ignore = true);

  // Colliders of active objects as they stand now, also those made or moved in this frame, triggers included.
  // `layers` has a bit for each layer that counts.
  std::vector<Ref<Collider>> AllAt(Vec2 point, uint32_t layers = ~0u) const;  // front first
  Ref<Collider> At(Vec2 point, uint32_t layers = ~0u) const;
  std::vector<Ref<Collider>> InCircle(Vec2 center, float radius, uint32_t layers = ~0u) const;
  std::vector<Ref<Collider>> InBox(Vec2 center, Vec2 size, float degrees = 0, uint32_t layers = ~0u) const;
  // What a point, a circle or a box meets on its way, nearest first. What it already touches is met at
  // distance 0.
  RayHit Ray(Vec2 from, Vec2 direction, float distance, uint32_t layers = ~0u) const;
  std::vector<RayHit> RayAll(Vec2 from, Vec2 direction, float distance, uint32_t layers = ~0u) const;
  RayHit CircleCast(Vec2 from, float radius, Vec2 direction, float distance, uint32_t layers = ~0u) const;
  RayHit BoxCast(Vec2 from, Vec2 size, float degrees, Vec2 direction, float distance,
                 uint32_t layers = ~0u) const;

  void Step();  // one of Clock::kPhysicsStep, with its callbacks; called by the stage
  struct Native;

 private:
  friend class Collider;
  friend class Body;
  friend class Joint;
  std::unique_ptr<Native> native_;
};

// The running app's.
Physics& Space();

}  // namespace engine
