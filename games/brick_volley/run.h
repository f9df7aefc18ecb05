// Leads a run from the menu to its end: the first brick that reaches the ground (field.h). Each row that
// comes is a point.
#pragma once

#include "games/brick_volley/saved.h"

namespace ballhit {

class GameManager : public arcade::PendryGameManager {
 public:
  static constexpr LatestAs<GameManager> instance{};
  GameManager();

  void GameOver();                                               // a brick has reached the bottom line
  void TakeTurnBack();                                           // also the one that has just ended the run
  bool IsWaitShootingEnd() const { return isWaitShootingEnd_; }  // a volley is on its way

  void OnCreate() override;
  void OnFrame() override;

 protected:
  void OnReady() override;
  void StartMatch(bool resumeMatch) override;
  void OnGameStarted() override;
  Routine Revive() override;
  void OnRunLost() override;

 private:
  bool isWaitShootingEnd_ = false;
};

// The score counts the rows of a run.
class ScoreHandler : public arcade::ScoreHandler {
 public:
  static constexpr LatestAs<ScoreHandler> instance{};
  Event<int> onHighscoreChanged;
  Event<> onSpecialPointsChanged;

  void SetScore(int value);
  void IncreaseScore(int valueToAdd) override { SetScore(Score() + valueToAdd); }
  bool IsScoreMultipleOf(int multipleOf) const { return Score() != 0 && Score() % multipleOf == 0; }
  void SetSpecialPoints(int value) { IncreaseSpecialPoints(value - SpecialPoints()); }
  void IncreaseSpecialPoints(int valueToAdd) override;
};

class SoundsManager : public arcade::SoundsManager {
 public:
  static constexpr LatestAs<SoundsManager> instance{};
  Ref<Clip> newRowAudio, shotAudio, brickBreakAudio, plusOneAudio, coinAudio, laserAudio, boughtAudio,
      refusedAudio;
  std::vector<Ref<Clip>> brickHitAudio, bounceAudio;  // notes that take turns

  void OnStart() override;  // as the player left the switch
  void PlayNewRowAudio() { Play(newRowAudio); }
  void PlayShotAudio() { Play(shotAudio); }
  void PlayPlusOneAudio() { Play(plusOneAudio); }
  void PlayCoinAudio() { Play(coinAudio); }
  void PlayBoughtAudio() { Play(boughtAudio); }
  void PlayRefusedAudio() { Play(refusedAudio); }
  // What hundreds of balls do at once.
  void PlayBrickHitAudio() { Play(hits_.Next(brickHitAudio, 0.1)); }
  void PlayBrickBreakAudio() { Play(breaks_.Next({brickBreakAudio}, 0.14)); }
  void PlayBounceAudio() { Play(bounces_.Next(bounceAudio, 0.16)); }
  void PlayLaserAudio() { Play(lasers_.Next({laserAudio}, 0.2)); }

 private:
  Patter hits_, breaks_, bounces_, lasers_;
};

}  // namespace ballhit
