// Runs of an arcade game as a player meets them: the kit's scene, with a manager as a game would write it.
#include <gmock/gmock.h>

#include "engine/play.h"
#include "framework/hub.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/arcade/arcade.h"

namespace arcade {
namespace {

using kivora::ScriptedAds;
using testing::ElementsAre;

class Manager : public PendryGameManager {
 public:
  static constexpr LatestAs<Manager> instance{};
  static inline bool isSaveTorn;
  static inline int left;  // runs
  std::vector<std::string> told;

  Manager() {
    using enum EndStep;
    ending = {kStop,        kShowNoMoreMoves, kWait,         kPlaySound,
              kOfferRevive, kTellHub,         kShowGameOver, kReportScore};
  }

 protected:
  void StartMatch(bool resumeMatch) override {
    if (resumeMatch && isSaveTorn) throw std::runtime_error("torn");
    told.push_back(resumeMatch ? "resumed" : "new");
    SetHasToResumeGameState(true);
  }
  Routine Revive() override {
    told.push_back("revived");
    co_return;
  }
  void OnRunLost() override { told.push_back("lost"); }
  void OnRunLeft() override { ++left; }
};

class Run : public testing::Test {
 protected:
  static PlayOptions Options() {
    PlayOptions options;
    options.beforeScene = [](App& app) {
      ScriptedAds::Start(app);
      app.scenes->onLoaded.Add([](const std::string&) { Object::Create("Manager")->Add<Manager>(); });
    };
    return options;
  }
  std::vector<std::string> Told() { return Manager::instance->told; }
  void Lose() {
    Manager::instance->GameOver();
    Manager::instance->GameOver();  // the move and the new pieces may both find out
    game.Run(3s);
  }

