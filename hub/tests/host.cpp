#include <chrono>
#include <iostream>
#include <thread>

#include "engine/tests/server.h"
#include "hub/host/game_downloader.h"
#include "hub/tests/trial.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/house_ads.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/experiments.h"
#include "hub_services/services.h"

namespace kivora {
namespace {

using testing::ElementsAre;

TEST(Launch, FetchesAGameOnceAndOffersANewBestBeforeTheSecondTime) {
  Trial trial;
  trial.app().Draw();
  auto tap = std::chrono::steady_clock::now();
  trial.Tap("Screen/Bell");
  trial.RunUntil([&] { return trial.host().isPlayingGame(); });
  trial.app().Draw();
  std::cout
      << "from the tap to the first picture: "
      << std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - tap).count()
      << " ms\n";
  EXPECT_TRUE(trial.IsVisible("Screen/Play"));
  EXPECT_THAT(trial.Told(), ElementsAre("LoadGameStarted bell", "DownloadStarted bell",
                                        "DownloadSuccess bell", "GameSuccesfullyLaunched bell"));
  EXPECT_EQ(trial.StoredText("played_game_ids"), R"({"array":["bell"]})");
  EXPECT_EQ(trial.StoredText("games_open_count"), R"({"array":["bell"]}-dict-{"array":[1]})");
  EXPECT_EQ(trial.StoredText("last_loaded_game"), R"({"value":"bell"})");

  trial.Key(Key::kEscape);
  trial.WaitForCatalogue();
  EXPECT_THAT(trial.Told(),
              ElementsAre("BackButtonFromGamePressed bell", "MainMenuReloadBegin", "MainMenuReloaded"));
  EXPECT_EQ(trial.StoredText("last_loaded_game"), R"({"value":""})");

