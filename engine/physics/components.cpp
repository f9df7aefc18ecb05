#include "engine/app.h"
#include "engine/physics/world.h"

namespace engine {

// --- Colliders ---

Collider::Collider() : native_(std::make_unique<Native>(*this)) {}
Collider::~Collider() = default;
Collider::Native::~Native() {
  if (world) world->Remove(*this);
}

void Collider::OnEnable() { Space().native_->Add(*native_); }
void Collider::OnDisable() {
  if (native_->world) native_->world->Remove(*native_);
}

Ref<Body> Collider::GetBody() const {
  static const Type& bodies = detail::TypeOf<Body>();
  for (const Object* at = object.Memory(); at; at = at->Parent().Get()) {
    for (const Ref<Component>& component : at->Components()) {
      if (&component.Memory()->GetType() != &bodies) continue;
      auto* body = static_cast<Body*>(component.Memory());
      if (body->native_->world) return body;
    }
  }
  return nullptr;
}

Rect Collider::WorldBounds() const {
  Outline outline = GetOutline();
  Placement placement(object.Memory()->WorldMatrix());
  Vec2 half = outline.size / 2;
  Vec2 corners[] = {-half, {half.x, -half.y}, half, {-half.x, half.y}};
  std::span<const Vec2> points = outline.points.empty() ? std::span<const Vec2>(corners) : outline.points;
  Vec2 low = placement * (outline.offset + points[0]), high = low;
  for (Vec2 point : points) {
    Vec2 place = placement * (outline.offset + point);
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y)};
  }
  float reach = outline.radius * placement.LargestScale();
  return {low.x - reach, low.y - reach, high.x - low.x + 2 * reach, high.y - low.y + 2 * reach};
}

bool Collider::Covers(Vec2 world) const {
  std::vector<Shape> shapes;
  AppendShapes(GetOutline(), Placement(object.Memory()->WorldMatrix()), shapes);
  b2Transform nowhere;
  nowhere.SetIdentity();
  return std::any_of(shapes.begin(), shapes.end(), [&](const Shape& shape) {
    return GapBetween(Plain(shape), nowhere, Probe::Circle(world, 0)).distance <= 0;
  });
}

Collider::Outline BoxCollider::GetOutline() const {
  return {.kind = Outline::Kind::kBox, .size = size, .offset = offset};
}
Collider::Outline CircleCollider::GetOutline() const {
  return {.kind = Outline::Kind::kCircle, .radius = radius, .offset = offset};
}
Collider::Outline PolygonCollider::GetOutline() const {
  return {.kind = Outline::Kind::kPolygon, .points = points, .offset = offset};
}
Collider::Outline EdgeCollider::GetOutline() const {
  return {.kind = Outline::Kind::kLine,
          .radius = radius,
          .isClosed = isClosed,
          .points = points,
          .offset = offset};
}

// --- Bodies ---

Body::Body() : native_(std::make_unique<Native>(*this)) {}
Body::~Body() = default;
Body::Native::~Native() {
  if (world) world->Remove(*this);
}

void Body::OnEnable() { Space().native_->Add(*native_); }
void Body::OnDisable() {
  if (native_->world) native_->world->Remove(*native_);
}

// A kind or a mass that was just set counts in the calls that follow.
b2Body* Body::Ready(bool withMass) const {
  if (!native_->world) return nullptr;
  if (withMass) native_->world->UpdateBody(*native_);
  else native_->world->UpdateValues(*native_);
  return native_->body;
}

Vec2 Body::Velocity() const {
  return native_->body ? FromBox(native_->body->GetLinearVelocity()) : native_->velocity;
}
void Body::SetVelocity(Vec2 velocity) {
  if (b2Body* body = Ready()) body->SetLinearVelocity(ToBox(velocity));
  else native_->velocity = velocity;
}
float Body::AngularVelocity() const {
  return native_->body ? Degrees(native_->body->GetAngularVelocity()) : native_->spin;
}
void Body::SetAngularVelocity(float degrees) {
  if (b2Body* body = Ready()) body->SetAngularVelocity(Radians(degrees));
  else native_->spin = degrees;
}
void Body::AddForce(Vec2 force) {
  if (b2Body* body = Ready()) body->ApplyForceToCenter(ToBox(force * (kPush / Clock::kPhysicsStep)), true);
}
void Body::AddImpulse(Vec2 impulse) {
  if (b2Body* body = Ready(true)) body->ApplyLinearImpulseToCenter(ToBox(impulse), true);
}
void Body::AddTorque(float torque) {
  if (b2Body* body = Ready()) body->ApplyTorque(torque * (kPush / Clock::kPhysicsStep), true);
}
void Body::AddAngularImpulse(float impulse) {
  if (b2Body* body = Ready(true)) body->ApplyAngularImpulse(impulse, true);
}
void Body::MoveTo(Vec2 position) {
  native_->hasGoal = true;
  native_->goal = position;
}
void Body::TurnTo(float degrees) {
  native_->hasGoalAngle = true;
  native_->goalAngle = degrees;
}
bool Body::IsAwake() const { return native_->body && native_->body->IsAwake(); }

// --- Joints ---

Joint::Joint() : native_(std::make_unique<Native>(*this)) {}
Joint::~Joint() = default;
Joint::Native::~Native() {
  if (world) world->Remove(*this);
}
void Joint::OnEnable() { Space().native_->Add(*native_); }
void Joint::OnDisable() {
  if (native_->world) native_->world->Remove(*native_);
}

// --- What scenes may set and call ---

REGISTER_RECORD(Material2D, friction, bounce, density);
REGISTER_ENUM(Body::Kind, kDynamic, kKinematic, kStatic);
REGISTER_ENUM(Joint::Kind, kSpring, kHinge, kWeld, kBend);
REGISTER(Collider, isTrigger, material, offset, priority);
REGISTER(BoxCollider, size);
REGISTER(CircleCollider, radius);
REGISTER(PolygonCollider, points);
REGISTER(EdgeCollider, points, isClosed, radius);
REGISTER(Body, kind, gravityScale, mass, damping, angularDamping, fixedRotation, isBullet, sleeps,
         isSimulated, SetVelocity, SetAngularVelocity, AddForce, AddImpulse, AddTorque, AddAngularImpulse,
         MoveTo, TurnTo);
REGISTER(Joint, kind, connected, anchor, connectedAnchor, frequency, dampingRatio, length, limitsAngle,
         lowerAngle, upperAngle);

}  // namespace engine