  Play game{"arcade", {}, Options()};
  OneMoreChanceController& offer = *OneMoreChanceController::instance;
};

TEST_F(Run, GoesFromTheMenuToItsEnd) {
  game.Shot("arcade-menu");
  game.Tap("Menu/Play");
  ScoreHandler::instance->IncreaseScore(2480);
  game.Run(1s);
  EXPECT_EQ(game.TextOf("Score/Score"), Grouped(2480));
  game.Shot("arcade-game");

  game.Tap("Game/Pause");
  game.Run(0.5s);
  game.Shot("arcade-pause");
  const double paused = Time().now;
  game.Tap("Pause/Sheet/GoOn");
  EXPECT_EQ(Time().now, paused);
  game.Run(0.5s);
  EXPECT_GT(Time().now, paused);

  offer.policy.chancesPerRun = 0;
  Lose();
  EXPECT_THAT(Told(), ElementsAre("new", "lost"));
  EXPECT_FALSE(Manager::instance->HasToResumeGameState());
  game.Run(0.5s);
  game.Shot("arcade-game-over");
  game.Tap("GameOver/Sheet/Again");
  EXPECT_THAT(Told(), ElementsAre("new", "lost", "new"));
  EXPECT_EQ(ScoreHandler::instance->Score(), 0);
  game.Frames(2);
  EXPECT_EQ(game.TextOf("Score/Score"), "0") << "only points are counted one by one";

  EXPECT_FALSE(game.IsVisible("Game/NewBest")) << "the first run ever has no best before it";
  ScoreHandler::instance->IncreaseScore(2481);
  game.Run(0.5s);
  EXPECT_TRUE(game.IsVisible("Game/NewBest"));
  game.Shot("arcade-new-best");
  game.Run(3.5s);
  EXPECT_FALSE(game.IsVisible("Game/NewBest"));
  Lose();
  game.Run(0.5s);
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Best/Points")) << "beside a new best, too";

  game.Tap("GameOver/Sheet/Again");
  ScoreHandler::instance->IncreaseScore(2482);
  game.Run(0.5s);
  Lose();
  game.Run(0.5s);
  game.Tap("GameOver/Sheet/Again");
  game.Run(0.5s);
  EXPECT_FALSE(game.IsVisible("Game/NewBest")) << "that was another run";
}

TEST_F(Run, IsResumedAfterARestartUnlessItsSaveIsTorn) {
  game.Tap("Menu/Play");
  game.Frames(2);
  game.Kill();
  game.Restart();
  EXPECT_THAT(Told(), ElementsAre("resumed"));
  EXPECT_TRUE(game.IsVisible("Game/Pause"));
  EXPECT_FALSE(game.IsVisible("Menu/Play")) << "not even while it fades";
  EXPECT_EQ(ScoreHandler::instance->NumberOfGames(), 1) << "it is still the same one";

  Manager::isSaveTorn = true;
  game.ExpectError("Serializer error");
  game.Kill();
  game.Restart();
  game.Frames(5);
  Manager::isSaveTorn = false;
  EXPECT_THAT(Told(), ElementsAre());
  game.Tap("Menu/Play");
  EXPECT_THAT(Told(), ElementsAre("new"));
}

TEST_F(Run, IsRevivedOnceAndOnlyForAWatchedVideo) {
  const struct {
    std::string button;
    ScriptedAds::Show video;
    std::string end;
  } cases[] = {
      {"Watch", {.isRewarded = false}, "lost"},
      {"Watch", {.succeeds = false}, "lost"},
      {"No", {}, "lost"},
      {"", {}, "lost"},  // thinks too long
      {"Watch", {}, "revived"},
  };
  game.Tap("Menu/Play");
  for (const auto& one : cases) {
    Manager::instance->RestartGame();
    Manager::instance->told.clear();
    Lose();
    game.Tap("Revive/Panel/Sheet/Watch");
    EXPECT_TRUE(offer.IsOpen()) << "while it fades in, a tap that was meant for the game must not answer";
    game.Run(2s);
    game.Shot("arcade-revive");
    game.Get<ScriptedAds>()->shows = {one.video};
    if (!one.button.empty()) game.Tap("Revive/Panel/Sheet/" + one.button);
    game.RunUntil([&] { return !Told().empty(); });
    EXPECT_EQ(bool(game.Find("Revive/Panel(Clone)")), one.button != "Watch") << "nothing fades after a video";
    game.Run(9s);
    EXPECT_FALSE(offer.IsOpen());
    EXPECT_THAT(Told(), ElementsAre(one.end)) << one.button;
  }
  EXPECT_EQ(Manager::instance->gameState, PendryGameManager::GameState::kGame);
  Lose();
  EXPECT_FALSE(offer.IsOpen());
  EXPECT_THAT(Told(), ElementsAre("revived", "lost"));
}

TEST_F(Run, PausesWhenThePlayerTurnsAwayButNotOverAnOffer) {
  game.app().SetAway(true);
  game.app().SetAway(false);
  EXPECT_FALSE(game.IsVisible("Pause/Sheet")) << "no run goes on";
  game.Tap("Menu/Play");
  game.Run(0.5s);
  for (bool isMinimised : {true, false}) {
    if (isMinimised) game.app().SetPaused(true);
    else game.app().SetAway(true);
    game.app().SetPaused(false);
    game.app().SetAway(false);
    game.Run(0.5s);
    EXPECT_TRUE(Time().IsHalted());
    game.Tap("Pause/Sheet/GoOn");
    game.Run(0.1s);  // and away again while the pause still closes
  }
  game.app().SetAway(true);
  game.Run(0.5s);
  game.app().SetAway(false);
  EXPECT_TRUE(Time().IsHalted());

  Manager::instance->GameOver(0, false);
  game.Run(1s);
  EXPECT_FALSE(offer.IsOpen()) << "what comes due in a pause waits";
  game.Tap("Pause/Sheet/GoOn");
  game.RunUntil([&] { return offer.IsOpen(); }, 1s);
  game.app().SetAway(true);
  game.Run(20s);
  game.app().SetAway(false);
  EXPECT_FALSE(game.IsVisible("Pause/Sheet"));
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(1s);
  EXPECT_THAT(Told(), ElementsAre("new", "revived"));
}

TEST_F(Run, CountsOnceWhenThePlayerLeavesItUnlessItIsResumed) {
  auto pause = [&] {
    game.Tap("Game/Pause");
    game.Run(0.5s);
  };
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"to the menu", [&] { pause(), game.Tap("Pause/Sheet/Home"); }},
      {"to all games", [&] { framework::hub->onReturnBegins(); }},
      {"by closing", [&] { game.Close(); }},
      {"by closing at the offer", [&] { Lose(), game.Close(); }},
      {"by closing while the offer waits", [&] { pause(), Lose(), game.Close(); }},
      {"to all games, called by the hub as it ends",
       [&] {
         framework::hub->onGameOver.Add([] { framework::hub->onReturnBegins(); });
         Lose();
         game.Run(1s);
         game.Tap("Revive/Panel/Sheet/No");
         EXPECT_THAT(Told(), ElementsAre("new"));
       }},
  };
  for (const auto& [name, leave] : ways) {
    game.Tap("Menu/Play");
    Manager::instance->SetHasToResumeGameState(false);
    Manager::left = 0;
    leave();
    game.Restart();
    EXPECT_EQ(Manager::left, 1) << name;
  }
  game.Tap("Menu/Play");
  game.Close();
  EXPECT_EQ(Manager::left, 1) << "one that is kept goes on another time";
}

