// The prize wheel: once a day for nothing, else for coins.
#pragma once

#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

enum LUCKY_SPIN_REWARDS {
  FIVE_COINS_REWARD,
  TEN_COINS_REWARD,
  TWENTY_COINS_REWARD,
  THIRTY_COINS_REWARD,
  SINGLE_BREAKER_REWARD,
  ROW_BREAKER_REWARD,
  COL_BREAKER_REWARD,
  RAINBOW_BREAKER_REWARD,
  OVEN_BREAKER_REWARD,
  BEGIN_FIVE_MOVE_REWARD,
  BEGIN_RAINBOW_REWARD,
  BEGIN_BOMB_BREAKER_REWARD
};

// What a turn costs and what it brings is booked when it begins; the wheel only shows it. So nothing is lost
// by leaving it.
class FortuneWheelManager : public Popup {
 public:
  Ref<Object> PaidTurnButton, FreeTurnButton, NextTurnTimerWrapper;
  Ref<Object> later;          // instead of both: there are too few coins
  Ref<Object> Circle, prize;  // what turns; the template of what lies on it
  Ref<Object> Delta;          // says what the last turn cost or brought
  Ref<Text> DeltaCoinsText, SpinCostText, NextFreeTurnTimerText;
  Ref<CountUp> CurrentCoinsText;
  Ref<Image> CoinsDeltaImage;
  std::vector<Ref<Sprite>> awardImage;  // a coin, then the eight boosters
  int SpinCost = 25, boosterRewardCount = 2;
  bool _isPaidTurnEnabled = true, _isFreeTurnEnabled = true;
  int _timerMaxHours = 24, _timerMaxMinutes = 0, _timerMaxSeconds = 0;  // from one free turn to the next
  std::vector<LUCKY_SPIN_REWARDS> Sectors{
      THIRTY_COINS_REWARD, SINGLE_BREAKER_REWARD, ROW_BREAKER_REWARD,
      TEN_COINS_REWARD,    COL_BREAKER_REWARD,    RAINBOW_BREAKER_REWARD,
      TWENTY_COINS_REWARD, OVEN_BREAKER_REWARD,   BEGIN_FIVE_MOVE_REWARD,
      FIVE_COINS_REWARD,   BEGIN_RAINBOW_REWARD,  BEGIN_BOMB_BREAKER_REWARD};  // clockwise

  void TurnWheelButtonClick();  // for nothing if that is possible, else for coins
  void TurnWheelForFree();
  void TurnWheelForCoins();
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  double FreeTurnEvery() const;      // seconds
  double SecondsToFreeTurn() const;  // 0 when it is ready
  bool HasFreeTurn() const;
  void TurnWheel(bool isFree);
  void Turn();
  void ShowAward();
  void ShowDelta(const std::string& text, int picture);

  bool _isStarted = false;
  float _startAngle = 0, _finalAngle = 0, _currentLerpRotationTime = 0;
  LUCKY_SPIN_REWARDS won_ = FIVE_COINS_REWARD;
};

}  // namespace duvovorarevuvuvi
