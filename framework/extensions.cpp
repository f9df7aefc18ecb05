#include "framework/extensions.h"

#include "engine/core/numbers.h"
#include "framework/coroutines.h"

namespace framework {

// --- Growth ---

int MathfExt::Grow(int baseValue, int level, float coefficient) {
  for (int i = 0; i < level; ++i) baseValue = RoundToInt(std::ceil(float(baseValue) * coefficient));
  return baseValue;
}
double MathfExt::Grow(double baseValue, int level, float coefficient, bool isMoreThanOne) {
  for (int i = 0; i < level; ++i) {
    double growth = baseValue * coefficient - baseValue;
    baseValue += isMoreThanOne ? std::max(growth, 1.0) : growth;
  }
  return baseValue;
}
Decimal MathfExt::Grow(Decimal baseValue, int level, float coefficient) {
  for (int i = 0; i < level; ++i) {
    baseValue = baseValue + std::max(baseValue * Decimal(coefficient) - baseValue, Decimal(1));
  }
  return baseValue;
}

// --- Objects ---

void CommonExtensions::SetActive(const Ref<Object>& object, bool state, float delay) {
  Coroutines::ActionDelayed(
      [object, state] {
        if (object) object->SetActive(state);
      },
      delay);
}

void CommonExtensions::SetPosZ(const Ref<Object>& object, float z, bool isLocal) {
  if (isLocal) object->SetLocalPosition({object->LocalPosition().xy(), z});
  else object->SetPosition({object->Position().xy(), z});
}

void CommonExtensions::Translate(const Ref<Body>& body, Vec2 move) {
  body->MoveTo(body->object->Position().xy() + move);
}

// --- Turning ---

namespace {

// How something stands that looks along `forward` with its head towards `up`.
Matrix LookRotation(Vec3 forward, Vec3 up) {
  Vec3 z = forward.Normalized(), x = Cross(up, z).Normalized();
  if (x == Vec3()) x = Cross(Vec3(0, 0, 1), z).Normalized();  // upright is where it looks
  if (x == Vec3()) x = {1, 0, 0};
  return {x, Cross(z, x), z, {}};
}

// The part of a turn that is about the view axis: from the z and w of its quaternion, up to a common factor.
float ViewAngle(const Matrix& turn) {
  float z = turn.x.y - turn.y.x, w = 1 + turn.x.x + turn.y.y + turn.z.z;
  if (w < 1e-6f) z = 1 - turn.x.x - turn.y.y + turn.z.z, w = turn.x.y - turn.y.x;  // half a turn
  return Wrap(2 * Degrees(std::atan2(z, w)), 360);
}

Vec3 Up(const Object& object) { return object.WorldMatrix().Turned({0, 1, 0}); }
Vec3 Towards(const Object& object, const Object& target) { return target.Position() - object.Position(); }

}  // namespace

void CommonExtensions::LookAt2D(const Ref<Object>& object, const Ref<Object>& lookAt) {
  Vec3 way = Towards(*object, *lookAt);
  if (way.xy() != Vec2()) object->SetAngle(ViewAngle(LookRotation(way, Up(*object))));
}
void CommonExtensions::LookRotation2D(const Ref<Object>& object, Vec3 direction) {
  object->SetAngle(ViewAngle(LookRotation(direction, {0, 0, 1})));
}
void CommonExtensions::LookAt2D(const Ref<Body>& body, const Ref<Object>& lookAt) {
  body->TurnTo(Towards(*body->object, *lookAt).xy().AngleDegrees());
}
float CommonExtensions::LookAt2D_Angle(const Ref<Body>& body, const Ref<Object>& lookAt) {
  return ViewAngle(LookRotation(Towards(*body->object, *lookAt), Up(*body->object)));
}
void CommonExtensions::LookAt2D(const Ref<Object>& object, const Ref<Object>& lookAt, float rotSpeed) {
  float wanted = Towards(*object, *lookAt).xy().AngleDegrees() - 90;
  object->SetAngle(object->Angle() + std::clamp(AngleBetween(object->Angle(), wanted), -rotSpeed, rotSpeed));
}
float CommonExtensions::AngleToLookAt(const Ref<Object>& object, const Ref<Object>& lookAt) {
  const Matrix& place = object->WorldMatrix();
  Matrix look = LookRotation(Towards(*object, *lookAt), Up(*object));
  float trace = Dot(place.x.Normalized(), look.x) + Dot(place.y.Normalized(), look.y) +
                Dot(place.z.Normalized(), look.z);
  return Degrees(std::acos(std::clamp((trace - 1) / 2, -1.0f, 1.0f)));
}

}  // namespace framework
