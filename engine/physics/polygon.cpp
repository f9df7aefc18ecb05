#include "engine/physics/polygon.h"

#include <optional>

namespace engine {

namespace {

using Ring = std::vector<size_t>;  // corners by their number

float TurnAt(std::span<const Vec2> points, size_t before, size_t at, size_t after) {
  return Cross(points[at] - points[before], points[after] - points[at]);
}

// The outline without repeated corners and corners on straight lines, counter-clockwise.
std::vector<Vec2> Cleaned(std::span<const Vec2> outline) {
  std::vector<Vec2> points(outline.begin(), outline.end());
  for (size_t i = 0; i < points.size() && points.size() >= 3;) {
    Vec2 before = points[(i + points.size() - 1) % points.size()], after = points[(i + 1) % points.size()];
    Vec2 in = points[i] - before, out = after - points[i];
    bool isNeeded = std::abs(Cross(in, out)) > 1e-5f * (in.Length() * out.Length() + 1e-9f);
    if (isNeeded) ++i;
    else points.erase(points.begin() + long(i)), i = i > 0 ? i - 1 : 0;
  }
  float area = 0;
  for (size_t i = 0; i < points.size(); ++i) area += Cross(points[i], points[(i + 1) % points.size()]);
  if (area < 0) std::reverse(points.begin(), points.end());
  if (points.size() < 3) points.clear();
  return points;
}

bool IsConvex(std::span<const Vec2> points, const Ring& ring) {
  for (size_t i = 0; i < ring.size(); ++i) {
    size_t next = ring[(i + 1) % ring.size()], afterNext = ring[(i + 2) % ring.size()];
    if (TurnAt(points, ring[i], next, afterNext) < 0) return false;
  }
  return true;
}

bool IsEar(std::span<const Vec2> points, const Ring& ring, size_t i) {
  size_t before = ring[(i + ring.size() - 1) % ring.size()], after = ring[(i + 1) % ring.size()];
  if (TurnAt(points, before, ring[i], after) <= 0) return false;
  Vec2 a = points[before], b = points[ring[i]], c = points[after];
  for (size_t other : ring) {
    Vec2 p = points[other];
    if (other == before || other == ring[i] || other == after || p == a || p == b || p == c) continue;
    if (Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0) return false;
  }
  return true;
}

// Ear clipping; of several ears the one with the shortest cut, which avoids slivers.
std::vector<Ring> Triangles(std::span<const Vec2> points) {
  Ring ring(points.size());
  for (size_t i = 0; i < ring.size(); ++i) ring[i] = i;
  std::vector<Ring> triangles;
  if (IsConvex(points, ring)) {  // ears all around, and rounding would choose: a fan fits together again
    for (size_t i = 2; i < ring.size(); ++i) triangles.push_back({0, i - 1, i});
    return triangles;
  }
  while (ring.size() >= 3) {
    size_t best = ring.size();
    float shortest = 0;
    for (size_t i = 0; i < ring.size(); ++i) {
      size_t before = ring[(i + ring.size() - 1) % ring.size()], after = ring[(i + 1) % ring.size()];
      float cut = (points[after] - points[before]).LengthSquared();
      if ((best == ring.size() || cut < shortest) && IsEar(points, ring, i)) best = i, shortest = cut;
    }
    if (best == ring.size()) break;  // it crosses itself: what has been cut off must do
    triangles.push_back(
        {ring[(best + ring.size() - 1) % ring.size()], ring[best], ring[(best + 1) % ring.size()]});
    ring.erase(ring.begin() + long(best));
  }
  return triangles;
}

// The two rings as one, when they share a side and stay convex.
std::optional<Ring> Merged(std::span<const Vec2> points, const Ring& a, const Ring& b, size_t mostCorners) {
  if (a.size() + b.size() - 2 > mostCorners) return std::nullopt;
  for (size_t i = 0; i < a.size(); ++i) {
    for (size_t j = 0; j < b.size(); ++j) {
      if (a[i] != b[(j + 1) % b.size()] || a[(i + 1) % a.size()] != b[j]) continue;
      Ring ring;
      for (size_t k = 1; k <= a.size(); ++k) ring.push_back(a[(i + k) % a.size()]);
      for (size_t k = 2; k < b.size(); ++k) ring.push_back(b[(j + k) % b.size()]);
      if (IsConvex(points, ring)) return ring;
      return std::nullopt;
    }
  }
  return std::nullopt;
}

}  // namespace

std::vector<std::vector<Vec2>> ConvexParts(std::span<const Vec2> outline, size_t mostCorners) {
  std::vector<Vec2> points = Cleaned(outline);
  if (points.empty()) return {};
  std::vector<Ring> rings = Triangles(points);
  for (size_t i = 0; i < rings.size(); ++i) {
    for (size_t j = i + 1; j < rings.size();) {
      if (std::optional<Ring> merged = Merged(points, rings[i], rings[j], mostCorners)) {
        rings[i] = std::move(*merged);
        rings.erase(rings.begin() + long(j));
        j = i + 1;  // the larger ring may fit to what did not fit before
      } else ++j;
    }
  }
  std::vector<std::vector<Vec2>> parts;
  for (const Ring& ring : rings) {
    std::vector<Vec2>& part = parts.emplace_back();
    for (size_t corner : ring) part.push_back(points[corner]);
  }
  return parts;
}

}  // namespace engine
