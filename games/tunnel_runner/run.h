// Leads a run: its states, the hit (flight.h) and the second chance, points, and what they pay.
#pragma once

#include "framework/singleton_mono.h"
#include "games/tunnel_runner/framework.h"

namespace vortex {

enum class states { MENU, PLAY, STOPPED, DEATH };

// Outlives the scenes of a visit.
class GameplayController : public framework::SingletonMono<GameplayController> {
 public:
  Event<states> onSatateChanged;
  int deathsForAds = 3;
  static inline const PerApp<bool> showInter{false};  // before the next run

  states State() const { return state_; }
  void ChangeState(states state);
  void Play();    // on from wherever the game is
  void OnHit();   // the run is over, unless the player takes the second chance
  void Revive();  // and waits for the player
  void Death();
  void SetNightMode(bool isNight);
  bool IsNight() const { return PlayerPrefsManager::GetBool("Night", true); }
  void SetDeathsForAds(int deaths);
  void StopForAds();
  void OnQuit() override { Leave(); }

 protected:
  void AwakeSingleton() override;

 private:
  void Leave();  // the player leaves, perhaps in the middle of a run
  bool IsInRun() const { return state_ == states::PLAY || state_ == states::STOPPED; }
  void Pay();
  void OfferRevive();
  void CountRun();
  states state_ = states::MENU;
  int deathCounter_ = 0;
};

// A point for each wall that was passed, and stars for skins.
class ScoreHandler : public arcade::ScoreHandler {
 public:
  static constexpr LatestAs<ScoreHandler> instance{};
  Event<int> onScoreChanged, onSpecialPointsChanged;

  void AddScore(int value);
  void CollectStar(int) { ConsumeStars(-1); }
  void ConsumeStars(int count);

 private:
  void CountForReward();
  int currentScore_ = 0;
};

}  // namespace vortex