TEST_F(Run, CanBeAskedAgainAfterAVideoThatWasLeftEarly) {
  offer.policy.asksAgain = true;
  game.Tap("Menu/Play");
  Lose();
  game.Run(2s);
  game.Get<ScriptedAds>()->shows = {{.isRewarded = false}};
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(20s);
  EXPECT_THAT(Told(), ElementsAre("new")) << "without a clock";
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(1s);
  EXPECT_THAT(Told(), ElementsAre("new", "revived"));
}

TEST_F(Run, CanBeRevivedOnAPanelOfTheScenesOwn) {
  offer.panel = Object::Create("Offer", offer.object);
  offer.panelGroup = offer.panel->Add<Group>();
  const Ref<Object> inner = Object::Create("Inner", offer.panel);
  offer.panelInternalGroup = inner->Add<Group>();
  offer.imageCounter = inner->Add<Image>();
  offer.panel->SetActive(false);
  game.Tap("Menu/Play");
  Lose();
  offer.OnOneMoreChanceButtonClick();
  game.Run(1s);
  EXPECT_THAT(Told(), ElementsAre("new", "revived"));
}

TEST(RunWithoutAds, EndsWithoutAnOffer) {
  Play game("arcade");
  Ref<Manager> manager = Object::Create("Manager")->Add<Manager>();
  game.Tap("Menu/Play");
  manager->GameOver(0, false);
  EXPECT_THAT(manager->told, ElementsAre("new", "lost")) << "inside the call";
}

TEST_F(Run, LeavesNoOfferBehindWhenItsSceneGoes) {
  game.Tap("Menu/Play");
  Lose();
  ASSERT_TRUE(offer.IsOpen());
  Stage().Reload();
  game.Frames(5);
  EXPECT_FALSE(offer.IsOpen());
  EXPECT_EQ(Stage().FindAll<OneMoreChanceController>(true).size(), 1u);
}

TEST_F(Run, KnowsATakenChanceAfterARestart) {
  game.Tap("Menu/Play");
  offer.policy.savedAs = "_chance";
  Lose();
  offer.OnOneMoreChanceButtonClick();
  game.Restart();
  Ref<OneMoreChanceController> later = OneMoreChanceController::instance;
  later->policy.savedAs = "_chance";
  EXPECT_TRUE(later->IsChanceUsed());
}

TEST_F(Run, SharesTheBoard) {
  auto size = [&](size_t i) {
    Picture picture = Picture::FromPng(game.device().sharedPictures.at(i).png);
    return Vec2{float(picture.width), float(picture.height)};
  };
  Ref<ScreenshotShareManager> pictures = ScreenshotShareManager::instance;
  pictures->Share("Look");
  game.Frames(2);
  EXPECT_EQ(size(0), Vec2(540, 960)) << "without a picture of the board, the screen";

  game.Tap("Menu/Play");
  offer.policy.chancesPerRun = 0;
  Lose();
  game.Run(0.5s);
  game.Tap("Board/Share");
  game.Frames(2);
  EXPECT_EQ(size(1), Vec2(1080, 1080));
  EXPECT_EQ(game.device().sharedPictures[1].text, "Download now on the appstore!");
}

