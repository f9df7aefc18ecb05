// What comes to the plane from all around: missiles, points and protection.
#pragma once

#include "games/plane_dodge/framework.h"

namespace plane {

enum class ObjectTypeSpawn { kMissiles, kPoints, kBonus };

// Lets items of one kind appear on a circle around the plane.
class SpawnInPlaneRadius : public Component {
 public:
  ObjectTypeSpawn objectTypeSpawn = ObjectTypeSpawn::kMissiles;
  std::vector<Ref<Object>> items;  // templates: one of them each time
  Ref<Object> container;
  float spawnSecondsOffset = 2, secondsToSpawn = 5;
  float spawnRadius = 15;       // world units; more in a window that shows more
  bool spawnWhenTaken = false;  // the next one comes only when the last was taken
  bool spawnAtStart = true;

  void Restart();  // as at the start of a run
  void CallSpawnItem(float offset) { Run(SpawnItem(offset)); }
  Routine SpawnItem(float offsetTime);

 private:
  Routine Cycle();
};

class SpawnerManager : public Latest<SpawnerManager> {
 public:
  Ref<SpawnInPlaneRadius> coinspawner, missilespawner, bonusspawner;
  Ref<Object> container;  // of all that they spawn
  void Clear();           // of all that is in the sky
  void Restart();         // for a new run
};

// Homes in on the plane. It gathers speed where it looks, so it drifts when it turns.
class Missile : public Component {
 public:
  float steeringPower = 3;     // radians a second
  float SpeedMultiplier = 20;  // its thrust
  float mass = 1;
  float suicideTime = 30;  // seconds until it gives up
  Ref<Drawable> sprite, shadow;
  bool suicided = false;

  void Explode();
  void OnStart() override;
  void OnFrame() override;
  void OnTriggerEnter(const Contact& contact) override;

 private:
  void Suicide();
  void Steer();
  Vec2 velocity_;
  bool hasExploded_ = false;
};

// What the plane collects by touching it.
class Pickup : public Component {
 public:
  void OnTriggerEnter(const Contact& contact) override;

 protected:
  virtual void Collect() = 0;
};
class Point : public Pickup {
 protected:
  void Collect() override;
};
class ImmortalityBonus : public Pickup {
 protected:
  void Collect() override;
};

}  // namespace plane
