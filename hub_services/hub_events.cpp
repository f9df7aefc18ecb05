#include "hub_services/hub_events.h"

#include "engine/scene/per_app.h"

namespace kivora {

HubEvents& Hub() {
  static const engine::PerApp<HubEvents> events;
  return *events;
}

}  // namespace kivora
