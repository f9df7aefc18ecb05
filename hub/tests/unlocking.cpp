#include "engine/store/preferences.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/tests/trial.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub/unlocking/panel_locked_daily_games.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {
namespace {

using namespace std::chrono;
using testing::ElementsAre;

constexpr const char* kCard = "Daily/Next/Card";

// The whole catalogue, as if all games had been made. The first one to open by itself is keeper, after an
// hour, then merge2048, after two more.
struct Day : Play {
  explicit Day(PlayOptions options = {}, const std::string& scene = "UnlockingTrial")
      : Play("hub", scene, Answered(std::move(options))) {
    Settle();
  }
  void Settle() {
    Run(0.3s);
    for (const Ref<GameEntry>& game : Loader::instance->games) game->loadFromStreamingAssets = false;
    UIController::instance->gameUnlockedWindow->isLoadGameDirectly = false;
    daily().onUnlockPack();
    UIController::instance->UpdatePanels();
    Run(0.3s);
  }
  DailyPacksController& daily() { return *DailyPacksController::instance; }
  void Wait(seconds time) {
    wallClock().Advance(double(time.count()));
    Run(0.4s);
  }
  int SecondsLeft() { return int(ceil<seconds>(daily().timeToNextUnlock()).count()); }
  bool IsOpen(const std::string& id) { return daily().IsGameUnlocked(id); }
  // Which game the window offers; empty while it is closed.
  std::string Offered() {
    const GameUnlockedWindow& window = *UIController::instance->gameUnlockedWindow;
    return window.IsShown() ? window.unlockedEntry->gameID : "";
  }
  void Answer(const char* answer) {
    Run(0.3s);
    Tap(Join("Above/UnlockedGame/Sheet/", answer));
    Run(0.3s);
  }
};

TEST(Daily, TheCountdownIsRightAsSoonAsTheCatalogueIsBack) {
  Day day;
  const Ref<Object> games = day.Find("Content/Daily");
  games->SetActive(false);
  day.Wait(10min);
  games->SetActive(true);
  EXPECT_THAT(day.TextOf("Card/Face/Timer"), testing::StartsWith("00:49:5"));
}

TEST(Daily, TheNextGameIsClaimedWhenItsTimeHasCome) {
  Day day;
  EXPECT_EQ(day.TextOf("Card/Face/Timer"), "00:59:59");
  EXPECT_EQ(day.TextOf("Next(Clone)/Others"), "More free games after that: 7");
  day.Tap(kCard);
  day.Run(0.3s);
  EXPECT_EQ(day.Offered(), "");

  day.Wait(1h);
  EXPECT_EQ(day.TextOf("Card/Face/Timer"), "CLAIM");
  day.Tap(kCard);
  EXPECT_EQ(day.Offered(), "keeper");
  day.Answer("No");
  EXPECT_FALSE(day.IsOpen("keeper"));  // it goes on waiting
  day.Tap(kCard);
  day.Answer("Yes");
  EXPECT_TRUE(day.IsOpen("keeper"));
  EXPECT_TRUE(UIController::instance->isHand());
  EXPECT_EQ(day.TextOf("Card/Face/Name"), "SHOOT AND MERGE");
  EXPECT_EQ(day.SecondsLeft(), 7200);
  day.Run(0.4s);
  const GameEntriePanelsContainer& tiles = *UIController::instance->gameEntryPanelsContainer;
  const Ref<GameEntryPanel> tile =
      tiles.GetGameEntryPanelFromGameEntry(Loader::instance->GetGameEntryByName("keeper"));
  EXPECT_NEAR(tile->object->Position().y, tiles.scrollRect()->object->WorldBounds().Center().y, 5)
      << "the catalogue leads to where its tile is now";

  day.Restart();
  day.Settle();
  EXPECT_TRUE(day.IsOpen("keeper"));
  EXPECT_FALSE(day.IsOpen("merge2048"));
  EXPECT_NEAR(day.SecondsLeft(), 7200, 5);
}

TEST(Daily, ATappedTileSaysHowLongItWaitsOrIsClaimed) {
  Day day;
  auto tap = [&](const char* id) {
    for (const Ref<GameEntryPanel>& tile : UIController::instance->gameEntryPanels) {
      if (tile->entry->gameID == id) tile->OnLockedOverlayClick();
    }
    day.Run(0.3s);
  };
  auto waits = [&](const char* time) { return day.TextOf("LockedGame/Sheet/Text").ends_with(time); };
  int shown = 0;
  UIController::instance->gameLockedWindow->WindowShow.Add([&] { ++shown; });
  tap("merge2048");
  EXPECT_TRUE(waits("In 02:59:59")) << day.TextOf("LockedGame/Sheet/Text");
  EXPECT_EQ(shown, 1);
  day.Wait(2h);
  EXPECT_TRUE(waits("In 02:00:00")) << "its wait begins when the game before it is claimed";
  tap("words");  // with another finger
  day.Run(0.3s);
  EXPECT_TRUE(day.TextOf("LockedGame/Sheet/Text").starts_with("YOU NEED 100")) << "the last one counts";
  tap("merge2048");
  EXPECT_FALSE(day.Find("Balance/Bubble")->IsActive()) << "stars don't help here";
  day.Tap("LockedGame/Sheet/Yes");
  day.Run(0.3s);
  tap("keeper");
  EXPECT_EQ(day.Offered(), "keeper");
  day.Answer("Yes");
  EXPECT_TRUE(day.IsOpen("keeper"));
}

TEST(Daily, AClaimedGameOpensAtOnce) {
  Play play("hub", "CatalogueTrial", Answered());
  DailyPacksController& daily = *DailyPacksController::instance;
  daily._unlockedByDefault = {"lantern"};
  daily._gamesToUnlockOrder = {"bell"};
  daily.onUnlockPack();
  play.wallClock().Advance(90000);
  play.Run(0.5s);
  play.Tap(kCard);
  play.Run(0.5s);
  play.Tap("Above/UnlockedGame/Sheet/Yes");
  const Ref<GameEntryPanel> tile =
      UIController::instance->gameEntryPanelsContainer->GetGameEntryPanelFromGameEntry(
          Loader::instance->GetGameEntryByName("bell"));
  EXPECT_LT(Distance(play.ScreenPlace("Zoom/Picture"), play.ScreenPlace(tile->icon->object)), 20)
      << "its picture rises from where the tile is now";
  play.RunUntil([] { return Loader::instance->isPlayingGame(); }, 3s);
  EXPECT_EQ(Loader::instance->loadedGameEntry->gameID, "bell");
  EXPECT_TRUE(daily.IsGameUnlocked("bell"));
}

TEST(Daily, AVideoShortensTheLastHour) {
  Day day({.beforeScene = ScriptedAds::Start});
  Ref<ScriptedAds> ads = day.Get<ScriptedAds>();
  Loader::instance->GetGameEntryByName("keeper")->minutesToUnlock = 61;
  day.daily().SetNextUnlockTime(day.wallClock().UtcNow() + 61 * 60);
  day.Run(0.4s);
  EXPECT_FALSE(day.IsVisible("Face/UnlockNow"));
  day.Wait(2min);
  ads->shows = {{.isRewarded = false}};
  day.Tap("Face/UnlockNow");
  day.Run(0.5s);
  EXPECT_FALSE(day.IsOpen("keeper"));
  day.Tap("Face/UnlockNow");
  day.Run(0.5s);
  EXPECT_TRUE(day.IsOpen("keeper"));
  EXPECT_EQ(day.Offered(), "keeper");
  day.Wait(3h);  // until the next one is due, too
  day.Answer("Yes");
  EXPECT_FALSE(day.IsOpen("merge2048"));
}

TEST(Daily, AClockThatWasSetBackMakesNoWaitLongerThanItsOwn) {
  Day day;
  day.daily().SetNextUnlockTime(day.wallClock().UtcNow() + 72 * 3600);
  EXPECT_EQ(day.SecondsLeft(), 3600);
  day.Wait(1h);
  EXPECT_TRUE(day.daily().isCanUnlockNewGame()) << "and the wait goes on from there";
}

TEST(Daily, WaitsBeginWithTheUnlockingOrKeepToTheirGrid) {
  for (bool waits : {true, false}) {
    Day day;
    day.daily()._isTimerWaitUnlocking = waits;
    EXPECT_FALSE(day.daily().UnlockNewGame(false));
    day.Wait(4h);
    EXPECT_TRUE(day.daily().UnlockNewGame(false));
    EXPECT_EQ(day.daily().UnlockNewGame(false), !waits);  // its two hours were over, too
    EXPECT_EQ(day.daily().gamesUnlocked(), waits ? 1 : 2);

    const int left = day.SecondsLeft(), next = waits ? 4 * 3600 : 8 * 3600;
    day.Wait(seconds(left - 600));
    EXPECT_TRUE(day.daily().UnlockNewGame(true));
    EXPECT_NEAR(day.SecondsLeft(), waits ? next : next + 600, 2) << "also after a video";
  }
}

TEST(Daily, RemindsOfTheNextGameAsLongAsThereIsOne) {
  Day day;
  auto reminder = [&] {
    for (const Notice& notice : day.device().Notices()) {
      if (notice.text == "A new game unlocked!") return notice.at;
    }
    return 0.0;
  };
  EXPECT_NEAR(reminder(), day.daily().nextUnlockTime(), 1);
  for (int i = 0; i < 7; ++i) EXPECT_TRUE(day.daily().UnlockNewGame(true));
  EXPECT_NEAR(reminder(), day.daily().nextUnlockTime(), 1);
  day.Wait(5min);
  const Rect frame = day.Find("Next/Card/Lip")->WorldBounds(),
             tile = UIController::instance->gameEntryPanels[0]->icon->object->WorldBounds();
  EXPECT_GT(frame.y - tile.y - tile.height, 8) << "the last card keeps clear of the tiles, too";
  day.daily().UnlockNewGame(true);
  EXPECT_EQ(reminder(), 0);
  EXPECT_EQ(day.SecondsLeft(), 86400);
  day.Run(0.3s);
  EXPECT_FALSE(day.IsVisible("Daily/Next"));
  EXPECT_FALSE(day.IsVisible("Daily/Next(Clone)"));

  // One that an earlier version left waiting, for ever.
  day.device().Schedule({1, "Kivora", "A new game unlocked!", day.wallClock().UtcNow() + 60, 86400});
  day.Restart();
  EXPECT_EQ(reminder(), 0);
}

TEST(Daily, AGameThatIsNotMadeYetHoldsUpNoOther) {
  Day day;
  auto setMade = [&](const char* id, bool isMade) {
    Ref<GameEntry> game = Loader::instance->GetGameEntryByName(id);
    game->loadFromStreamingAssets = !isMade;
    game->serverLocation = "download/nowhere.zip";  // whichever games have been packed
  };
  setMade("merge2048", false);
  setMade("roll", false);
  day.Wait(1h);
  EXPECT_TRUE(day.daily().UnlockNewGame(false));
  EXPECT_FALSE(day.IsOpen("plane"));
  EXPECT_EQ(day.SecondsLeft(), 8 * 3600);
  day.Run(0.3s);
  EXPECT_EQ(day.TextOf("Card/Face/Name"), "PLANE DODGE");
  setMade("merge2048", true);
  EXPECT_TRUE(day.IsOpen("merge2048"));
}

TEST(Daily, StartsAnewFromATimeThatCannotBeRead) {
  Day day;
  day.Wait(50min);
  framework::DataManager::instance->Save(std::string("soon"), "nextPackUnlockTime");
  EXPECT_EQ(day.SecondsLeft(), 3600);
  day.Wait(10min);
  EXPECT_EQ(day.SecondsLeft(), 3000);
}

TEST(Daily, PlayersOfEarlierVersionsHaveAllGamesAndNewOnesWait) {
  struct {
    const char* what;
    int firstLaunch;  // seconds ago; 0: now
    bool isOverdue, isOpen;
  } cases[] = {{"new", 0, false, false},
               {"new, with a time that is over", 0, true, false},
               {"since yesterday", 86400, false, true}};
  for (const auto& [what, firstLaunch, isOverdue, isOpen] : cases) {
    SCOPED_TRACE(what);
    Day day({.beforeScene = [&, ago = firstLaunch, over = isOverdue](App& app) {
      if (ago > 0) Stored().SetInt("FIRST_LAUNCH_DATE", AdNetworksManager::CurrentTime() - ago);
      if (over)
        framework::DataManager::instance->Save(Date::At(app.wallClock->UtcNow() - 60), "nextPackUnlockTime");
    }});
    EXPECT_EQ(day.IsOpen("duzovovav"), isOpen);
    EXPECT_NEAR(day.SecondsLeft(), isOpen ? 86400 : 3600, 2);
    day.Wait(2h);
    day.Restart();
    day.Settle();
    EXPECT_EQ(day.IsOpen("duzovovav"), isOpen);
    EXPECT_EQ(day.daily().isCanUnlockNewGame(), !isOpen);  // repaired once, not at every start
  }
}

TEST(Daily, OffersOneGameAfterTheOther) {
  Day day;
  for (const char* id : {"keeper", "plane", "roll", "plane", "keeper"}) day.daily().ShowUnlockedWindow(id);
  EXPECT_EQ(day.Offered(), "keeper");
  day.Answer("Yes");  // leads to its tile, which a hand points at until the next touch
  day.Run(2s);
  EXPECT_EQ(day.Offered(), "");
  day.TapAt({4, 4});
  day.Run(1.2s);
  EXPECT_EQ(day.Offered(), "plane");
  day.Answer("No");
  EXPECT_EQ(day.Offered(), "roll");
  day.Answer("No");
  day.Run(2s);
  EXPECT_EQ(day.Offered(), "");
}

TEST(Daily, AGameThatStarsOpenTakesNoWindowFromAnother) {
  Day day;
  day.Wait(1h);
  day.Tap(kCard);
  EXPECT_EQ(day.Offered(), "keeper");
  framework::KivoraEvents::AddCurrencyToUnlockGames(100);
  EXPECT_EQ(day.Offered(), "keeper");
  day.Answer("Yes");
  EXPECT_TRUE(day.IsOpen("keeper"));
  day.TapAt({4, 4});  // the hand at its tile has been seen
  day.Run(1.2s);
  EXPECT_EQ(day.Offered(), "words");
}

TEST(Daily, WritesTimesWithAllTheirHours) {
  struct {
    TimeSpan span;
    const char* text;
  } cases[] = {{26h + 3min + 9s, "26:03:09"}, {100h, "100:00:00"}, {59s, "00:00:59"},
               {300ms, "00:00:00"},           {0s, "00:00"},       {-5min, "00:00"}};
  for (const auto& [span, text] : cases) EXPECT_EQ(DailyPacksController::FormatTimeSpan(span), text);
}

TEST(LockedGames, AreListedAsFarAsTheRemoteValueSays) {
  struct {
    int visible;
    std::vector<std::string> names;
    const char* rest;
  } cases[] = {{3, {"KEEPER DODGE", "SHOOT AND MERGE", "SLIDING TILES"}, "More free games after that: 5"},
               {20,
                {"KEEPER DODGE", "SHOOT AND MERGE", "SLIDING TILES", "PLANE DODGE", "TARGET THROWING",
                 "HEXAGON TOWER", "TUNNEL RUNNER", "IDLE BOUNCE"},
                ""}};
  for (const auto& [visible, names, rest] : cases) {
    Day day({.beforeScene = [count = visible](App&) { Stored().SetInt("gamesShow", count); }});
    std::string line;
    auto shown = [&] {
      std::vector<std::string> shownNames;
      for (const auto& panel : day.Find("Content/Daily")->GetAllBelow<PanelDailyUnlockInTime>(false)) {
        if (panel->card->IsActive()) shownNames.push_back(panel->_textGameName->text);
        else line = panel->_textOther->text;
      }
      return shownNames;
    };
    EXPECT_EQ(shown(), names);
    EXPECT_EQ(line, rest);
    if (visible != 3) continue;
    day.Shot("unlocking/three");
    // One that is not in the catalogue is hidden and can be shown again.
    Ref<PanelDailyUnlockInTime> first = day.Find("Daily/Next")->Get<PanelDailyUnlockInTime>();
    first->UpdateValues("nothing", 0, false);
    day.Run(0.3s);
    EXPECT_FALSE(first->object->IsActive());
    day.Get<PanelLockedDailyGames>()->UpdatePanels();
    EXPECT_TRUE(day.IsVisible("Daily/Next"));
    Remote().fetched["games_to_unlock_visible"] = "2";
    Remote().onUpdated();
    day.Run(0.3s);
    EXPECT_EQ(shown().size(), 2u);
    EXPECT_EQ(Stored().GetInt("gamesShow"), 2);
  }
  Day day({.beforeScene = [](App&) { Stored().SetInt("gamesShow", 0); }});
  UIController::instance->kivoraMainMenu->SetActive(false);  // a game runs
  Remote().fetched["games_to_unlock_visible"] = "1";
  Remote().onUpdated();
  UIController::instance->kivoraMainMenu->SetActive(true);
  day.Run(0.3s);
  EXPECT_TRUE(day.IsVisible("Daily/Next"));
}

TEST(Packs, AreClaimedDayByDayAndPresentTheirGames) {
  Day day({}, "PacksTrial");
  EXPECT_FALSE(day.IsVisible("Content/Daily"));
  EXPECT_EQ(duration_cast<hours>(day.daily().TimeToUnlock("plane") - day.daily().timeToNextUnlock()), 48h);
  day.Tap("PacksButton/Card");
  day.Run(0.5s);
  day.Tap("Packs/Sheet/Claim");
  EXPECT_EQ(day.daily().packsUnlocked(), 0);
  std::vector<std::string> presented;
  for (int pack = 0; pack < 4; ++pack) {
    day.Wait(24h);
    day.Tap("Packs/Sheet/Claim");
    day.Run(0.4s);
    while (day.IsVisible("Packs/Opened/Sheet/Yes")) {
      presented.push_back(day.TextOf("Packs/Opened/Sheet/Text"));
      day.Tap("Packs/Opened/Sheet/Yes");
      day.Run(0.6s);
    }
    EXPECT_EQ(day.IsOpen("merge2048"), pack > 0);
  }
  EXPECT_THAT(presented, ElementsAre("Keeper dodge", "Shoot and merge", "Sliding tiles", "Plane dodge",
                                     "Target throwing", "Hexagon tower", "Tunnel runner", "Idle bounce"));
  day.Wait(24h);
  EXPECT_FALSE(day.daily().UnlockNewPack());
  for (const Notice& notice : day.device().Notices()) EXPECT_NE(notice.text, "A new game unlocked!");
  day.Tap("Packs/Sheet/Close");
  day.Run(0.5s);
  EXPECT_FALSE(day.IsVisible("PacksButton"));
}

TEST(Unlocking, Looks) {
  for (Vec2 size : {Vec2{540, 960}, Vec2{1600, 900}}) {
    Day day({.screenSize = size});
    day.wallClock().Advance(1000);
    day.Run(70s);
    day.Shot(Join("unlocking/counting-", size.x));
    day.Wait(1h);
    day.Shot(Join("unlocking/due-", size.x));
    Day packs({.screenSize = size}, "PacksTrial");
    packs.Wait(1h);
    packs.Tap("PacksButton/Card");
    packs.Run(0.5s);
    packs.Shot(Join("unlocking/packs-", size.x));
    packs.Key(Key::kEscape);
    packs.Run(0.5s);
    EXPECT_FALSE(packs.IsVisible("Packs/Sheet/Close"));
  }
}

}  // namespace
}  // namespace kivora
