// Asks for an interstitial when the player comes back to the program while a game runs.
#pragma once

#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

// Whether an ad shows is the business of the advertising; nothing is asked twice, and nothing again.
class AsksOnReturn : public Component {
 public:
  int frames = 2;  // between the return and the request
  void OnPause(bool paused) override;

 protected:
  virtual bool MayAsk() const { return true; }   // at the return
  virtual bool IsReady() const { return true; }  // until then it waits
  virtual void Ask() = 0;

 private:
  Routine Wait();
  Ref<Task> waiting_;
};

// What games put into their scene.
class AdsOnResumeController : public SingletonMono<AdsOnResumeController, SingletonRules{}, AsksOnReturn> {
 public:
  bool waitsForAds = false;  // until rewarded videos can be asked for; otherwise without ads nothing happens
  static bool IsAdsOnResumeAllowed() { return true; }

 protected:
  bool IsReady() const override;
  void Ask() override;
};

}  // namespace framework
