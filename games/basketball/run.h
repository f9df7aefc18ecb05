// The rules of a run: baskets that take turns, points, combos and the countdown.
#pragma once

#include "games/basketball/ball.h"
#include "games/basketball/basket.h"

namespace Dunk {

enum class GameStates { MENU = 0, PLAY = 1, LOSE = 2, PAUSE = 3, NONE = 99 };

// From so many points on, this is how long a player has for the next dunk.
struct TimeForDunk {
  int points = 0;
  float time = 0;  // seconds
};

class GameplayController : public SingletonMono<GameplayController, kManager> {
 public:
  Ref<Ball> _ball;
  Ref<ColliderChecker> _floor;
  Ref<BasketEnabler> _basketRight;           // the left one is its mirrored copy
  Ref<Object> _basketPosMin, _basketPosMax;  // how low and how high baskets hang
  Ref<Teleporter> _teleporterLeft, _teleporterRight;
  int _scorePerDunk = 1;
  std::vector<TimeForDunk> _timeForDunks;  // below the first of them there is no countdown
  // Each perfect dunk in a row adds the first to the factor of the points, up to the second.
  float _multiplierForPerfectDunk = 0.25f, _multiplierForPerfectDunkMax = 5;

  Event<GameStates> onStateChanged;
  Event<int> onPointsAdded;
  Event<bool> onDunk;  // whether it was perfect

  GameStates state() const { return _state; }
  // Changes that make no sense, such as a pause in the menu, are ignored.
  void ChangeState(GameStates next);
  void Dunk(bool isPerfect);
  void ChangeBasket();

  int currentScore() const { return _currentScore; }
  // Not in the first run ever, where everything is a best.
  bool IsNewBest() const { return bestBefore_ > 0 && _currentScore > bestBefore_; }
  int perfectCounter() const { return _perfectCounter; }
  float comboCurrent() const;
  int maxPointsForDunk() const;
  float multiplierRate() const;  // the combo as a part of its way from 1 to the most, 0..1

  float GetTimeForDunk() const;           // seconds for the present score; negative: any time
  float timer() const { return _timer; }  // seconds left; negative: no countdown
  float timerMax() const { return _timerMaxCurrent; }
  bool IsTimeUp() const { return std::abs(_timer) < 0.0001f; }
  bool isBasketRight() const { return _isBasketRight; }
  Ref<BasketEnabler> activeBasket() const { return _isBasketRight ? _basketRight : _basketLeft; }

  void OnStart() override;
  void OnFrame() override;

 protected:
  void AwakeSingleton() override;

 private:
  void PlaceTeleporters();
  float ChanceHeight() const;
  void ReportRounded();
  void RestartCountdown() { _timer = _timerMaxCurrent = GetTimeForDunk(); }
  void CountDown();
  void WatchRestingBall();
  void Death();
  void KeepBest();
  void EndRun();

  static constexpr int _scoreRounding = 10;
  GameStates _state = GameStates::NONE;
  Ref<BasketEnabler> _basketLeft;
  float posXRight_ = 0;
  bool _isBasketRight = true;
  int _currentScore = 0, _perfectCounter = 0, _scoreRounded = 0, _scoreRoundedPrev = 0;
  int bestBefore_ = 0;  // this run
  float _timer = 0, _timerMaxCurrent = 0;
  float restedFor_ = 0;  // seconds that the ball has lain still since the time ran out
};

}  // namespace Dunk
