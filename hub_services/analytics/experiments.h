// Experiments that need no server: each player gets one variant by chance on the first run, and keeps it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/data_manager.h"
#include "framework/one_of_scene.h"
#include "hub_services/analytics/item_picker.h"

namespace kivora {

template <class T>
struct ExperimentVariant {
  T value{};
  std::string variantID;
  int allocation = 0;  // its weight

  const T& Get() const { return value; }
};

// What is stored under the experiment's name.
struct ExperimentData {
  bool experimentAssigned = false;
  std::string assignedVariantID;
};

// Has its variant from the moment it is made.
template <class T>
class Experiment {
 public:
  using Variant = ExperimentVariant<T>;
  std::vector<Variant> variants;
  std::string experimentName;
  Variant assignedVariant;
  bool variantAssigned = false;

  Experiment() = default;
  // The callback hears of a variant that has just been drawn.
  Experiment(std::vector<Variant> given, std::string name,
             const std::function<void(const Experiment&)>& variantAssignedCallback)
      : variants(std::move(given)), experimentName(std::move(name)) {
    Load();
    if (variantAssigned) return;
    std::vector<std::pair<Variant, int>> weighted;
    for (const Variant& variant : variants) weighted.push_back({variant, variant.allocation});
    assignedVariant = ItemPicker::Pick(weighted).value();
    variantAssigned = true;
    if (variantAssignedCallback) variantAssignedCallback(*this);
    Save();
  }

  const Variant* GetVariantByID(const std::string& id) const {
    for (const Variant& variant : variants) {
      if (variant.variantID == id) return &variant;
    }
    return nullptr;
  }

 private:
  // A variant that no longer exists counts as none.
  void Load() {
    auto stored = framework::DataManager::instance->Load<ExperimentData>(experimentName);
    const Variant* variant = GetVariantByID(stored.assignedVariantID);
    if (!variant) return;
    assignedVariant = *variant;
    variantAssigned = stored.experimentAssigned;
  }
  void Save() const {
    engine::Guarded(experimentName, [&] {
      framework::DataManager::instance->Save(ExperimentData{true, assignedVariant.variantID}, experimentName);
    });
  }
};

class ExperimentsController : public framework::OneOfScene<ExperimentsController> {
 public:
  // The names of an experiment and of the variant that it has just got.
  engine::Event<const std::string&, const std::string&> ExperimentSet;

  Experiment<bool> appAutoCloseOnBackground;  // the program ends after some time in the background
  Experiment<int> notificatioHours;           // between two reminders
  // After so many game overs, a player who knows only one game is shown the others.
  Experiment<int> gameOversToForceMainMenu;

 protected:
  void OnRegistered() override;

 private:
  engine::Routine Announce(std::string name, std::string variant);
};

}  // namespace kivora
