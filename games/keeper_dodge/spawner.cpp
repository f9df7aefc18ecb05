#include "games/keeper_dodge/spawner.h"

#include "games/keeper_dodge/character.h"
#include "games/keeper_dodge/run.h"

namespace keeper {

// --- Pools ---

void ObstacleSpawnerManager::SpawnAll() {
  SpawnItems(squares, squareObject, ObstacleKind::kSquare);
  SpawnItems(circles, circleObject, ObstacleKind::kCircle);
  SpawnItems(rotators, rotatorObject, ObstacleKind::kRotator);
  SpawnItems(arrows, arrowObject, ObstacleKind::kArrow);
  SpawnItems(sticks, stickObject, ObstacleKind::kStick);
  SpawnItems(longs, longObject, ObstacleKind::kLongs);
  SpawnRoutine();
}

void ObstacleSpawnerManager::SpawnItems(int count, const Ref<Object>& item, ObstacleKind kind) {
  for (int i = 0; i < count; ++i) {
    Ref<Obstacle> obstacle = item->Copy(field)->Get<Obstacle>();
    obstacle->Spawn();
    Pool(kind).push_back(obstacle);
  }
}

void ObstacleSpawnerManager::PutBack(const Ref<Obstacle>& obstacle) {
  std::vector<Ref<Obstacle>>& pool = Pool(obstacle->ObstacleType);
  if (std::find(pool.begin(), pool.end(), obstacle) == pool.end()) pool.push_back(obstacle);
}

// --- The cycle ---

namespace {

constexpr float kBetween = 0.2f;  // seconds

struct Manner {
  float before, after;  // seconds of rest around a drop
  bool inRows;
};
constexpr Manner kManners[] = {
    {0, 0, true},          // square
    {0, 0, true},          // circle
    {0.5f, 0.5f, false},   // rotator
    {0, 0, false},         // arrow
    {0.3f, 0.55f, false},  // stick
    {0, 0, true},          // longs
};

}  // namespace

void ObstacleSpawner::SpawnRoutine() {
  isSpawning = true;
  spawnTime_ = Time().now;
  if (cycle_) cycle_->Stop();
  cycle_ = Run(Spawncycle());
}

Routine ObstacleSpawner::Spawncycle() {
  co_await Seconds(1);
  co_await DoThePlanetAnimation();
  for (int counter = 0;;) {
    --counter;
    spawnTime_ = Time().now;
    if (counter < 1) co_await GetRandomObstacle();
    if (!jumpTimer) co_await Seconds(kBetween);
    const Manner& manner = kManners[int(ObstacleToUse)];
    co_await DropItem(ObstacleToUse, manner.before, manner.after);
    if (manner.inRows && counter < 1) counter = Dice().Int(2, 8);
  }
}

Routine ObstacleSpawner::GetRandomObstacle() {
  ObstacleToUse = ObstacleKind(Dice().Below(int(std::size(kManners))));
  co_await NextFrame();
}

Routine ObstacleSpawner::DropItem(ObstacleKind kind, float waitTimer, float afterTimer) {
  jumpTimer = Pool(kind).empty();
  if (!jumpTimer) {
    if (waitTimer > 0) co_await Seconds(waitTimer);
    Ref<Obstacle> next = Pool(kind).front();
    Pool(kind).erase(Pool(kind).begin());
    next->Drop();
    if (afterTimer > 0) co_await Seconds(afterTimer);
  }
  co_await NextFrame();
}

Routine ObstacleSpawner::DoThePlanetAnimation() {
  constexpr float kSeconds = 1, kSpeed = 4;
  for (float time = 0; time < kSeconds; time += Time().step) {
    planet->Move({0, -kSpeed * Time().step});
    co_await NextFrame();
  }
}

bool ObstacleSpawner::IsSpawnOk() const {
  constexpr double kPatience = 3;
  return Time().now - spawnTime_ <= kPatience;
}

// Switching the spawner off ends its cycle; this begins a new one after it is back.
void ObstacleSpawner::OnFrame() {
  if (isSpawning && !IsSpawnOk()) SpawnRoutine();
}
void ObstacleSpawner::OnPause(bool) { spawnTime_ = Time().now; }

// --- Stars ---

void Star::OnCreate() {
  constexpr float kSide = 2.4f, kHeight = 8;
  object->SetPosition({Dice().Float(-kSide, kSide), kHeight});
}

void Star::OnFrame() {
  constexpr float kOut = -30;
  if (!moving) return;
  object->Move({0, -speed * Time().step});
  object->Turn(360 * rotSpeed * Time().step);
  if (object->Position().y < kOut) object->Destroy();
}

void Star::OnTriggerEnter(const Contact& contact) {
  constexpr float kFlight = 0.3f;
  constexpr int kOverTheScreen = 120;
  if (taken || !IsKeeperRing(contact.otherObject)) return;
  moving = false;
  taken = true;
  Get<SpriteView>()->sortingOrder = kOverTheScreen;
  SoundsManager::instance->PlayStar();
  // In real time, or it would stay over the keys of a pause.
  Tween::MoveTo(object, returnPosition, kFlight)->With(Ease::kLinear)->InRealTime()->Then([this] {
    Arrive();
  });
}

void Star::Arrive() {
  if (!std::exchange(taken, false)) return;
  GameEventsCollection::instance->IncreasePoint(1);
  object->Destroy();
}

Routine StarSpawnerManager::Cycle() {
  for (;;) {
    while (!obstacleSpawner->IsActive()) co_await NextFrame();
    co_await Seconds(Dice().Int(5, 13));
    if (!obstacleSpawner->IsActive()) continue;
    Ref<Star> star = starObject->Copy(object)->Get<Star>();
    if (counter) star->returnPosition = counter->Position();
  }
}

REGISTER(ObstacleSpawnerManager, squares, circles, rotators, arrows, sticks, longs, squareObject,
         circleObject, rotatorObject, arrowObject, stickObject, longObject, field, planet);
REGISTER(ObstacleSpawner);
REGISTER(Star, speed, rotSpeed, returnPosition);
REGISTER(StarSpawnerManager, obstacleSpawner, starObject, counter);

}  // namespace keeper
