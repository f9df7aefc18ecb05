// The collection's own ads: they present its other games, need no network and know nothing of the player.
#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "hub_services/ads/ad_provider.h"

namespace kivora {

class HouseAd;

struct AdvertisedGame {
  std::string id, name;
  std::string sentence;   // "Ready to play in your collection"
  Ref<Sprite> picture{};  // its tile
};

// Filled by the hub. Without games there are no house ads.
struct AdvertisedGames {
  std::vector<AdvertisedGame> games;
  Event<const std::string&> onOpen;  // the player wants this one; without handlers nothing offers it
};
inline const PerApp<AdvertisedGames> advertisedGames;

class HouseAds : public AdProvider {
 public:
  float loadSeconds = 0.4f;
  Ref<Object> banner, page, rewardPage;  // templates with a HouseAd

  void SetUserConsent(bool) override {}
  void Initialize() override;
  bool IsReachable() const override { return true; }
  void CreateBanner(const std::string& id, BannerPosition position) override;
  void SetBannerPlacement(const std::string&, const std::string&) override {}
  void SetBannerBackground(const std::string& id, Color color) override;
  void ShowBanner(const std::string& id) override { SwitchBanner(id, true); }
  void HideBanner(const std::string& id) override { SwitchBanner(id, false); }
  void DestroyBanner(const std::string& id) override;
  void LoadAd(AdUnitType type, const std::string& id) override;
  // The scene stands still until it is closed.
  void ShowAd(AdUnitType type, const std::string& id, const std::string& placement) override;
  void OnFrame() override;

 private:
  void SwitchBanner(const std::string& id, bool isOn);
  Routine Load(AdUnitType type, std::string id);
  std::optional<AdvertisedGame> NextGame();
  Ref<HouseAd> Make(const Ref<Object>& content, AdUnitType type, const std::string& id);
  std::map<std::string, Ref<HouseAd>> banners_;  // by their slot
  std::map<std::string, bool> isShown_;          // or will be, as soon as it is there
  std::set<std::string> seen_;                   // slots whose next page has loaded behind the last
  int presented_ = 0;
};

}  // namespace kivora
