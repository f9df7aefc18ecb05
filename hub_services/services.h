// The hub's services as a whole.
#pragma once

#include "engine/scene/object.h"
#include "engine/scene/package.h"

namespace kivora {

// Puts all services (content/services.object.yaml) below the hub's root. The hub calls it once, when it is
// created.
engine::Ref<engine::Object> StartServices();

// The pictures and templates of the services; opened when first asked for.
engine::Ref<engine::Package> ServicesContent();

}  // namespace kivora
