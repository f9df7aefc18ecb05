// Leads a run from the menu to its end, the first missile that hits (plane.h). Points come from stars and
// missiles that meet (items.h), and from each second in the air.
#pragma once

#include "games/plane_dodge/framework.h"

namespace plane {

class GameManager : public PendryGameManager {
 public:
  static constexpr LatestAs<GameManager> instance{};
  GameManager();
  // A plane is in the air, and what happens to it counts.
  static bool IsFlying();
  void EndFlight();  // the plane is lost, and with it the run, unless the player takes the chance

 protected:
  void StartMatch(bool resumeMatch) override;
  void OnGameStarted() override;
  Routine Revive() override;
  void OnRunLost() override;
  void OnRunLeft() override { OnRunLost(); }

 private:
  static void Launch();  // another plane, in the middle
};

// How long the plane has been in the air in this run.
class Timer : public Latest<Timer> {
 public:
  float timer = 0;  // seconds
  Ref<Text> text;
  void ResetTimer() { timer = 0; }
  void OnFrame() override;
};

class PlayerManager : public Latest<PlayerManager> {
 public:
  Ref<Object> planeToSpawn;  // a template
  void SpawnNewPlane();      // unless there is one
  void OnStart() override { SpawnNewPlane(); }
};

class SoundsManager : public arcade::SoundsManager {
 public:
  static constexpr LatestAs<SoundsManager> instance{};
  SoundsManager() { restarts = true; }
  Ref<Clip> diamond, perfectLand;
  void PlayDiamondSound() { Play(diamond); }             // a star
  void PlayPerfectLandingSound() { Play(perfectLand); }  // protection
};

}  // namespace plane
