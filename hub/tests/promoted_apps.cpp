#include "hub/catalogue/ui_controller.h"
#include "hub/host/promoted_games_controller.h"
#include "hub/tests/trial.h"
#include "hub_services/analytics/consent_dialog.h"
#include "hub_services/analytics/outside.h"

namespace kivora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* kLink = "https://ads.example.org/1";
constexpr const char* kStore = "https://play.google.com/store/apps/details?id=com.example.boats";

struct Promoted : Trial {
  explicit Promoted(const std::shared_ptr<FakeNetwork>& network) : Trial({.network = network}) {
    network->answers[kLink] = {"", 0};
    Entry("bell")->promotedGameSettings = {true, {}, kLink, "com.example.boats"};
    Tap("Screen/Bell");
    Run(0.1s);
  }
};

TEST(PromotedApp, StartsWhereItIsInstalled) {
  Trial trial;
  std::vector<std::string> started;
  PromotedGamesController::instance->startInstalledApp = [&](const std::string& name) {
    started.push_back(name);
    return true;
  };
  trial.Entry("bell")->promotedGameSettings = {true, {}, kLink, "com.example.boats"};
  trial.Tap("Screen/Bell");
  trial.WaitForCatalogue();
  EXPECT_THAT(started, ElementsAre("com.example.boats"));
  EXPECT_THAT(trial.Told(), ElementsAre("LoadGameStarted bell", "MainMenuReloadBegin", "MainMenuReloaded"));
}

TEST(PromotedApp, ItsLinkIsFollowedToTheStoreAndNowhereElse) {
  auto network = std::make_shared<FakeNetwork>();
  Promoted trial(network);
  network->answers[kLink].visited = {
      kLink, "http://count.example.org",
      "https://evil.example.org/?to=https://play.google.com/store/apps/details?id="};
  trial.Run(0.1s);
  EXPECT_THAT(trial.device().openedLinks, IsEmpty());
  network->answers[kLink].visited.push_back(kStore);
  trial.Run(0.1s);
  EXPECT_THAT(trial.device().openedLinks, ElementsAre(kStore));
  EXPECT_TRUE(network->requests.at(0)->isFinished);
  trial.Run(10s);
  EXPECT_FALSE(trial.Find("alert(Clone)"));
}

TEST(PromotedApp, ALateStoreOpensAfterTheMessageButNeverOverAGame) {
  for (bool plays : {false, true}) {
    auto network = std::make_shared<FakeNetwork>();
    Promoted trial(network);
    trial.Run(7.8s);
    EXPECT_FALSE(trial.Find("alert(Clone)"));
    trial.Run(0.3s);
    trial.AnswerAlert();
    trial.WaitForCatalogue();
    if (plays) trial.Launch("lantern");
    network->answers[kLink].visited = {kStore};
    trial.Run(0.2s);
    EXPECT_EQ(trial.device().openedLinks.size(), plays ? 0u : 1u);
    EXPECT_EQ(trial.host().isPlayingGame(), plays);
  }
  Promoted trial(std::make_shared<FakeNetwork>());
  trial.Launch("lantern");
  trial.Run(10s);
  EXPECT_FALSE(trial.Find("alert(Clone)")) << "nor does the message";
}

// --- Which apps are shown ---

struct KnownDevice : AdvertisingIds {
  std::string id;
  explicit KnownDevice(std::string name) : id(std::move(name)) {}
  void Request(Answer answer) override { answer(id, true, ""); }
};

