// Whole runs, as a player meets them.
#include "framework/hub.h"
#include "games/plane_dodge/tests/player.h"

namespace plane {
namespace {

TEST_F(Player, GetsAPointForEachSecond) {
  int ends = 0, paid = 0;
  framework::hub->onGameOver.Add([&ends] { ++ends; });
  framework::hub->onUnlockCurrency.Add([&paid](int amount) { paid += amount; });
  StartQuietly();
  Timer::instance->timer = 75.5f;
  for (int i = 0; i < 3; ++i) {
    Put("Points", {});
    play.Frames(3);
  }
  EXPECT_EQ(play.TextOf("Head/Score"), "01:15");
  Plane::instance->Explode();
  play.Run(5s);  // thinking about the offer brings nothing
  play.Tap("Revive/Panel/Sheet/No");
  play.Run(0.7s);
  EXPECT_EQ(play.TextOf("GameOver/Sheet/Score"), "105");
  EXPECT_EQ(ScoreHandler::instance->HighScore(), 105);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(paid, 0);
  play.Tap("GameOver/Sheet/Again");
  play.Run(0.2s);
  EXPECT_EQ(Score(), 0);
  EXPECT_EQ(play.TextOf("Head/Score"), "00:00");

  for (const bool isHit : {false, true}) {
    const int seconds = 130 + isHit;
    Timer::instance->timer = float(seconds);
    if (isHit) Plane::instance->Explode();
    play.Run(0.9s);
    play.Close();
    play.Restart();
    EXPECT_EQ(ScoreHandler::instance->HighScore(), seconds) << "also when the program is closed";
    StartQuietly();
  }
}

TEST_F(Player, HasThePointsOfAllGamesThatShareThem) {
  const std::pair<const char*, int> before[] = {{"duvovorarevuvuvi_SPECIALPOINTS", 1},
                                                {"keeper_SPECIALPOINTS", 20},
                                                {"plane_SPECIALPOINTS", 300},
                                                {"blocks_SPECIALPOINTS", 4000}};
  for (const auto& [key, points] : before) Stored().SetInt(key, points);
  for (int start = 0; start < 2; ++start) {
    play.Restart();
    EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 4321) << "each of them once";
  }
}

TEST_F(Player, HasOneChanceInEachRun) {
  StartGame();
  for (int run = 0; run < 2; ++run) {
    const int games = ScoreHandler::instance->NumberOfGames();
    ScoreHandler::instance->IncreaseScore(20);
    Timer::instance->timer = 30;
    Steer({1, 0});
    play.Run(1s);
    play.Release();
    Put("Missiles", {5, 5});
    Stage().FindAll<Point>()[0]->object->SetPosition(Plane::instance->object->Position());
    play.Frames(3);  // takes it: the next one is on its way
    Plane::instance->Explode();
    play.Run(1.5s);
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Frames(5);
    ASSERT_TRUE(Plane::instance);
    EXPECT_LT(Place().Length(), 0.5f) << "a new plane in the middle";
    EXPECT_NEAR(Angle(), 0, 0.1f);
    EXPECT_TRUE(Stage().FindAll<Missile>().empty());
    EXPECT_TRUE(Stage().FindAll<ImmortalityBonus>().empty()) << "protection is not part of the offer";
    EXPECT_EQ(Stage().FindAll<Point>().size(), 1u);
    EXPECT_EQ(Score(), 30);
    EXPECT_NEAR(Timer::instance->timer, 31, 0.3f);
    EXPECT_EQ(ScoreHandler::instance->NumberOfGames(), games + 1);
    play.Run(2s);
    EXPECT_EQ(Stage().FindAll<Point>().size(), 1u) << "never two at a time";

    Plane::instance->Explode();
    play.Run(1.5s);
    EXPECT_EQ(GameManager::instance->gameState, GameState::kGameover);
    Stage().Find<Point>()->object->SetPosition({});
    play.Tap("GameOver/Sheet/Again");
    play.Run(0.2s);
    EXPECT_EQ(GameManager::instance->gameState, GameState::kGame) << "it plays at once";
    EXPECT_EQ(Score(), 0) << "the last run's star is gone";
  }
}

TEST_F(Player, LosesTheRunWithoutAWholeVideo) {
  kivora::ScriptedAds& ads = *play.Get<kivora::ScriptedAds>();
  enum Way { kLeavesEarly, kCannotPlay, kWaits };
  for (const Way way : {kLeavesEarly, kCannotPlay, kWaits}) {
    StartQuietly();
    if (way == kLeavesEarly) ads.shows = {{.isRewarded = false}};
    if (way == kCannotPlay) ads.shows = {{.succeeds = false}};
    Plane::instance->Explode();
    play.Run(1.5s);
    if (way != kWaits) play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(way == kWaits ? 9s : 1.5s);
    EXPECT_EQ(GameManager::instance->gameState, GameState::kGameover) << way;
    play.Tap("GameOver/Sheet/Menu");
    play.Run(0.5s);
  }
}

TEST_F(Player, CanLookUpHowToPlayDuringARun) {
  StartQuietly();
  play.Tap("Game/Help");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Tutorial/Sheet/Text"));
  const Vec2 place = Place();
  play.Run(2s);
  EXPECT_EQ(Place(), place);
  play.Tap("Tutorial/Sheet/GoOn");
  play.Run(0.5s);
  EXPECT_NE(Place(), place);
}

TEST_F(Player, BuysAPlaneAndFliesIt) {
  StartQuietly();
  ScoreHandler::instance->IncreaseSpecialPoints(45);
  play.Tap("Game/Pause");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Home");
  play.Run(0.5s);
  for (int visit = 0; visit < 2; ++visit) {
    play.Tap("Menu/Keys/Shop");
    play.Run(0.5s);
    if (visit == 0) {
      play.Tap("Shop/Back");
      play.Run(0.3s);
      continue;
    }
    const Vec2 middle = play.ScreenPlace("Shop/Row");
    play.DragAt(middle, middle - Vec2{150, 0}, 0.4s);
    play.Run(1s);
    EXPECT_EQ(play.TextOf("Shop/Name"), "Glider");
    play.Tap("Shop/Unlock");
    play.Run(0.3s);
    play.Tap("Shop/Use");
    play.Run(0.3s);
  }
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 5);
  EXPECT_EQ(PlayerPrefsManager::GetString("SHOPITEMTOUSE"), "Glider");
  StartGame();
  Ref<ShopItemProperties> glider = play.Find("Items/Glider")->Get<ShopItemProperties>();
  EXPECT_EQ(PlaneController::instance->steeringPower, glider->steeringPower);
  EXPECT_EQ(PlaneController::instance->SpeedMultiplier, glider->SpeedMultiplier);
  EXPECT_EQ(Plane::instance->Get<SpriteView>()->sprite->Name(), "planes/glider");
}

