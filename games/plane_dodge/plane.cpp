#include "games/plane_dodge/plane.h"

#include "games/plane_dodge/run.h"
#include "games/plane_dodge/scenery.h"

namespace plane {

// --- Hits and protection ---

void Plane::OnTriggerEnter(const Contact& contact) {
  if (TagManager::GetTag(contact.otherObject) == "Missile") HitByMissile();
}
void Plane::HitByMissile() {
  if (!isInvulnerable) Explode();
}

void Plane::Explode() {
  if (std::exchange(hasExploded_, true)) return;
  ExplosionSpawner::instance->SpawnExplosion(object->Position());
  object->Destroy();  // the missile is still to hear whom it has hit
  GameManager::instance->EndFlight();
}

void Plane::TriggerInvulnerability() {
  if (protection_) protection_->Stop();
  Protect(true);
  protection_ = After(InvulnerabilityBonusTime, [this] { Protect(false); });
}
void Plane::Protect(bool isOn) {
  isInvulnerable = isOn;
  invulnerabilityCircle->SetActive(isOn);
}

// --- Flight ---

void PlaneController::OnFrame() {
  Ref<Controller> controller = Controller::instance;
  const float heading = object->Angle();
  if (!controller->IsShown()) return object->SetAngle(0);  // the menu hides it, and the window rests
  if (const Vec2 direction = controller->Direction(); direction != Vec2()) {
    const float most = steeringPower * Time().step;
    object->SetAngle(heading + std::clamp(AngleBetween(heading, Heading(direction)), -most, most));
  }
  object->Move(Forward(object->Angle()) * SpeedMultiplier * Time().step);
}

void PlaneProperties::Dress() {
  Ref<ShopItem> item = ShopHandler::GetShopItemToUseFromPlayerPrefs();
  if (!item) return;
  Ref<ShopItemProperties> properties = item->Get<ShopItemProperties>();
  Ref<PlaneController> controller = Get<PlaneController>();
  controller->SpeedMultiplier = properties->SpeedMultiplier;
  controller->steeringPower = properties->steeringPower;
  for (const Ref<SpriteView>& view : planeSprites) view->sprite = item->picture.As<Image>()->sprite;
}

// --- The stick ---

void Controller::OnFrame() {
  ShowPage(MainController, GameManager::instance->gameState == GameManager::GameState::kGame);
  if (Direction() != Vec2()) hint->SetActive(false);
  hint->Get<Group>()->alpha = GameManager::IsFlying() ? 1 : 0;
}
Vec2 Controller::Direction() const { return (stick->Position() - center->Position()).xy(); }

void RedControllerContainer::OnFrame() {
  if (const std::optional<Finger> finger = Touches().Steering())
    object->Turn(finger->LocalOn(*object.Memory()).AngleDegrees());
}

void RedController::OnFrame() {
  const std::optional<Finger> finger = Touches().Steering();
  const float distance = finger ? finger->LocalOn(*object->Parent().Memory()).Length() : 0;
  object->SetLocalPosition({std::min(distance, maxX), 0});
}

REGISTER(Plane, InvulnerabilityBonusTime, invulnerabilityCircle);
REGISTER(PlaneController, SpeedMultiplier, steeringPower);
REGISTER(ShopItemProperties, SpeedMultiplier, steeringPower);
REGISTER(PlaneProperties, planeSprites);
REGISTER(Controller, MainController, center, stick, hint);
REGISTER(RedControllerContainer);
REGISTER(RedController, maxX);

}  // namespace plane
