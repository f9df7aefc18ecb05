// The records of the catalogue.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/scene/component.h"

namespace kivora {
using namespace engine;

// What makes an entry the advertisement of an app in a store instead of a game.
struct PromotedGameSettings {
  bool isPromotedGame = false;
  std::vector<std::string> availableCountryCodes;
  std::string promotedURL;  // leads to the store's page
  std::string packageName;  // of the app
};

// One game of the catalogue. The record stands on an object of its own below the hub's root. A game that is
// packed with the program needs no more than its id.
class GameEntry : public Component {
 public:
  std::string displayName;
  std::string gameID;                   // the name of its package, of its folder and of its counters
  std::string gamePackageName;          // under which reports count it, unless empty
  bool loadFromStreamingAssets = true;  // the program has the package; otherwise it comes from the network
  PromotedGameSettings promotedGameSettings;
  std::string serverLocation;            // empty: "download/<gameID>.zip" among the program's own files
  std::string gameAssetBundleName;       // empty: "<gameID>.pack"
  std::string resourcesAssetBundleName;  // empty: it has no second package
  std::string openingSceneName;          // empty: the first of the package
  Ref<Sprite> icon;
  int balanceRequiredToUnlock = 0;
  int minutesToUnlock = 1440;
  std::string recordLabel;     // of the number on its tile, as a best score
  std::string recordPrefName;  // the preference that holds it, a whole number
  std::string notificationTitle, notificationMessage, notificationIconName;
  Event<> OnBeforeSceneLoad;
  Event<> OnBecomeUnlocked;

  // Such an address is never a file of the program.
  bool IsInCloud() const { return serverLocation.starts_with("https://"); }
  std::string Location() const { return Or(serverLocation, "download/" + gameID + ".zip"); }
  std::string ArchiveName() const { return Or(gameAssetBundleName, gameID + ".pack"); }

 private:
  static std::string Or(const std::string& value, const std::string& usual) {
    return value.empty() ? usual : value;
  }
};

// A choice of games under a name.
struct GameEntriesConfiguration {
  std::string name;
  std::vector<Ref<GameEntry>> games;
};

}  // namespace kivora
