// The game's way to the hub's advertising.
#pragma once

#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

// Asks for the default units and counts each request that finds an ad loaded; whether it then shows is up to
// the hub. Without the hub nothing happens.
class AdNetworksManagerScore : public SingletonMono<AdNetworksManagerScore> {
 public:
  void ShowInterstitial(const std::string& identifier);  // it only says what the request is for
  // No answer comes when no video is loaded.
  void ShowRewardedVideo(std::function<void(bool watched)> callback, const std::string& name);
};

}  // namespace SolitaireVelisk
