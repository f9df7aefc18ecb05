#include "hub_services/ads/ad_unit.h"

#include <array>

#include "engine/app.h"
#include "engine/store/preferences.h"
#include "hub_services/ads/ad_networks_manager.h"

namespace kivora {

namespace {
constexpr float kTimeToWait = 90;    // game seconds that a forced request waits for its ad
constexpr double kRetrySeconds = 5;  // real ones, after a failure
const PerApp<int> onScreen;          // full-screen ads: one may come while another still shows
}  // namespace

// --- Every unit ---

const char* AdUnit::KindWord() const {
  constexpr std::array kWords{"", "banner", "interstitial", "rewarded"};
  return kWords.at(size_t(UnitType()));
}

void AdUnit::Log(const std::string& message) const {
  if (IsInitialized() && !facade_->isLog) return;
  AdNetworksManager::Log(IsInitialized() ? "" : "[NOT-INTIED] ", KindWord(), " ", name, ": ", message);
}

AdProvider& AdUnit::Provider() const { return *facade_->Provider(); }

Ref<AdUnit> AdUnit::GetDefaultUnitSameType() const {
  Ref<AdNetworksManager> facade = AdNetworksManager::instance;
  Ref<AdUnit> unit;
  if (!facade) return unit;
  if (UnitType() == AdUnitType::kBanner) unit = facade->GetBanner();
  else if (UnitType() == AdUnitType::kInterstitial) unit = facade->GetInterstitial();
  else if (UnitType() == AdUnitType::kRewardedVideo) unit = facade->GetRewardedVideo();
  return unit == this ? nullptr : unit;
}

void AdUnit::Initialize(const Ref<AdNetworksManager>& facade) {
  if (identifier.empty()) return Log("No identifier on init. Skipping.");
  if (IsInitialized()) return;
  facade_ = facade;
  Log("AdUnit Initialized");
  Provider().onEvent.Add(this, &AdUnit::HearAll);
  Load();
}

void AdUnit::Dispose() {
  if (IsInitialized()) Provider().onEvent.Remove(this, &AdUnit::HearAll);
  StopWaiting();
  facade_ = nullptr;
  SetStatus(LoadStatus::kNone);
  Log("Unit Dispose");
}

// --- Its state ---

AdUnit::LoadStatus AdUnit::GetLoadStatus() const {
  return status_ == LoadStatus::kLoaded && isNotReadyDebug ? LoadStatus::kLoading : status_;
}
std::string AdUnit::StatusName() const {
  constexpr std::array kNames{"none", "loading", "loaded", "showing", "failed"};
  return kNames.at(size_t(GetLoadStatus()));
}

bool AdUnit::IsLoaded() const {
  if (!identifier.empty()) return IsInitialized() && GetLoadStatus() == LoadStatus::kLoaded;
  Ref<AdUnit> standIn = GetDefaultUnitSameType();
  return standIn && standIn->IsLoaded();
}

void AdUnit::SetStatus(LoadStatus status) {
  if (status == status_) return;
  if (status == LoadStatus::kShowing) {
    ++counterShow;
    StoreCounter("show", CounterShowTotal() + 1);
    Log(Join("show++  ", counterShow));
  }
  status_ = status;
  Log("Status changed: " + StatusName());
  onStatusChanged(status);
}

int AdUnit::StoredCounter(const char* postfix) const {
  return Stored().GetInt(Join("c_", KindWord(), "_", name, "_", postfix));
}
void AdUnit::StoreCounter(const char* postfix, int count) {
  Stored().SetInt(Join("c_", KindWord(), "_", name, "_", postfix), count);
}

// An ad that shows now stays counted.
void AdUnit::CountersReset(bool isTotal) {
  if (isTotal) {
    StoreCounter("click", 0);
    StoreCounter("show", IsShowing());
  } else {
    counterShow = IsShowing();
    counterClick = 0;
  }
}

// --- Loading ---

bool AdUnit::isCanLoad() const {
  if (!IsInitialized() || IsShowing()) return false;  // a retry may come when the next ad shows already
  bool isLoading = GetLoadStatus() == LoadStatus::kLoading, isLoaded = GetLoadStatus() == LoadStatus::kLoaded;
  if (isLoading || isLoaded) Log(isLoading ? "Already loading" : "Already loaded");
  return !isLoading && !isLoaded;
}

void AdUnit::Load() {
  if (!isCanLoad()) return;
  SetStatus(LoadStatus::kLoading);
  RequestAd();
}

void AdUnit::HearAll(const AdEvent& event) {
  if (event.type == UnitType() && event.adUnitId.find(identifier) != std::string::npos) Hear(event);
}

void AdUnit::Hear(const AdEvent& event) {
  if (event.what == AdEvent::kLoaded) {
    Log("Loaded " + StatusName());
    SetStatus(LoadStatus::kLoaded);
  } else if (event.what == AdEvent::kLoadFailed) {
    OnLoadingFailed();
  } else if (event.what == AdEvent::kClicked) {
    ++counterClick;
    StoreCounter("click", CounterClickTotal() + 1);
    Log(Join("click++  ", counterClick));
  }
}

void AdUnit::OnLoadingFailed() {
  Log("Load failed " + StatusName());
  SetStatus(LoadStatus::kFailed);
  auto loadAgain = [self = Ref(this)] { self->Load(); };
  if (facade_->helper->IsInternetConnectionAvailable()) {
    Log("Retry after 5s...");
    facade_->helper->ActionDelayed(loadAgain, kRetrySeconds);
  } else {
    Log("NO INTERNET - waiting");
    facade_->helper->WaitInternetConnection(loadAgain);
  }
}

// --- Showing ---

void AdUnit::Show(bool isForced) {
  if (!IsInitialized()) {
    Ref<AdUnit> standIn = identifier.empty() ? GetDefaultUnitSameType() : nullptr;
    return standIn ? standIn->Show(isForced) : AdsNotShowedHandler();
  }
  if (IsWaitForShowing()) return Log("Show skip, cuz unit already waiting for showing!");
  Log(Join("Show ", StatusName(), "  ", Time().now));
  if (GetLoadStatus() == LoadStatus::kLoaded) {
    Log("Status OK - Showing");
    return BeginShowing();
  }
  if (GetLoadStatus() == LoadStatus::kNone) {
    Log("Trying to show but not loaded and non loading - Load.");
    Load();
  }
  if (!isForced || !facade_->helper->IsInternetConnectionAvailable()) return AdsNotShowedHandler();
  Log("Forced showing!");
  waiting_ = Run(WaitInitAndLoad());
}

Routine AdUnit::WaitInitAndLoad() {
  Log("Wait initAndLoad");
  float timer = 0;
  for (; GetLoadStatus() != LoadStatus::kLoaded && timer < kTimeToWait; timer += Time().step) {
    co_await NextFrame();
  }
  if (GetLoadStatus() == LoadStatus::kLoaded) {
    Log("SHOWING after waiting");
    BeginShowing();
  } else {
    Log(Join("Wait FAIL (", timer, ")"));
    AdsNotShowedHandler();
  }
}

void AdUnit::StopWaiting() {
  if (!IsWaitForShowing()) return;
  Log("Show dismissed!");
  waiting_->Stop();
}

void AdUnit::BeginShowing() {
  SetStatus(LoadStatus::kShowing);
  ShowAds();
}

void AdUnit::OnAdsShowTrigger() {
  OnShowed();
  (*OnAdsTypeShowed)(UnitType());
}

namespace {

// A request that still waits for its own ad keeps the popup.
void HidePopup() {
  Ref<LoadingScreenPopup> popup = LoadingScreenPopup::Instance();
  if (popup && !popup->IsWaiting()) popup->Hide();
}

}  // namespace

void AdUnit::OnShowFailed() {
  Log("Show Failed - Retry after 5s...");
  SetStatus(LoadStatus::kFailed);
  facade_->helper->ActionDelayed([self = Ref(this)] { self->Load(); }, kRetrySeconds);
  HidePopup();
}

void AdUnit::HandleClosed() {
  Log("Closed " + StatusName());
  SetStatus(LoadStatus::kNone);
  OnClosed();
  Load();
}

// --- Banner ---

void BannerAdUnit::Initialize(const Ref<AdNetworksManager>& facade) {
  AdUnit::Initialize(facade);
  if (!isShowOnLoad || !IsInitialized()) return;
  Log("Show banner on load");
  Show(true);
}

void BannerAdUnit::ShowAds() {
  facade_->SetBannerOverlay(true);
  OnAdsShowTrigger();
}

void BannerAdUnit::Hide() {
  Log(Join("Hide    ", Time().now));
  StopWaiting();
  SetStatus(LoadStatus::kLoaded);  // also while it still loads: see AdProvider::CreateBanner
}

// --- Full-screen ads ---

void AdUnitDelayed::Show(bool isForced) {
  Ref<LoadingScreenPopup> popup = LoadingScreenPopup::Instance();
  if (!popup || !IsInitialized()) return AdUnit::Show(isForced);
  if (!isForced && !IsLoaded()) {
    Log("Can't show with spinner (not loaded)");
    return AdsNotShowedHandler();
  }
  Log("Show with spinner...");
  popup->Show(
      this,
      [self = Ref(this)] {
        self->Log("SHOW AFTER spinner");
        self->BeginShowing();
      },
      [self = Ref(this)] {
        self->Log("Can't show AFTER spinner");
        self->AdsNotShowedHandler();
      });
}

// Several requests may be under way: a late answer finds the ad on the screen already.
void AdUnitDelayed::Hear(const AdEvent& event) {
  if (event.what != AdEvent::kLoaded || !IsShowing()) AdUnit::Hear(event);
}

void AdUnitDelayed::SetStatus(LoadStatus status) {
  const bool shows = status == LoadStatus::kShowing;
  if (shows != IsShowing()) *onScreen += shows ? 1 : -1;
  if (shows) App::Current().HoldAllBut(facade_->object);
  else if (*onScreen == 0) App::Current().HoldAllBut(nullptr);
  AdUnit::SetStatus(status);
}

void AdUnitDelayed::HandleClosed() {
  Log("_Closed! (add cooldown) HideSpinner");
  HidePopup();
  AdsIntervals::OnAdsWatch();
  AdUnit::HandleClosed();
}

// --- Interstitial ---

void InterstitialAdUnit::Show(std::function<void()> onClosed, bool isForced, bool isSkipTimerCheck) {
  if (!isSkipTimerCheck && !IsShowAllowed()) return Log("Showing NOT ALLOWED BY INTERVALS");
  if (identifier.empty()) {
    Log("(default_identifier) intervals is OK - show default ads");
    Ref<InterstitialAdUnit> standIn = GetDefaultUnitSameType().As<InterstitialAdUnit>();
    if (!standIn) return AdsNotShowedHandler();
    return standIn->Show(
        [onClosed = std::move(onClosed), isSkipTimerCheck] {
          if (onClosed) onClosed();
          if (!isSkipTimerCheck) IntervalsSettings::SetAdsShowed();
        },
        isForced, true);
  }
  // A request that still waits, or whose ad is on the screen, keeps its callback.
  if (onClosedCurrent_ && !isForced && !IsLoaded()) return Log("not showed!");
  onClosedCurrent_ = std::move(onClosed);
  isSkipTimeCheck_ = isSkipTimerCheck;
  AdUnitDelayed::Show(isForced);
}

void InterstitialAdUnit::OnAdsShowTrigger() {
  AdUnitDelayed::OnAdsShowTrigger();
  if (!isSkipTimeCheck_) IntervalsSettings::SetAdsShowed();
}

void InterstitialAdUnit::AdsNotShowedHandler() {
  Log("not showed!");
  onClosedCurrent_ = nullptr;
}

// In the next frame: the network may still be tidying up. The popup would flash up meanwhile.
void InterstitialAdUnit::HandleClosed() {
  HidePopup();
  App::Current().Post([self = Ref(this)] {
    if (!self) return;
    self->AdUnitDelayed::HandleClosed();
    if (auto onClosed = std::exchange(self->onClosedCurrent_, nullptr)) onClosed();
  });
}

// --- Rewarded video ---

void RewardedAdUnit::Show(Watched onRewardVideoWatched, bool isForced) {
  if (identifier.empty()) {
    Log("(default_identifier) intervals is OK - show default ads");
    if (Ref<RewardedAdUnit> standIn = GetDefaultUnitSameType().As<RewardedAdUnit>()) {
      standIn->SetOnErrorCallback(std::exchange(onError_, nullptr));
      return standIn->Show(std::move(onRewardVideoWatched), isForced);
    }
  }
  Watched older = std::exchange(onRewardVideoWatchedCurrent_, std::move(onRewardVideoWatched));
  if (older) older(false);
  Show(isForced);
}

void RewardedAdUnit::Show(bool) {
  isRewarded_ = false;
  AdUnitDelayed::Show(true);
}

// The callbacks may already ask for the next video.
void RewardedAdUnit::InvokeAndClear(bool isRewarded) {
  Log(Join("!! InvokeAndClear  ", isRewarded ? "True" : "False"));
  isRewarded_ = false;
  onError_ = nullptr;
  Watched watched = std::exchange(onRewardVideoWatchedCurrent_, nullptr);
  if (watched) {
    Log("INVOKE ");
    Guarded("watched callback", [&] { watched(isRewarded); });
  }
  OnRewardVideoWatched(isRewarded);
}

void RewardedAdUnit::OnError() {
  isRewarded_ = false;
  onRewardVideoWatchedCurrent_ = nullptr;
  if (auto onError = std::exchange(onError_, nullptr)) Guarded("error callback", onError);
}

void RewardedAdUnit::HandleClosed() {
  InvokeAndClear(isRewarded_);
  AdUnitDelayed::HandleClosed();
}

void RewardedAdUnit::AdsNotShowedHandler() {
  Log("Not showed! OnReward(false)");
  InvokeAndClear(false);
}

void RewardedAdUnit::Dispose() {
  if (onRewardVideoWatchedCurrent_) InvokeAndClear(false);
  AdUnitDelayed::Dispose();
}

void RewardedAdUnit::CountersReset(bool isTotal) {
  AdUnitDelayed::CountersReset(isTotal);
  if (isTotal) StoreCounter("rew", 0);
  else counterReward = 0;
}

}  // namespace kivora
