#include "games/solitaire/ads.h"

#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace SolitaireVelisk {

using kivora::AdNetworksManager, kivora::NetworkStatsSender;

void AdNetworksManagerScore::ShowInterstitial(const std::string&) {
  if (!AdNetworksManager::instance || !AdNetworksManager::instance->GetInterstitial()) return;
  if (!AdNetworksManager::instance->IsInterstitialLoaded()) return Log("### ADSC inter not ready");
  Log("### ADSC inter show");
  NetworkStatsSender::instance->SubmitScore(1, true);
  Coroutines::ActionDelayed([] {
    if (AdNetworksManager::instance) AdNetworksManager::instance->ShowInterstitial();
  });
}

void AdNetworksManagerScore::ShowRewardedVideo(std::function<void(bool)> callback, const std::string&) {
  if (!AdNetworksManager::instance) return;
  if (!AdNetworksManager::instance->RewardedVideoLoaded()) return Log("### ADSC rewarded not ready");
  Log("### ADSC rewarded show");
  NetworkStatsSender::instance->SubmitScore(1, true);
  Coroutines::ActionDelayed([callback = std::move(callback)] {
    if (AdNetworksManager::instance) AdNetworksManager::instance->ShowRewardedVideo(callback);
  });
}

REGISTER(AdNetworksManagerScore);

}  // namespace SolitaireVelisk
