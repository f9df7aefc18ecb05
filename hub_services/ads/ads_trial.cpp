// A stand-in for a game, to try every kind of ad: ./play hub_services --scene AdsTrial
#include "engine/engine.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/house_ads.h"

namespace kivora {

class AdsTrial : public Component {
 public:
  std::vector<Ref<Sprite>> pictures;
  Ref<Text> result, clock;  // what came back; the game's time, which stands still behind an ad

  void OnStart() override {
    std::vector<AdvertisedGame>& games = advertisedGames->games;
    games = {{"make-ten", "Make ten", "Ready to play in your collection"},
             {"solitaire", "Solitaire", "The classic, one card at a time"}};
    for (size_t i = 0; i < games.size() && i < pictures.size(); ++i) games[i].picture = pictures[i];
    advertisedGames->onOpen.Add(this, [this](const std::string& id) { Say("Wants to open " + id); });
    AdNetworksManager::instance->Initialize(true);
    AdNetworksManager::instance->ShowBanner("", "", true);
  }
  void OnFrame() override { clock->text = Join("Game time ", int(Time().now), " s"); }

  void Interstitial() {
    Say("Asked for an interstitial");
    ads::ShowInterstitial([this] { Say("Interstitial closed"); });
  }
  void Video() {
    Say("Asked for a video");
    ads::ShowRewardedVideo([this](bool watched) { Say(watched ? "Watched: reward!" : "Not watched"); });
  }
  void Banner() {
    if (AdNetworksManager::instance->IsBannerShowing()) ads::HideBanner();
    else ads::ShowBanner();
  }

 private:
  void Say(const std::string& text) { result->text = text; }
};
REGISTER(AdsTrial, pictures, result, clock, Interstitial, Video, Banner);

}  // namespace kivora