TEST(PromotedApp, IsShownWhereItsAdvertiserWantsIt) {
  constexpr const char *kOffers = "https://ads.example.org/offer_links.json",
                       *kPlace = "https://geo.example.org";
  struct {
    const char* what;
    std::string country, device, offers;
    bool isShown;
  } cases[] = {
      {"wanted", "US", "me",
       R"([{"bundleID":"other","link":"x"},{"bundleID":"boats","link":"https://go?to="}])", true},
      {"another country", "us", "me", R"([{"bundleID":"boats","link":"https://go?to="}])", false},
      {"an unknown device", "US", "", R"([{"bundleID":"boats","link":"https://go?to="}])", false},
      {"no link", "US", "me", R"([{"bundleID":"other","link":"x"}])", false},
      {"no list", "US", "me", "<html>Sign in", false},
  };
  for (const auto& [what, country, device, offers, isShown] : cases) {
    SCOPED_TRACE(what);
    auto network = std::make_shared<FakeNetwork>();
    network->answers[kOffers] = {offers};
    network->answers[kPlace] = {R"({"status":"success","city":"X","countryCode":")" + country + "\"}"};
    Trial trial({.network = network, .beforeScene = [name = device](App&) {
                   Outside().advertisingIds = std::make_shared<KnownDevice>(name);
                 }});
    PromotedGamesController& promoted = *PromotedGamesController::instance;
    Ref<GameEntry> boats = Object::Create("Boats", framework::hub->root)->Add<GameEntry>();
    boats->promotedGameSettings = {true, {"CA", "US"}, "", "boats"};
    promoted.promotedGames = {{boats, 2}};
    trial.Entry("bell")->balanceRequiredToUnlock = 51;  // the other game's price is 100
    int ready = 0;
    promoted.PromotedGamesReady.Add([&] { ++ready; });
    for (const char* id : {"a", "b"}) PlayedGameIds().Add(id);
    promoted.offerLinksAddress = kOffers;
    UserInfosGetter::instance->url = kPlace;
    promoted.OnStart();
    UserInfosGetter::instance->OnStart();
    trial.Run(0.2s);

    EXPECT_EQ(promoted.promotedGames[0].canShow, isShown);
    EXPECT_EQ(ready, 0);  // the player knows two games
    if (!isShown) continue;
    EXPECT_EQ(boats->promotedGameSettings.promotedURL,
              "https://go?to=0_me&tt_sub_aff=1&tt_advertising_id=me");
    EXPECT_EQ(boats->balanceRequiredToUnlock, 75);
    trial.Launch("bell");
    trial.host().BackToMainMenu(0);
    trial.WaitForCatalogue();
    EXPECT_EQ(ready, 1);
    trial.Launch("bell");
    trial.host().BackToMainMenu(0);
    trial.WaitForCatalogue();
    EXPECT_EQ(ready, 1);
  }
}

TEST(PromotedApp, StandsAmongTheGamesOfTheCatalogue) {
  constexpr const char* kOffers = "https://ads.example.org/offer_links.json";
  auto network = std::make_shared<FakeNetwork>();
  network->answers[kOffers] = {R"([{"bundleID":"com.example.boats","link":"https://go?to="}])"};
  Play play("hub", "Catalogue", {.network = network, .beforeScene = [](App&) {
                                   ConsentAnswer{}.Save();
                                   for (const char* id : {"a", "b", "c"}) PlayedGameIds().Add(id);
                                 }});
  play.Run(0.3s);
  for (const Ref<GameEntryPanel>& tile : UIController::instance->gameEntryPanels) {
    tile->entry->loadFromStreamingAssets = false;  // as if it had been made
    tile->CheckUnlocked();
  }
  Ref<GameEntryPanel>& seed = UIController::instance->seedEntryPanel;  // may be an object of the scene, too
  seed = seed->object->Copy(play.Find("Menu"))->Get<GameEntryPanel>();
  seed->object->SetActive(false);
  UserInfosGetter::instance->userInfos = {{"GB", "success"}, "me"};
  PromotedGamesController::instance->offerLinksAddress = kOffers;
  PromotedGamesController::instance->OnStart();
  play.Run(0.3s);
  play.Shot("unlocking/promoted");
  const GameEntryPanel& tile = *UIController::instance->gameEntryPanels.back();
  EXPECT_EQ(tile.titleText->Get<Text>()->text, "PAPER BOATS");
  EXPECT_EQ(tile.object->Parent()->GetAllBelow<GameEntryPanel>().at(2).Get(), &tile);
  play.Tap(tile.playButton ? tile.playButton : tile.wholePanelPlayButton);
  play.Run(0.1s);
  EXPECT_EQ(network->requests.back()->url, "https://go?to=0_me&tt_sub_aff=1&tt_advertising_id=me");
}

}  // namespace
}  // namespace kivora
