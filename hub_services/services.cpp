#include "hub_services/services.h"

#include "engine/app.h"
#include "framework/hub.h"

namespace kivora {

using namespace engine;

Ref<Object> StartServices() {
  return ServicesContent()->Load<Object>("services")->Copy(framework::hub->root);
}

Ref<Package> ServicesContent() {
  static const PerApp<Ref<Package>> content;
  if (!*content) content = App::Current().OpenPackage("hub_services");
  return *content;
}

}  // namespace kivora
