#include "engine/physics/world.h"

#include <tuple>

#include "engine/app.h"
#include "engine/scene/depth.h"

namespace engine {

namespace {

constexpr float kStep = Clock::kPhysicsStep;
// The library moves nothing farther than 2 units and a quarter turn in one step.
constexpr float kLongestWay = 0.95f * b2_maxTranslation, kLargestTurn = 0.95f * b2_maxRotation;
constexpr uint64_t kTriggerKey = uint64_t(1) << 63;

// The turn about z, and whether it looks mirrored from outside. Unlike a matrix it knows full turns, and
// things of no size.
struct Turn {
  float degrees = 0, mirror = 1;
};
Turn TurnOf(const Object* object) {
  if (!object) return {};
  Turn turn = TurnOf(object->Parent().Get());
  turn.degrees += turn.mirror * object->LocalAngle();
  Vec3 scale = object->LocalScale();
  if (scale.x * scale.y < 0) turn.mirror = -turn.mirror;
  return turn;
}

bool IsNear(b2Vec2 a, b2Vec2 b) { return std::abs(a.x - b.x) < 1e-6f && std::abs(a.y - b.y) < 1e-6f; }

uint64_t KeyOf(const Collider::Native& a, const Collider::Native& b) {
  return uint64_t(std::min(a.visit, b.visit)) << 32 | std::max(a.visit, b.visit);
}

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

// --- What games changed reaches the library ---

void Physics::Native::Update() {
  UpdateSettings();
  for (Body::Native* body : bodies) {
    UpdateValues(*body);
    UpdatePlace(*body);
  }
  hasTriggers_ = false;
  for (Collider::Native* collider : colliders) {
    UpdateCollider(*collider);
    hasTriggers_ |= collider->isTrigger;
  }
  lost_.clear();
  if (std::exchange(isMassMissing_, false)) {
    for (Body::Native* body : bodies) UpdateMass(*body);
  }
  for (Joint::Native* joint : joints) UpdateJoint(*joint);
}

void Physics::Native::UpdateBody(Body::Native& body) {
  UpdateValues(body);
  UpdatePlace(body);
  while (!lost_.empty()) {
    Collider::Native* collider = lost_.back();
    lost_.pop_back();
    UpdateCollider(*collider);
  }
  for (size_t i = 0; i < body.colliders.size(); ++i) UpdateCollider(*body.colliders[i]);
  UpdateMass(body);
}

void Physics::Native::UpdateSettings() {
  const Settings& now = physics_.settings;
  if (now == known_) return;
  if (now.gravity != known_.gravity) {
    world.SetGravity(ToBox(now.gravity));
    for (Body::Native* body : bodies) body->body->SetAwake(true);
  }
  for (Collider::Native* collider : colliders) {
    for (b2Fixture* fixture : collider->fixtures) {
      fixture->SetRestitutionThreshold(now.bounceThreshold);
      fixture->Refilter();
    }
  }
  for (b2Contact* contact = world.GetContactList(); contact; contact = contact->GetNext())
    contact->ResetRestitutionThreshold();
  known_ = now;
}

void Physics::Native::UpdateValues(Body::Native& body) {
  const Body& wanted = body.component;
  Body::Native::Values now{wanted.kind,     wanted.gravityScale,   wanted.mass,
                           wanted.damping,  wanted.angularDamping, wanted.fixedRotation,
                           wanted.isBullet, wanted.sleeps,         wanted.isSimulated};
  if (now == body.values) return;
  body.values = now;
  b2Body& native = *body.body;
  constexpr b2BodyType kTypes[] = {b2_dynamicBody, b2_kinematicBody, b2_staticBody};
  native.SetType(kTypes[int(now.kind)]);
  native.SetGravityScale(now.gravityScale);
  native.SetLinearDamping(now.damping);
  native.SetAngularDamping(now.angularDamping);
  native.SetFixedRotation(now.fixedRotation);
  native.SetBullet(now.isBullet);
  native.SetSleepingAllowed(now.sleeps);
  native.SetEnabled(now.isSimulated);
  native.SetAwake(true);
  ForgetMass(body);
}

void Physics::Native::UpdatePlace(Body::Native& body) {
  const Object& object = *body.component.object.Memory();
  uint64_t stamp = object.PlaceStamp();
  if (stamp == body.placeStamp) return;
  body.placeStamp = stamp;
  const Matrix& world = object.WorldMatrix();
  Placement now(world);
  if (!now.IsFinite()) return;
  Place(*body.body, ToBox(now.origin), Radians(TurnOf(&object).degrees));
  body.position = body.body->GetPosition();
  body.angle = body.body->GetAngle();
  body.z = world.origin.z;
  Placement seen = now.SeenFrom(body.body->GetTransform());
  if (seen.IsNear(body.placement)) return;
  body.placement = seen;
  for (Collider::Native* collider : body.colliders) Lose(*collider);
}

void Physics::Native::Place(b2Body& body, b2Vec2 position, float angle) {
  if (IsNear(body.GetPosition(), position) && std::abs(body.GetAngle() - angle) < 1e-6f) return;
  body.SetTransform(position, angle);
  body.SetAwake(true);
  if (body.GetType() != b2_dynamicBody) WakeAround(body);
}

// The library lets sleepers lie when the ground is drawn from under them, or rises into them.
void Physics::Native::WakeAround(b2Body& body) {
  if (sleepers_ == 0) return;
  for (b2ContactEdge* edge = body.GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
  for (b2Fixture* fixture = body.GetFixtureList(); fixture; fixture = fixture->GetNext()) {
    if (fixture->IsSensor()) continue;
    b2AABB bounds;
    fixture->GetShape()->ComputeAABB(&bounds, body.GetTransform(), 0);
    VisitNear(bounds, [](b2Fixture& near) {
      near.GetBody()->SetAwake(true);
      return true;
    });
  }
}

void Physics::Native::FindCarrier(Collider::Native& collider) {
  Ref<Body> found = collider.collider.GetBody();
  Body::Native* carrier = found ? found->native_.get() : nullptr;
  if (collider.body && carrier == collider.carrier) return;
  Detach(collider);
  collider.placement.x = collider.placement.y = {};  // it has no fixtures yet
  collider.carrier = carrier;
  if (carrier) {
    UpdatePlace(*carrier);
    carrier->colliders.push_back(&collider);
    collider.body = carrier->body;
  } else {
    b2BodyDef definition;
    collider.body = world.CreateBody(&definition);
  }
}

void Physics::Native::UpdateCollider(Collider::Native& collider) {
  const Collider& wanted = collider.collider;
  const Object& object = *wanted.object.Memory();
  auto stamp = [&] {
    return object.PlaceStamp(collider.carrier ? collider.carrier->component.object.Memory() : nullptr);
  };
  Collider::Outline outline = wanted.GetOutline();
  bool isMoved = collider.isLost || stamp() != collider.placeStamp;
  bool isChanged = !(outline == collider.outline) || wanted.material != collider.material ||
                   wanted.isTrigger != collider.isTrigger;
  if (isMoved) {
    collider.isLost = false;
    FindCarrier(collider);
    collider.placeStamp = stamp();
    Placement now(object.WorldMatrix());
    if (!now.IsFinite()) return;
    if (!collider.carrier) Place(*collider.body, ToBox(now.origin), Radians(TurnOf(&object).degrees));
    Placement seen = now.SeenFrom(collider.body->GetTransform());
    if (!seen.IsNear(collider.placement)) {
      collider.placement = seen;
      isChanged = true;
    }
  }
  if (isChanged) {
    collider.points.assign(outline.points.begin(), outline.points.end());
    collider.outline = outline;
    collider.outline.points = collider.points;
    collider.material = wanted.material;
    collider.isTrigger = wanted.isTrigger;
    collider.layer = object.layer;
    MakeFixtures(collider);
  } else if (collider.layer != object.layer) {
    collider.layer = object.layer;
    for (b2Fixture* fixture : collider.fixtures) fixture->Refilter();
  }
}

void Physics::Native::MakeFixtures(Collider::Native& collider) {
  for (b2Fixture* fixture : collider.fixtures) collider.body->DestroyFixture(fixture);
  collider.fixtures.clear();
  shapes_.clear();
  AppendShapes(collider.outline, collider.placement, shapes_);
  b2FixtureDef definition;
  definition.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
  definition.friction = collider.material.friction;
  definition.restitution = collider.material.bounce;
  definition.restitutionThreshold = known_.bounceThreshold;
  definition.density = collider.material.density;
  definition.isSensor = collider.isTrigger;
  for (const Shape& shape : shapes_) {
    definition.shape = &Plain(shape);
    collider.fixtures.push_back(collider.body->CreateFixture(&definition));
  }
  if (collider.carrier) {
    ForgetMass(*collider.carrier);
  } else {
    WakeAround(*collider.body);
  }
}

void Physics::Native::ForgetMass(Body::Native& body) {
  body.isMassKnown = false;
  isMassMissing_ = true;
}

void Physics::Native::UpdateMass(Body::Native& body) {
  if (body.isMassKnown) return;
  body.isMassKnown = true;
  b2Body& native = *body.body;
  if (native.GetType() != b2_dynamicBody) return;
  native.ResetMassData();
  b2MassData data;
  native.GetMassData(&data);
  float ofShapes = data.mass;
  data.mass = body.values.mass > 0 ? body.values.mass : ofShapes > 0 ? ofShapes : 1;
  if (ofShapes > 0 && !body.colliders.empty()) {
    data.I *= data.mass / ofShapes;
  } else {
    // Without shapes it moves and turns like a disc as wide as a unit.
    constexpr float kRadius = 0.5f;
    data.center.SetZero();
    data.I = data.mass * kRadius * kRadius / 2;
  }
  native.SetMassData(&data);
}

void Physics::Native::UpdateJoint(Joint::Native& joint) {
  const Joint& wanted = joint.component;
  Body::Native* own = nullptr;
  if (Ref<Body> found = wanted.object->GetAbove<Body>(); found && found->native_->world)
    own = found->native_.get();
  // A joint to a body that is gone holds nothing; it does not hang in the air instead.
  Body::Native* other = wanted.connected ? wanted.connected->native_.get() : nullptr;
  bool isHeld = own && (other ? other->world && other != own : !wanted.connected.Memory());
  if (!isHeld) {
    if (joint.joint) world.DestroyJoint(joint.joint);
    joint.joint = nullptr;
    joint.values = {};
    return;
  }
  if (!other && !ground_) {
    b2BodyDef definition;
    ground_ = world.CreateBody(&definition);
  }
  Joint::Native::Values now{wanted.kind,
                            own->body,
                            other ? other->body : ground_,
                            own->placement * wanted.anchor,
                            other ? other->placement * wanted.connectedAnchor : wanted.connectedAnchor,
                            wanted.frequency,
                            wanted.dampingRatio,
                            wanted.length,
                            wanted.limitsAngle,
                            own->placement.IsMirrored(),
                            wanted.lowerAngle,
                            wanted.upperAngle};
  if (joint.joint && now == joint.values) return;
  if (joint.joint) world.DestroyJoint(joint.joint);
  joint.joint = MakeJoint(now, reinterpret_cast<uintptr_t>(&joint));
  joint.values = now;
}

b2Joint* Physics::Native::MakeJoint(const Joint::Native::Values& values, uintptr_t owner) {
  auto make = [&](auto definition) {
    definition.userData.pointer = owner;
    definition.bodyA = values.other;
    definition.bodyB = values.own;
    definition.localAnchorA = ToBox(values.otherAnchor);
    definition.localAnchorB = ToBox(values.anchor);
    return definition;
  };
  float angle = values.own->GetAngle() - values.other->GetAngle();
  if (values.kind == Joint::Kind::kSpring) {
    auto spring = make(b2DistanceJointDef());
    spring.length = values.length;
    spring.maxLength = 1e5f;  // the library multiplies it: its own default is too large for that
    b2LinearStiffness(spring.stiffness, spring.damping, values.frequency, values.dampingRatio, values.other,
                      values.own);
    return world.CreateJoint(&spring);
  }
  if (values.kind == Joint::Kind::kHinge) {
    auto hinge = make(b2RevoluteJointDef());
    hinge.referenceAngle = angle;
    hinge.enableLimit = values.limitsAngle;
    hinge.lowerAngle = Radians(values.isMirrored ? -values.upperAngle : values.lowerAngle);
    hinge.upperAngle = Radians(values.isMirrored ? -values.lowerAngle : values.upperAngle);
    if (hinge.lowerAngle > hinge.upperAngle) std::swap(hinge.lowerAngle, hinge.upperAngle);
    return world.CreateJoint(&hinge);
  }
  auto weld = make(b2WeldJointDef());
  weld.referenceAngle = angle;
  if (values.kind == Joint::Kind::kBend) {
    b2AngularStiffness(weld.stiffness, weld.damping, values.frequency, values.dampingRatio, values.other,
                       values.own);
  }
  return world.CreateJoint(&weld);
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

// --- Touches ---

bool Physics::Native::Meet(const Collider::Native& a, const Collider::Native& b) const {
  bool layersMeet = (known_.masks[a.layer & 31] >> (b.layer & 31) & 1) &&
                    (known_.masks[b.layer & 31] >> (a.layer & 31) & 1);
  return layersMeet && !std::binary_search(a.ignored.begin(), a.ignored.end(), b.number);
}

bool Physics::Native::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  return !a->IsSensor() && !b->IsSensor() && Meet(Owner(*a), Owner(*b));
}

Physics::Native::Touching& Physics::Native::Remember(uint64_t key, const Collider::Native& a,
                                                     const Collider::Native& b) {
  Touching& touching = touchings_[key];
  if (touching.colliders[0].Memory()) return touching;
  const Collider::Native* sides[] = {&a, &b};
  if (a.visit > b.visit) std::swap(sides[0], sides[1]);
  for (int i = 0; i < 2; ++i) {
    touching.colliders[i] = &sides[i]->collider;
    touching.parents[i] = sides[i]->collider.object->Parent();
    touching.bodies[i] = sides[i]->carrier ? sides[i]->carrier->component.object : sides[i]->collider.object;
  }
  return touching;
}

void Physics::Native::Queue(uint64_t key, Touching& touching, bool isBegin, const Impact& impact) {
  touching.isOn = isBegin;
  int priority = touching.colliders[0].Memory()->priority + touching.colliders[1].Memory()->priority;
  news_.push_back({key, uint32_t(news_.size()), priority, isBegin, impact});
}

void Physics::Native::BeginContact(b2Contact* contact) {
  b2Fixture *first = contact->GetFixtureA(), *second = contact->GetFixtureB();
  const Collider::Native &a = Owner(*first), &b = Owner(*second);
  uint64_t key = KeyOf(a, b);
  Touching& touching = Remember(key, a, b);
  if (++touching.pieces > 1 || touching.isOn) return;
  b2WorldManifold manifold;
  contact->GetWorldManifold(&manifold);
  b2Vec2 point = manifold.points[0];
  Impact impact{FromBox(point), FromBox(manifold.normal),
                FromBox(second->GetBody()->GetLinearVelocityFromWorldPoint(point) -
                        first->GetBody()->GetLinearVelocityFromWorldPoint(point))};
  if (a.visit > b.visit) impact.normal = -impact.normal, impact.relativeVelocity = -impact.relativeVelocity;
  Queue(key, touching, true, impact);
}

void Physics::Native::EndContact(b2Contact* contact) {
  const Collider::Native &a = Owner(*contact->GetFixtureA()), &b = Owner(*contact->GetFixtureB());
  uint64_t key = KeyOf(a, b);
  auto found = touchings_.find(key);
  if (found == touchings_.end() || --found->second.pieces > 0) return;
  // Another piece may touch in this step, and outside of a step the shapes may only be renewed.
  bool isCertain = isStepping_ && a.fixtures.size() == 1 && b.fixtures.size() == 1;
  if (isCertain) Queue(key, found->second, false);
  else maybeOver_.push_back(key);
}

void Physics::Native::QueueEndsOfTouches() {
  for (uint64_t key : maybeOver_) {
    auto found = touchings_.find(key);
    if (found == touchings_.end() || found->second.pieces > 0) continue;
    if (found->second.isOn) Queue(key, found->second, false);
  }
  maybeOver_.clear();
}

// The library reports no touches between bodies that are not dynamic, so triggers are looked for here: every
// pair of a trigger and anything else of which at least one has a body.
void Physics::Native::FindTriggers() {
  if (!hasTriggers_ && triggersOn_.empty()) return;
  size_t standingTriggers = 0, movingSolids = 0;
  for (const Collider::Native* collider : colliders) {
    standingTriggers += collider->isTrigger && !collider->carrier;
    movingSolids += !collider->isTrigger && collider->carrier;
  }
  ++triggerPasses_;
  // A pair of these two is found from the side that has fewer.
  bool solidsSeek = movingSolids < standingTriggers;
  auto seeks = [&](const Collider::Native& collider) {
    return collider.carrier ? collider.isTrigger || solidsSeek : collider.isTrigger && !solidsSeek;
  };
  for (Collider::Native* seeker : colliders) {
    if (!seeks(*seeker) || !seeker->body->IsEnabled()) continue;
    for (b2Fixture* fixture : seeker->fixtures) {
      b2AABB bounds;
      fixture->GetShape()->ComputeAABB(&bounds, seeker->body->GetTransform(), 0);
      VisitNear(bounds, [&](b2Fixture& near) {
        const Collider::Native& other = Owner(near);
        bool isPair = (seeker->isTrigger || other.isTrigger) && (seeker->carrier || other.carrier);
        bool isOwn = &other == seeker || (seeker->carrier && seeker->carrier == other.carrier);
        bool isFoundByOther = seeks(other) && other.visit < seeker->visit;
        if (isPair && !isOwn && !isFoundByOther) CheckTrigger(*fixture, near);
        return true;
      });
    }
  }
  std::erase_if(triggersOn_, [&](uint64_t key) {
    Touching& touching = touchings_.at(key);
    bool isOver = touching.foundAt != triggerPasses_;
    if (isOver) Queue(key, touching, false);
    return isOver;
  });
}

void Physics::Native::CheckTrigger(b2Fixture& first, b2Fixture& second) {
  const Collider::Native &a = Owner(first), &b = Owner(second);
  uint64_t key = KeyOf(a, b) | kTriggerKey;
  auto known = touchings_.find(key);
  if (known != touchings_.end() && known->second.foundAt == triggerPasses_) return;  // by another piece
  if (!Meet(a, b) || !Overlap(*first.GetShape(), first.GetBody()->GetTransform(), *second.GetShape(),
                              second.GetBody()->GetTransform())) {
    return;
  }
  Touching& touching = Remember(key, a, b);
  touching.foundAt = triggerPasses_;
  if (touching.isOn) return;
  triggersOn_.push_back(key);
  Queue(key, touching, true);
}

// --- Telling ---

namespace {

void Tell(const Ref<Object>& object, Component::Callback wanted, void (Component::*method)(const Contact&),
          const Contact& contact) {
  for (size_t i = 0; object && i < object->Components().size(); ++i) {
    Ref<Component> component = object->Components()[i];
    if (!component || !component->Has(wanted) || !component->IsActive()) continue;
    try {
      (*component.*method)(contact);
    } catch (const std::exception& e) {
      LogError(object.Memory()->Path(), " ", component.Memory()->GetType().name, ": ", e.what());
    }
  }
}

}  // namespace

void Physics::Native::TellNews() {
  if (news_.empty()) return;
  std::swap(news_, toTell_);
  std::sort(toTell_.begin(), toTell_.end(), [](const News& a, const News& b) {
    return std::tie(b.priority, a.sequence) < std::tie(a.priority, b.sequence);
  });
  isTelling_ = true;
  Stage().StartNew();  // nothing hears of a touch before it has started
  for (const News& news : toTell_) {
    for (int side = 0; side < 2; ++side) TellSide(news, touchings_.at(news.touching), side);
  }
  for (const News& news : toTell_) {
    auto found = touchings_.find(news.touching);
    if (found != touchings_.end() && !found->second.isOn && found->second.pieces == 0)
      touchings_.erase(found);
  }
  toTell_.clear();
  isTelling_ = false;
}

void Physics::Native::TellSide(const News& news, Touching& touching, int side) {
  const Ref<Collider>&own = touching.colliders[side], &other = touching.colliders[1 - side];
  // An end is told to whom the beginning was told, even when the other is gone by now.
  bool isDue = news.isBegin ? own && other : touching.isTold[side];
  touching.isTold[side] = news.isBegin && isDue;
  if (!isDue) return;
  float direction = side == 0 ? 1 : -1;
  Contact contact{own,
                  other,
                  own.Memory()->object,
                  other.Memory()->object,
                  touching.bodies[1 - side],
                  news.impact.point,
                  news.impact.normal * -direction,
                  news.impact.relativeVelocity * direction};
  bool isTrigger = news.touching & kTriggerKey;
  auto method = isTrigger ? (news.isBegin ? &Component::OnTriggerEnter : &Component::OnTriggerExit)
                          : (news.isBegin ? &Component::OnContactBegin : &Component::OnContactEnd);
  auto wanted = isTrigger ? Component::kTriggers : Component::kContacts;
  Ref<Object> object = own.Memory()->object, parent = touching.parents[side], body = touching.bodies[side];
  Tell(object, wanted, method, contact);
  Tell(parent, wanted, method, contact);
  if (body != object && body != parent) Tell(body, wanted, method, contact);
}

}  // namespace engine
