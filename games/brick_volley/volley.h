#pragma once

#include "games/brick_volley/field.h"

namespace ballhit {

// Fires the balls one after the other, and hurries them when the player asks for it.
class ShootHandler : public Latest<ShootHandler> {
 public:
  int ammos = 1;                     // balls per volley
  int ballsToShoot = 0;              // still to launch
  float shootRatio = 0.1f;           // seconds between two launches
  float timeToSpeedup = 1.5000001f;  // seconds of flight until it can be hurried
  bool isShooting = false;           // launches
  bool isSpeedUp = false;            // until the next volley
  Ref<Object> fastForward;           // the control
  Event<> onSpeedUp;

  float SpeedUpMultiplier() const { return isSpeedUp ? 2 : 1; }
  Routine ShootBalls();
  void Speedup();
  void Reset();
  void OnFrame() override;

 private:
  float timer_ = 0;
};

// The control that hurries a volley: pressed or let go, whichever comes first.
class FastForwardButton : public Component {
 public:
  void OnPress(const Touch&) override { ShootHandler::instance->Speedup(); }
  void OnRelease(const Touch&) override;
};

// Keeps the control between the banner and the field, as high as the room there allows.
class FastForwardButtonPosSetter : public Component {
 public:
  Ref<Object> posBottom;  // the field's lower edge
  float pos = 0.75f;      // 0: at the banner, 1: at the field
  float highest = 132;    // of a button that still looks like one
  void OnLateFrame() override;

 private:
  float placedAt_ = 0;
};

}  // namespace ballhit
