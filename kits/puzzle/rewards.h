// Videos for a reward, with a rest between two of them.
#pragma once

#include "kits/puzzle/settings.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

// What all buttons for a video share. The reward is money, unless the scene says what else it is.
class RewardedVideo : public Component {
 public:
  static constexpr const char* ACTION_NAME = "rewarded_video";
  bool paysReward = true;
  Event<int> onRewarded;  // takes the amount in place of the balance
  std::string unit;       // "rubies": "You've received 15 rubies"; empty: nothing is said
  float toastSeconds = 3;

  static bool IsActionAvailable();  // the rest is over
  static bool IsAdAvailable();
  static bool IsAvailableToShow() { return IsActionAvailable() && IsAdAvailable(); }

 protected:
  void Watch();
  // The video was watched to its end.
  virtual void HandleRewardBasedVideoRewarded();
};

class RewardedVideoButton : public RewardedVideo {
 public:
  std::string unavailableMessage = "Ad is not available now, please wait..";
  float unavailableSeconds = 2;
  bool saysHowLong = false;  // "Please wait 42 seconds for the next ad"
  Ref<Text> amount;          // "AND GET + 10"
  void OnClick();
  void OnStart() override;
};

// Shows its button only while a video can be watched, and during the rest how long it still lasts.
class RewardedVideoGroup : public RewardedVideo {
 public:
  Ref<Object> buttonGroup, textGroup;
  Ref<TimerText> timerText;
  void OnClick();
  void OnEnable() override;
  void OnStart() override;
  void OnPause(bool paused) override;

 protected:
  void HandleRewardBasedVideoRewarded() override;

 private:
  void Check();
  void ShowTimerText(int seconds);
  void OnCountDownComplete();
};

// Lets the button that declines an offer wait for a moment, from a number of lost runs on.
class NoThanksDelayController : public Component {
 public:
  static constexpr float Delay = 0;  // seconds
  static constexpr int Frequency = 9999999, Postpone = 9999999;
  static inline const PerApp<int> gameoverCounterSession{0};
  Ref<Object> obj;
  Ref<Group> cg;

  static void CountGameover();
  static bool IsDelay();
  void OnEnable() override;
};

// Fetches a few texts at the start, if the game names an address for them.
struct GTil {
  static void Init(const Ref<Component>& host);
};

}  // namespace puzzle
