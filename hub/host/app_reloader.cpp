#include "hub/host/app_reloader.h"

#include <chrono>
#include <thread>

#include "hub/host/loader.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/experiments.h"

namespace kivora {

bool AppReloader::IsEndWanted() const {
  Ref<ExperimentsController> experiments = ExperimentsController::instance;
  return Loader::instance && Loader::instance->gameLaunchCount() >= _launchesToKill && experiments &&
         experiments->appAutoCloseOnBackground.assignedVariant.value;
}

void AppReloader::OnPause(bool paused) {
  Ref<AdNetworksManager> ads = AdNetworksManager::instance;
  if (!paused || (ads && (ads->IsShowingInterstitial() || ads->IsShowingRewardedVideo()))) {
    *isKill_ = false;
    return;
  }
  if (!IsEndWanted()) return;
  *isKill_ = true;
  Log("### Invoke Killing in ", _secondsToKill, "s");
  std::thread([isKill = isKill_, end = *endProcess, seconds = _secondsToKill] {
    Log("## Working thread...");
    std::this_thread::sleep_for(std::chrono::seconds(seconds));
    Log(*isKill ? "## Kill app" : "## Not kill...");
    if (*isKill) end();
  }).detach();
}

REGISTER(AppReloader, _launchesToKill, _secondsToKill);

}  // namespace kivora
