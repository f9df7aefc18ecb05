#include "hub_services/ads/house_ads.h"

#include "engine/app.h"
#include "engine/device/wall_clock.h"
#include "framework/hub.h"
#include "hub_services/ads/house_ad_views.h"

namespace kivora {

namespace {

// Never the one that is being played.
std::vector<AdvertisedGame> GamesToPresent() {
  std::vector<AdvertisedGame> games = advertisedGames->games;
  std::erase_if(games, [](const AdvertisedGame& game) { return game.id == framework::hub->gameId; });
  return games;
}

}  // namespace

void HouseAds::Initialize() {
  After(0, [this] { onInitialized("none needed"); });
}

void HouseAds::LoadAd(AdUnitType type, const std::string& id) { Run(Load(type, id)); }

Routine HouseAds::Load(AdUnitType type, std::string id) {
  if (!seen_.erase(id)) co_await RealSeconds(loadSeconds);
  onEvent({GamesToPresent().empty() ? AdEvent::kLoadFailed : AdEvent::kLoaded, type, id});
}

// Another one each time, and not the same first one in every run.
std::optional<AdvertisedGame> HouseAds::NextGame() {
  std::vector<AdvertisedGame> games = GamesToPresent();
  if (games.empty()) return {};
  int minutes = int(App::Current().wallClock->UtcNow() / 60);
  return games[size_t(minutes + presented_++) % games.size()];
}

Ref<HouseAd> HouseAds::Make(const Ref<Object>& content, AdUnitType type, const std::string& id) {
  std::optional<AdvertisedGame> game = NextGame();
  if (!game) return nullptr;
  Ref<HouseAd> ad = content->Copy(object)->Get<HouseAd>();
  ad->Present(*game);
  ad->onClicked.Add(this, [this, type, id] { onEvent({AdEvent::kClicked, type, id}); });
  return ad;
}

// --- Banners ---

// The player may have opened the game that a banner presents.
void HouseAds::OnFrame() {
  for (const auto& [id, ad] : banners_) {
    if (!ad || ad->GameId() != framework::hub->gameId) continue;
    if (std::optional<AdvertisedGame> other = NextGame()) ad->Present(*other);
  }
}

void HouseAds::CreateBanner(const std::string& id, BannerPosition position) {
  if (!banners_[id]) {
    banners_[id] = Make(banner, AdUnitType::kBanner, id);
    if (banners_[id]) banners_[id]->object->SetActive(isShown_[id]);
  }
  if (banners_[id] && position == BannerPosition::kTop) {
    Ref<Object> strip = banners_[id]->object->Child(0);
    strip->SetAnchors({{0, 1}, {1, 1}, {0.5f, 1}, strip->GetAnchors().size});
  }
  Run(Load(AdUnitType::kBanner, id));
}
void HouseAds::SetBannerBackground(const std::string& id, Color color) {
  if (banners_[id]) banners_[id]->object->Child(0)->Get<Image>()->color = color;
}
void HouseAds::SwitchBanner(const std::string& id, bool isOn) {
  isShown_[id] = isOn;
  if (banners_[id]) banners_[id]->object->SetActive(isOn);
}
void HouseAds::DestroyBanner(const std::string& id) {
  if (banners_[id]) banners_[id]->object->Destroy();
  banners_.erase(id);
  isShown_.erase(id);
}

// --- Pages ---

void HouseAds::ShowAd(AdUnitType type, const std::string& id, const std::string&) {
  bool hasReward = type == AdUnitType::kRewardedVideo;
  Ref<HouseAdPage> opened = Make(hasReward ? rewardPage : page, type, id).As<HouseAdPage>();
  if (!opened) {
    After(0, [this, type, id] { onEvent({AdEvent::kDisplayFailed, type, id}); });
    return;
  }
  seen_.insert(id);
  opened->onEarned.Add(this, [this, type, id] { onEvent({AdEvent::kRewardReceived, type, id}); });
  opened->onClosed.Add(this, [this, type, id] { onEvent({AdEvent::kHidden, type, id}); });
  onEvent({AdEvent::kDisplayed, type, id});
}

REGISTER(HouseAds, loadSeconds, banner, page, rewardPage);

}  // namespace kivora
