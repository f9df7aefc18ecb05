// The ads of a game by their usual names, and rewards that stand apart from their button.
#pragma once

#include "hub_services/ads/ad_unit.h"
#include "kits/puzzle/rewards.h"

namespace puzzle {

class AdmobController : public framework::OneOfScene<AdmobController> {
 public:
  bool showsBannerOnStart = false;

  void ShowBanner();
  void HideBanner();
  // Or the video in its place. Whether it was there to be shown.
  bool ShowInterstitial(bool isVideo = false);
  void ShowRewardBasedVideo();
  // None until advertising has started.
  static Ref<kivora::RewardedAdUnit> RewardBasedVideo();
  void OnStart() override;
};

// The same, where something else pays.
class RewardedButton : public RewardedVideoGroup {
 public:
  RewardedButton() { paysReward = false; }
};

// Pays for every video that is watched, whoever has shown it.
class RewardedVideoCallBack : public RewardedVideo {
 public:
  void OnStart() override;
};

}  // namespace puzzle
