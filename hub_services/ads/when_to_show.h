// How often interstitials may interrupt the player.
#pragma once

#include <string>

namespace kivora {

// When the last full-screen ad of this run closed.
struct AdsIntervals {
  static void OnAdsWatch();             // an interstitial or a rewarded video has closed
  static double secondsAfterLastAds();  // since the start of the run while there was none
  static double secondsAfterInit();     // of the run
  static double firstLauncDate();       // of the program, ever; UTC. The hub keeps it
  static double secondsAfterFirstLaunch();
};

// The rule of one interstitial unit, in seconds. Values marked remote follow the remote configuration as soon
// as it has arrived.
struct IntervalsSettings {
  float delayBetweenAds = 0;
  bool isRemote = false;
  std::string remoteKeyCustom{};  // empty: "inter_delay"
  float delayFirst = -1;          // before the first one of a run; negative: no different
  bool isRemoteFirst = false;
  std::string remoteKeyFirstCustom{};  // empty: "first_inter_delay"

  float DelayCurrent() const;
  bool isAdsAllowed() const;
  // Any unit has shown an interstitial under its rule: the first delay is over for all of them.
  static void SetAdsShowed();
};

}  // namespace kivora
