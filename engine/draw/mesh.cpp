#include "engine/draw/mesh.h"

namespace engine {

namespace {

// Four corners, counter-clockwise as they are seen.
void AddQuad(Mesh& mesh, int a, int b, int c, int d, Color color = kWhite) {
  mesh.faces.push_back({a, b, c, color});
  mesh.faces.push_back({a, c, d, color});
}

Vec3 OnCircle(float radius, float degrees, float z) { return Vec3(Vec2{radius, 0}.Rotated(degrees), z); }

}  // namespace

Mesh Mesh::Box(Vec3 size) {
  Mesh mesh;
  for (int i = 0; i < 8; ++i) {
    mesh.points.push_back(size * Vec3(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f));
  }
  AddQuad(mesh, 0, 1, 3, 2);  // towards the viewer, who looks along +z
  AddQuad(mesh, 5, 4, 6, 7);
  AddQuad(mesh, 4, 0, 2, 6);
  AddQuad(mesh, 1, 5, 7, 3);
  AddQuad(mesh, 2, 3, 7, 6);
  AddQuad(mesh, 4, 5, 1, 0);
  return mesh;
}

Mesh Mesh::Ball(float radius, int steps) {
  Mesh mesh;
  int across = std::max(steps, 3), up = std::max(steps / 2, 2);
  for (int row = 0; row <= up; ++row) {
    float tilt = kPi * (float(row) / float(up) - 0.5f);
    for (int i = 0; i < across; ++i) {
      float turn = 2 * kPi * float(i) / float(across);
      mesh.points.push_back(
          Vec3(std::cos(tilt) * std::cos(turn), std::sin(tilt), std::cos(tilt) * std::sin(turn)) * radius);
    }
  }
  for (int row = 0; row < up; ++row) {
    for (int i = 0; i < across; ++i) {
      int a = row * across + i, b = row * across + (i + 1) % across;
      AddQuad(mesh, a, b, b + across, a + across);
    }
  }
  return mesh;
}

Mesh Mesh::Sector(float innerRadius, float outerRadius, float from, float sweep, float depth, int steps) {
  Mesh mesh;
  sweep = std::clamp(sweep, 0.0f, 360.0f);
  int count = std::max(1, int(std::ceil(float(steps) * sweep / 360)));
  for (int i = 0; i <= count; ++i) {
    float angle = from + sweep * float(i) / float(count);
    for (float z : {-depth / 2, depth / 2}) {
      mesh.points.push_back(OnCircle(innerRadius, angle, z));
      mesh.points.push_back(OnCircle(outerRadius, angle, z));
    }
  }
  // At each angle: inner and outer in front, inner and outer behind.
  for (int i = 0; i < count; ++i) {
    int a = 4 * i, b = a + 4;
    AddQuad(mesh, a, a + 1, b + 1, b);
    AddQuad(mesh, b + 2, b + 3, a + 3, a + 2);
    AddQuad(mesh, a + 1, a + 3, b + 3, b + 1);
    if (innerRadius > 0) AddQuad(mesh, a + 2, a, b, b + 2);
  }
  if (sweep < 360) {
    int end = 4 * count;
    AddQuad(mesh, 2, 3, 1, 0);
    AddQuad(mesh, end, end + 1, end + 3, end + 2);
  }
  return mesh;
}

Mesh Mesh::Tube(float radius, float length, int steps, int rings, Color second) {
  Mesh mesh;
  steps = std::max(steps, 3);
  rings = std::max(rings, 1);
  for (int ring = 0; ring <= rings; ++ring) {
    for (int i = 0; i < steps; ++i) {
      mesh.points.push_back(
          OnCircle(radius, 360 * float(i) / float(steps), length * float(ring) / float(rings)));
    }
  }
  for (int ring = 0; ring < rings; ++ring) {
    for (int i = 0; i < steps; ++i) {
      int a = ring * steps + i, b = ring * steps + (i + 1) % steps;
      AddQuad(mesh, b, b + steps, a + steps, a, ring % 2 ? second : kWhite);
    }
  }
  return mesh;
}

const Mesh& Mesh3D::Shown() const {
  if (shape == Shape::kOwn) return mesh;
  Made wanted{shape, size, radius, innerRadius, from, sweep, depth, steps, rings, second};
  if (!made_.empty() && made_[0] == wanted) return shown_;
  made_ = {wanted};
  switch (shape) {
    case Shape::kBox:
      return shown_ = Mesh::Box(size);
    case Shape::kBall:
      return shown_ = Mesh::Ball(radius, steps);
    case Shape::kSector:
      return shown_ = Mesh::Sector(innerRadius, radius, from, sweep, depth, steps);
    default:
      return shown_ = Mesh::Tube(radius, depth, steps, rings, second);
  }
}

void Mesh3D::Draw(Painter& painter, Color tint) {
  const Mesh& shown = Shown();
  painter.Solid(object->WorldMatrix(), shown.points, shown.faces, tint);
}

Rect Mesh3D::Bounds() const {
  Vec2 low{1e30f, 1e30f}, high = -low;
  for (Vec3 point : Shown().points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return low.x > high.x ? Rect() : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

REGISTER_RECORD(Face, a, b, c, color);
REGISTER_RECORD(Mesh, points, faces);
REGISTER_ENUM(Mesh3D::Shape, kBox, kBall, kSector, kTube, kOwn);
REGISTER(Mesh3D, shape, size, radius, innerRadius, from, sweep, depth, steps, rings, second, mesh);

}  // namespace engine
