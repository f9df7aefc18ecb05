#include "games/solitaire/ads.h"

#include "hub_services/ads/counted_ads.h"

namespace SolitaireVelisk {

void AdNetworksManagerScore::ShowInterstitial(const std::string&) { kivora::ads::ShowCountedInterstitial(); }

void AdNetworksManagerScore::ShowRewardedVideo(std::function<void(bool)> callback, const std::string&) {
  kivora::ads::ShowCountedRewardedVideo(std::move(callback));
}

REGISTER(AdNetworksManagerScore);

}  // namespace SolitaireVelisk
