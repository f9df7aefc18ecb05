#include "hub_services/analytics/firebase_initializer.h"

namespace kivora {

using namespace engine;

void FirebaseInitializer::OnStart() {
  Events().address = eventsAddress;
  Run(Check());
}

Routine FirebaseInitializer::Check() {
  // Whoever waits for the event subscribes in its own start.
  co_await NextFrame();
  co_await NextFrame();
  Outside().statistics->CheckDependencies([self = Ref(this)](DependencyStatus status) {
    if (self) self->Finish(status);
  });
}

void FirebaseInitializer::Finish(DependencyStatus status) {
  dependencyStatus_ = status;
  if (status != DependencyStatus::kAvailable) {
    LogError("###Could not resolve all Firebase dependencies: ", StatusName(status));
    return;
  }
  isFirebaseInitialized_ = true;
  onFirebaseInitialized();
}

REGISTER(FirebaseInitializer, eventsAddress, onFirebaseInitialized);

}  // namespace kivora
