#include "hub_services/analytics/experiments.h"

namespace kivora {

using namespace engine;

void ExperimentsController::OnRegistered() {
  auto announce = [this](const auto& experiment) {
    Run(Announce(experiment.experimentName, experiment.assignedVariant.variantID));
  };
  appAutoCloseOnBackground = {{{false, "false", 5}, {true, "true", 95}}, "app_autoclose", announce};
  notificatioHours = {{{24, "24", 80}, {48, "48", 10}, {72, "72", 10}}, "notification_hours", announce};
  gameOversToForceMainMenu = {{{999, "999", 50}, {5, "5", 50}}, "game_overs_for_menu", announce};
}

// Late enough for everybody who subscribes in their start.
Routine ExperimentsController::Announce(std::string name, std::string variant) {
  for (int i = 0; i < 5; ++i) co_await FrameEnd();
  ExperimentSet(name, variant);
}

REGISTER_RECORD(ExperimentData, experimentAssigned, assignedVariantID);
REGISTER(ExperimentsController, ExperimentSet);

}  // namespace kivora
