#include "hub_services/analytics/outside.h"

#include <array>

#include "engine/app.h"

namespace kivora {

using engine::App;

std::string StatusName(DependencyStatus status) {
  constexpr std::array kNames{"Available",           "UnavailableDisabled",   "UnavailableInvalid",
                              "UnavailableMissing",  "UnavailablePermission", "UnavailableUpdateRequired",
                              "UnavailableUpdating", "UnavailableOther"};
  return kNames.at(size_t(status));
}

void Statistics::CheckDependencies(std::function<void(DependencyStatus)> answer) {
  App::Current().Post([answer = std::move(answer)] {
    answer(Events().IsWritable() ? DependencyStatus::kAvailable : DependencyStatus::kPermission);
  });
}
void Statistics::LogEvent(const std::string& name, const EventParameters& parameters) {
  Events().Write("statistics", name, parameters);
}

void AppEvents::Initialize(std::function<void()> completed) {
  App::Current().Post([self = shared_from_this(), completed = std::move(completed)] {
    self->isInitialized_ = true;
    completed();
  });
}
void AppEvents::LogAppEvent(const std::string& name, const EventParameters& parameters) {
  Events().Write("app events", name, parameters);
}

void Attribution::Connect(const std::string&) { Events().Write("attribution", "connect", {}); }

void AdvertisingIds::Request(Answer answer) {
  Events().Write("advertising id", "request", {});
  App::Current().Post([answer = std::move(answer)] { answer("", false, "this device has none"); });
}

OutsideServices& Outside() {
  static const engine::PerApp<std::optional<OutsideServices>> services;
  return *services ? **services : services->emplace();
}

}  // namespace kivora