TEST_F(Run, SellsSkinsForPoints) {
  ScoreHandler::instance->IncreaseSpecialPoints(60);
  game.Tap("Menu/Keys/Shop");
  game.Run(1s);
  game.Shot("arcade-shop");
  EXPECT_EQ(game.TextOf("Shop/Name"), "Round");
  EXPECT_EQ(game.TextOf("Use/Face/Label"), "In use");

  for (auto [notch, name] :
       {std::pair(-1.0f, "Square"), {-1.0f, "Star"}, {1.0f, "Square"}, {1.0f, "Round"}}) {
    game.Wheel(notch, "Shop/Row");
    game.Run(0.1s);
    EXPECT_EQ(game.TextOf("Shop/Name"), name);
  }
  EXPECT_GT(std::abs(game.ScreenPlace("Round").x - game.ScreenPlace("Shop/Row").x), 5) << "it glides there";
  game.Run(0.3s);

  game.DragAt({400, 500}, {240, 500});
  game.Run(1s);
  EXPECT_EQ(game.TextOf("Shop/Name"), "Square");
  game.Shot("arcade-shop-locked");
  game.Tap("Shop/Unlock");
  game.Run(0.3s);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 10);
  EXPECT_EQ(game.TextOf("Use/Face/Label"), "Use it");
  game.Tap("Shop/Use");
  EXPECT_EQ(ShopHandler::GetShopItemToUseFromPlayerPrefs()->Name(), "Square");

  game.Restart();
  game.Tap("Menu/Keys/Shop");
  game.Run(1s);
  EXPECT_NEAR(game.ScreenPlace("Square").x, game.ScreenPlace("Shop/Row").x, 1)
      << "the one in use, in the middle";
  game.DragAt({400, 500}, {240, 500});
  game.Run(1s);
  EXPECT_EQ(game.TextOf("Shop/Name"), "Star");
  EXPECT_FALSE(game.Find("Shop/Unlock")->Get<Button>()->IsInteractable()) << "10 points are too few";
  game.PressAt({240, 500});
  game.MoveTo({400, 500});
  game.Key(Key::kEscape);
  game.Run(0.5s);
  game.Release();
  EXPECT_FALSE(game.IsVisible("Shop/Back")) << "the key leads back to the menu";
  EXPECT_TRUE(game.CanTap("Menu/Play"));
  game.Tap("Menu/Keys/Shop");
  game.Run(1s);
  EXPECT_EQ(game.TextOf("Shop/Name"), "Square") << "also after it was left while the row was held";
  EXPECT_EQ(game.Find("Row/Items/Square")->LocalScale().x, 1);
  EXPECT_EQ(ShopHandler::GetShopItemToUseFromPlayerPrefs()->Name(), "Square");
  Find<ShopItem>();
  Stage().FindAll<ShopItem>(true)[1]->object->SetName("Gone");
  EXPECT_EQ(ShopHandler::GetShopItemToUseFromPlayerPrefs()->Name(), "Round")
      << "the first, when the chosen one is no more";
}

TEST_F(Run, KeepsItsSoundSwitchWhileTheProgramRuns) {
  game.Tap("Menu/Play");
  game.Tap("Game/Pause");
  game.Run(0.5s);
  game.Tap("Rows/Sound/Switch");
  game.Frames(2);
  EXPECT_FALSE(App::Current().audio->effectsOn);
  SoundsManager::SetAudioEnabled(true);  // as the switch of a window above this one does
  game.Tap("Rows/Sound/Switch");
  game.Frames(2);
  EXPECT_FALSE(App::Current().audio->effectsOn) << "the first tap counts";
  game.Tap("Pause/Sheet/Home");
  game.Frames(5);
  EXPECT_FALSE(App::Current().audio->effectsOn);
  EXPECT_FALSE(SoundsManager::AudioEnabled());
  game.Restart();
  game.Frames(2);
  EXPECT_TRUE(App::Current().audio->effectsOn);
}

TEST(Splash, StaysAtLeastItsTimeAndThenAsLongAsAnAdMayTake) {
  Play game("arcade", "Splash");
  game.Run(0.3s);
  EXPECT_EQ(Stage().Active()->Name(), "Splash");
  game.Run(0.3s);
  EXPECT_EQ(Stage().Active()->Name(), "Play");
  EXPECT_FALSE(SplashScreen::instance);

  Ref<SplashScreen> splash;
  Stage().onLoaded.Add([&](const std::string& scene) {
    if (scene != "Splash") return;
    splash = SplashScreen::instance;
    splash->destroyOnSceneLoaded = false;
    splash->splashScreenTimeout = 2;
  });
  Stage().Load("Splash");
  game.Run(1s);
  EXPECT_EQ(Stage().Active()->Name(), "Play");
  EXPECT_TRUE(game.IsVisible("Splash/Bar")) << "until the game's manager ends it";
  Ref<Manager> manager = Object::Create("Manager")->Add<Manager>();
  manager->minPersistentMatchesCountToShowInterstitialOnFirstGame = 0;
  Saved::SetInt("PERSISTENT_MATCHES_COUNT", 1);
  game.Run(0.8s);
  EXPECT_TRUE(splash);
  game.Run(0.4s);
  EXPECT_FALSE(splash);
}

}  // namespace
}  // namespace arcade
