#include "hub_services/ads/ads_on_resume_controller.h"

#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {

namespace {
constexpr const char* kKey = "app_resume_interstitial";
}

void AdsOnResumeController::OnStart() { Remote().AddDefault(kKey, isAdsEnabled ? "True" : "False"); }

bool AdsOnResumeController::IsAdsOnResumeAllowed() { return Remote().GetValue(kKey, true); }

void AdsOnResumeController::OnPause(bool paused) {
  bool isAsking = waiting_ && waiting_->IsRunning();
  if (!paused && !isAsking && IsAdsOnResumeAllowed()) waiting_ = Run(AskSoon());
}

Routine AdsOnResumeController::AskSoon() {
  co_await NextFrame();
  co_await NextFrame();
  if (Ref<AdNetworksManager> ads = AdNetworksManager::instance) ads->ShowInterstitial({}, interName);
}

REGISTER(AdsOnResumeController, isAdsEnabled, interName);

}  // namespace kivora
