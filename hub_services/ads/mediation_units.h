// The ad units that scenes use: they ask the network for their ads and hear what becomes of them.
#pragma once

#include "hub_services/ads/ad_unit.h"

namespace kivora {

class MediationBannerUnit : public BannerAdUnit {
 public:
  void Hide() override;
  void Dispose() override;

 protected:
  void RequestAd() override;
  void ShowAds() override;
  void AdsNotShowedHandler() override;
};

class MediationInterstitialAdUnit : public InterstitialAdUnit {
 protected:
  void RequestAd() override;
  void ShowAds() override;
  void Hear(const AdEvent& event) override;

 private:
  double shownSince_ = 0;  // game time
};

class MediationRewardedAdUnit : public RewardedAdUnit {
 protected:
  void RequestAd() override;
  void ShowAds() override;
  void Hear(const AdEvent& event) override;
};

}  // namespace kivora
