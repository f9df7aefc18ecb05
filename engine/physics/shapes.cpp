#include "engine/physics/shapes.h"

#include "engine/physics/polygon.h"

namespace engine {

namespace {

constexpr float kSmallestSide = b2_linearSlop;  // below it the library can't tell corners apart

// The library rounds polygons and lines by a skin of its own.
float Roundness(const b2Shape& shape) {
  bool isCircle = shape.GetType() == b2Shape::e_circle;
  return isCircle || shape.m_radius > b2_polygonRadius ? shape.m_radius : 0;
}

void AppendPolygon(std::span<const Vec2> corners, std::vector<Shape>& shapes) {
  // Corners that the library would take for one are left out here: it does not accept what would remain.
  b2Vec2 points[b2_maxPolygonVertices];
  int count = 0;
  for (Vec2 corner : corners) {
    bool isNew = true;
    for (int i = 0; i < count; ++i) isNew &= Distance(FromBox(points[i]), corner) > kSmallestSide;
    if (isNew) points[count++] = ToBox(corner);
  }
  float area = 0;
  for (int i = 1; i + 1 < count; ++i) area += b2Cross(points[i] - points[0], points[i + 1] - points[0]) / 2;
  if (count < 3 || std::abs(area) < kSmallestSide * kSmallestSide) return;
  std::get<b2PolygonShape>(shapes.emplace_back(std::in_place_type<b2PolygonShape>)).Set(points, count);
}

void AppendLine(Vec2 from, Vec2 to, float radius, std::vector<Shape>& shapes) {
  if (Distance(from, to) <= kSmallestSide) return;
  auto& line = std::get<b2EdgeShape>(shapes.emplace_back(std::in_place_type<b2EdgeShape>));
  line.SetTwoSided(ToBox(from), ToBox(to));
  line.m_radius = std::max(b2_polygonRadius, radius);
}

b2DistanceOutput Measure(const b2DistanceInput& input) {
  b2SimplexCache cache;
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  return output;
}

}  // namespace

bool Collider::Outline::operator==(const Outline& o) const {
  return kind == o.kind && size == o.size && radius == o.radius && isClosed == o.isClosed &&
         offset == o.offset && std::equal(points.begin(), points.end(), o.points.begin(), o.points.end());
}

Placement Placement::SeenFrom(const b2Transform& place) const {
  auto turnedBack = [&](Vec2 v) { return FromBox(b2MulT(place.q, ToBox(v))); };
  Placement seen;
  seen.x = turnedBack(x);
  seen.y = turnedBack(y);
  seen.origin = turnedBack(origin - FromBox(place.p));
  return seen;
}

bool Placement::IsFinite() const {
  return std::isfinite(x.x + x.y + y.x + y.y) && std::isfinite(origin.x + origin.y);
}

bool Placement::IsNear(const Placement& o) const {
  constexpr float kNear = 1e-4f;
  auto isNear = [](Vec2 a, Vec2 b) { return std::abs(a.x - b.x) < kNear && std::abs(a.y - b.y) < kNear; };
  return isNear(x, o.x) && isNear(y, o.y) && isNear(origin, o.origin);
}

void AppendShapes(const Collider::Outline& outline, const Placement& placement, std::vector<Shape>& shapes) {
  if (!placement.IsFinite()) return;
  auto place = [&](Vec2 point) { return placement * (outline.offset + point); };
  switch (outline.kind) {
    case Collider::Outline::Kind::kCircle: {
      float radius = std::abs(outline.radius) * placement.LargestScale();
      if (!(radius > kSmallestSide / 2)) return;  // nor without a number
      auto& circle = std::get<b2CircleShape>(shapes.emplace_back(std::in_place_type<b2CircleShape>));
      circle.m_radius = radius;
      circle.m_p = ToBox(place({}));
      return;
    }
    case Collider::Outline::Kind::kBox: {
      Vec2 half = outline.size / 2;
      Vec2 corners[] = {place(-half), place({half.x, -half.y}), place(half), place({-half.x, half.y})};
      AppendPolygon(corners, shapes);
      return;
    }
    case Collider::Outline::Kind::kPolygon: {
      std::vector<Vec2> points;
      for (Vec2 point : outline.points) points.push_back(place(point));
      for (const std::vector<Vec2>& part : ConvexParts(points, b2_maxPolygonVertices))
        AppendPolygon(part, shapes);
      return;
    }
    case Collider::Outline::Kind::kLine: {
      size_t count = outline.points.size();
      float radius = outline.radius * placement.LargestScale();
      if (placement.LargestScale() == 0) return;
      for (size_t i = 0; i + (outline.isClosed ? 0 : 1) < count; ++i) {
        AppendLine(place(outline.points[i]), place(outline.points[(i + 1) % count]), radius, shapes);
      }
      return;
    }
  }
}

Probe Probe::Circle(Vec2 center, float radius) { return {{center}, 1, radius}; }

Probe Probe::Box(Vec2 center, Vec2 size, float degrees) {
  Vec2 half = size / 2;
  return {{center + (-half).Rotated(degrees), center + Vec2{half.x, -half.y}.Rotated(degrees),
           center + half.Rotated(degrees), center + Vec2{-half.x, half.y}.Rotated(degrees)},
          4,
          0};
}

b2AABB Probe::Bounds(Vec2 way) const {
  b2AABB bounds{ToBox(corners[0]), ToBox(corners[0])};
  for (int i = 0; i < count; ++i) {
    for (Vec2 corner : {corners[i], corners[i] + way}) {
      bounds.lowerBound = b2Min(bounds.lowerBound, ToBox(corner));
      bounds.upperBound = b2Max(bounds.upperBound, ToBox(corner));
    }
  }
  b2Vec2 reach(radius, radius);
  return {bounds.lowerBound - reach, bounds.upperBound + reach};
}

Gap GapBetween(const b2Shape& shape, const b2Transform& place, const Probe& probe, Vec2 moved) {
  b2Vec2 corners[4];
  for (int i = 0; i < probe.count; ++i) corners[i] = ToBox(probe.corners[i]);
  b2DistanceInput input;
  input.proxyA.Set(&shape, 0);
  input.proxyB.Set(corners, probe.count, 0);
  input.transformA = place;
  input.transformB.Set(ToBox(moved), 0);
  input.useRadii = false;
  b2DistanceOutput output = Measure(input);
  Gap gap;
  gap.normal = (FromBox(output.pointB) - FromBox(output.pointA)).Normalized();
  gap.point = FromBox(output.pointA) + gap.normal * Roundness(shape);
  gap.distance = output.distance - Roundness(shape) - probe.radius;
  return gap;
}

bool Overlap(const b2Shape& a, const b2Transform& placeA, const b2Shape& b, const b2Transform& placeB) {
  b2DistanceInput input;
  input.proxyA.Set(&a, 0);
  input.proxyB.Set(&b, 0);
  input.transformA = placeA;
  input.transformB = placeB;
  input.useRadii = false;
  return Measure(input).distance <= Roundness(a) + Roundness(b) + b2_epsilon;
}

}  // namespace engine
