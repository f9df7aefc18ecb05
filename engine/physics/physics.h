// Bodies and colliders. World units are metres, y points up, a step lasts 0.02 s.
//
// Colliders follow their object's place and scale (mirrored and zero scales included); bodies move their
// object, and follow it when it is moved otherwise. Contacts are delivered after the step, so callbacks may
// do anything.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

class Body;

struct Material2D {
  float friction = 0.4f, bounce = 0, density = 1;
};

// One thing touched another. Passed to the components of the collider's object, of its parent and of its
// body's object.
struct Contact {
  Ref<Collider> own, other;
  Ref<Object> ownObject, otherObject;    // the colliders' objects
  Ref<Object> otherBody;                 // the object that carries the other's body; none: the collider's own
  Vec2 point, normal, relativeVelocity;  // of solid contacts, as they were at the touch
};

class Collider : public Component {
 public:
  bool isTrigger = false;  // notices, does not push
  Material2D material;
  Vec2 offset;
  // Contacts of one step are delivered in descending priority: a knife before wood.
  int priority = 0;

  Ref<Body> GetBody() const;
  virtual Rect WorldBounds() const = 0;
  virtual bool Covers(Vec2 world) const;
  struct Native;
  ~Collider() override;

 protected:
  friend class Physics;
  std::unique_ptr<Native> native_;
};

class BoxCollider : public Collider {
 public:
  Vec2 size{1, 1};
  Rect WorldBounds() const override;
};
class CircleCollider : public Collider {
 public:
  float radius = 0.5f;
  Rect WorldBounds() const override;
};
// Concave shapes are cut into convex parts that count as one collider.
class PolygonCollider : public Collider {
 public:
  std::vector<Vec2> points;
  Rect WorldBounds() const override;
};
// Two-sided lines.
class EdgeCollider : public Collider {
 public:
  std::vector<Vec2> points;
  bool isClosed = false;
  float radius = 0;
  Rect WorldBounds() const override;
};

class Body : public Component {
 public:
  enum class Kind { kDynamic, kKinematic, kStatic } kind = Kind::kDynamic;  // may change at any time
  float gravityScale = 1;
  float mass = 0;  // 0: from the colliders' densities
  float damping = 0, angularDamping = 0.05f;
  bool fixedRotation = false, isBullet = false, sleeps = true, isSimulated = true;

  Vec2 Velocity() const;
  void SetVelocity(Vec2 velocity);
  float AngularVelocity() const;  // degrees per second
  void SetAngularVelocity(float degrees);
  void AddForce(Vec2 force);      // works through the next step
  void AddImpulse(Vec2 impulse);  // at once
  void AddTorque(float torque);
  void AddAngularImpulse(float impulse);
  void MoveTo(Vec2 position);  // within the next step, pushing what is in the way
  void TurnTo(float degrees);
  bool IsAwake() const;
  ~Body() override;
  struct Native;

 private:
  friend class Physics;
  std::unique_ptr<Native> native_;
};

// Holds two bodies together.
class Joint : public Component {
 public:
  enum class Kind { kSpring, kHinge, kWeld } kind = Kind::kHinge;
  Ref<Body> connected;  // none: the world
  Vec2 anchor, connectedAnchor;
  float frequency = 4, dampingRatio = 0.5f, length = 0;  // of a spring
  bool limitsAngle = false;
  float lowerAngle = 0, upperAngle = 0;
  ~Joint() override;
  struct Native;

 private:
  friend class Physics;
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
    uint32_t masks[32];         // which layers meet: a bit each
    Settings();
    bool operator==(const Settings&) const = default;
  };
  Settings settings;
  void SetLayersMeet(int a, int b, bool meet);
  void IgnorePair(const Ref<Collider>& a, const Ref<Collider>& b, bool ignore = true);

  // Colliders of active objects as they stand now, also those made or moved in this frame.
  std::vector<Ref<Collider>> AllAt(Vec2 point, uint32_t layers = ~0u) const;  // front first
  Ref<Collider> At(Vec2 point, uint32_t layers = ~0u) const;
  std::vector<Ref<Collider>> InCircle(Vec2 center, float radius, uint32_t layers = ~0u) const;
  std::vector<Ref<Collider>> InBox(Vec2 center, Vec2 size, float degrees = 0, uint32_t layers = ~0u) const;
  RayHit Ray(Vec2 from, Vec2 direction, float distance, uint32_t layers = ~0u) const;
  std::vector<RayHit> RayAll(Vec2 from, Vec2 direction, float distance, uint32_t layers = ~0u) const;
  RayHit CircleCast(Vec2 from, float radius, Vec2 direction, float distance, uint32_t layers = ~0u) const;
  RayHit BoxCast(Vec2 from, Vec2 size, float degrees, Vec2 direction, float distance,
                 uint32_t layers = ~0u) const;

  void Step();  // one of 0.02 s, with its callbacks; called by the stage
  struct Native;

 private:
  friend class Collider;
  friend class Body;
  friend class Joint;
  std::unique_ptr<Native> native_;
};

}  // namespace engine
