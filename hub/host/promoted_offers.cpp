// Which promoted apps the catalogue shows to this player, where they lead, and what they cost.
#include <algorithm>

#include "engine/core/strings.h"
#include "engine/scene/data.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"
#include "hub/host/promoted_games_controller.h"

namespace kivora {

namespace {

constexpr size_t kPlayedGames = 3;  // before anything is promoted

// What the advertiser's link needs to know.
std::string WithAdvertisingId(const std::string& link, const std::string& id) {
  return Replaced(link + "0_GAID&tt_sub_aff=1&tt_advertising_id=GAID", "GAID", id);
}

// Between those of the games around that place of the catalogue.
int PriceAt(int indexInGameList, int present) {
  const std::vector<Ref<GameEntry>>& games = Loader::instance->games;
  if (indexInGameList < 2 || size_t(indexInGameList) > games.size()) return present;
  const int64_t before = games[size_t(indexInGameList - 2)]->balanceRequiredToUnlock;
  return int((before + games[size_t(indexInGameList - 1)]->balanceRequiredToUnlock) / 2);
}

}  // namespace

void PromotedGamesController::OnStart() {
  if (!offerLinksAddress.empty()) Run(RetrievePromotedGameUrls());
}

Routine PromotedGamesController::RetrievePromotedGameUrls() {
  std::shared_ptr<HttpRequest> request = App::Current().network->GetText(offerLinksAddress);
  while (!request->isFinished) co_await NextFrame();
  PromotedGameInfosCollection infos;
  try {
    if (!request->HasFailed()) ReadValue(infos, ParseData("{\"values\":" + request->body + "}"));
  } catch (const std::exception& e) {
    LogWarning("the links of promoted apps can't be read: ", e.what());
  }
  if (infos.values.empty()) co_return;
  for (const PromotedGameInfos& info : infos.values) {
    for (const PromotedGameEntry& promoted : promotedGames) {
      PromotedGameSettings& settings = promoted.gameEntry->promotedGameSettings;
      if (settings.packageName == info.bundleID) settings.promotedURL = info.link;
    }
  }
  Ref<UserInfosGetter> getter = UserInfosGetter::instance;
  if (!getter) co_return;
  if (getter->userInfos.allDataRetrived()) OnAllUserInfoRetrived(getter->userInfos);
  else getter->AllUserInfoRetrived.Add(this, &PromotedGamesController::OnAllUserInfoRetrived);
}

void PromotedGamesController::OnAllUserInfoRetrived(const UserInfos& infos) {
  for (PromotedGameEntry& promoted : promotedGames) {
    PromotedGameSettings& settings = promoted.gameEntry->promotedGameSettings;
    const std::vector<std::string>& countries = settings.availableCountryCodes;
    const bool isAvailable =
        std::find(countries.begin(), countries.end(), infos.geoData.countryCode) != countries.end();
    promoted.canShow = isAvailable && !infos.advertisingID.empty() && !settings.promotedURL.empty();
    if (promoted.canShow) settings.promotedURL = WithAdvertisingId(settings.promotedURL, infos.advertisingID);
    int& price = promoted.gameEntry->balanceRequiredToUnlock;
    price = PriceAt(promoted.indexInGameList, price);
  }
  OnMainMenuReloaded();
  if (!isReady_) Loader::instance->MainMenuReloaded.Add(this, &PromotedGamesController::OnMainMenuReloaded);
}

void PromotedGamesController::OnMainMenuReloaded() {
  if (KivoraDataManager::playedGameIds().size() < kPlayedGames) return;
  Loader::instance->MainMenuReloaded.Remove(this, &PromotedGamesController::OnMainMenuReloaded);
  isReady_ = true;
  PromotedGamesReady();
}

REGISTER_RECORD(PromotedGameEntry, gameEntry, indexInGameList);
REGISTER_RECORD(PromotedGameInfos, bundleID, link);
REGISTER_RECORD(PromotedGameInfosCollection, values);

}  // namespace kivora
