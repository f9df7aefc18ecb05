// Bullets, and what they do to whom they hit.
#pragma once

#include "games/merge_defence/battle/node.h"

namespace cardefender {

class EnemyBehaviour;

struct Damage {
  Amount amount;
  bool isCritical = false;
};
// Of one hit: more with upgrades and equipment, a little different each time.
Damage DamageOf(const BulletsData& bullet, int upgrades, Random& chance);

class BulletsBehaviour : public Component {
 public:
  Vec2 box_cast_size_renderer{0.3f, 0.3f};
  float size_explode = 0;  // of a rocket: everything within this radius is hit

  void Init(const BulletsData& bullet, int upgrades, Vec2 position, float angle);
  bool IUpdate();  // one tick; false when it has hit or left the field

 private:
  void OnHit(const Ref<EnemyBehaviour>& enemy, Vec2 at) const;
  const BulletsData* BulletsProperty = nullptr;
  Vec2 position_, step_;
  int level_weapon_ = 0;  // upgrades
};

// Moves all bullets in steps of the same length, however long a frame is.
class BulletsManager : public Singleton<BulletsManager> {
 public:
  void Register(const Ref<BulletsBehaviour>& bullet) { iBullets_.push_back(bullet); }
  int Count() const { return int(iBullets_.size()); }
  void OnLateFrame() override;

 private:
  std::vector<Ref<BulletsBehaviour>> iBullets_;
  double debt_ = 0;  // seconds that they have not moved through yet
};

void InstanceBullets(int weaponLevel, int upgrades, Vec2 position, float angle);

}  // namespace cardefender
