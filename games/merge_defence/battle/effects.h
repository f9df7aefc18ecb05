// What bursts, flies and rises over the field.
#pragma once

#include "games/merge_defence/amount.h"
#include "games/merge_defence/pools.h"

namespace cardefender {

// A pooled effect that shows for its moment.
void ShowEffect(PoolId effect, Vec2 position, float angle = 0);
// The same with a text that rises.
void ShowText(PoolId effect, Vec2 position, const std::string& text);
// Something has become better: it shakes, and a word rises from it.
void ShowUpgraded(const Ref<Object>& object, Vec2 aside = {});
void FxShakeCamera();

// Grows, fades, and goes back to its pool.
class Burst : public Component {
 public:
  float seconds = 0.3f, from = 0.5f, to = 1.2f;
  void OnEnable() override;
};

// Rises and goes back to its pool.
class FXCoin : public Component {
 public:
  Ref<Text> _TextCoins;
  float seconds = Durations::DurationMovingUpFx, from = 1;  // from: its size at first
  void Enable(Vec2 position, const std::string& text);
};

// Things that fly to the player's purse. He owns them from the start; the numbers there follow when they
// land.
class GameActionManager : public Singleton<GameActionManager> {
 public:
  void InstanceFxCoins(Vec2 from, Amount coins);
  void InstanceFxDiamonds(Vec2 from, int diamonds);
  void FxStarsExp(Vec2 from);
  Amount coinsOnTheirWay;
  int diamondsOnTheirWay = 0;

  // Shows the experience, and raises the level when there is enough of it.
  void RefreshExp();
  void LevelUp();
  void OnStart() override { RefreshExp(); }

 private:
  struct Way {
    Vec2 from, to;
    float appears, waits, flies;  // seconds
    float scatters;
  };
  void Fly(PoolId pool, Way way, int turn, std::function<void()> land);
};

}  // namespace cardefender
