// Asks for an interstitial when the player comes back to the program.
#pragma once

#include "framework/ads_on_resume.h"

namespace kivora {
using namespace engine;

class AdsOnResumeController : public framework::AsksOnReturn {
 public:
  bool isAdsEnabled = true;  // unless the remote configuration says otherwise
  std::string interName;     // of the interstitial unit; empty: the default one

  static bool IsAdsOnResumeAllowed();
  void OnStart() override;

 protected:
  bool MayAsk() const override { return IsAdsOnResumeAllowed(); }
  void Ask() override;
};

}  // namespace kivora
