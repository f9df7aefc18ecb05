// What the ad units need to know of the world, and their waits.
#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace kivora {
using namespace engine;

// Stands on the object of the AdNetworksManager, which makes it.
class AdNetworksHelper : public Component {
 public:
  bool IsInternetConnectionAvailable() const;
  void WaitInternetConnection(std::function<void()> action);
  void ActionDelayed(std::function<void()> action, double delay);  // in real seconds
  // Networks that have just started get a second before they are asked for anything.
  void ActionDelayedSdkDepends(std::function<void()> action);
  static int CurrentTime();  // whole seconds since the beginning of 2017, UTC
};

}  // namespace kivora
