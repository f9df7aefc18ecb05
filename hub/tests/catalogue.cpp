#include <chrono>
#include <cstdlib>
#include <iostream>

#include "engine/audio/audio.h"
#include "engine/scene/data.h"
#include "engine/store/preferences.h"
#include "engine/ui/widgets.h"
#include "hub/catalogue/frame.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/tests/trial.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/house_ads.h"
#include "hub_services/analytics/consent_dialog.h"
#include "hub_services/analytics/experiments.h"

namespace kivora {
namespace {

using testing::ElementsAre;

// The whole hub as the program opens it, for a player who has answered the first question.
struct Menu : Play {
  explicit Menu(const std::string& scene = "CatalogueTrial", PlayOptions options = {})
      : Play("hub", scene, Answered(std::move(options))) {
    ExpectError("the lantern fell");  // one of its last callbacks fails
    Settle();
  }
  void Settle() {
    RunUntil([] { return bool(UIController::instance); });
    Run(0.3s);
  }
  Loader& host() { return *Loader::instance; }
  UIController& menu() { return *UIController::instance; }
  Ref<GameEntryPanel> Tile(const std::string& id) {
    for (const Ref<GameEntryPanel>& tile : menu().gameEntryPanels) {
      if (tile->entry->gameID == id) return tile;
    }
    return nullptr;
  }
  std::vector<std::string> Names(const Ref<Object>& section) {
    std::vector<std::string> ids;
    for (const Ref<GameEntryPanel>& tile : section->GetAllBelow<GameEntryPanel>())
      ids.push_back(tile->entry->gameID);
    return ids;
  }
  void Open(const std::string& id) {
    Tap(Tile(id)->object);
    RunUntil([&] { return host().isPlayingGame(); }, 5s);
    Run(0.3s);
  }
  void Leave() {
    Key(Key::kEscape);
    WaitForTiles();
  }
  void WaitForTiles() {
    RunUntil([&] { return !host().isReturning() && IsVisible("Content/Open"); }, 5s);
    Run(0.2s);
  }
  void Answer(const std::string& window, const char* answer) {
    Run(0.3s);
    Tap(window + "/Sheet/" + answer);
    Run(0.3s);
  }
};

TEST(Catalogue, LeadsToAGameAndBackAndShowsTheNewBest) {
  Menu menu;
  EXPECT_EQ(menu.Tile("bell")->recordText->text, "Rung 0");
  EXPECT_THAT(menu.Names(menu.menu().parentComingSoon), ElementsAre("attic"));
  menu.Open("bell");
  EXPECT_FALSE(menu.menu().isMainMenuActive());
  Stored().SetInt("bell_best", 12);
  menu.Key(Key::kEscape);
  menu.Shot("hub/leaving-1");
  EXPECT_TRUE(menu.IsVisible("Returning/Pill") && menu.Tile("bell")->object->IsActive())
      << "the tap is seen to have worked at once";
  EXPECT_EQ(menu.Tile("bell")->recordText->text, "Rung 12") << "it shines through";
  menu.Run(0.1s);
  menu.Shot("hub/leaving-2");
  menu.Run(0.4s);
  menu.Shot("hub/leaving-3");
  menu.RunUntil([&] { return !menu.host().isReturning(); }, 5s);
  EXPECT_TRUE(menu.IsVisible("Main/Returning")) << "its veil fades";
  menu.WaitForTiles();
  EXPECT_FALSE(menu.IsVisible("Main/Returning"));
  EXPECT_EQ(menu.Tile("bell")->recordText->text, "Rung 12");

  // The second time it first asks for more.
  menu.Tap(menu.Tile("bell")->object);
  menu.Run(0.3s);
  menu.Shot("hub/beat-your-best");
  EXPECT_FALSE(menu.host().isLaunchingGame());
  menu.Answer("Main/BeatYourBest", "Yes");
  menu.RunUntil([&] { return menu.host().isPlayingGame(); }, 5s);
  EXPECT_EQ(KivoraDataManager::highscoreWindowShowCount, 1);
}

// How much the screen has changed, from 0 to 255.
double Difference(const Picture& one, const Picture& other) {
  double sum = 0;
  for (size_t i = 0; i < one.pixels.size(); ++i) sum += std::abs(int(one.pixels[i]) - int(other.pixels[i]));
  return sum / double(one.pixels.size());
}

TEST(Catalogue, FadesEvenIntoAGameThatBeginsWithACover) {
  Menu menu;
  const Picture catalogue = menu.Look();
  menu.host().GameSuccesfullyLaunched.Add([](const Ref<GameEntry>&) {
    Ref<Object> cover = Object::Create("Cover");
    cover->Add<Canvas>()->layer = Layer::kFader;
    Ref<Object> sheet = Object::Create("Sheet", cover);
    sheet->SetAnchors({{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}});
    sheet->Add<Image>()->color = {0, 0, 0, 1};
  });
  menu.host().LoadGame(menu.Tile("bell")->entry);
  menu.RunUntil([&] { return menu.host().isPlayingGame(); }, 5s);
  const double first = Difference(catalogue, menu.Look());
  menu.Run(0.5s);
  EXPECT_LT(first, 0.2 * Difference(catalogue, menu.Look()));
}

TEST(Catalogue, StandsStillAfterALaunchThatFailed) {
  Menu menu;
  Ref<GameEntry> bell = menu.Tile("bell")->entry;
  bell->serverLocation = "https://nowhere.example/bell.zip";
  menu.Tap(menu.Tile("bell")->object);
  menu.RunUntil([&] { return menu.CanTap("alert(Clone)/Dialog/Sheet/Button"); });
  menu.Tap("alert(Clone)/Dialog/Sheet/Button");
  for (int frame = 0; frame < 30; ++frame) {
    menu.Frames(1);
    ASSERT_FALSE(menu.Find("Main/Returning")->IsActive()) << frame;
  }
  EXPECT_FALSE(menu.host().isReturning());
  EXPECT_TRUE(menu.CanTap("Content/Open/tile(Clone)/Play"));
}

TEST(Catalogue, AGameThatIsPaidForOpensOverTheRunningOne) {
  Menu menu;
  const UIController& ui = menu.menu();
  EXPECT_THAT(menu.Names(ui.parentLocked), ElementsAre("lantern"));
  EXPECT_EQ(advertisedGames->games.size(), 1u);
  menu.Tap(menu.Tile("lantern")->object);
  menu.Run(0.3s);
  menu.Shot("hub/locked");
  EXPECT_EQ(menu.TextOf("LockedGame/Sheet/Text"),
            "YOU NEED 100 <sprite=star> TO UNLOCK THIS GAME <color=#0482d1>FOR FREE!</color>");
  EXPECT_TRUE(menu.IsVisible("Balance/Bubble"));
  menu.Answer("LockedGame", "Yes");
  EXPECT_FALSE(menu.Find("Balance/Bubble")->IsActive());

  menu.Open("bell");
  framework::KivoraEvents::AddCurrencyToUnlockGames(40);
  menu.Run(0.5s);
  menu.Shot("hub/earned");
  EXPECT_EQ(menu.TextOf("Earned/Pill/Stars"), "+40 <sprite=star>");
  EXPECT_FALSE(menu.Find("UnlockedGame")->IsActive());
  framework::KivoraEvents::AddCurrencyToUnlockGames(60);
  menu.Frames(2);
  for (const char* key : {"Yes", "No"}) menu.Tap(Join("UnlockedGame/Sheet/", key));
  EXPECT_FALSE(menu.host().isReturning()) << "the tap was meant for the game below";
  menu.Run(0.5s);
  menu.Shot("hub/unlocked");
  EXPECT_EQ(menu.TextOf("UnlockedGame/Sheet/Text"), "LANTERN");
  EXPECT_TRUE(menu.Tile("lantern")->newBadge->IsActiveSelf());
  EXPECT_EQ(menu.app().audio->PlayedCount("sounds/unlock"), 1);
  EXPECT_TRUE(Time().IsHalted()) << "what the game asks meanwhile waits";
  menu.Answer("UnlockedGame", "Yes");
  menu.RunUntil(
      [&] { return menu.host().isPlayingGame() && menu.host().loadedGameEntry->gameID == "lantern"; }, 9s);
  menu.Run(4s);
  EXPECT_FALSE(menu.Find("Earned")->IsActive());
  menu.Leave();
  EXPECT_EQ(menu.TextOf("Balance/Stars"), "100");
  EXPECT_FALSE(menu.Tile("lantern")->newBadge->IsActiveSelf()) << "it has been played";
  EXPECT_THAT(menu.Names(ui.parentUnlocked), ElementsAre("bell", "lantern"));
  EXPECT_EQ(advertisedGames->games.size(), 2u);
  EXPECT_FALSE(menu.Find("LockedCaption")->IsActive());

  menu.host().SetBalanceToUnlockGames(99);
  EXPECT_THAT(menu.Names(ui.parentLocked), ElementsAre("lantern"));
}

TEST(Catalogue, PointsAtAnUnlockedGameInstead) {
  Menu menu;
  menu.menu().gameUnlockedWindow->isLoadGameDirectly = false;
  menu.Open("bell");
  framework::KivoraEvents::AddCurrencyToUnlockGames(100);
  menu.Run(0.5s);
  menu.Answer("UnlockedGame", "Yes");
  EXPECT_TRUE(menu.host().isReturning());
  EXPECT_LT(menu.Find("Earned/Pill")->WorldBounds().Max().x, 0) << "it waits outside while time stands still";
  menu.WaitForTiles();
  menu.Run(0.7s);
  menu.Shot("hub/hand");
  EXPECT_TRUE(menu.Tile("lantern")->isHand());
  Ref<Object> earned = menu.Find("Earned/Pill");  // still tells what the game has paid
  EXPECT_TRUE(earned->IsActive());
  EXPECT_FALSE(earned->WorldBounds().Overlaps(menu.Find("Row/Balance")->WorldBounds()));
  EXPECT_FALSE(earned->WorldBounds().Overlaps(menu.Tile("lantern")->object->WorldBounds()));
  EXPECT_FALSE(menu.Tile("bell")->isHand());
  menu.PressAt({5, 5});
  menu.Release();
  EXPECT_FALSE(menu.menu().isHand());
}

TEST(Catalogue, WhatAGameHasPaidGlidesToTheMenuAndIntoTheNextGame) {
  Menu menu;
  menu.Open("bell");
  framework::KivoraEvents::AddCurrencyToUnlockGames(5);
  menu.Run(0.5s);
  const Ref<Object> earned = menu.Find("Above/Earned");
  const Vec3 inGame = earned->Position();
  float longest = 0, farthest = 0;
  const auto watch = [&] {
    for (int frame = 0; frame < 70; ++frame) {
      const Vec3 last = earned->Position();
      menu.Frames(1);
      longest = std::max(longest, Distance(earned->Position(), last));
      farthest = std::max(farthest, Distance(earned->Position(), inGame));
    }
  };
  menu.Key(Key::kEscape);
  watch();
  menu.host().LoadGame(menu.Tile("bell")->entry, true);
  watch();
  EXPECT_TRUE(earned->IsActive() && earned->Position() == inGame);
  EXPECT_LT(longest, farthest / 4);
}

TEST(Catalogue, AnOfferCanBeRefusedAlsoInAWindowThatIsNoDialog) {
  Menu menu;
  GameUnlockedWindow& window = *menu.menu().gameUnlockedWindow;
  window.Get<Popup>()->DestroyNow();
  window.Get<Group>()->DestroyNow();
  menu.Open("bell");
  window.Show(menu.Tile("lantern")->entry);
  window.OnNoClick();
  EXPECT_FALSE(window.IsShown());
}

TEST(Catalogue, OffersToGoOnWithTheLastGame) {
  struct {
    const char* lastGame;
    int launches;
    const char* window;  // that opens at the start
    const char* answer;
    const char* lastGameAfterwards;
  } cases[] = {{"bell", 1, "Main/Continue", "Yes", "bell"},
               {"bell", 1, "Main/Continue", "No", ""},
               {"no such game", 1, "", "", ""},
               {"", 6, "", "", ""},
               {"bell", 7, "Main/RateUs", "Yes", "bell"}};
  for (const auto& [lastGame, launches, window, answer, lastGameAfterwards] : cases) {
    SCOPED_TRACE(Join(lastGame, " ", launches, " ", answer));
    Menu menu("CatalogueTrial", {.beforeScene = [&](App&) {
                KivoraDataManager::lastLoadedGameName = lastGame;
                KivoraDataManager::gameLaunches = launches;
              }});
    for (const char* one : {"Main/Continue", "Main/RateUs"})
      EXPECT_EQ(menu.Find(one)->IsActive(), std::string_view(one) == window) << one;
    if (*window) {
      menu.Shot(Join("hub/", launches == 7 ? "rate" : "continue"));
      menu.Answer(window, answer);
    }
    menu.Run(0.5s);
    EXPECT_EQ(KivoraDataManager::lastLoadedGameName.Get(), lastGameAfterwards);
    EXPECT_EQ(menu.host().isPlayingGame(), launches == 1 && std::string_view(answer) == "Yes");
    EXPECT_EQ(menu.device().openedLinks.size(), launches == 7 ? 1u : 0u);
    EXPECT_FALSE(RateUsWindow::hasToShow());
  }
}

TEST(Catalogue, TheFirstRunAsksOnceAndIsFreeToPlay) {
  Play play("hub");
  play.RunUntil([&] { return play.CanTap("consent(Clone)/Dialog/Sheet/Done"); });
  EXPECT_FALSE(play.CanTap("Row/Settings"));
  play.Tap("consent(Clone)/Dialog/Sheet/Done");
  play.Run(0.3s);
  EXPECT_TRUE(play.CanTap("Row/Settings"));
  EXPECT_EQ(Popup::AllOpen().size(), 0u);
}

TEST(Catalogue, FiveLostRoundsLeadAPlayerOfOneGameToTheOthers) {
  Menu menu("CatalogueTrial", {.beforeScene = [](App&) {
              framework::DataManager::instance->Save(ExperimentData{true, "5"}, "game_overs_for_menu");
            }});
  menu.Open("bell");
  for (int i = 0; i < 5; ++i) framework::KivoraEvents::OnGameOver();
  menu.WaitForTiles();
  EXPECT_TRUE(menu.CanTap("Content/Open/tile(Clone)/Play"));
  menu.Restart();
  menu.Settle();
  EXPECT_EQ(Popup::AllOpen().size(), 0u) << "there is nothing to continue";
}

TEST(Catalogue, SettingsHoldOverARestart) {
  Menu menu;
  menu.Tap("Row/Settings");
  menu.Run(0.3s);
  menu.Shot("hub/settings");
  menu.Tap("Settings/Sheet/Sound/Switch");
  EXPECT_FALSE(menu.app().audio->isOn);
  menu.Tap("Settings/Sheet/Data");
  menu.Run(0.4s);
  EXPECT_TRUE(menu.Get<ConsentDialog>());
  menu.Tap("consent(Clone)/Dialog/Sheet/Ads/Switch");
  menu.Tap("consent(Clone)/Dialog/Sheet/Done");
  menu.Run(0.3s);

  menu.Restart();
  menu.Settle();
  EXPECT_FALSE(menu.app().audio->isOn);
  EXPECT_FALSE(menu.Get<ConsentDialog>());
  menu.Open("bell");
  menu.Leave();
  EXPECT_FALSE(menu.app().audio->isOn);
}

TEST(Catalogue, AnAdThatLeadsToAGameTakesNoQuestionAlong) {
  Menu menu;
  menu.Tap("Row/Settings");
  menu.Run(0.3s);
  menu.Tap("Settings/Sheet/Data");
  menu.Run(0.4s);
  EXPECT_TRUE(menu.Get<ConsentDialog>());
  advertisedGames->onOpen("bell");
  menu.RunUntil([&] { return menu.host().isPlayingGame(); }, 5s);
  menu.Run(0.3s);
  EXPECT_FALSE(menu.Get<ConsentDialog>());

  advertisedGames->onOpen("lantern");
  for (int frame = 0; menu.host().loadedGameEntry != menu.host().GetGameEntryByName("lantern"); ++frame) {
    ASSERT_LT(frame, 300);
    ASSERT_FALSE(menu.Find("Main/Returning")->IsActive()) << "it would only flicker";
    menu.Frames(1);
  }
}

TEST(Catalogue, AnAdThatLeadsToAGameLeavesNoWindowBehind) {
  Menu menu;
  menu.Open("bell");
  menu.Leave();
  for (const auto& [tile, window] :
       {std::pair{"bell", "Main/BeatYourBest"}, {"lantern", "Main/LockedGame"}}) {
    menu.Tap(menu.Tile(tile)->object);
    menu.Run(0.3s);
    EXPECT_TRUE(menu.IsVisible(window));
    advertisedGames->onOpen("bell");
    menu.RunUntil([&] { return menu.host().isPlayingGame(); }, 5s);
    menu.Run(0.3s);
    menu.Leave();
    EXPECT_FALSE(menu.Find(window)->IsActive()) << window;
  }
  EXPECT_FALSE(menu.Find("Balance/Bubble")->IsActive());
}

TEST(Catalogue, IsThereAsSoonAsAnAdOnTheWayBackHasClosed) {
  Menu menu;
  menu.Open("bell");
  advertisedGames->games = {{"lantern", "Lantern", ""}};
  menu.Run(300s);
  menu.host().BackToMainMenu(1);
  menu.Run(0.5s);
  EXPECT_TRUE(menu.IsVisible("Returning/Pill"));
  const Ref<Group> veil = menu.Find("Main/Returning")->Get<Group>();
  menu.RunUntil(ads::IsShowingAd);
  menu.Frames(2);
  EXPECT_GT(veil->alpha, 0.5f) << "it fades as the ad comes";
  menu.RunUntil([&] { return menu.CanTap("page(Clone)/Content/NotNow"); });
  menu.Run(1s);
  menu.Tap("page(Clone)/Content/NotNow");
  EXPECT_EQ(veil->alpha, 0) << "it would only flicker";
}

TEST(Catalogue, ShowsAllGamesAndScrollsThemEveryWay) {
  for (Vec2 size : {Vec2{540, 960}, Vec2{1600, 900}, Vec2{1024, 768}}) {
    Menu menu("Catalogue", {.screenSize = size});
    ASSERT_EQ(menu.menu().gameEntryPanels.size(), menu.host().games.size());
    menu.Shot(Join("hub/catalogue-", size.x));
    for (const Ref<GameEntryPanel>& tile : menu.menu().gameEntryPanels) {
      tile->entry->loadFromStreamingAssets = false;  // as if it had been made
      tile->CheckUnlocked();
    }
    menu.Run(0.3s);
    menu.Shot(Join("hub/catalogue-full-", size.x));
    std::vector<Rect> places;
    for (const Ref<GameEntryPanel>& tile : menu.menu().gameEntryPanels) {
      Rect place = tile->object->WorldBounds();
      for (const Rect& other : places) EXPECT_FALSE(place.Overlaps(other)) << tile->entry->gameID;
      places.push_back(place);
    }

    Ref<CatalogueScroll> scroll = menu.Get<CatalogueScroll>();
    auto place = [&] {
      menu.Run(1s);
      return scroll->Normalized().y;
    };
    EXPECT_EQ(place(), 1);
    menu.Wheel(-1, "Menu/Main/Scroll");
    float wheeled = place();
    EXPECT_LT(wheeled, 1);
    menu.DragAt(size / 2, size / 2 + Vec2{0, 120});
    EXPECT_LT(place(), wheeled);
    menu.Key(Key::kHome);
    EXPECT_NEAR(place(), 1, 0.001f);
    menu.Key(Key::kPageDown);
    EXPECT_LT(place(), 1);
    menu.Key(Key::kEnd);
    EXPECT_NEAR(place(), 0, 0.001f);
    menu.Shot(Join("hub/catalogue-end-", size.x));
  }
}

TEST(Catalogue, FitsAChangedWindowInItsFirstFrame) {
  Menu menu("Catalogue");
  menu.Run(0.3s);
  menu.Resize({1600, 900});
  const Ref<Object> last = menu.menu().gameEntryPanels.back()->object;
  const Vec2 place = last->Position().xy();
  menu.Run(0.3s);
  EXPECT_EQ(place, last->Position().xy());
}

}  // namespace
}  // namespace kivora
