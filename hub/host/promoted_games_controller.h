// Apps of others that the catalogue promotes: which of them it shows, and how they are opened.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/device/http.h"
#include "hub/host/game_entry.h"
#include "hub/host/user_infos_getter.h"

namespace kivora {
using namespace engine;

struct PromotedGameEntry {
  Ref<GameEntry> gameEntry;
  int indexInGameList = 2;  // its place in the catalogue, at least the second
  bool canShow = false;     // to this player; known once PromotedGamesReady is raised
};

// The advertisers' present links, as they are fetched.
struct PromotedGameInfos {
  std::string bundleID, link;
};
struct PromotedGameInfosCollection {
  std::vector<PromotedGameInfos> values;
};

// Opening an app starts it where it is installed. Otherwise the advertiser's link is followed until it has
// led to the app's page in the store.
class PromotedGamesController : public framework::OneOfScene<PromotedGamesController> {
 public:
  float urlLoadTimeout = 8;  // seconds
  std::string storePage = "https://play.google.com/store/apps/details?id=";

  std::string
      offerLinksAddress;  // ".../offer_links.json": a list of PromotedGameInfos; empty: nothing is promoted
  std::vector<PromotedGameEntry> promotedGames;
  Event<>
      PromotedGamesReady;  // at most once: who may see which app is known, and the player knows some games

  // Starts an installed app; false when there is none of that name. A desktop has none.
  std::function<bool(const std::string& packageName)> startInstalledApp;

  // `loadedCallback` gets the address of the store's page, however late it comes.
  void LoadPromotedGame(const std::string& url, const std::string& packageName,
                        std::function<void(const std::string&)> loadedCallback);
  void OnStart() override;

 private:
  Routine RetrievePromotedGameUrls();
  void OnAllUserInfoRetrived(const UserInfos& infos);
  void OnMainMenuReloaded();
  bool isReady_ = false;

  Routine Follow(std::shared_ptr<HttpRequest> request);
  Routine CountTime();
  Ref<Task> following_, counting_;
  std::function<void(const std::string&)> StoreUrlLoaded_;
};

}  // namespace kivora
