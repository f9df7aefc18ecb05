#include "games/keeper_dodge/obstacle.h"

#include "games/keeper_dodge/character.h"
#include "games/keeper_dodge/scoring.h"
#include "games/keeper_dodge/spawner.h"

namespace keeper {

// --- Obstacles ---

void Obstacle::Remember() {
  if (std::exchange(isKnown_, true)) return;
  startingScale_ = object->LocalScale();
  for (const Ref<Object>& piece : specialPieces) {
    places_.push_back({piece->LocalPosition(), piece->LocalAngles(), piece->LocalScale()});
  }
}

void Obstacle::Spawn() {
  Remember();
  Reassemble();
  hit = hitByKepper = false;
  if (!dontScale) {
    const float width = Dice().Float(minMaxSize.x, minMaxSize.y);
    const float height = maintainAspectRateo ? width : Dice().Float(minMaxSize.x, minMaxSize.y);
    object->SetLocalScale({startingScale_.x * width, startingScale_.y * height, 1});
  }
  const float aside = dontMove ? 0 : Dice().Float(minMaxMovement.x, minMaxMovement.y);
  object->SetPosition(ObstacleSpawnerManager::instance->object->Position() + Vec3(aside, 0));
  object->SetLocalAngle(dontRotate ? 0 : float(Dice().Below(360)));
  Show(false);
  spawned = true;
}

// Of a cross, the hub holds the arms.
void Obstacle::Reassemble() {
  for (const Ref<Body>& body : specialRigids_) {
    if (body) body->DestroyNow();
  }
  specialRigids_.clear();
  specialHits_.assign(specialPieces.size(), false);
  for (size_t i = 0; i < specialPieces.size(); ++i) {
    const Ref<Object>& piece = specialPieces[i];
    const bool isArm = ObstacleType == ObstacleKind::kRotator && i > 0;
    piece->SetParent(isArm ? specialPieces[0] : object, false);
    piece->SetLocalPosition(places_[i].position);
    piece->SetLocalAngles(places_[i].angles);
    piece->SetLocalScale(places_[i].scale);
    piece->SetActive(true);
  }
}

void Obstacle::Show(bool visible) {
  constexpr float kTrailBegins = 0.5f;
  object->SetActive(visible);
  Get<Body>()->SetVelocity({});
  Get<Body>()->SetAngularVelocity(0);
  if (!arrowTrail) return;
  arrowTrail->isEmitting = false;
  if (visible) After(kTrailBegins, [this] { arrowTrail->isEmitting = true; });
}

void Obstacle::Drop() {
  Show(true);
  if (ObstacleType != ObstacleKind::kStick) return;
  for (size_t i = 0; i < specialPieces.size(); ++i) SpecialDetach(i);
}

// The piece goes on as it moved.
void Obstacle::SpecialDetach(size_t number) {
  const Ref<Object>& piece = specialPieces[number];
  Ref<Body> holder = piece->GetAbove<Body>();
  Vec2 velocity;
  float spin = 0;
  if (holder) {
    const Vec2 arm = (piece->Position() - holder->object->Position()).xy();
    spin = holder->AngularVelocity();
    velocity = holder->Velocity() + Vec2{-arm.y, arm.x} * Radians(spin);
  }
  piece->SetParent(object->Parent());
  Ref<Body> body = piece->Add<Body>();
  body->SetVelocity(velocity);
  body->SetAngularVelocity(spin);
  specialRigids_.push_back(body);
}

void Obstacle::CompoundSpecialHit(const Ref<Object>& piece) {
  const size_t number = std::find(specialPieces.begin(), specialPieces.end(), piece) - specialPieces.begin();
  if (hit || number == specialPieces.size() || specialHits_[number]) return;
  specialHits_[number] = true;
  if (ObstacleType == ObstacleKind::kRotator) SpecialDetach(number);
}

void Obstacle::OnFrame() {
  constexpr float kTrailEnds = -10, kOut = -30;
  LimitSpeed(Get<Body>());
  if (ObstacleType == ObstacleKind::kStick) {
    for (const Ref<Body>& body : specialRigids_) LimitSpeed(body);
  }
  const float height = object->Position().y;
  if (height < kTrailEnds && arrowTrail) arrowTrail->isEmitting = false;
  if (height < kOut) GoHome();
}

void Obstacle::LimitSpeed(const Ref<Body>& body) const {
  if (!body) return;
  const Vec2 velocity = body->Velocity();
  if (velocity.y < maxYSpeed) body->SetVelocity({velocity.x, maxYSpeed});
}

void Obstacle::GoHome() {
  Spawn();
  ReAddToList();
}

void Obstacle::ReAddToList() {
  if (ObstacleType != ObstacleKind::kLongs) ObstacleSpawnerManager::instance->PutBack(this);
}

// --- Crosses ---

void Rotator::OnEnable() { direction = Dice().Chance(0.5) ? 1 : -1; }

void Rotator::OnPhysicsStep() {
  const float perSecond = 200 * float(direction);
  if (!objectParent || object->Parent() != objectParent) return;
  if (Ref<Body> body = objectParent->Get<Body>()) body->SetAngularVelocity(perSecond);
  else object->Turn(perSecond * Clock::kPhysicsStep);
}

// --- Arrows ---

void Arrow::OnEnable() {
  disappearing = false;
  sprite->SetEnabled(true);
  Run(Blink());
}

Routine Arrow::Blink() {
  constexpr float kEach = 0.07f;
  for (;;) {
    sprite->color = color1;
    co_await Seconds(kEach);
    sprite->color = color2;
    co_await Seconds(kEach);
  }
}

void Arrow::OnFrame() {
  constexpr float kHits = 0.5f;
  if (disappearing) return;
  Ref<CharacterManager> aim = CharacterManager::instance;
  if (!aim || !aim->IsActive()) return Hit(false);
  const Vec2 way = (aim->object->Position() - object->Position()).xy();
  if (way.Length() < kHits) {
    CharacterHitManager::instance->Hit();
    return Hit(false);
  }
  object->SetAngle(way.AngleDegrees() - 90);
  object->Move(way.Normalized() * speed * Time().step);
}

void Arrow::OnTriggerEnter(const Contact& contact) {
  if (!IsKeeperRing(contact.otherObject) || obstacleHit->hitByKeeper) return;
  if (!CharacterHitManager::instance->hasBeenHit) Hit(true);
}

void Arrow::Hit(bool isCaught) {
  constexpr float kRest = 0.5f;
  if (std::exchange(disappearing, true)) return;
  obstacle->ObstacleHit();
  if (isCaught) obstacleHit->CheckScorePoint();
  obstacleHit->SpawnSpecialArrowParticle();
  obstacleHit->hitByKeeper = true;
  if (obstacle->arrowTrail) obstacle->arrowTrail->isEmitting = false;
  sprite->SetEnabled(false);
  After(kRest, [this] { obstacle->GoHome(); });
}

REGISTER_ENUM(ObstacleKind, kSquare, kCircle, kRotator, kArrow, kStick, kLongs);
REGISTER(Obstacle, ObstacleType, dontScale, dontMove, dontRotate, maintainAspectRateo, minMaxSize,
         minMaxMovement, maxYSpeed, specialPieces, arrowTrail);
REGISTER(Rotator, objectParent);
REGISTER(Arrow, obstacle, obstacleHit, sprite, color1, color2, speed);

}  // namespace keeper
