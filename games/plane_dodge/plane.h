// The plane, and the stick that steers it.
#pragma once

#include "games/plane_dodge/framework.h"

namespace plane {

// Explodes when a missile touches it, unless it is protected.
class Plane : public Latest<Plane> {
 public:
  float InvulnerabilityBonusTime = 5;  // seconds
  Ref<Object> invulnerabilityCircle;   // shown while it is protected
  bool isInvulnerable = false;

  void TriggerInvulnerability();  // from now on, also when it is protected already
  void HitByMissile();
  void Explode();
  void OnTriggerEnter(const Contact& contact) override;

 private:
  void Protect(bool isOn);
  Ref<Task> protection_;
  bool hasExploded_ = false;
};

// Flies on at the same speed, and turns to where the stick points.
class PlaneController : public Latest<PlaneController> {
 public:
  float SpeedMultiplier = 2;  // world units a second
  float steeringPower = 180;  // degrees a second
  void OnFrame() override;
};

// How a skin of the shop flies; it looks like its picture there.
class ShopItemProperties : public Component {
 public:
  float SpeedMultiplier = 2, steeringPower = 180;
};

// Gives the plane the skin that the player chose.
class PlaneProperties : public Latest<PlaneProperties> {
 public:
  std::vector<Ref<SpriteView>> planeSprites;  // the plane, and its shadow
  void Dress();
  void OnStart() override { Dress(); }
};

// The stick is there during a run.
class Controller : public Latest<Controller> {
 public:
  Ref<Object> MainController, center, stick;
  Ref<Object> hint;        // shown until the player steers
  Vec2 Direction() const;  // none while the stick rests
  bool IsShown() const { return IsPageOpen(MainController); }
  void OnFrame() override;
};

// The stick's base turns towards the finger, and the knob moves along it.
class RedControllerContainer : public Component {
 public:
  void OnFrame() override;
};
class RedController : public Component {
 public:
  float maxX = 170;  // from the middle to the rim, in canvas units
  void OnFrame() override;
  void OnDisable() override { object->SetLocalPosition({}); }
};

}  // namespace plane
