#include "hub_services/ads/banner_overlay.h"

#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "hub_services/ads/ad_networks_manager.h"

namespace kivora {

float BannerHeightInfo::BannerHeight() { return App::Current().screen->DotsPerInch() / 3.2026143f; }

// A banner may be hidden before the strip is there.
void BannerOverlay::OnEnable() {
  if (!panel_) Run(Build());
}

Routine BannerOverlay::Build() {
  co_await NextFrame();
  co_await NextFrame();
  Ref<AdNetworksManager> ads = AdNetworksManager::instance;
  auto isReady = [ads] { return ads && ads->IsInitialized(); };
  if (isShownWithBannerOnly) co_await Until(isReady);
  Ref<BannerAdUnit> banner = ads ? ads->GetBanner() : nullptr;
  float edge = isShownWithBannerOnly && banner && banner->adPosition == BannerPosition::kTop ? 1 : 0;

  object->SetName("[_] BannerOverlay");
  panel_ = Object::Create("BannerOverlayCanvas", object);
  Ref<Canvas> canvas = panel_->Add<Canvas>();
  canvas->fit = Canvas::Fit::kPixels;
  canvas->layer = Layer::kBanner;
  canvas->sortingOrder = 125;
  Ref<Object> strip = Object::Create("ImageBannerOverlay", panel_);
  strip->SetAnchors({{0, edge}, {1, edge}, {0.5f, edge}, {0, BannerHeightInfo::BannerHeight()}});
  strip->Add<Image>()->color = {0, 0, 0, 0.7f};
}

void BannerOverlay::OnFrame() {
  if (!panel_ || !isShownWithBannerOnly) return;
  bool isShowing = AdNetworksManager::instance->IsBannerShowing();
  if (panel_->IsActiveSelf() != isShowing) panel_->SetActive(isShowing);
}

REGISTER(BannerOverlay, isShownWithBannerOnly);

}  // namespace kivora
