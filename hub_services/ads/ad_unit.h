// Ad units: one slot of the advertising network each, with its load state, its counters, and what a request
// to show it comes to. What goes to the network and comes from it is in mediation_units.h.
#pragma once

#include <functional>
#include <string>

#include "hub_services/ads/ad_provider.h"
#include "hub_services/ads/loading_screen_popup.h"
#include "hub_services/ads/when_to_show.h"

namespace kivora {

class AdNetworksManager;

// Loads its ad by itself, and again whenever the last one is used up or has failed.
class AdUnit : public Component {
 public:
  enum class LoadStatus { kNone, kLoading, kLoaded, kShowing, kFailed };

  // Set in the scene.
  std::string name;        // games ask for it by this; part of its counters' names
  std::string identifier;  // of the slot; empty: the default unit of its kind answers for it

  virtual AdUnitType UnitType() const = 0;
  LoadStatus GetLoadStatus() const;
  bool IsShowing() const { return status_ == LoadStatus::kShowing; }
  bool IsLoaded() const;
  bool IsInitialized() const { return bool(facade_); }
  bool IsWaitForShowing() const { return waiting_ && waiting_->IsRunning(); }
  bool isNotReadyDebug = false;  // pretends that no ad ever arrives

  Event<LoadStatus> onStatusChanged;
  Event<> OnShowed, OnClosed;
  static inline const PerApp<Event<AdUnitType>> OnAdsTypeShowed;  // of any unit

  // In this run, and since the installation.
  int counterShow = 0, counterClick = 0;
  int CounterShowTotal() const { return StoredCounter("show"); }
  int CounterClickTotal() const { return StoredCounter("click"); }
  virtual void CountersReset(bool isTotal);

  // Without an identifier it stays as it is; a second call changes nothing.
  virtual void Initialize(const Ref<AdNetworksManager>& facade);
  // Ends what it is about and lets go of the network, until the next Initialize.
  virtual void Dispose();
  // Shows the ad if it is there. A forced request waits for it.
  virtual void Show(bool isForced);

 protected:
  virtual void ShowAds() = 0;               // hands the loaded ad to the network
  virtual void AdsNotShowedHandler() = 0;   // a request ends without an ad
  virtual void RequestAd() = 0;             // asks the network for the next one
  virtual void Hear(const AdEvent& event);  // of this slot
  virtual void OnAdsShowTrigger();
  virtual void HandleClosed();

  void Load();
  void BeginShowing();
  void OnShowFailed();
  virtual void SetStatus(LoadStatus status);
  void StopWaiting();
  void Log(const std::string& message) const;
  std::string StatusName() const;
  Ref<AdUnit> GetDefaultUnitSameType() const;  // none when this is it
  AdProvider& Provider() const;
  int StoredCounter(const char* postfix) const;
  void StoreCounter(const char* postfix, int count);

  Ref<AdNetworksManager> facade_;  // while initialised

 private:
  bool isCanLoad() const;
  void OnLoadingFailed();
  void HearAll(const AdEvent& event);
  Routine WaitInitAndLoad();
  const char* KindWord() const;

  LoadStatus status_ = LoadStatus::kNone;
  Ref<Task> waiting_;  // a forced request
};

// Stays on the screen until it is hidden.
class BannerAdUnit : public AdUnit {
 public:
  BannerPosition adPosition = BannerPosition::kBottom;
  bool isShowOnLoad = false;

  AdUnitType UnitType() const override { return AdUnitType::kBanner; }
  void Initialize(const Ref<AdNetworksManager>& facade) override;
  virtual void Hide();  // also ends a request that still waits

 protected:
  void ShowAds() override;
};

// A full-screen ad: the ad-break popup stands before it, if the scene has one. While it shows, everything
// else stands still, whichever network brings it.
class AdUnitDelayed : public AdUnit {
 public:
  bool isShowAdsBreakPopup = false;  // with a countdown
  bool isAdsBreakCustomTimings = false;
  AdsLoadingScreenTimings adsBreakTimings;

  void Show(bool isForced) override;

 protected:
  void Hear(const AdEvent& event) override;
  void SetStatus(LoadStatus status) override;
  void HandleClosed() override;
};

// Shows only as often as its rule allows.
class InterstitialAdUnit : public AdUnitDelayed {
 public:
  IntervalsSettings intervals;

  AdUnitType UnitType() const override { return AdUnitType::kInterstitial; }
  bool IsShowAllowed() const { return intervals.isAdsAllowed(); }
  float GetDelayCurrent() const { return intervals.DelayCurrent(); }
  bool IsReady() const { return IsLoaded() && IsShowAllowed(); }

  // `onClosed` runs after an ad that this request has shown; never otherwise.
  void Show(std::function<void()> onClosed, bool isForced, bool isSkipTimerCheck);
  void Show(bool isForced) override { Show(nullptr, isForced, false); }

 protected:
  void OnAdsShowTrigger() override;
  void HandleClosed() override;
  void AdsNotShowedHandler() override;

 private:
  std::function<void()> onClosedCurrent_;
  bool isSkipTimeCheck_ = false;
};

// Says whether the player has earned the reward. Always waits for its ad.
class RewardedAdUnit : public AdUnitDelayed {
 public:
  using Watched = std::function<void(bool isRewarded)>;
  Event<bool> OnRewardVideoWatched;  // every result

  AdUnitType UnitType() const override { return AdUnitType::kRewardedVideo; }
  bool VideoLoaded() const { return IsLoaded(); }
  int counterReward = 0;  // videos that came on the screen in this run
  int CounterRewardTotal() const { return StoredCounter("rew"); }
  void CountersReset(bool isTotal) override;

  // Each request gets one answer. A newer one ends the last with "not watched".
  void Show(Watched onRewardVideoWatched, bool isForced);
  void Show(bool isForced) override;
  // Runs in place of that answer when the network fails to show the ad; holds for the next request.
  void SetOnErrorCallback(std::function<void()> onError) { onError_ = std::move(onError); }
  bool IsHasOnErrorCallback() const { return bool(onError_); }
  void Dispose() override;

 protected:
  void InvokeAndClear(bool isRewarded);
  void OnError();
  void HandleClosed() override;
  void AdsNotShowedHandler() override;
  bool isRewarded_ = false;

 private:
  Watched onRewardVideoWatchedCurrent_;
  std::function<void()> onError_;
};

}  // namespace kivora
