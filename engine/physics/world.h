// The physics library's world behind the components. For the stage's physics only.
//
// Components are looked at before each step and each query, and only what changed since is handed on: games
// write fields and places as they like. Game code runs after the step, when the library's world may be
// changed again.
#pragma once

#include <box2d/box2d.h>

#include <memory_resource>
#include <unordered_map>
#include <vector>

#include "engine/physics/physics.h"
#include "engine/physics/shapes.h"

namespace engine {

// The turn about z, and whether it looks mirrored from outside. Unlike a matrix it knows full turns, and
// things of no size.
struct Turn {
  float degrees = 0, mirror = 1;
};
Turn TurnOf(const Object* object);

struct Collider::Native {
  explicit Native(Collider& collider) : collider(collider) {}
  ~Native();

  Collider& collider;
  uint32_t number = 0;            // of this collider for its whole life, once a pair ignores each other
  std::vector<uint32_t> ignored;  // numbers, ascending

  // While it is active:
  Physics::Native* world = nullptr;
  size_t index = 0;                  // in the world's list
  uint32_t visit = 0;                // new at each activation: names its touches
  Body::Native* carrier = nullptr;   // none: it has a library body of its own
  b2Body* body = nullptr;            // that its fixtures belong to
  std::vector<b2Fixture*> fixtures;  // none when it is too small to be touched
  bool isLost = true;                // its carrier has to be found again
  uint64_t placeStamp = 0;
  mutable uint32_t foundBy = 0;  // the last query that found it

  // What the fixtures were made from.
  Outline outline;
  std::vector<Vec2> points;
  Placement placement;  // as the library's body sees it
  Material2D material;
  bool isTrigger = false;
  int layer = 0;
};

struct Body::Native {
  explicit Native(Body& body) : component(body) {}
  ~Native();

  Body& component;
  Vec2 velocity;   // while it is switched off
  float spin = 0;  // as well; degrees a second
  bool hasGoal = false, hasGoalAngle = false;
  Vec2 goal;
  float goalAngle = 0;  // degrees

  // While it is active:
  Physics::Native* world = nullptr;
  size_t index = 0;
  b2Body* body = nullptr;
  std::vector<Collider::Native*> colliders;
  uint64_t placeStamp = 0;
  Placement placement;     // of its object, as the library's body sees it
  b2Vec2 position;         // that its object has
  float angle = 0, z = 0;  // radians
  bool isMassKnown = false;

  struct Values {
    Kind kind = Kind::kDynamic;
    float gravityScale = 1, mass = 0, damping = 0, angularDamping = 0;
    bool fixedRotation = false, isBullet = false, sleeps = true, isSimulated = true;
    bool operator==(const Values&) const = default;
  } values;  // that the library's body has
};

struct Joint::Native {
  explicit Native(Joint& joint) : component(joint) {}
  ~Native();

  Joint& component;
  Physics::Native* world = nullptr;
  b2Joint* joint = nullptr;

  struct Values {
    Kind kind = Kind::kHinge;
    b2Body *own = nullptr, *other = nullptr;
    Vec2 anchor, otherAnchor;  // as the library's bodies see them
    float frequency = 0, dampingRatio = 0, length = 0;
    bool limitsAngle = false, isMirrored = false;
    float lowerAngle = 0, upperAngle = 0;
    float standing = 0;  // the angle between the two at first, in radians
    bool operator==(const Values&) const = default;
  } values;
};

struct Physics::Native : b2ContactListener, b2ContactFilter, b2DestructionListener {
  explicit Native(Physics& physics);
  ~Native();

  // --- Components come and go ---
  void Add(Collider::Native& collider);
  void Add(Body::Native& body);
  void Add(Joint::Native& joint);
  void Remove(Collider::Native& collider);
  void Remove(Body::Native& body);
  void Remove(Joint::Native& joint);

  // --- What games changed reaches the library ---
  void Update();
  void UpdateValues(Body::Native& body);  // of one body only: its kind
  void UpdateBody(Body::Native& body);    // and its mass
  bool Meet(const Collider::Native& a, const Collider::Native& b) const;

  void Step();

