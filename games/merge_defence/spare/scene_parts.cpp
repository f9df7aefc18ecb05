#include "games/merge_defence/spare/scene_parts.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/economy/boosts.h"

namespace cardefender {

void CollisionsSaver::OnStart() {
  constexpr size_t kLayers = 31;
  uint32_t* masks = Space().settings.masks;
  _collisionsBackup.assign(masks, masks + kLayers);
  std::copy_n(_collisions.begin(), std::min(_collisions.size(), kLayers), masks);
}

void CollisionsSaver::OnDestroy() {
  std::copy(_collisionsBackup.begin(), _collisionsBackup.end(), Space().settings.masks);
  Singleton::OnDestroy();
}

void Gifts::AddGold(double value, int unit) { GiveCoins({value, unit}); }
void Gifts::LevelUp() { GameActionManager::InstanceAwake()->LevelUp(); }
void Gifts::AddMultiRewardCoins(int seconds) {
  BoostClock::InstanceAwake()->Add(BoostKind::MultiRewardCoins, seconds);
}

REGISTER(CollisionsSaver, _collisions);
REGISTER(Gifts, AddGold, LevelUp, AddMultiRewardCoins);

}  // namespace cardefender