  trial.Tap("Screen/Bell");
  trial.Run(0.5s);
  EXPECT_THAT(trial.Told(), ElementsAre("GamePlayedSecondTime bell"));
  trial.Tap("Screen/Bell");
  trial.Run(0.5s);
  EXPECT_THAT(trial.Told(), ElementsAre("LoadGameStarted bell", "GameAlreadyDownloaded bell",
                                        "GameSuccesfullyLaunched bell"));
}

TEST(Launch, FetchesAGameFromAServer) {
  struct LocalHttp : Http {
    bool IsReachable() const override { return true; }
  };
  Trial trial({.network = std::make_shared<LocalHttp>()});
  const std::string zip = ReadFile(trial.app().options.packagesFolder + "/download/bell.zip");
  Server server([&](Server::Visitor& visitor) {
    visitor.HearUntil("\r\n\r\n");
    visitor.Say(Join("HTTP/1.1 200 OK\r\nContent-Length: ", zip.size(), "\r\n\r\n", zip));
  });
  trial.Entry("bell")->loadFromStreamingAssets = false;
  trial.Entry("bell")->serverLocation = server.url;
  trial.Tap("Screen/Bell");
  for (int i = 0; i < 600 && !trial.host().isPlayingGame(); ++i) {
    trial.Frames(1);
    std::this_thread::sleep_for(2ms);  // the server's time is real
  }
  EXPECT_TRUE(trial.IsVisible("Screen/Play"));
}

TEST(Launch, ADownloadThatHasFailedCanBeTriedAgain) {
  constexpr const char* kAddress = "https://example.org/bell.zip";
  auto network = std::make_shared<FakeNetwork>();
  Trial trial({.network = network});
  Ref<GameEntry> entry = trial.Entry("bell");
  entry->serverLocation = kAddress;
  const Ref<GameDownloader> downloader = New<GameDownloader>(entry);
  for (bool isThere : {false, true}) {
    if (isThere) network->answers[kAddress] = {"a game"};
    entry->Run(downloader->DownloadGame());
    trial.Run(0.2s);
    EXPECT_EQ(downloader->error, !isThere);
  }
  EXPECT_EQ(downloader->downloadedData, "a game");
}

// A zip with these files.
std::string Zip(const std::vector<ArchiveEntry>& files) {
  TemporaryFolder folder;
  WriteArchive(folder.Path() + "/some.zip", files);
  return ReadFile(folder.Path() + "/some.zip");
}

TEST(Launch, FailuresEndInAMessageAndTheCatalogueAndTheNextTryWorks) {
  constexpr const char* kAddress = "https://example.org/bell.zip";
  const std::string packages = [] {
    Trial trial;
    return trial.app().options.packagesFolder;
  }();
  const std::string package = ReadFile(packages + "/bell.pack"), other = ReadFile(packages + "/lantern.pack"),
                    good = ReadFile(packages + "/download/bell.zip");
  struct {
    const char* what;
    FakeNetwork::Answer answer;
    const char* logged = "";
    bool isOnline = true;
    const char* scene = "";
  } cases[] = {
      {"no network", {good}, "", false},
      {"not found", {good, 404}},
      {"a stall", {good, 0}},
      {"a sign-in page", {"<html>Welcome to our hotel"}, "the package of \"bell\""},
      {"a torn file", {good.substr(0, good.size() / 2)}, "the package of \"bell\""},
      {"another folder", {Zip({{"ball/bell.pack", package}})}, "expected a file bell/bell.pack"},
      {"a way out", {Zip({{"bell/bell.pack", package}, {"../escaped", "x"}})}, "refused to unpack"},
      {"no package inside", {Zip({{"bell/bell.pack", "x"}})}, "the game \"bell\""},
      {"another game inside", {Zip({{"bell/bell.pack", other}})}, "found that of \"lantern\""},
      {"a missing scene", {good}, "no such scene", true, "Cellar"},
  };
  for (const auto& [what, answer, logged, isOnline, scene] : cases) {
    SCOPED_TRACE(what);
    auto network = std::make_shared<FakeNetwork>();
    Trial trial({.network = network});
    if (*logged) trial.ExpectError(logged);
    network->answers[kAddress] = answer;
    network->isReachable = isOnline;
    Ref<GameEntry> entry = trial.Entry("bell");
    entry->serverLocation = kAddress;
    entry->loadFromStreamingAssets = false;
    entry->openingSceneName = scene;

    trial.Tap("Screen/Bell");
    trial.RunUntil([&] { return trial.IsVisible("alert(Clone)/Dialog/Sheet"); }, 12s);
    trial.Run(0.3s);
    if (!isOnline) trial.Shot("host/alert");
    EXPECT_THAT(trial.TextOf("alert(Clone)/Dialog/Sheet/Message"), testing::HasSubstr("internet connection"));
    EXPECT_FALSE(std::filesystem::exists(trial.Folder("bell")));
    EXPECT_FALSE(std::filesystem::exists(trial.Folder(".unpacking")));
    EXPECT_FALSE(std::filesystem::exists(trial.Folder("escaped")));
    EXPECT_EQ(KivoraDataManager::lastLoadedGameName.Get(), "");
    EXPECT_EQ(KivoraDataManager::gameLaunches, 0);
    trial.AnswerAlert();
    trial.Key(Key::kEscape);  // a second answer, or one too many
    trial.Run(0.3s);
    trial.WaitForCatalogue();
    std::vector<std::string> told = trial.Told();
    EXPECT_EQ(std::count(told.begin(), told.end(), "DownloadError bell"), 1);
    EXPECT_EQ(std::count(told.begin(), told.end(), "MainMenuReloadBegin"), 1);
    EXPECT_TRUE(network->requests.empty() || network->requests[0]->isFinished);

    network->answers[kAddress] = {good};
    network->isReachable = true;
    entry->openingSceneName = "";
    trial.Tap("Screen/Bell");
    trial.RunUntil([&] { return trial.host().isPlayingGame(); }, 5s);
    EXPECT_TRUE(trial.IsVisible("Screen/Play"));
  }
}

TEST(Launch, AGameWhoseNextSceneDoesNotOpenIsLeftAndFetchedAnew) {
  Trial trial;
  trial.ExpectError("no such scene");
  bool isDamaged = true;
  trial.host().GameSuccesfullyLaunched.Add([&](const Ref<GameEntry>&) {
    if (isDamaged) Stage().Load("Cellar");
  });
  trial.Launch("bell");
  trial.Run(0.1s);
  EXPECT_FALSE(std::filesystem::exists(trial.Folder("bell")));
  isDamaged = false;
  trial.AnswerAlert();
  trial.WaitForCatalogue();
  EXPECT_EQ(KivoraDataManager::lastLoadedGameName.Get(), "");
  trial.Launch("bell");
  EXPECT_TRUE(trial.IsVisible("Screen/Play"));
}

TEST(Return, PutsBackWhatAGameHasChanged) {
  Trial trial;
  Physics::Settings settings = Space().settings;
  size_t objects = Stage().ObjectCount();
  trial.Launch("lantern");
  trial.Run(0.2s);
  ASSERT_NE(Space().settings, settings);
  ASSERT_TRUE(trial.Find("Keeper") && trial.Find("Sleeper") && *lantern::Lantern::lastPicture);

  trial.Tap("Leave");  // the game asks the program to end
  trial.WaitForCatalogue();
  EXPECT_FALSE(trial.app().HasQuit());
  EXPECT_EQ(lantern::Lantern::Saves(), 1);
  EXPECT_EQ(Space().settings, settings);
  EXPECT_TRUE(trial.app().audio->effectsOn);
  EXPECT_EQ(Time().framesPerSecond, 60);
  EXPECT_EQ(Time().scale, 1);
  EXPECT_TRUE(Touches().multiTouch);
  EXPECT_FALSE(*lantern::Lantern::lastPicture);
  trial.Run(25s);
  EXPECT_EQ(*lantern::Lantern::lateActions, 0);
  EXPECT_EQ(Stage().ObjectCount(), objects);
}

TEST(Return, EndsAlsoASceneThatComesInTheLastMoment) {
  Trial trial;
  const size_t objects = Stage().ObjectCount();
  trial.Launch("lantern");
  trial.Run(0.2s);
  trial.host().BackToMainMenu(0);
  trial.RunUntil(&KivoraReloader::isReloading);
  trial.Frames(1);
  Stage().Load("Night");
  trial.WaitForCatalogue();
  EXPECT_EQ(Stage().ObjectCount(), objects) << "nor does anything stay that it wanted to keep";
}

// Or a round could still be lost there, and with it what the player has just kept.
TEST(Return, LeavesTheGameStandingStill) {
  Trial trial;
  trial.Launch("bell");
  trial.host().BackToMainMenu(1.5f);
  trial.Frames(1);
  const double now = Time().now;
  trial.Run(1s);
  EXPECT_TRUE(trial.host().isReturning());
  EXPECT_EQ(Time().now, now);
}

TEST(Return, HappensOnceHoweverOftenItIsAskedFor) {
  Trial trial;
  trial.Launch("lantern");
  trial.Run(0.2s);
  trial.Told();
  int called = 0;
  trial.Key(Key::kEscape);
  trial.Tap("#BackToKivoraButton/back-button(Clone)/Key");
  trial.host().BackToMainMenu(9, [&] { ++called; });
  trial.host().LoadGame(trial.Entry("bell"));
  trial.host().LoadGame(trial.Entry("lantern"));
  trial.Run(3s);
  EXPECT_EQ(called, 1);
  EXPECT_THAT(trial.Told(), ElementsAre("BackButtonFromGamePressed lantern", "MainMenuReloadBegin",
                                        "MainMenuReloaded", "LoadGameStarted bell", "DownloadStarted bell",
                                        "DownloadSuccess bell", "GameSuccesfullyLaunched bell"));
  // Another game, straight from this one.
  trial.host().LoadGame(trial.Entry("lantern"), true);
  trial.Run(1s);
  EXPECT_TRUE(trial.IsVisible("Light"));
  EXPECT_FALSE(trial.Find("Screen/Play"));
  // An ad on such a way leads elsewhere.
  trial.host().LoadGame(trial.Entry("lantern"), true);
  advertisedGames->onOpen("bell");
  trial.Run(1s);
  EXPECT_EQ(trial.host().loadedGameEntry, trial.Entry("bell")) << "what was chosen last";
}

TEST(Return, TheBackKeyClosesADialogFirst) {
  Trial trial;
  trial.Launch("lantern");
  trial.Find("Menu")->SetActive(true);
  trial.Run(0.5s);
  trial.Key(Key::kEscape);
  EXPECT_FALSE(trial.host().isReturning());
  trial.Run(0.5s);
  trial.Key(Key::kEscape);
  EXPECT_TRUE(trial.host().isReturning());
}

TEST(Balance, TellsWhatItPaysFor) {
  Trial trial;
  trial.Entry("bell")->balanceRequiredToUnlock = 120;
  trial.Launch("lantern");
  trial.Told();
  trial.Run(0.2s);
  trial.Tap("Light");
  EXPECT_THAT(trial.Told(), ElementsAre("Balance 60", "Increased 60"));
  trial.Tap("Light");
  EXPECT_THAT(trial.Told(), ElementsAre("Balance 120", "Available bell lantern", "Increased 60"));
  framework::KivoraEvents::AddCurrencyToUnlockGames(30);
  EXPECT_EQ(trial.StoredText("balance_to_unlock_games"), R"({"value":150})");
  framework::KivoraEvents::AddCurrencyToUnlockGames(-50);
  framework::KivoraEvents::AddCurrencyToUnlockGames(std::numeric_limits<int>::max());
  EXPECT_THAT(trial.Told(), ElementsAre("Balance 150", "Increased 30", "Balance 100", "Balance 2147483647",
                                        "Available bell", "Increased 2147483547"));
}

TEST(GameOver, TheFifthShowsTheOtherGamesToWhoKnowsOnlyOne) {
  for (bool knowsOne : {true, false}) {
    Trial trial;
    framework::DataManager::instance->Save(ExperimentData{true, "5"}, "game_overs_for_menu");
    Object::Create("Experiments", framework::hub->root)->Add<ExperimentsController>();
    if (!knowsOne) PlayedGameIds().Add("bell");
    trial.Launch("lantern");
    trial.Run(0.2s);
    for (int i = 0; i < 4; ++i) trial.Tap("Light");
    EXPECT_FALSE(trial.host().isReturning());
    trial.Told();
    trial.Tap("Light");
    EXPECT_EQ(trial.host().isReturning(), knowsOne);
    std::vector<std::string> told = trial.Told();
    EXPECT_EQ(std::count(told.begin(), told.end(), "ForceBackToMainMenu lantern"), knowsOne);
  }
}

TEST(Start, CountsAndFetchesGamesAnewForAnotherVersion) {
  Trial trial;
  int firstOpens = 0;
  trial.host().FirstOpen.Add([&] { ++firstOpens; });
  trial.Run(0.5s);
  EXPECT_EQ(firstOpens, 1);
  trial.Launch("bell");
  trial.Restart();
  EXPECT_TRUE(std::filesystem::exists(trial.Folder("bell")));
  trial.Run(0.5s);
  EXPECT_EQ(KivoraDataManager::openCount, 2);

  KivoraDataManager::savedInternalVersion = 9;
  trial.Restart();
  EXPECT_FALSE(std::filesystem::exists(trial.Folder("bell")));
  EXPECT_EQ(KivoraDataManager::openCount, 2);
}

TEST(Start, AGameThatIsNotWholeOrWasPackedAnewIsInstalledAgain) {
  Trial trial;
  trial.Launch("bell");
  const std::string archive = trial.Folder("bell/bell.pack"), present = ReadFile(archive);
  trial.Restart();
  WriteFile(archive, "that of an older program");
  trial.Launch("bell");
  EXPECT_EQ(ReadFile(archive), present);
  trial.Restart();
  std::filesystem::remove(archive);
  trial.Launch("bell");
  EXPECT_EQ(ReadFile(archive), present);
}

TEST(Start, OnlyPlainNamesAreFoldersOfGames) {
  for (const char* id : {"blocks", "merge2048", "SolitaireVelisk"}) EXPECT_TRUE(IsGameFolderName(id)) << id;
  for (const char* id :
       {"", ".", "..", "a/b", "/etc", "a\\b", "data", "preferences", "zorvane_data", "events.log"})
    EXPECT_FALSE(IsGameFolderName(id)) << id;
}

TEST(Advertising, ABannerStandsInTheCatalogueAndAReturnAsksForAnAd) {
  Trial trial({.beforeScene = ScriptedAds::Start});
  Ref<ScriptedAds> ads = trial.Get<ScriptedAds>();
  ads->object->SetParent(framework::hub->root);
  trial.Run(2s);
  EXPECT_EQ(ads->Count("show banner"), 1);
  trial.Launch("bell");
  trial.Run(300s);  // long enough since the last ad
  trial.host().BackToMainMenu(0);
  trial.WaitForCatalogue();
  EXPECT_EQ(ads->Count("show interstitial"), 1);
}

TEST(Advertising, AGameDecidesAboutTheBannerHoweverEarlyItOpens) {
  for (bool wantsIt : {false, true}) {
    Trial trial({.beforeScene = [](App&) { ScriptedAds::Create(); }});
    trial.Get<ScriptedAds>()->object->SetParent(framework::hub->root);
    trial.Launch("bell");
    ads::HideBanner();  // in its menu
    if (wantsIt) ads::ShowBanner();
    EXPECT_FALSE(AdNetworksManager::instance->IsBannerShowing()) << "there is none yet";
    trial.Run(3s);
    EXPECT_EQ(AdNetworksManager::instance->IsBannerShowing(), wantsIt);
  }
}

TEST(Advertising, AnAdOnTheWayBackLeadsToTheGameThatItShows) {
  Trial trial({.beforeScene = [](App&) {
    for (const char* consent : {"consent_ads", "consent_analytics"}) Stored().SetInt(consent, 1);
  }});
  advertisedGames->games = {{"bell", "Bell", ""}, {"lantern", "Lantern", ""}};
  StartServices();
  trial.Launch("bell");
  trial.Run(300s);
  trial.host().BackToMainMenu(0);
  trial.Run(1s);
  trial.Tap("page(Clone)/Content/Open");
  trial.Run(1s);
  EXPECT_TRUE(trial.IsVisible("Light"));
}

}  // namespace
}  // namespace kivora
