#include "kits/puzzle_spare/ads.h"

#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/ads.h"

namespace puzzle {

// --- Ads by their usual names ---

void AdmobController::OnStart() {
  if (showsBannerOnStart) ShowBanner();
}
void AdmobController::ShowBanner() { kivora::ads::ShowBanner(); }
void AdmobController::HideBanner() { kivora::ads::HideBanner(); }
bool AdmobController::ShowInterstitial(bool isVideo) {
  const bool isLoaded = isVideo ? kivora::ads::RewardedVideoLoaded() : kivora::ads::InterstitialLoaded();
  if (!isLoaded) return false;
  if (isVideo) kivora::ads::ShowRewardedVideo([](bool) { Log("Rewarded video shown"); });
  else kivora::ads::ShowInterstitial([] { Log("Interstitial Shown"); });
  return true;
}
void AdmobController::ShowRewardBasedVideo() {
  if (RewardedVideo::IsAdAvailable()) kivora::ads::ShowRewardedVideo({});
  else Log("Reward based video ad is not ready yet");
}
Ref<kivora::RewardedAdUnit> AdmobController::RewardBasedVideo() {
  Ref<kivora::AdNetworksManager> manager = kivora::AdNetworksManager::instance;
  return manager ? manager->GetRewardedVideo() : nullptr;
}

// --- Rewards ---

void RewardedVideoCallBack::OnStart() {
  Run([this]() -> Routine {
    co_await Until([] { return bool(AdmobController::RewardBasedVideo()); });
    AdmobController::RewardBasedVideo()->OnRewardVideoWatched.Add(this, [this](bool isRewarded) {
      if (isRewarded) HandleRewardBasedVideoRewarded();
    });
  });
}

REGISTER(AdmobController, showsBannerOnStart, ShowBanner, HideBanner, ShowInterstitial, ShowRewardBasedVideo);
REGISTER(RewardedButton);
REGISTER(RewardedVideoCallBack);

}  // namespace puzzle
