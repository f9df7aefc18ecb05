#include "hub_services/ads/mediation_units.h"

#include "engine/app.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/report_words.h"

namespace kivora {

// --- Banner ---

void MediationBannerUnit::RequestAd() {
  facade_->helper->ActionDelayedSdkDepends([self = Ref(this)] {
    if (self->IsInitialized()) self->Provider().CreateBanner(self->identifier, self->adPosition);
  });
}

void MediationBannerUnit::ShowAds() {
  BannerAdUnit::ShowAds();
  Log("Show with placements: " + Placements::Get());
  Provider().SetBannerPlacement(identifier, Placements::Get());
  Log("Show banner");
  Provider().ShowBanner(identifier);
}

void MediationBannerUnit::AdsNotShowedHandler() { Log("not showed!"); }

void MediationBannerUnit::Hide() {
  if (!IsInitialized()) return;
  BannerAdUnit::Hide();
  Provider().HideBanner(identifier);
}

void MediationBannerUnit::Dispose() {
  if (IsInitialized()) Provider().DestroyBanner(identifier);
  BannerAdUnit::Dispose();
}

// --- Interstitial ---

void MediationInterstitialAdUnit::RequestAd() {
  facade_->helper->ActionDelayedSdkDepends([self = Ref(this)] {
    if (self->IsInitialized()) self->Provider().LoadAd(self->UnitType(), self->identifier);
  });
}

void MediationInterstitialAdUnit::ShowAds() {
  OnAdsShowTrigger();
  facade_->TriggerPauseForAds();
  shownSince_ = Time().now;
  Log("Show with placements: " + Placements::Get());
  Provider().ShowAd(UnitType(), identifier, Placements::Get());
}

void MediationInterstitialAdUnit::Hear(const AdEvent& event) {
  if (event.what == AdEvent::kDisplayFailed) {
    OnShowFailed();
    AdsNotShowedHandler();
  } else if (event.what == AdEvent::kHidden) {
    Log(Join("@@@ HIDDEN ADS AT ", Time().now, " DELAY ", Time().now - shownSince_));
    HandleClosed();
  } else {
    InterstitialAdUnit::Hear(event);
  }
}

// --- Rewarded video ---

// Twice: networks that have just started may miss the first one.
void MediationRewardedAdUnit::RequestAd() {
  Provider().LoadAd(UnitType(), identifier);
  facade_->helper->ActionDelayedSdkDepends([self = Ref(this)] {
    if (self->GetLoadStatus() == LoadStatus::kLoading) {
      self->Provider().LoadAd(self->UnitType(), self->identifier);
    }
  });
}

void MediationRewardedAdUnit::ShowAds() {
  OnAdsShowTrigger();
  facade_->TriggerPauseForAds();
  Log("Show with placements: " + Placements::Get());
  Provider().ShowAd(UnitType(), identifier, Placements::Get());
}

void MediationRewardedAdUnit::Hear(const AdEvent& event) {
  switch (event.what) {
    case AdEvent::kDisplayed:
      Log("OnRewardedAdDisplayedEvent");
      ++counterReward;
      StoreCounter("rew", CounterRewardTotal() + 1);
      Log(Join("rew++  ", counterReward));
      isRewarded_ = false;
      break;
    case AdEvent::kRewardReceived:
      Log("Rewarded " + event.adUnitId + "  " + identifier + " True");
      isRewarded_ = true;
      break;
    case AdEvent::kHidden:
      Log("OnRewardedAdHiddenEvent");
      HandleClosed();
      break;
    case AdEvent::kDisplayFailed:
      Log(Join("OnRewardedAdFailedToDisplayEvent code: ", event.errorCode));
      OnShowFailed();
      if (IsHasOnErrorCallback()) {
        Log("ErrorCallback - EXIST.");
        OnError();
      } else {
        Log("NO ErrorCallback - Invoke&Clear");
        InvokeAndClear(false);
      }
      break;
    default:
      RewardedAdUnit::Hear(event);
  }
}

REGISTER_ENUM(BannerPosition, kTop, kBottom);
REGISTER(MediationBannerUnit, name, identifier, adPosition, isShowOnLoad);
REGISTER(MediationInterstitialAdUnit, name, identifier, isShowAdsBreakPopup, isAdsBreakCustomTimings,
         adsBreakTimings, intervals);
REGISTER(MediationRewardedAdUnit, name, identifier, isShowAdsBreakPopup, isAdsBreakCustomTimings,
         adsBreakTimings);

}  // namespace kivora
