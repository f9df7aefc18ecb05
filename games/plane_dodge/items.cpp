#include "games/plane_dodge/items.h"

#include "games/plane_dodge/plane.h"
#include "games/plane_dodge/run.h"
#include "games/plane_dodge/scenery.h"
#include "games/plane_dodge/signs.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace plane {

// --- Spawners ---

void SpawnInPlaneRadius::Restart() {
  StopRoutines();
  if (!spawnWhenTaken) Run(Cycle());
  if (spawnAtStart) CallSpawnItem(0);
}

Routine SpawnInPlaneRadius::Cycle() {
  for (;;) {
    co_await Seconds(secondsToSpawn);
    if (GameManager::IsFlying()) CallSpawnItem(spawnSecondsOffset);
  }
}

Routine SpawnInPlaneRadius::SpawnItem(float offsetTime) {
  co_await Until([] { return GameManager::instance->gameState == GameManager::GameState::kGame; });
  if (offsetTime > 0) co_await Seconds(offsetTime);
  Ref<Plane> plane = Plane::instance;
  if (!plane || items.empty()) co_return;
  constexpr float kHalfItem = 0.5f;
  const float outOfView = Camera::Main()->VisibleWorld().Size().Length() / 2 + kHalfItem;
  const Vec2 way = Forward(Dice().Float(0, 360)) * std::max(spawnRadius, outOfView);
  Ref<Object> item = Dice().Pick(items)->CopyAt(plane->object->Position() + way, container);
  FollowIcons::instance->AssignLast(objectTypeSpawn, item);
}

// At once: the next plane may begin where one is.
void SpawnerManager::Clear() {
  for (const Ref<Object>& item : std::vector(container->Children())) item->DestroyNow();
}

void SpawnerManager::Restart() {
  Clear();
  for (const Ref<SpawnInPlaneRadius>& spawner : Stage().FindAll<SpawnInPlaneRadius>()) spawner->Restart();
}

// --- Missiles ---

void Missile::OnStart() {
  Steer();
  After(suicideTime, [this] { Suicide(); });
}

void Missile::OnFrame() {
  constexpr float kFastest = 6;
  if (!suicided) Steer();
  velocity_ += Forward(object->Angle()) * (SpeedMultiplier / mass * Time().step);
  velocity_ *= std::min(1.0f, kFastest / std::max(velocity_.Length(), 0.001f));
  object->Move(velocity_ * Time().step);
}

void Missile::Steer() {
  Ref<Plane> plane = Plane::instance;
  if (!plane) return;
  const float heading = object->Angle(), most = Degrees(steeringPower) * Time().step;
  const float aim = Heading((plane->object->Position() - object->Position()).xy());
  object->SetAngle(heading + std::clamp(AngleBetween(heading, aim), -most, most));
}

void Missile::OnTriggerEnter(const Contact& contact) {
  constexpr int kPoints = 5, kPointsOfBoth = 2 * kPoints;
  const std::string other = TagManager::GetTag(contact.otherObject);
  if (hasExploded_ || (other != "Player" && other != "Missile")) return;
  if (other == "Missile" && GameManager::IsFlying()) {
    Plus10Text::instance->Show(kPointsOfBoth);
    ScoreHandler::instance->IncreaseScore(kPoints);
  }
  Explode();
}

void Missile::Explode() {
  hasExploded_ = true;
  ExplosionSpawner::instance->SpawnExplosion(object->Position());
  object->Destroy();
}

void Missile::Suicide() {
  constexpr float kSlower = 1.5f, kFade = 1.5f;
  suicided = true;
  FollowIcons::instance->RemoveElement(ObjectTypeSpawn::kMissiles, object);
  Get<Collider>()->SetEnabled(false);
  SpeedMultiplier /= kSlower;
  Tween::FadeTo(shadow, 0, kFade);
  Tween::FadeTo(sprite, 0, kFade)->Then([this] { object->Destroy(); });
}

// --- Pickups ---

void Pickup::OnTriggerEnter(const Contact& contact) {
  if (TagManager::GetTag(contact.otherObject) != "Player") return;
  ExplosionSpawner::instance->SpawnSparkle(object->Position());
  object->Destroy();
  Collect();
}

void Point::Collect() {
  constexpr int kScore = 10;
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  scores->IncreaseSpecialPoints(1);
  scores->IncreaseScore(kScore);
  Plus10Text::instance->Show(kScore);
  Ref<SpawnInPlaneRadius> spawner = SpawnerManager::instance->coinspawner;
  spawner->CallSpawnItem(spawner->spawnSecondsOffset);
  SoundsManager::instance->PlayDiamondSound();
  kivora::NetworkStatsSender::instance->SubmitScoreAmount(scores->Score(), 1, true);
}

void ImmortalityBonus::Collect() {
  Plane::instance->TriggerInvulnerability();
  SoundsManager::instance->PlayPerfectLandingSound();
}

REGISTER_ENUM(ObjectTypeSpawn, kMissiles, kPoints, kBonus);
REGISTER(SpawnInPlaneRadius, objectTypeSpawn, items, container, spawnSecondsOffset, secondsToSpawn,
         spawnRadius, spawnWhenTaken, spawnAtStart);
REGISTER(SpawnerManager, coinspawner, missilespawner, bonusspawner, container);
REGISTER(Missile, steeringPower, SpeedMultiplier, mass, suicideTime, sprite, shadow);
REGISTER(Point);
REGISTER(ImmortalityBonus);

}  // namespace plane
