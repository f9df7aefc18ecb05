#include "games/plane_dodge/scenery.h"

#include "games/plane_dodge/plane.h"
#include "games/plane_dodge/run.h"

namespace plane {

namespace {

// Of a picture in canvas units that stands in the world.
Matrix PictureAt(Vec2 place, float angle = 0, Vec2 stretch = {1, 1}) {
  constexpr float kUnit = 0.01f;
  return Matrix::Of(place, {0, 0, angle}, {kUnit * stretch.x, kUnit * stretch.y, kUnit});
}

}  // namespace

void CameraFollow::OnLateFrame() {
  Ref<Plane> plane = Plane::instance;
  if (!plane) return;
  const Vec2 there = plane->object->Position().xy();
  object->SetPosition({there.x, there.y, object->Position().z});
}

// --- Clouds ---

// They gather towards the middle, as the points of a ball do when it is seen from above. Their chance is
// their own: it never changes what comes at the plane.
void CloudsSpawner::OnStart() {
  if (cloudsList.empty()) return;
  Random chance(Dice().Next());
  clouds_.reserve(numberOfCloudsToSpawnEachTime);
  for (int i = 0; i < numberOfCloudsToSpawnEachTime; ++i) {
    const float distance = cloudsSpawnRadius * std::cbrt(chance.Float());
    const float height = chance.Float(-1, 1), angle = chance.Float(0, 360);
    const Vec2 way = Vec2{std::sqrt(1 - height * height), 0}.Rotated(angle);
    clouds_.push_back({way * distance, chance.Below(int(cloudsList.size()))});
  }
  std::ranges::sort(clouds_, {}, [](const Cloud& cloud) { return cloud.at.y; });
}

void CloudsSpawner::OnLateFrame() {
  Ref<Plane> plane = Plane::instance;
  if (!plane) return;
  const Vec2 there = plane->object->Position().xy();
  if (Distance(there, object->Position().xy()) > maxDistanceToSpawnNewClouds) object->SetPosition(there);
}

Rect CloudsSpawner::Bounds() const {
  return Rect::Around({}, {2 * cloudsSpawnRadius, 2 * cloudsSpawnRadius});
}

void CloudsSpawner::Draw(Painter& painter, Color tint) {
  constexpr float kHalfCloud = 3;
  const Vec2 middle = object->Position().xy();
  const Rect seen = painter.VisibleWorld();
  const Vec2 low = seen.Min() - middle - Vec2{kHalfCloud, kHalfCloud};
  const Vec2 high = seen.Max() - middle + Vec2{kHalfCloud, kHalfCloud};
  auto cloud = std::ranges::lower_bound(clouds_, low.y, {}, [](const Cloud& one) { return one.at.y; });
  for (; cloud != clouds_.end() && cloud->at.y < high.y; ++cloud) {
    if (cloud->at.x < low.x || cloud->at.x > high.x) continue;
    const Sprite& look = *cloudsList[cloud->look].Memory();
    DrawSprite(painter, look, PictureAt(middle + cloud->at), Rect::Around({}, look.size), tint);
  }
}

// --- Trails ---

void SketchLineParticle::OnLateFrame() {
  const Vec2 here = object->Position().xy();
  if (Distance(here, savedLinePosition_) <= dist) return;
  if (Ref<SketchLinesContainer> lines = SketchLinesContainer::Instance()) {
    lines->Drop(savedLinePosition_, here, width, sketchLine);
  }
  savedLinePosition_ = here;
}

void SketchLinesContainer::Drop(Vec2 from, Vec2 to, float width, const Ref<Sprite>& look) {
  lines_.push_back({(from + to) / 2, Heading(to - from), width, Time().now, look ? look : sketchLine});
}

float SketchLinesContainer::Alpha(double time) const {
  constexpr float kFade = 1;
  return std::clamp(1 - (float(Time().now - time) - fadeTimer) / kFade, 0.0f, 1.0f);
}

void SketchLinesContainer::OnFrame() {
  while (!lines_.empty() && Alpha(lines_.front().time) <= 0) lines_.pop_front();
}

void SketchLinesContainer::Draw(Painter& painter, Color tint) {
  for (const SketchLine& line : lines_) {
    const Rect rect = Rect::Around({}, line.look->size);
    const float across = line.width / line.look->WorldSize().x;
    DrawSprite(painter, *line.look.Memory(), PictureAt(line.middle, line.angle, {across, 1}), rect,
               tint.WithAlpha(tint.a * Alpha(line.time)));
  }
}

// --- Explosions ---

void ExplosionSpawner::SpawnExplosion(Vec3 position) {
  explosionEffect->CopyAt(position);
  SoundsManager::instance->Play(sound);
}

REGISTER(CameraFollow);
REGISTER(CloudsSpawner, cloudsList, numberOfCloudsToSpawnEachTime, maxDistanceToSpawnNewClouds,
         cloudsSpawnRadius);
REGISTER(SketchLinesContainer, sketchLine, fadeTimer);
REGISTER(SketchLineParticle, dist, width, sketchLine);
REGISTER(ExplosionSpawner, explosionEffect, sparkleEffect, sound);
REGISTER(SelfDestroy, destructionTime);
REGISTER(ConstantRotation);

}  // namespace plane
