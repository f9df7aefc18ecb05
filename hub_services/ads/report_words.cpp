#include "hub_services/ads/report_words.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/log.h"
#include "engine/scene/per_app.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {
using namespace engine;

namespace {

constexpr const char* kRemoteKey = "max_placement";
const PerApp<std::optional<std::string>> current;
const PerApp<std::vector<std::pair<std::string, std::string>>> custom;  // in the order of their coming

std::string CustomPart() {
  if (custom->empty()) return {};
  std::string part;
  for (const auto& [identifier, placement] : *custom) part += (part.empty() ? "|" : " ") + placement;
  Log("Placement custom: ", part);
  return part;
}

}  // namespace

void Placements::RetrievePlacements() {
  Remote().onUpdated.Remove(RetrievePlacements);  // a later update changes nothing
  if (Remote().isUpdated) return Set(Remote().GetValue(kRemoteKey, std::string()));
  Remote().onUpdated.Add(RetrievePlacements);
}
void Placements::Set(const std::string& placement) { *current = placement; }
std::string Placements::Get() { return *current ? **current + CustomPart() : "max_placement_invalid"; }

void Placements::AddPlacementCustom(const std::string& placement, const std::string& identifier) {
  const std::string key = identifier.empty() ? Join("plc_", custom->size()) : identifier;
  const auto known = std::ranges::find(*custom, key, [](const auto& one) { return one.first; });
  if (known == custom->end()) custom->push_back({key, placement});
  else known->second = placement;
}

}  // namespace kivora
