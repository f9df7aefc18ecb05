// What a scene can put on its objects. The scenes of this game do not yet.
#pragma once

#include "games/merge_defence/framework.h"

namespace cardefender {

// Says which layers of colliders meet, also in the scenes that follow. What held before holds again when it
// ends.
class CollisionsSaver : public Singleton<CollisionsSaver> {
 public:
  std::vector<int> _collisions;  // by layer: a bit for each one that it meets

  CollisionsSaver() { isPersistent = true; }
  void OnStart() override;
  void OnDestroy() override;

 private:
  std::vector<uint32_t> _collisionsBackup;
};

// For keys of developers: what a player has to earn.
class Gifts : public Component {
 public:
  void AddGold(double value, int unit);  // value x 1000^unit coins
  void LevelUp();
  void AddMultiRewardCoins(int seconds);  // in which coins count more
};

}  // namespace cardefender
