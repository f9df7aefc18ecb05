// What games changed since the last step reaches the library.
#include "engine/app.h"
#include "engine/physics/world.h"

namespace engine {

namespace {

bool IsNear(b2Vec2 a, b2Vec2 b) { return std::abs(a.x - b.x) < 1e-6f && std::abs(a.y - b.y) < 1e-6f; }

// The library takes the inertia around a shape's own middle from that around its body's. Of a speck far out
// nothing would be left, and that ends the program.
bool CanWeigh(const b2Shape& shape) {
  constexpr float kLeft = 1e-5f;
  b2MassData data;
  shape.ComputeMass(&data, 1);
  return data.I - data.mass * data.center.LengthSquared() > kLeft * data.I;
}

}  // namespace

Turn TurnOf(const Object* object) {
  if (!object) return {};
  Turn turn = TurnOf(object->Parent().Get());
  turn.degrees += turn.mirror * object->LocalAngle();
  Vec3 scale = object->LocalScale();
  if (scale.x * scale.y < 0) turn.mirror = -turn.mirror;
  return turn;
}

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
  definition.isSensor = collider.isTrigger;
  for (const Shape& shape : shapes_) {
    definition.shape = &Plain(shape);
    definition.density = CanWeigh(*definition.shape) ? collider.material.density : 0;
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
  const bool isNew = !joint.joint || now.kind != joint.values.kind || now.own != joint.values.own ||
                     now.other != joint.values.other;
  now.standing = isNew ? now.own->GetAngle() - now.other->GetAngle() : joint.values.standing;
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
    hinge.referenceAngle = values.standing;
    hinge.enableLimit = values.limitsAngle;
    hinge.lowerAngle = Radians(values.isMirrored ? -values.upperAngle : values.lowerAngle);
    hinge.upperAngle = Radians(values.isMirrored ? -values.lowerAngle : values.upperAngle);
    if (hinge.lowerAngle > hinge.upperAngle) std::swap(hinge.lowerAngle, hinge.upperAngle);
    return world.CreateJoint(&hinge);
  }
  auto weld = make(b2WeldJointDef());
  weld.referenceAngle = values.standing;
  if (values.kind == Joint::Kind::kBend) {
    b2AngularStiffness(weld.stiffness, weld.damping, values.frequency, values.dampingRatio, values.other,
                       values.own);
  }
  return world.CreateJoint(&weld);
}

}  // namespace engine
