#include "kits/puzzle_spare/movers.h"

#include "framework/coroutines.h"

namespace puzzle {

namespace {

std::vector<Vec3> PlacesOf(const std::vector<Ref<Object>>& points) {
  LayOutCanvases();  // before the first frame nothing on them has found its place
  std::vector<Vec3> places;
  for (const Ref<Object>& point : points) places.push_back(point->Position());
  return places;
}
float LengthOf(const std::vector<Vec3>& places) {
  float length = 0;
  for (size_t i = 1; i < places.size(); ++i) length += Distance(places[i - 1], places[i]);
  return length;
}
TweenRef MoveAlong(const Ref<Object>& object, const std::vector<Ref<Object>>& points, float speed) {
  std::vector<Vec3> places = PlacesOf(points);
  return Tween::MoveAlong(object, places, LengthOf(places) / speed);
}

}  // namespace

// --- Along a way ---

void MoveOnLine::OnStart() {
  const std::vector<Vec3> places = PlacesOf({pointA, pointB});
  object->SetPosition(places[0]);
  Tween::MoveTo(object, places[1], speed)->BySpeed()->With(easetype)->Repeat(-1, true);
}

void MoveOnPath::OnStart() {
  TweenRef way = MoveAlong(object, paths, speed)->With(easeType);
  if (loopType != LoopType::kNone) way->Repeat(-1, loopType == LoopType::kPingPong);
}

void MoveOnCircle::OnFrame() {
  angle_ += speed * Time().step;
  if (center) object->SetPosition(center->Position() + Vec3(Vec2(radius, 0).Rotated(angle_)));
}

void SpawnAndMoveObjects::OnEnable() {
  Run([this]() -> Routine {
    for (; made_ < quality; ++made_) {
      co_await Seconds(made_ > 0 ? gapTime : 0);
      MoveAlong(original->Copy(object), path, speed)->With(Ease::kLinear)->Repeat(-1);
    }
  });
}

// --- Projectiles ---

void PathedProjectile::OnFrame() {
  if (destination) aim_ = destination->Position();
  if (!aim_) return;
  const Vec3 way = *aim_ - object->Position();
  const float step = speed * Time().step;
  if (way.Length() <= step) return object->Destroy();
  object->SetPosition(object->Position() + way.Normalized() * step);
}
void PathedProjectileSpawner::OnEnable() {
  Run([this]() -> Routine {
    co_await NextFrame();  // whoever has added it gives it its values first
    while (true) {
      co_await Seconds(fireRate);
      if (!destination) continue;
      Ref<PathedProjectile> shot = projectile->CopyAt(object->Position())->Get<PathedProjectile>();
      shot->destination = destination;
      shot->speed = speed;
    }
  });
}

void Projectile::OnFrame() {
  if (state == State::MOVE) object->SetPosition(object->Position() + Vec3(velocity * Time().step));
}
Ref<Projectile> Shooter::Shoot() {
  Ref<Projectile> shot = projectile->CopyAt(object->Position())->Get<Projectile>();
  shot->velocity = direction.Normalized() * speed;
  shot->state = Projectile::State::MOVE;
  return shot;
}

// --- Followers ---

void FollowTarget2D::OnLateFrame() {
  if (target) object->SetPosition(Vec3(target->Position().xy() + offset, object->Position().z));
}
void Rb2DFollowTarget::OnPhysicsStep() {
  if (target) Get<Body>()->MoveTo(target->Position().xy() + offset);
}
void Camera2DFollow::OnLateFrame() {
  if (!target) return;
  const Vec3 now = target->Position();
  const float way = now.x - lastTarget_.x;
  lastTarget_ = now;
  if (std::abs(way) > lookAheadMoveThreshold) ahead_ = std::copysign(lookAheadFactor, way);
  const Vec3 place = object->Position();
  const Vec3 wanted(now.x + ahead_, now.y, place.z);
  object->SetPosition(place + (wanted - place) * std::min(1.0f, Time().step / damping));
}

void DestroyAfterTime::OnStart() {
  auto end = [thing = object] {
    if (thing) thing->Destroy();
  };
  framework::Coroutines::ActionDelayed(end, time);
}

void InstantiateObject::OnEnable() {
  Run([this]() -> Routine {
    co_await NextFrame();
    for (; repeatsForever || made_ < numRepeat; ++made_) {
      co_await Seconds(made_ > 0 ? gapTime : delayTime);
      gameObj->CopyAt(object->Position(), isChild ? object : nullptr);
    }
  });
}

REGISTER_ENUM(MoveOnPath::LoopType, kNone, kLoop, kPingPong);
REGISTER(MoveOnLine, pointA, pointB, speed, easetype);
REGISTER(MoveOnPath, paths, speed, loopType, easeType);
REGISTER(MoveOnCircle, center, radius, speed);
REGISTER(CRotate, speed);
REGISTER(SpawnAndMoveObjects, original, quality, gapTime, speed, path);
REGISTER(PathedProjectile, destination, speed);
REGISTER(PathedProjectileSpawner, destination, projectile, speed, fireRate);
REGISTER_ENUM(Projectile::State, STAND, MOVE);
REGISTER(Projectile, state, velocity, onDestroyed);
REGISTER(Shooter, projectile, direction, speed, Shoot);
REGISTER(FollowTarget2D, target, offset);
REGISTER(Rb2DFollowTarget, target, offset);
REGISTER(Camera2DFollow, target, damping, lookAheadFactor, lookAheadMoveThreshold);
REGISTER(DontGoThroughThings);
REGISTER(CollisionTrigger, onTriggerEnter, onTriggerExit, onCollisionEnter, onCollisionExit);
REGISTER(DestroyAfterTime, time);
REGISTER(InstantiateObject, gameObj, isChild, repeatsForever, delayTime, gapTime, numRepeat);

}  // namespace puzzle
