#include "hub_services/ads/ad_networks_helper.h"

#include "engine/app.h"
#include "engine/device/http.h"
#include "engine/device/wall_clock.h"
#include "hub_services/ads/ad_networks_manager.h"

namespace kivora {

bool AdProvider::IsReachable() const { return App::Current().network->IsReachable(); }

bool AdNetworksHelper::IsInternetConnectionAvailable() const {
  Ref<AdProvider> provider = Get<AdProvider>();
  return provider && provider->IsReachable();
}

void AdNetworksHelper::WaitInternetConnection(std::function<void()> action) {
  Run([this, action = std::move(action)]() -> Routine {
    while (!IsInternetConnectionAvailable()) co_await Seconds(5);
    action();
  });
}

void AdNetworksHelper::ActionDelayed(std::function<void()> action, double delay) {
  Run([action = std::move(action), delay]() -> Routine {
    co_await RealSeconds(delay);
    action();
  });
}

void AdNetworksHelper::ActionDelayedSdkDepends(std::function<void()> action) {
  ActionDelayed(std::move(action), Get<AdNetworksManager>()->SecondsAfterInit() < 1 ? 1 : 0.01);
}

int AdNetworksHelper::CurrentTime() {
  static const double begin = Date{2017, 1, 1}.Seconds();
  return int(App::Current().wallClock->UtcNow() - begin);
}

REGISTER(AdNetworksHelper);

}  // namespace kivora
