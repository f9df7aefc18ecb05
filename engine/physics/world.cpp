#include "engine/physics/world.h"

#include <tuple>

#include "engine/app.h"
#include "engine/scene/depth.h"

namespace engine {

namespace {

constexpr float kStep = Clock::kPhysicsStep;
// The library moves nothing farther than 2 units and a quarter turn in one step.
constexpr float kLongestWay = 0.95f * b2_maxTranslation, kLargestTurn = 0.95f * b2_maxRotation;

}  // namespace

// --- Components come and go ---

Physics::Native::Native(Physics& physics) : physics_(physics) {
  world.SetContactListener(this);
  world.SetContactFilter(this);
  world.SetDestructionListener(this);
  known_.gravity = {0, 0};  // as the library's world begins
}

Physics::Native::~Native() {
  // Components may outlive the app in somebody's hands.
  for (Collider::Native* collider : colliders) {
    collider->world = nullptr;
    collider->fixtures.clear();
  }
  for (Body::Native* body : bodies) {
    body->world = nullptr;
    body->body = nullptr;
  }
  for (Joint::Native* joint : joints) joint->world = nullptr;
}

void Physics::Native::Add(Collider::Native& collider) {
  collider.world = this;
  collider.index = colliders.size();
  collider.visit = ++visits_;
  colliders.push_back(&collider);
  collider.isLost = false;
  Lose(collider);
}

void Physics::Native::Lose(Collider::Native& collider) {
  if (!std::exchange(collider.isLost, true)) lost_.push_back(&collider);
}

void Physics::Native::Add(Body::Native& body) {
  body.world = this;
  body.index = bodies.size();
  bodies.push_back(&body);
  b2BodyDef definition;
  definition.type = b2_dynamicBody;
  body.body = world.CreateBody(&definition);
  body.values = {};
  body.placeStamp = ~uint64_t(0);
  body.placement = {};
  body.isMassKnown = false;
  const Object* object = body.component.object.Memory();
  for (Collider::Native* collider : colliders) {
    if (!collider->isLost && collider->collider.object.Memory()->IsInside(object)) Lose(*collider);
  }
  UpdateValues(body);
  UpdatePlace(body);
  body.body->SetLinearVelocity(ToBox(body.velocity));
  body.body->SetAngularVelocity(Radians(body.spin));
}

void Physics::Native::Add(Joint::Native& joint) {
  joint.world = this;
  joint.values = {};
  joints.push_back(&joint);
}

void Physics::Native::Detach(Collider::Native& collider) {
  for (b2Fixture* fixture : collider.fixtures) collider.body->DestroyFixture(fixture);
  collider.fixtures.clear();
  if (collider.carrier) {
    std::erase(collider.carrier->colliders, &collider);
    ForgetMass(*collider.carrier);
  } else if (collider.body) {
    world.DestroyBody(collider.body);
  }
  collider.carrier = nullptr;
  collider.body = nullptr;
}

void Physics::Native::Remove(Collider::Native& collider) {
  Detach(collider);
  if (collider.isLost) std::erase(lost_, &collider);
  colliders[collider.index] = colliders.back();
  colliders[collider.index]->index = collider.index;
  colliders.pop_back();
  collider.world = nullptr;
}

void Physics::Native::Remove(Body::Native& body) {
  for (Collider::Native* collider : body.colliders) {
    // Their touches go on when they are found again without it.
    for (b2Fixture* fixture : collider->fixtures) body.body->DestroyFixture(fixture);
    collider->fixtures.clear();
    collider->carrier = nullptr;
    collider->body = nullptr;
    Lose(*collider);
  }
  body.colliders.clear();
  world.DestroyBody(body.body);
  body.body = nullptr;
  bodies[body.index] = bodies.back();
  bodies[body.index]->index = body.index;
  bodies.pop_back();
  body.world = nullptr;
  body.velocity = {};
  body.spin = 0;
  body.hasGoal = body.hasGoalAngle = false;
}

void Physics::Native::Remove(Joint::Native& joint) {
  if (joint.joint) world.DestroyJoint(joint.joint);
  joint.joint = nullptr;
  joint.world = nullptr;
  std::erase(joints, &joint);
}

void Physics::Native::SayGoodbye(b2Joint* joint) {
  auto& owner = *reinterpret_cast<Joint::Native*>(joint->GetUserData().pointer);
  owner.joint = nullptr;
  owner.values = {};
}

// --- A step ---

void Physics::Native::Step() {
  if (isStepping_ || isTelling_) return;
  Update();
  AimAtGoals();
  isStepping_ = true;
  world.Step(kStep, known_.velocityIterations, known_.positionIterations);
  isStepping_ = false;
  ArriveAtGoals();
  MoveObjects();
  FindTriggers();
  QueueEndsOfTouches();
  TellNews();
}

// A body with a goal gets the velocity that takes it there in this step, and its own one back afterwards.
void Physics::Native::AimAtGoals() {
  aimed_.clear();
  for (Body::Native* body : bodies) {
    if (!body->hasGoal && !body->hasGoalAngle) continue;
    b2Body& native = *body->body;
    b2Vec2 way = body->hasGoal ? ToBox(body->goal) - native.GetPosition() : b2Vec2_zero;
    float turn = body->hasGoalAngle ? Radians(AngleBetween(Degrees(native.GetAngle()), body->goalAngle)) : 0;
    bool isFar = way.Length() > kLongestWay || std::abs(turn) > kLargestTurn;
    if (native.GetType() == b2_staticBody || isFar || !native.IsEnabled()) {
      Place(native, native.GetPosition() + way, native.GetAngle() + turn);
      body->hasGoal = body->hasGoalAngle = false;
      continue;
    }
    aimed_.push_back({body, native.GetLinearVelocity(), native.GetAngularVelocity()});
    if (body->hasGoal) {
      native.SetLinearVelocity((1 / kStep) * way);
      native.SetGravityScale(0);
      native.SetLinearDamping(0);
    }
    if (body->hasGoalAngle) {
      native.SetAngularVelocity(turn / kStep);
      native.SetAngularDamping(0);
    }
  }
}

void Physics::Native::ArriveAtGoals() {
  for (const Aimed& aimed : aimed_) {
    Body::Native& body = *aimed.body;
    b2Body& native = *body.body;
    if (native.GetType() == b2_kinematicBody) {  // exactly
      native.SetTransform(body.hasGoal ? ToBox(body.goal) : native.GetPosition(),
                          body.hasGoalAngle ? Radians(body.goalAngle) : native.GetAngle());
    }
    if (body.hasGoal) native.SetLinearVelocity(aimed.velocity);
    if (body.hasGoalAngle) native.SetAngularVelocity(aimed.spin);
    native.SetGravityScale(body.values.gravityScale);
    native.SetLinearDamping(body.values.damping);
    native.SetAngularDamping(body.values.angularDamping);
    body.hasGoal = body.hasGoalAngle = false;
  }
}

void Physics::Native::MoveObjects() {
  sleepers_ = 0;
  nested_.clear();
  for (Body::Native* body : bodies) {
    const b2Body& native = *body->body;
    sleepers_ += native.GetType() == b2_dynamicBody && !native.IsAwake();
    if (native.GetPosition() == body->position && native.GetAngle() == body->angle) continue;
    const Object& object = *body->component.object.Memory();
    if (object.Parent()) nested_.push_back({DepthOf(object), nested_.size(), body});
    else MoveObject(*body);
  }
  // Parents first: they carry along what stands below them.
  std::sort(nested_.begin(), nested_.end(), [](const Nested& a, const Nested& b) {
    return std::tie(a.depth, a.index) < std::tie(b.depth, b.index);
  });
  for (const Nested& nested : nested_) MoveObject(*nested.body);
}

void Physics::Native::MoveObject(Body::Native& body) {
  Object& object = *body.component.object.Memory();
  body.position = body.body->GetPosition();
  body.angle = body.body->GetAngle();
  Vec3 position{FromBox(body.position), body.z};
  if (Ref<Object> parent = object.Parent()) {
    Placement above(parent->WorldMatrix());
    if (Cross(above.x, above.y) == 0) return;  // nothing can stand anywhere below it
    Turn turn = TurnOf(parent.Get());
    object.SetPosition(position);
    object.SetLocalAngle((Degrees(body.angle) - turn.degrees) * turn.mirror);
  } else {
    object.SetLocalPosition(position);
    object.SetLocalAngle(Degrees(body.angle));
  }
  body.placeStamp = object.PlaceStamp();
}

}  // namespace engine
