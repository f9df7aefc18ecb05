// Whether statistics and remote settings are ready.
#pragma once

#include <string>

#include "framework/singleton_mono.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

// Tells its listeners, once, when statistics and remote settings may be used. A service that is not there at
// the start stays away for the whole run.
class FirebaseInitializer : public framework::HubSingleton<FirebaseInitializer> {
 public:
  std::string eventsAddress;  // where events are sent as well, if the player agrees; empty: nowhere
  engine::Event<> onFirebaseInitialized;

  bool isFirebaseInitialized() const { return isFirebaseInitialized_; }
  DependencyStatus dependencyStatus() const { return dependencyStatus_; }

  void OnStart() override;

 private:
  engine::Routine Check();
  void Finish(DependencyStatus status);
  DependencyStatus dependencyStatus_ = DependencyStatus::kOther;
  bool isFirebaseInitialized_ = false;
};

}  // namespace kivora
