#include "games/keeper_dodge/character.h"

#include "games/keeper_dodge/run.h"
#include "games/keeper_dodge/scoring.h"
#include "games/keeper_dodge/switches.h"

namespace keeper {

bool IsKeeper(const Ref<Object>& object) { return object && TagManager::GetTag(object) == "Keeper"; }
bool IsKeeperRing(const Ref<Object>& object) { return IsKeeper(object) && object->Name() == "KeeperRing"; }

// --- Movement ---

void KeeperManager::OnPhysicsStep() {
  const std::optional<Finger> finger = Touches().Steering();
  isInput = bool(finger);
  Ref<Body> body = Get<Body>();
  if (!finger) return body->SetVelocity({});
  mousePos = finger->position;
  const Vec2 here = object->Position().xy(), way = Target() - here;
  const float reach = movSpeed * Clock::kPhysicsStep / 20;
  body->MoveTo(here + way * std::min(1.0f, reach / std::max(way.Length(), reach)));
}

Vec2 KeeperManager::Target() const {
  const Vec2 wanted = Camera::Main()->ToWorld(mousePos).xy();
  const Rect view = Camera::Main()->VisibleWorld();
  return {std::clamp(wanted.x, -fromMiddle, fromMiddle),
          std::clamp(wanted.y, view.y + fromBottom, view.Max().y - fromTop)};
}

void CharacterRotatorControl::OnPhysicsStep() { Get<Body>()->SetAngularVelocity(360 * speedMultiplier); }

void CharacterSpriteManager::OnFrame() {
  constexpr float kFarthest = 0.07f, kPerSpeed = 0.02f, kPerSecond = 0.6f;
  object->SetAngle(0);
  const Vec2 here = object->Position().xy();
  const Vec2 velocity = Time().step > 0 ? (here - std::exchange(last_, here)) / Time().step : Vec2{};
  const float length = std::min(velocity.Length() * kPerSpeed, kFarthest);
  const Vec2 aim = velocity.Normalized() * length;
  look->SetLocalPosition(MoveTowards(look->LocalPosition().xy(), aim, kPerSecond * Time().step));
}

// --- The hit ---

void CharacterHitManager::OnTriggerEnter(const Contact& contact) {
  const Ref<Object>& other = contact.otherObject;
  if (hasBeenHit || !other || !IsObstacle(other)) return;  // arrows hit by themselves
  if (auto part = other->Get<ObstacleHitManager>()) part->obstacle->CompoundSpecialHit(other);
  Hit();
}

void CharacterHitManager::Hit() {
  constexpr float kSeen = 1;  // before a window covers it
  if (std::exchange(hasBeenHit, true)) return;
  if (VibrationButton::VibrationEnabled()) Vibration::instance->Haptic(HapticTypes::Failure);
  SoundsManager::instance->PlayFatalHit();
  Flash();
  LoseFace();
  Save();
  if (PendryGameManager::instance->oneMoreChanceUsed) return Kill(kSeen);
  After(kSeen, [this] {
    OneMoreChanceController::instance->Activate(
        this, [this] { Load(); }, [this] { Kill(0); });
  });
}

void CharacterHitManager::Flash() {
  constexpr float kFade = 0.5f;
  hitSprite->SetPosition(object->Position());
  for (const Ref<Drawable>& shown : {flash, hitSprite->Get<Drawable>()}) {
    shown->object->SetActive(true);
    Tween::FadeTo(shown, 0, kFade)->Then([shown, full = shown->color] {
      shown->object->SetActive(false);
      shown->color = full;
    });
  }
}

void CharacterHitManager::LoseFace() {
  constexpr float kSideways = 3, kSpin = 9;
  keeperRing->SetActive(false);
  playerParticle->SetActive(false);
  shield->SetActive(false);
  playerSpriteManager->SetEnabled(false);
  sPospsm_ = playerSprite->LocalPosition();
  faceParent_ = playerSprite->Parent();
  playerSprite->SetParent(nullptr);
  Ref<Body> body = playerSprite->Get<Body>();
  body->SetEnabled(true);
  body->AddImpulse({Dice().Float(-kSideways, kSideways), 0});
  body->AddAngularImpulse(kSpin);
}

void CharacterHitManager::Save() {
  sPos_ = keeper->Position();
  sRot_ = keeper->Angle();
  spawner->SetActive(false);
}

void CharacterHitManager::Load() {
  constexpr float kProtection = 2;
  keeper->SetPosition(sPos_);
  keeper->SetAngle(sRot_);
  ClearTheWay();  // before the ring can touch anything
  playerSprite->Get<Body>()->SetEnabled(false);
  playerSprite->SetParent(faceParent_);
  playerSprite->SetLocalPosition(sPospsm_);
  playerSprite->SetAngle(0);  // it is seen before it keeps itself upright again
  keeperRing->SetActive(true);
  playerParticle->SetActive(true);
  playerSpriteManager->SetEnabled(true);
  spawner->SetActive(true);
  PendryGameManager::instance->oneMoreChanceUsed = true;
  shield->SetActive(true);
  After(kProtection, [this] {
    hasBeenHit = false;
    shield->SetActive(false);
  });
}

// What lies below the keeper goes, and arrows do; the rest comes once more from above.
void CharacterHitManager::ClearTheWay() {
  constexpr float kLift = 3;
  const float height = keeper->Position().y;
  for (const Ref<Obstacle>& obstacle : Stage().FindAll<Obstacle>()) {
    if (obstacle->arrowTrail || obstacle->object->Position().y < height) {
      Log("Hide ", obstacle->object->Name());
      obstacle->GoHome();
    } else {
      obstacle->object->Move({0, kLift});
    }
  }
  // Parts that still hold on to their obstacle have moved with it.
  for (const Ref<ObstacleHitManager>& part : Stage().FindAll<ObstacleHitManager>()) {
    if (!part->IsOnItsOwn()) continue;
    if (part->object->Position().y < height) {
      Log("Hide ", part->object->Name());
      part->object->SetActive(false);
    } else {
      part->object->Move({0, kLift});
    }
  }
}

void CharacterHitManager::Kill(float rest) { GameEventsCollection::instance->Death(rest); }

REGISTER(CharacterManager);
REGISTER(KeeperManager, movSpeed, fromMiddle, fromTop, fromBottom);
REGISTER(CharacterRotatorControl, speedMultiplier);
REGISTER(CharacterSpriteManager, look);
REGISTER(CharacterHitManager, keeper, playerSprite, playerSpriteManager, keeperRing, playerParticle,
         hitSprite, shield, flash, spawner);

}  // namespace keeper
