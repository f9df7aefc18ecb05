#include "engine/draw/camera.h"

#include "engine/app.h"
#include "engine/draw/drawing_order.h"
#include "engine/draw/screen.h"
#include "engine/draw/view.h"

namespace engine {

namespace {
Vec2 ScreenSize() { return App::Current().screen->Size(); }
}  // namespace

// --- Views ---

View ViewOf(const Camera& camera, Vec2 size, bool fills) {
  View view;
  Rect part = fills ? Rect{0, 0, 1, 1} : camera.viewport;
  view.pixels = {part.x * size.x, (1 - part.y - part.height) * size.y, part.width * size.x,
                 part.height * size.y};
  view.center = view.pixels.Center();
  if (!camera.object.Memory()) {  // the screen's own: its world is the screen
    view.place.origin = size / 2;
    view.scale = 1;
  } else {
    const Matrix& world = camera.object.Memory()->WorldMatrix();
    view.place = {world.x.Normalized(), world.y.Normalized(), world.z.Normalized(), world.origin};
    if (view.place.z == Vec3()) view.place.z = Cross(view.place.x, view.place.y);
    float aspect = view.pixels.width / std::max(view.pixels.height, 1.0f);
    float half = view.pixels.height / 2;
    view.scale = camera.isPerspective
                     ? half / std::tan(Radians(camera.fieldOfView) / 2)
                     : half / std::max({camera.halfHeight, camera.minHalfWidth / aspect, 1e-6f});
  }
  view.toCamera = view.place.Inverse();
  view.isPerspective = camera.isPerspective;
  view.nearDistance = std::max(camera.nearDistance, 1e-3f);
  view.farDistance = camera.farDistance;
  view.background = camera.background;
  auto flat = [&](Vec3 axis) { return Vec2{axis.x, -axis.y} * view.scale; };
  view.x = flat(view.toCamera.x);
  view.y = flat(view.toCamera.y);
  view.z = flat(view.toCamera.z);
  view.origin = view.center + flat(view.toCamera.origin);
  return view;
}

View::Ray View::RayAt(Vec2 pixel) const {
  Vec3 seen((pixel.x - center.x) / scale, (center.y - pixel.y) / scale, 0);
  if (isPerspective) return {place.origin, place.Turned({seen.x, seen.y, 1})};
  return {place * seen, place.z};
}

std::optional<Vec2> View::LocalAt(Vec2 pixel, const Matrix& matrix) const {
  Ray ray = RayAt(pixel);
  Vec3 normal = Cross(matrix.x, matrix.y);
  float size = normal.LengthSquared(), slope = Dot(ray.direction, normal);
  if (size == 0 || slope == 0) return std::nullopt;
  float distance = Dot(matrix.origin - ray.from, normal) / slope;
  if (isPerspective && distance < nearDistance) return std::nullopt;
  Vec3 point = ray.from + ray.direction * distance - matrix.origin;
  return Vec2{Dot(Cross(point, matrix.y), normal) / size, Dot(Cross(matrix.x, point), normal) / size};
}

// --- Cameras ---

Ref<Camera> Camera::Main() {
  // As a rule it stands near the head of its scene, so this ends early.
  Ref<Camera> main;
  Stage().Visit(false, [&](Object& object) {
    if (object.tag == "MainCamera") main = object.Get<Camera>();
    if (main && !main->IsActive()) main = nullptr;
    return bool(main);
  });
  if (main) return main;
  for (Camera* camera : App::Current().screen->Order().Cameras()) {
    if (camera->IsActive()) return camera;
  }
  return nullptr;
}

float Camera::Aspect() const {
  Vec2 screen = ScreenSize();
  return viewport.width * screen.x / std::max(viewport.height * screen.y, 1e-6f);
}
float Camera::HalfHeight() const {
  if (!object.Memory()) return ScreenSize().y / 2;
  return std::max(halfHeight, minHalfWidth / Aspect());
}

Vec2 Camera::ToScreen(Vec3 world) const {
  Vec2 screen = ScreenSize(), pixel = ViewOf(*this, screen).Project(world);
  return {pixel.x, screen.y - pixel.y};
}
Vec3 Camera::ToWorld(Vec2 point, float z) const {
  Vec2 screen = ScreenSize();
  View::Ray ray = ViewOf(*this, screen).RayAt({point.x, screen.y - point.y});
  if (ray.direction.z == 0) return ray.from;
  return ray.from + ray.direction * ((z - ray.from.z) / ray.direction.z);
}
Vec2 Camera::ToViewport(Vec3 world) const {
  Vec2 screen = ScreenSize();
  return (ToScreen(world) / screen - viewport.Min()) / viewport.Size();
}
Vec3 Camera::FromViewport(Vec2 part, float z) const {
  return ToWorld((viewport.Min() + viewport.Size() * part) * ScreenSize(), z);
}

Rect Camera::VisibleWorld() const {
  Vec2 low = FromViewport({0, 0}).xy(), high = low;
  for (Vec2 corner : {Vec2{0, 1}, Vec2{1, 0}, Vec2{1, 1}}) {
    Vec2 point = FromViewport(corner).xy();
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Picture Camera::Capture(int width, int height) const {
  return App::Current().screen->Capture(*this, width, height);
}

REGISTER(Camera, halfHeight, depth, background, clears, layers, viewport, minHalfWidth, isPerspective,
         fieldOfView, nearDistance, farDistance);

}  // namespace engine
