#include "games/keeper_dodge/scoring.h"

#include "games/keeper_dodge/character.h"
#include "games/keeper_dodge/graphics.h"
#include "games/keeper_dodge/run.h"

namespace keeper {

bool IsObstacle(const Ref<Object>& object) {
  const std::string tag = TagManager::GetTag(object);
  return tag == "Obstacle" || tag == "obstacle";
}

// --- Touches ---

bool ObstacleHitManager::IsOnItsOwn() const { return !object->IsInside(obstacle->object.Get()); }

// The hub of a cross also hears of the touches of its arms.
void ObstacleHitManager::OnContactBegin(const Contact& contact) {
  if (contact.ownObject != object || !obstacle->spawned) return;
  const ObstacleKind kind = obstacle->ObstacleType;
  if (IsKeeper(contact.otherObject)) {
    CheckScorePoint();
    SpawnHitParticles(contact);
    hitByKeeper = true;
    if (kind != ObstacleKind::kRotator) obstacle->hitByKepper = true;
  }
  if (kind == ObstacleKind::kRotator || kind == ObstacleKind::kStick) CompoundHit();
  else NormalHit();
}

void ObstacleHitManager::CheckScorePoint() {
  if (hitByKeeper || obstacle->hitByKepper) return;
  GameEventsCollection::instance->IncreaseScore(1, object->Position());
  SoundsManager::instance->PlayPush();
}

void ObstacleHitManager::SpawnHitParticles(const Contact& collision) {
  const float speed = collision.relativeVelocity.Length();
  if (speed < minMagnitudeParticle) return;
  Ref<GraphicsManager> graphics = GraphicsManager::instance;
  const Vec2 way = collision.otherObject->Position().xy() - collision.point;
  graphics->ShowEffect(graphics->hitParticle, collision.point, way.AngleDegrees());
  if (speed >= minMagnitudeParticle * maxMagnitudeMultiplier) {
    graphics->ShowEffect(graphics->specialHitRing, collision.point);
  }
}

void ObstacleHitManager::SpawnSpecialArrowParticle() {
  Ref<GraphicsManager> graphics = GraphicsManager::instance;
  graphics->ShowEffect(graphics->specialArrowParticle, object->Position());
}

// --- Walls ---

// What is hidden there, and not pushed, does not count.
void LateralScoreWalls::OnTriggerExit(const Contact& contact) {
  constexpr float kStrip = 1.3f;  // below the field, with room for the text
  const Ref<Object>& other = contact.otherObject;
  if (!other || !other->IsActive() || !IsObstacle(other)) return;
  const float wall = object->Position().x;
  const float height = std::max(other->Position().y, Camera::Main()->VisibleWorld().y + kStrip);
  GraphicsManager::instance->ShowEffect(particleToUse, {wall, height, 1}, wall > 0 ? 180 : 0);
  GameEventsCollection::instance->IncreaseScore(1, {plusOneXSpawn, height, 1});
  SoundsManager::instance->PlayOut();
}

// --- Heaps ---

void StackManager::OnTriggerEnter(const Contact& contact) {
  if (!IsObstacle(contact.otherObject)) return;
  ++stacks_;
  if (!stacking_) return;
  ++currentStack_;
  GameEventsCollection::instance->IncreaseScore(1);
}

void StackManager::OnTriggerExit(const Contact& contact) {
  if (contact.otherObject && !IsObstacle(contact.otherObject)) return;
  stacks_ = std::max(0, stacks_ - 1);
}

void StackManager::OnFrame() {
  constexpr int kLosable = 5;
  if (Ref<CharacterManager> keeper = CharacterManager::instance) {
    object->SetPosition(keeper->object->Position() + Vec3(offset));
  }
  if (givingPoint_) return;
  if (!stacking_ && stacks_ > minStackCount) {
    stacking_ = true;
    currentStack_ = stacks_;
  }
  stackMessage->object->SetActive(stacking_);
  if (!stacking_) return;
  stackMessage->text = Join("STACKING ", currentStack_);
  if (stacks_ < std::max(currentStack_ - kLosable, 1)) Run(GivePoint());
}

Routine StackManager::GivePoint() {
  constexpr float kShown = 2;
  stacking_ = false;
  givingPoint_ = true;
  stacks_ = 0;
  stackMessage->object->SetActive(false);
  stackScore->text = Join("STACKED ", currentStack_, "!");
  stackScore->object->SetActive(true);
  scoreAnimation->Play();
  co_await Seconds(kShown);
  stackScore->object->SetActive(false);
  currentStack_ = 0;
  givingPoint_ = false;
}

// The run is over.
void StackManager::OnDisable() {
  stacks_ = currentStack_ = 0;
  stacking_ = givingPoint_ = false;
  if (stackMessage) stackMessage->object->SetActive(false);
  if (stackScore) stackScore->object->SetActive(false);
}

REGISTER(ObstacleHitManager, obstacle, minMagnitudeParticle, maxMagnitudeMultiplier);
REGISTER(LateralScoreWalls, particleToUse, plusOneXSpawn);
REGISTER(StackManager, minStackCount, offset, stackMessage, stackScore, scoreAnimation);

}  // namespace keeper
