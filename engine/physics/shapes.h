// What colliders cover, as shapes of the physics library. For the stage's physics only.
#pragma once

#include <box2d/b2_distance.h>
#include <box2d/box2d.h>

#include <span>
#include <variant>
#include <vector>

#include "engine/core/matrix.h"
#include "engine/physics/physics.h"

namespace engine {

// A collider's form, in its object's own units.
struct Collider::Outline {
  enum class Kind { kBox, kCircle, kPolygon, kLine } kind = Kind::kBox;
  Vec2 size{};
  float radius = 0;
  bool isClosed = false;
  std::span<const Vec2> points{};
  Vec2 offset{};

  bool operator==(const Outline& o) const;
};

inline b2Vec2 ToBox(Vec2 v) { return {v.x, v.y}; }
inline Vec2 FromBox(b2Vec2 v) { return {v.x, v.y}; }

// Where a flat thing stands: turned, scaled, mirrored, skewed and moved.
struct Placement {
  Vec2 x{1, 0}, y{0, 1}, origin;

  Placement() = default;
  explicit Placement(const Matrix& world) : x(world.x.xy()), y(world.y.xy()), origin(world.origin.xy()) {}
  Vec2 Turned(Vec2 v) const { return x * v.x + y * v.y; }
  Vec2 operator*(Vec2 point) const { return Turned(point) + origin; }
  Placement SeenFrom(const b2Transform& place) const;
  float LargestScale() const { return std::max(x.Length(), y.Length()); }
  bool IsMirrored() const { return Cross(x, y) < 0; }
  bool IsFinite() const;
  bool IsNear(const Placement& o) const;  // too near for a new shape to make a difference
};

using Shape = std::variant<b2CircleShape, b2PolygonShape, b2EdgeShape>;
inline const b2Shape& Plain(const Shape& shape) {
  return std::visit([](const auto& one) -> const b2Shape& { return one; }, shape);
}

// Appends the convex shapes of an outline. What is too small to be touched gives none.
void AppendShapes(const Collider::Outline& outline, const Placement& placement, std::vector<Shape>& shapes);

// Something to hold against shapes: a point, a circle or a box.
struct Probe {
  Vec2 corners[4];
  int count = 1;
  float radius = 0;

  static Probe Circle(Vec2 center, float radius);
  static Probe Box(Vec2 center, Vec2 size, float degrees);
  b2AABB Bounds(Vec2 way = {}) const;  // of its whole way
};

struct Gap {
  float distance = 0;  // 0 or less: they touch
  Vec2 normal, point;  // from the shape towards the probe; on the shape's side
};
// The library's skin around polygons and lines does not count.
Gap GapBetween(const b2Shape& shape, const b2Transform& place, const Probe& probe, Vec2 moved = {});
bool Overlap(const b2Shape& a, const b2Transform& placeA, const b2Shape& b, const b2Transform& placeB);

}  // namespace engine
