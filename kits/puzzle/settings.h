// What differs between the games that stand on the kit. A game writes it into its package.yaml:
//
//   preferences: unblockbar                  # the prefix of its PlayerPrefsManager
//   puzzle: { startBalance: 1000, interstitials: always, dialogsShowBanner: true }
#pragma once

#include "engine/engine.h"
#include "framework/player_prefs.h"

namespace puzzle {
using namespace engine;

struct Settings {
  std::string currency = "coins";  // the key of the balance
  int startBalance = 10;
  bool keepsBestBalance = false;  // adds up all that was ever earned

  // When CUtils::ShowInterstitialAd asks the hub. The hub's own rules come on top.
  enum class Interstitials {
    kPeriodic,            // when the configured period has passed since the last request
    kPeriodicAfterClose,  // the same, since the last one that was seen
    kAlways,
    kAfterLevels,  // once more than two levels were solved
  } interstitials = Interstitials::kPeriodic;
  bool interstitialOnResume = false;
  bool dialogsShowBanner = false;

  // Addresses. What has none does nothing.
  std::string storeLink;   // the id of an app is added
  std::string pageLink;    // the id of a page is added
  std::string probeLink;   // answers with some text when the device is online
  std::string makersLink;  // more games of the same makers
  std::string keysLink;    // the remote key file
};

// Of the running game.
const Settings& GameSettings();

using framework::Saved;

}  // namespace puzzle
