#include "hub_services/spare/ad_networks_simple.h"

namespace kivora {

Routine AdNetworksSimple::Start(bool isConsentGiven) {
  Log("####ADSIMPLE: Init process...");
  co_await NextFrame();
  Log("####ADSIMPLE: Set consent.");
  Ref<AdProvider> provider = Get<AdProvider>();
  provider->SetUserConsent(isConsentGiven);
  co_await NextFrame();
  co_await NextFrame();
  Log("####ADSIMPLE: Initialize SDK...");
  provider->onEvent.Add(this, &AdNetworksSimple::Hear);
  provider->onInitialized.Add(this, [this](const std::string&) { After(0.1, [this] { Complete(); }); });
  provider->Initialize();
}

void AdNetworksSimple::Complete() {
  isInitialized_ = true;
  Log("####ADSIMPLE: Initilized!");
  if (isMediationDebugging) Get<AdProvider>()->ShowMediationDebugger();
  ShowBanner();
}

void AdNetworksSimple::ShowBanner() {
  Log("####ADSIMPLE: SHOW BANNER");
  Get<AdProvider>()->CreateBanner(bannerId, BannerPosition::kBottom);
  Get<AdProvider>()->SetBannerBackground(bannerId, kWhite);
}

void AdNetworksSimple::Hear(const AdEvent& event) {
  if (event.type != AdUnitType::kBanner) return;
  if (event.what == AdEvent::kLoaded) {
    Log("####ADSIMPLE: Banner Loaded");
    Get<AdProvider>()->ShowBanner(bannerId);
  } else if (event.what == AdEvent::kLoadFailed) {
    Log("####ADSIMPLE: Banner FAILED");
  }
}

REGISTER(AdNetworksSimple, bannerId, isMediationDebugging, Initialize);

}  // namespace kivora
