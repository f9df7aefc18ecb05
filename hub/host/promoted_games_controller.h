// Opens apps of others that the catalogue promotes.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/device/http.h"
#include "hub_services/analytics/one_of_scene.h"

namespace kivora {
using namespace engine;

// Starts the app where it is installed. Otherwise it follows the advertiser's link until that has led to the
// app's page in the store.
class PromotedGamesController : public OneOfScene<PromotedGamesController> {
 public:
  float urlLoadTimeout = 8;  // seconds
  std::string storePage = "https://play.google.com/store/apps/details?id=";

  // Starts an installed app; false when there is none of that name. A desktop has none.
  std::function<bool(const std::string& packageName)> startInstalledApp;

  // `loadedCallback` gets the address of the store's page, however late it comes.
  void LoadPromotedGame(const std::string& url, const std::string& packageName,
                        std::function<void(const std::string&)> loadedCallback);

 private:
  Routine Follow(std::shared_ptr<HttpRequest> request);
  Routine CountTime();
  Ref<Task> following_, counting_;
  std::function<void(const std::string&)> StoreUrlLoaded_;
};

}  // namespace kivora