  // Calls `visit` with every fixture near, until it returns false.
  template <class Visit>
  void VisitNear(const b2AABB& bounds, const Visit& visit) const;

  b2World world{{0, 0}};
  std::vector<Collider::Native*> colliders;
  std::vector<Body::Native*> bodies;
  std::vector<Joint::Native*> joints;
  uint32_t queries = 0, numbers = 0;

 private:
  // Two colliders that touch. It is kept until the end of the touch has been told.
  struct Touching {
    Ref<Collider> colliders[2];
    Ref<Object> parents[2], bodies[2];  // as they were at its beginning
    int pieces = 0;                     // of the solid ones: how many pairs of them touch
    uint32_t foundAt = 0;               // of triggers: the pass that found it last
    bool isOn = false;                  // as queued
    bool isTold[2] = {false, false};
  };
  struct Impact {
    Vec2 point, normal, relativeVelocity;  // from the first to the second
  };
  struct News {
    uint64_t touching;
    uint32_t sequence;
    int priority;
    bool isPast, isBegin;
    Impact impact;
  };

  void UpdateSettings();
  void UpdatePlace(Body::Native& body);
  void UpdateMass(Body::Native& body);
  void UpdateCollider(Collider::Native& collider);
  void UpdateJoint(Joint::Native& joint);
  void MakeFixtures(Collider::Native& collider);
  b2Joint* MakeJoint(const Joint::Native::Values& values, uintptr_t owner);
  void ForgetMass(Body::Native& body);
  void Lose(Collider::Native& collider);
  void FindCarrier(Collider::Native& collider);
  void Detach(Collider::Native& collider);
  void Place(b2Body& body, b2Vec2 position, float angle);
  void WakeAround(b2Body& body);

  void AimAtGoals();
  void ArriveAtGoals();
  void MoveObjects();
  void MoveObject(Body::Native& body);

  void BeginContact(b2Contact* contact) override;
  void EndContact(b2Contact* contact) override;
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
  void SayGoodbye(b2Joint* joint) override;
  void SayGoodbye(b2Fixture*) override {}

  void FindTriggers();
  void CheckTrigger(b2Fixture& first, b2Fixture& second);
  void QueueEndsOfTouches();
  void Queue(uint64_t key, Touching& touching, bool isBegin, const Impact& impact = {});
  Touching& Remember(uint64_t key, const Collider::Native& a, const Collider::Native& b);
  void TellNews();
  void TellSide(const News& news, Touching& touching, int side);

  Physics& physics_;
  Settings known_;  // settings that the library has
  b2Body* ground_ = nullptr;
  uint32_t visits_ = 0, triggerPasses_ = 0, sleepers_ = 0;
  bool isStepping_ = false, isTelling_ = false;
  bool hasTriggers_ = false;
  bool isMassMissing_ = false;  // a body does not know its mass

  std::pmr::unsynchronized_pool_resource memory_;
  std::pmr::unordered_map<uint64_t, Touching> touchings_{&memory_};
  std::vector<uint64_t> triggersOn_;  // in the order in which they began
  std::vector<uint64_t> maybeOver_;
  std::vector<News> news_, toTell_;
  std::vector<Ref<Component>> hearing_;  // of a touch, while it is told
  std::vector<Collider::Native*> lost_;  // that have to find their carrier again
  std::vector<Shape> shapes_;
  struct Nested {
    int depth;
    size_t index;
    Body::Native* body;
  };
  std::vector<Nested> nested_;
  struct Aimed {
    Body::Native* body;
    b2Vec2 velocity;
    float spin;
  };
  std::vector<Aimed> aimed_;
};

inline Collider::Native& Owner(b2Fixture& fixture) {
  return *reinterpret_cast<Collider::Native*>(fixture.GetUserData().pointer);
}

template <class Visit>
void Physics::Native::VisitNear(const b2AABB& bounds, const Visit& visit) const {
  struct Callback : b2QueryCallback {
    explicit Callback(const Visit& visit) : visit(visit) {}
    bool ReportFixture(b2Fixture* fixture) override { return visit(*fixture); }
    const Visit& visit;
  } callback(visit);
  world.QueryAABB(&callback, bounds);
}

}  // namespace engine
