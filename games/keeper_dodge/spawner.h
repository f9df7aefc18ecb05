// Where obstacles and stars come from.
#pragma once

#include "games/keeper_dodge/obstacle.h"

namespace keeper {

// Holds a fixed number of obstacles of each kind.
class ObstacleSpawnerManager : public Latest<ObstacleSpawnerManager> {
 public:
  int squares = 10, circles = 10, rotators = 5, arrows = 5, sticks = 20, longs = 20;
  Ref<Object> squareObject, circleObject, rotatorObject, arrowObject, stickObject, longObject;  // templates
  // The obstacles stand below it: they fall on while the spawner is switched off.
  Ref<Object> field;
  Ref<Object> planet;  // where the keeper begins; it sinks away

  void SpawnAll();
  void SpawnItems(int count, const Ref<Object>& item, ObstacleKind kind);
  void PutBack(const Ref<Obstacle>& obstacle);
  std::vector<Ref<Obstacle>>& Pool(ObstacleKind kind) { return pools_[size_t(kind)]; }
  virtual void SpawnRoutine() {}
  void OnStart() override { SpawnAll(); }

 private:
  std::array<std::vector<Ref<Obstacle>>, 6> pools_;
};

// Drops them: some kinds in quick rows, the others one at a time.
class ObstacleSpawner : public ObstacleSpawnerManager {
 public:
  static constexpr LatestAs<ObstacleSpawner> instance{};
  ObstacleKind ObstacleToUse = ObstacleKind::kSquare;
  bool isSpawning = false;
  bool jumpTimer = false;  // nothing was left to drop: the next one comes at once

  bool IsSpawnOk() const;  // it showed life within the last seconds
  void SpawnRoutine() override;
  void OnFrame() override;
  void OnPause(bool paused) override;

 private:
  Routine Spawncycle();
  Routine DropItem(ObstacleKind kind, float waitTimer, float afterTimer);
  Routine GetRandomObstacle();
  Routine DoThePlanetAnimation();
  double spawnTime_ = 0;
  Ref<Task> cycle_;
};

// Falls through the field. The ring collects it.
class Star : public Component {
 public:
  bool moving = true, taken = false;
  float speed = 2;      // world units a second
  float rotSpeed = 5;   // turns a second
  Vec3 returnPosition;  // where it flies when it is taken

  void Arrive();  // at the counter, if it has been taken
  void OnCreate() override;
  void OnFrame() override;
  void OnTriggerEnter(const Contact& contact) override;
};

class StarSpawnerManager : public Component {
 public:
  Ref<Object> obstacleSpawner;  // stars come while it works
  Ref<Object> starObject;       // a template
  Ref<Object> counter;          // stars fly there; none: to where their template says
  void OnStart() override { Run(Cycle()); }

 private:
  Routine Cycle();
};

}  // namespace keeper
