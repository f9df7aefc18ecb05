#include "hub_services/ads/loading_screen_popup.h"

#include <cmath>

#include "engine/app.h"
#include "engine/core/numbers.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "hub_services/ads/ad_unit.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {

namespace {
constexpr float kTimeToShow = 4;  // the longest wait for the ad, in seconds
constexpr float kLimitTolerance = 0.2f;
const PerApp<Ref<LoadingScreenPopup>> registered;
}  // namespace

float AdsLoadingScreenRemoteTiming::Now() const {
  return isRemote && !keyRemote.empty() ? Remote().GetValue(keyRemote, timing) : timing;
}

Ref<LoadingScreenPopup> LoadingScreenPopup::Instance() {
  if (!*registered) *registered = Stage().Find<LoadingScreenPopup>(true);
  return *registered;
}
void LoadingScreenPopup::OnCreate() {
  if (*registered) return;
  *registered = this;
  if (!object->Parent()) object->KeepAcrossScenes();
}

void LoadingScreenPopup::SetTimings(std::optional<AdsLoadingScreenTimings> timings) {
  timingsCurrent_ = std::move(timings);
}
float LoadingScreenPopup::CountdownSeconds() const {
  return isSetLegacy ? timeAdsBreakCounting : timingsCurrent_.value_or(timings).timeToShow.Now();
}
int LoadingScreenPopup::CountdownStart() const {
  return isSetLegacy ? adsBreakCountingTicks + 1
                     : RoundToInt(timingsCurrent_.value_or(timings).startingCount.Now());
}

void LoadingScreenPopup::Show(const Ref<AdUnit>& unit, std::function<void()> onShow,
                              std::function<void()> onFail) {
  // A unit answers its own older request itself.
  std::function<void()> older = unit_ == unit ? nullptr : std::exchange(onFail_, nullptr);
  unit_ = unit;
  onShow_ = std::move(onShow);
  onFail_ = std::move(onFail);
  timer_ = 0;
  if (!serving_) serving_ = Run(Serve(isAdsBreak ? CountdownSeconds() : 0));
  if (older) older();
}

Routine LoadingScreenPopup::Serve(float countdownSeconds) {
  SetState(true);
  if (countdownSeconds <= 0) ShowOnlyToWhoWaits();
  if (counterPanel) counterPanel->SetActive(countdownSeconds > 0);
  if (spinner) spinner->SetActive(countdownSeconds <= 0);
  if (countdownSeconds > 0) ShowCount(0);
  co_await NextFrame();
  for (timer_ = 0; timer_ < countdownSeconds; timer_ += Time().realStep) {
    ShowCount(timer_ / countdownSeconds);
    co_await NextFrame();
  }
  if (counterPanel) counterPanel->SetActive(false);
  if (spinner) spinner->SetActive(true);
  for (timer_ = 0; timer_ < kTimeToShow; timer_ += Time().realStep) {
    if (unit_ && unit_->GetLoadStatus() == AdUnit::LoadStatus::kLoaded) {
      engine::Log("###Spinner: Show Action!");
      End(onShow_);
      co_return;
    }
    co_await NextFrame();
  }
  engine::Log("###Spinner: FAIL Action!");
  End(onFail_);
}

// The action may already ask for the next ad.
void LoadingScreenPopup::End(std::function<void()> action) {
  serving_ = nullptr;
  onShow_ = onFail_ = nullptr;
  if (action) action();
}

void LoadingScreenPopup::ShowCount(float part) {
  if (!textCountdown) return;
  float steps = float(CountdownStart() + 1);
  textCountdown->text = Join(int(std::floor(steps - steps * part)));
}

void LoadingScreenPopup::Hide() {
  if (!serving_ && !State()) return;
  engine::Log("##### HIDE");
  if (Ref<Task> serving = std::exchange(serving_, nullptr)) serving->Stop();
  unit_ = nullptr;
  SetState(false);
  End(onFail_);
}

void LoadingScreenPopup::SetState(bool isOn) {
  if (panel) panel->SetActive(isOn);
  if (isOn) {
    timeEnabled_ = Time().realNow;
    if (isTimeStop && !timescale_) timescale_ = std::exchange(Time().scale, 0);
  } else if (std::optional<float> before = std::exchange(timescale_, std::nullopt)) {
    // Whoever set it in the meantime knows better.
    if (Time().scale == 0) Time().scale = *before;
  }
}

// Most ads are there and come at once: the panel would flash before them, and shine through as they fade in.
void LoadingScreenPopup::ShowOnlyToWhoWaits() {
  constexpr float kUnseen = 0.3f, kFade = 0.18f;
  const Ref<Group> look = panel ? panel->Get<Group>() : nullptr;
  if (!look) return;
  Tween::StopAll(look);
  look->alpha = 0;
  Tween::FadeTo(look, 1, kFade)->After(kUnseen)->InRealTime();
}

float LoadingScreenPopup::TimeSinceShowed() const { return float(Time().realNow - timeEnabled_); }

void LoadingScreenPopup::OnFrame() {
  if (State() && TimeSinceShowed() > std::max(kTimeToShow, CountdownSeconds()) + kLimitTolerance) Hide();
}

REGISTER_RECORD(AdsLoadingScreenRemoteTiming, timing, isRemote, keyRemote);
REGISTER_RECORD(AdsLoadingScreenTimings, timeToShow, startingCount);
REGISTER(LoadingScreenPopup, timings, isSetLegacy, timeAdsBreakCounting, adsBreakCountingTicks, panel,
         textCountdown, counterPanel, spinner, isTimeStop, Hide);

}  // namespace kivora
