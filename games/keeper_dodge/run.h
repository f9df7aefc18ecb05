// Leads a run from the menu to its end, which comes when something touches the core (character.h). Points
// come from what the ring touches, what leaves at the sides, heaps and caught arrows (scoring.h).
#pragma once

#include "games/keeper_dodge/framework.h"

namespace keeper {

class PendryGameManager : public arcade::PendryGameManager {
 public:
  static constexpr LatestAs<PendryGameManager> instance{};
  PendryGameManager();
  void PlayAgain();  // in a new scene, without its menu

 protected:
  void OnReady() override;
  void OnGameStarted() override;
  void OnRunLeft() override;
};

class GameEventsCollection : public Latest<GameEventsCollection> {
 public:
  std::vector<Ref<Object>> objectsToActivateAtStart, objectsToDeactivateAtEnd;
  bool GameStarted = false, dead = false;

  void StartGame();
  // "+1" shows there, unless it is the middle of the world.
  void IncreaseScore(int val, Vec3 positionToSpawn = {});
  void IncreasePoint(int val);  // stars
  void Death(float rest = 0);   // seconds until the window that says so
  bool EndRun();                // pays for it; false when it was over already
};

class SoundsManager : public arcade::SoundsManager {
 public:
  static constexpr LatestAs<SoundsManager> instance{};
  SoundsManager() { restarts = true; }
  Ref<Clip> push, star, fatalHit;
  std::vector<Ref<Clip>> out;  // notes that take turns, two a second
  void PlayPush() { Play(push); }
  void PlayOut() { Play(outs_.Next(out, 0.1)); }
  void PlayStar() { Play(star); }
  void PlayFatalHit() { Play(fatalHit); }

 private:
  Patter outs_;
};

}  // namespace keeper
