#include "hub_services/ads/ads.h"

#include "engine/app.h"

namespace kivora::ads {

void ShowBanner() {}
void HideBanner() {}
float BannerHeight() { return engine::App::Current().options.dotsPerInch / 3.2026143f; }

void ShowInterstitial(std::function<void()>) {}
bool InterstitialLoaded() { return false; }

bool RewardedVideoLoaded() { return false; }
void ShowRewardedVideo(std::function<void(bool)> onRewardVideoWatched) {
  if (onRewardVideoWatched) onRewardVideoWatched(false);
}

}  // namespace kivora::ads
