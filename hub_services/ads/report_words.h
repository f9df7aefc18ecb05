// The word that goes with every ad that is shown, so that the network's reports can be told apart.
#pragma once

#include <string>

namespace kivora {

struct Placements {
  static void RetrievePlacements();  // from the remote configuration: now, or as soon as it has arrived
  static void Set(const std::string& placement);
  static std::string Get();
  // A further word; the same identifier replaces its word.
  static void AddPlacementCustom(const std::string& placement, const std::string& identifier = {});
};

}  // namespace kivora
