#include "hub_services/ads/ads_on_resume_controller.h"

#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {

namespace {
constexpr const char* kKey = "app_resume_interstitial";
}

void AdsOnResumeController::OnStart() { Remote().AddDefault(kKey, isAdsEnabled ? "True" : "False"); }
bool AdsOnResumeController::IsAdsOnResumeAllowed() { return Remote().GetValue(kKey, true); }

void AdsOnResumeController::Ask() {
  if (Ref<AdNetworksManager> ads = AdNetworksManager::instance) ads->ShowInterstitial({}, interName);
}

REGISTER(AdsOnResumeController, isAdsEnabled, interName);

}  // namespace kivora
