#include "hub_services/ads/ads.h"

#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/banner_overlay.h"

namespace kivora::ads {

void ShowBanner() {
  if (AdNetworksManager::instance) AdNetworksManager::instance->ShowBanner();
}
void HideBanner() {
  if (AdNetworksManager::instance) AdNetworksManager::instance->HideBanner();
}
float BannerHeight() { return BannerHeightInfo::BannerHeight(); }

void ShowInterstitial(std::function<void()> onAdClosed) {
  if (AdNetworksManager::instance) AdNetworksManager::instance->ShowInterstitial(std::move(onAdClosed));
}
bool InterstitialLoaded() {
  return AdNetworksManager::instance && AdNetworksManager::instance->IsInterstitialLoaded();
}

bool RewardedVideoLoaded() {
  return AdNetworksManager::instance && AdNetworksManager::instance->RewardedVideoLoaded();
}
void ShowRewardedVideo(std::function<void(bool)> onRewardVideoWatched) {
  if (AdNetworksManager::instance)
    AdNetworksManager::instance->ShowRewardedVideo(std::move(onRewardVideoWatched));
  else if (onRewardVideoWatched) onRewardVideoWatched(false);
}

bool IsShowingAd() {
  Ref<AdNetworksManager> manager = AdNetworksManager::instance;
  return manager && (manager->IsShowingInterstitial() || manager->IsShowingRewardedVideo());
}

}  // namespace kivora::ads
