// What brings points.
#pragma once

#include "games/keeper_dodge/obstacle.h"

namespace keeper {

// A part of an obstacle that others touch. The keeper's first touch counts: once for each obstacle, and once
// for each piece of a cross.
class ObstacleHitManager : public Component {
 public:
  Ref<Obstacle> obstacle;
  float minMagnitudeParticle = 9;       // speed of a hit that is seen
  float maxMagnitudeMultiplier = 2.2f;  // times that speed: one that is seen even better
  bool hitByKeeper = false;

  bool IsOnItsOwn() const;  // a piece that has come off
  void CheckScorePoint();
  void SpawnHitParticles(const Contact& collision);
  void SpawnSpecialArrowParticle();
  void CompoundHit() { obstacle->CompoundSpecialHit(object); }
  void NormalHit() { obstacle->ObstacleHit(); }

  void OnEnable() override { hitByKeeper = false; }
  void OnContactBegin(const Contact& contact) override;
};

// Beside the field. Whatever was pushed through it counts.
class LateralScoreWalls : public Component {
 public:
  Ref<Object> particleToUse;
  float plusOneXSpawn = 0;
  void OnTriggerExit(const Contact& contact) override;
};

// The room above the keeper. Whoever carries a heap there gets a point for everything that joins it.
class StackManager : public Component {
 public:
  int minStackCount = 10;
  Vec2 offset;  // from the keeper
  Ref<Text> stackMessage, stackScore;
  Ref<Animation> scoreAnimation;

  void OnTriggerEnter(const Contact& contact) override;
  void OnTriggerExit(const Contact& contact) override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  Routine GivePoint();
  int stacks_ = 0, currentStack_ = 0;
  bool stacking_ = false, givingPoint_ = false;
};

bool IsObstacle(const Ref<Object>& object);

}  // namespace keeper
