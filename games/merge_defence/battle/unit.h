// Units at work: in the front row they shoot, behind it they earn.
#pragma once

#include "games/merge_defence/battle/node.h"

namespace cardefender {

// Fires a volley every so often. Pausing lets volleys out, the rhythm goes on.
class WeaponBehaviour : public Component {
 public:
  Ref<Object> muzzle;                                           // the upper end of the gun
  std::vector<Ref<Object>> transform_holder;                    // barrels in its place, each with its angle
  float min_angle_each_bullet = 5, max_angle_each_bullet = 15;  // between two bullets of a volley
  Event<> OnShooter;                                            // after each volley
  bool IsPauseShooter = false;

  void Init(int unitLevel);
  void OnEnable() override { Run(Shoot()); }
  void Fire();

 private:
  Routine Shoot();
  void FireGun();
  void Send(Vec2 from, float angle) const;  // a bullet
  const WeaponProperty* weapon_ = nullptr;
  int unitLevel_ = 1;  // whose upgrades count; tables may have one weapon for many
  int volleys_ = 0;
};

class BasePlaneComponent : public NodeComponent {
 public:
  Ref<SpriteView> sprite_renderer, gun;
  Ref<WeaponBehaviour> weapon_behaviour;

  void Init(const ItemNodeData& data) override;
  void SetIndex(Cell to) override;
  void SetHeld(bool isHeld) override;
  void SetStatePause(bool mayShoot) override;
  void TouchHit() override;
  bool IsUnbox() const override { return true; }
  void OnCreate() override;
  void OnEnable() override { Run(EarnCoins()); }

 private:
  bool IsInFront() const { return cell.y == 0; }
  void Aim();
  void Jump();                       // has shot or earned
  Amount Payout(double part) const;  // for a part of its cycle
  Routine EarnCoins();
  bool isHeld_ = false, mayShoot_ = true;
};

}  // namespace cardefender
