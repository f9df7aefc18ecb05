#include <atomic>
#include <thread>

#include "hub/host/app_reloader.h"
#include "hub/tests/trial.h"
#include "hub_services/analytics/experiments.h"

namespace kivora {
namespace {

TEST(Background, EndsTheProgramWhenItStaysThereAfterSomeLaunches) {
  struct {
    const char* what;
    int launchesWanted;
    const char* variant;
    bool comesBack, ends;
  } cases[] = {{"stays away", 1, "true", false, true},
               {"comes back", 1, "true", true, false},
               {"too few launches", 2, "true", false, false},
               {"another variant", 1, "false", false, false}};
  for (const auto& [what, launchesWanted, variant, comesBack, ends] : cases) {
    SCOPED_TRACE(what);
    Trial trial;
    framework::DataManager::instance->Save(ExperimentData{true, variant}, "app_autoclose");
    Object::Create("Experiments", framework::hub->root)->Add<ExperimentsController>();
    auto hasEnded = std::make_shared<std::atomic<bool>>(false);
    *AppReloader::endProcess = [hasEnded] { *hasEnded = true; };
    Ref<AppReloader> reloader = Loader::instance->object->Add<AppReloader>();
    reloader->_launchesToKill = launchesWanted;
    reloader->_secondsToKill = comesBack ? 1 : 0;
    trial.Launch("bell");
    trial.Pause();
    if (comesBack) trial.Resume();
    // Until the thread that ends the program has let go of it: then it has made up its mind.
    for (int i = 0; i < 1000 && hasEnded.use_count() > 2; ++i) std::this_thread::sleep_for(10ms);
    EXPECT_EQ(*hasEnded, ends);
  }
}

}  // namespace
}  // namespace kivora