// --- Balance ---

// Away from the nearest missile, else to the star.
Vec2 WhereABeginnerFlies() {
  const Vec2 here = Plane::instance->object->Position().xy();
  float nearest = 5;
  Vec2 way{0, 1};
  if (Ref<Point> star = Stage().Find<Point>()) way = star->object->Position().xy() - here;
  for (const Ref<Missile>& missile : Stage().FindAll<Missile>()) {
    const Vec2 from = here - missile->object->Position().xy();
    if (from.Length() > nearest) continue;
    nearest = from.Length();
    way = from;
  }
  return way.Normalized();
}

TEST(Balance, HalfOfABeginnersFirstRunsLastHalfAMinute) {
  constexpr int kRuns = 100;
  constexpr float kLong = 30, kReaction = 0.5f;
  int longRuns = 0;
  for (uint64_t seed = 1; seed <= kRuns; ++seed) {
    Play play("plane_dodge", "", {.seed = seed});
    play.Tap("Menu/Play");
    play.Frames(1);
    const Vec2 stick = play.ScreenPlace("Stick/Sheet");
    play.PressAt(stick);
    for (float time = 0; time < kLong && Plane::instance; time += kReaction) {
      play.MoveTo(stick + WhereABeginnerFlies() * 60, 0s);
      play.Run(std::chrono::duration<float>(kReaction));
    }
    longRuns += bool(Plane::instance);
  }
  EXPECT_GE(longRuns, kRuns / 2);
}

}  // namespace
}  // namespace plane
