// Covers the screen between a request for a full-screen ad and the ad.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/ui/text.h"

namespace kivora {
using namespace engine;

class AdUnit;

// A number that may follow the remote configuration.
struct AdsLoadingScreenRemoteTiming {
  float timing = 2.5f;
  bool isRemote = false;
  std::string keyRemote;

  float Now() const;
};

struct AdsLoadingScreenTimings {
  AdsLoadingScreenRemoteTiming timeToShow;     // seconds of the countdown
  AdsLoadingScreenRemoteTiming startingCount;  // where it begins
};

// Counts down if wished (the ad break), then waits a few seconds for the ad. Every request ends in exactly
// one of its two actions, unless a newer one of the same unit takes its place.
class LoadingScreenPopup : public Component {
 public:
  AdsLoadingScreenTimings timings;
  bool isSetLegacy = true;  // the two values below hold, whatever the timings say
  float timeAdsBreakCounting = 2.5f;
  int adsBreakCountingTicks = 3;  // the countdown begins one higher
  Ref<Object> panel;
  Ref<Text> textCountdown;
  Ref<Object> counterPanel, spinner;  // shown while it counts, and while it waits
  bool isTimeStop = false;            // game time stands still while the panel is on

  // The running app's, or none.
  static Ref<LoadingScreenPopup> Instance();

  bool isAdsBreak = false;  // with a countdown, from the next request on
  void SetTimings(std::optional<AdsLoadingScreenTimings> timings);  // none: its own

  void Show(const Ref<AdUnit>& unit, std::function<void()> onShow, std::function<void()> onFail);
  // A request that still waits fails.
  void Hide();
  bool IsWaiting() const { return bool(onFail_); }
  bool State() const { return panel && panel->IsActiveSelf(); }
  float TimeSinceShowed() const;

  void OnCreate() override;
  void OnFrame() override;

 private:
  Routine Serve(float countdownSeconds);
  void SetState(bool isOn);
  void ShowOnlyToWhoWaits();
  void ShowCount(float part);
  float CountdownSeconds() const;
  int CountdownStart() const;
  void End(std::function<void()> action);

  std::optional<AdsLoadingScreenTimings> timingsCurrent_;
  Ref<AdUnit> unit_;
  std::function<void()> onShow_, onFail_;  // of the request that waits
  Ref<Task> serving_;
  float timer_ = 0;                 // real seconds of the present phase
  double timeEnabled_ = 0;          // real time
  std::optional<float> timescale_;  // to put back
};

}  // namespace kivora
