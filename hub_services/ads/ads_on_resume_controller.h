// Asks for an interstitial when the player comes back to the program.
#pragma once

#include "framework/one_of_scene.h"

namespace kivora {
using namespace engine;

class AdsOnResumeController : public framework::OneOfScene<AdsOnResumeController> {
 public:
  bool isAdsEnabled = true;  // unless the remote configuration says otherwise
  std::string interName;     // of the interstitial unit; empty: the default one

  static bool IsAdsOnResumeAllowed();

  void OnStart() override;
  void OnPause(bool paused) override;

 private:
  Routine AskSoon();
  Ref<Task> waiting_;
};

}  // namespace kivora
