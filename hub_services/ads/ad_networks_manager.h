// The hub's side of advertising. Games call ads.h instead.
#pragma once

#include <functional>
#include <string>

#include "framework/one_of_scene.h"
#include "hub_services/ads/ad_networks_helper.h"
#include "hub_services/ads/ads_settings.h"

namespace kivora {

// Starts the advertising network and leads every request to its ad unit. The network is the AdProvider that
// stands on the same object: house ads, scripted ones in tests, or a real one.
class AdNetworksManager : public framework::OneOfScene<AdNetworksManager> {
 public:
  // --- Set in the scene ---
  AdsSettings settingsDefault;
  bool autoInitialize = true;  // with consent, as soon as it is created
  // A dark strip behind the banner; always: also while none shows.
  bool isShowBannerOverlay = true, isShowBannerOverlayAlways = true;
  bool isLog = true;
  bool isMediationDebugging = false;  // opens the network's own debugger

  Event<> onPauseForAds;  // just before a full-screen ad

  // --- Starting. Anew with other units or another consent at any time ---
  void Initialize(bool GDPRConsent) { Start(settingsDefault, GDPRConsent); }
  void Start(const AdsSettings& settings, bool GDPRConsent);
  void Reset();
  bool IsInitialized() const { return isInitialized_; }
  double SecondsAfterInit() const { return Time().now - initTime_; }  // game time

  // --- Requests; an empty name is the default unit ---
  // Waits for the start if it must.
  void ShowBanner(const std::string& unitName = {}, const std::string& placement = {}, bool isForced = false);
  void HideBanner();
  // `onAdClosed` runs only after an ad that this request has shown.
  void ShowInterstitial(std::function<void()> onAdClosed = {}, const std::string& identifier = {},
                        bool isForced = false);
  // Always gets one answer: whether the video was watched, or `onShowingError` if there is one and the
  // network fails to show it.
  void ShowRewardedVideo(std::function<void(bool)> onRewardVideoWatched, const std::string& identifier = {},
                         bool isForced = false, const std::string& placement = {},
                         std::function<void()> onShowingError = {});

  // --- Questions ---
  bool RewardedVideoLoaded(const std::string& name = {}) const;
  bool IsRewardedVideoReady(const std::string& identifier = {}) const {
    return RewardedVideoLoaded(identifier);
  }
  bool IsInterstitialLoaded(const std::string& identifier = {}) const;
  bool IsShowingInterstitial() const;
  bool IsShowingRewardedVideo() const { return settings_.rewardedVideoUnits.IsShowing(); }
  bool IsBannerShowing() const;
  bool IsBannerWanted() const { return isBannerShown_; }  // also while there is none yet
  // None before the start.
  Ref<BannerAdUnit> GetBanner(const std::string& name = {}) const;
  Ref<InterstitialAdUnit> GetInterstitial(const std::string& name = {}) const;
  Ref<RewardedAdUnit> GetRewardedVideo(const std::string& name = {}) const;
  const AdsSettings& adUnitsCurrent() const { return settings_; }
  static int CurrentTime() { return AdNetworksHelper::CurrentTime(); }
  static std::string advertisingId();  // of this device; empty until it is known

  // For debugging: no ad ever arrives.
  void SetBlockLoading(bool isBlocked);
  bool isBlockLoading() const { return isBlockLoading_; }

  // --- For the units ---
  Ref<AdNetworksHelper> helper;
  Ref<AdProvider> Provider() const { return Get<AdProvider>(); }
  void TriggerPauseForAds();
  void SetBannerOverlay(bool isBannerShowing);
  template <class... Parts>
  static void Log(const Parts&... parts) {
    if (*isLogging_) engine::Log("### [ADS]: ", parts...);
  }

  void OnStart() override;

 protected:
  void OnRegistered() override;

 private:
  Routine StartProvider();
  void HearInitialized(const std::string& consentDialogState);
  void CompleteStart();
  void SwitchOverlay(bool isOn);
  void PreparePopup(const AdUnitDelayed& unit) const;

  static inline const PerApp<bool> isLogging_{false};
  AdsSettings settings_;        // in use
  bool isBannerShown_ = false;  // or will be, as soon as there is one
  bool isConsentGiven_ = false, isInitialized_ = false, isBlockLoading_ = false;
  double initTime_ = 0;  // game time
  Ref<Task> starting_;
  Ref<Object> bannerOverlay_;
};

}  // namespace kivora
