// Ads that a game counts: each request that finds one loaded is reported as a score of 1. Whether it then
// shows is up to the hub; without the hub nothing happens.
#pragma once

#include "framework/coroutines.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace kivora::ads {

inline void ReportAndShow(const char* kind, bool isLoaded, std::function<void(AdNetworksManager&)> show) {
  if (!isLoaded) return engine::Log("### ADSC ", kind, " not ready");
  engine::Log("### ADSC ", kind, " show");
  NetworkStatsSender::instance->SubmitScore(1, true);
  framework::Coroutines::ActionDelayed([show = std::move(show)] {
    if (engine::Ref<AdNetworksManager> network = AdNetworksManager::instance) show(*network);
  });
}

inline void ShowCountedInterstitial() {
  engine::Ref<AdNetworksManager> network = AdNetworksManager::instance;
  if (!network || !network->GetInterstitial()) return;
  ReportAndShow("inter", network->IsInterstitialLoaded(),
                [](AdNetworksManager& one) { one.ShowInterstitial(); });
}

// Without a loaded video no answer comes.
inline void ShowCountedRewardedVideo(std::function<void(bool watched)> onRewardVideoWatched) {
  engine::Ref<AdNetworksManager> network = AdNetworksManager::instance;
  if (!network) return;
  ReportAndShow("rewarded", network->RewardedVideoLoaded(), [onRewardVideoWatched](AdNetworksManager& one) {
    one.ShowRewardedVideo(onRewardVideoWatched);
  });
}

}  // namespace kivora::ads
