// Asks for an interstitial when the player comes back to the program while a game runs.
#pragma once

#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

// Whether one shows is the business of the advertising; nothing is asked twice, and nothing again.
class AdsOnResumeController : public SingletonMono<AdsOnResumeController> {
 public:
  int frames = 2;            // between the return and the request
  bool waitsForAds = false;  // until rewarded videos can be asked for; otherwise without ads nothing happens

  static bool IsAdsOnResumeAllowed() { return true; }
  void OnPause(bool paused) override;

 private:
  Routine Ask();
  Ref<Task> waiting_;
};

}  // namespace framework
