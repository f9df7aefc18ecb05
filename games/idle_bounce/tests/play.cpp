// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "games/idle_bounce/field.h"
#include "games/idle_bounce/screens.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/scripted_ads.h"

namespace duzovovav {
namespace {

class IdleBounce : public testing::Test {
 protected:
  static CurrencyController& Money() { return *CurrencyController::instance; }
  static GameFieldController& Field() { return *GameFieldController::instance; }
  static BallsController& Balls() { return *BallsController::instance; }
  static void Own(int ball, int levels = 1) {
    for (int i = 0; i < levels; ++i) Balls().balls[size_t(ball)]->AddLevel();
  }
  Play play{"idle_bounce", {}, {.beforeScene = kivora::ScriptedAds::Start}};
};

TEST(Growth, RoundsEachLevelAndStopsAtTheLargestAmount) {
  const std::vector<GrowRule> rules{{0, 1, true}, {3, 0.5f, false}};
  const std::vector<double> expected{1, 2, 3, 4, 6, 9, 14};
  for (size_t level = 0; level < expected.size(); ++level)
    EXPECT_EQ(GetGrowed(1, rules, int(level)), expected[level]) << level;
  EXPECT_EQ(GetGrowed(10, {{0, 1.15f, false}}, 5), 449);
  EXPECT_EQ(GetGrowed(10, {}, 5), 10) << "without a rule nothing grows";
  EXPECT_EQ(GetGrowed(10, {{0, 1.15f, false}}, 100'000), kMost);
  EXPECT_EQ(NumsExt::Shorten(1.5e9), "1.5B");
  EXPECT_FALSE(NumsExt::Shorten(kMost).empty());
}

TEST_F(IdleBounce, LeadsFromTheFirstTapToTheFirstBall) {
  play.RunUntil([&] { return play.IsVisible("Screen/Hand"); }, 1.5s);
  EXPECT_TRUE(Field().Alive().front()->Get<CircleCollider>()->IsEnabled()) << "what it shows can be tapped";
  play.Run(1.5s);
  play.Shot("bounce-first");
  play.Resize({1280, 720});
  play.Frames(2);
  play.Shot("bounce-wide");
  EXPECT_TRUE(play.IsVisible("Bolt/Buy")) << "all cards stand beside the field";
  for (const char* key : {"Row/Tap", "Row/Speed", "Row/Income"}) {
    play.Tap(key);
    play.Run(0.4s);
    play.Tap("Sheet/Close");
    play.Run(0.4s);
  }
  play.Resize({540, 1200});
  play.Frames(2);
  play.Shot("bounce-tall");
  play.Resize({540, 960});
  play.Frames(2);
  while (Money().income.count() < 20) {
    play.Tap(Field().Alive().front()->object);
    play.Frames(2);
  }
  EXPECT_FALSE(play.IsVisible("Screen/Tutorial"));
  play.Run(1s);
  play.Shot("bounce-collect");
  play.Tap("Row/Collect");
  play.Run(3s);
  play.Shot("bounce-unlock");
  EXPECT_EQ(Money().credits.count(), 20);
  play.Restart();
  Stage().Load("Play");
  play.Frames(1);
  EXPECT_LT(Distance(play.Find("Screen/Hand")->Position(), play.Find("Plain/Buy/Hand")->Position()), 0.01f)
      << "from the first frame on";
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Screen/Tutorial")) << "whoever comes back goes on here";
  EXPECT_EQ(play.TextOf("Plain/Buy/Face/Row/Label"), "Tap to unlock");
  play.Tap("Plain/Name");  // all of the card buys
  play.Run(1.2s);
  EXPECT_EQ(Money().credits.count(), 0);
  EXPECT_EQ(Balls().balls[0]->level(), 1);
  EXPECT_EQ(Balls().balls[0]->spinPrice(), 24);
  const double before = Money().income.count();
  play.RunUntil([&] { return Money().income.count() > before; });
  Own(1);
  play.Run(0.1s);
  play.Restart();
  Money().credits.Add(Balls().balls[1]->spinPrice());
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Ring/Buy/Face/Row/Label"), "Tap to upgrade") << "the last hint waits, too";
}

TEST_F(IdleBounce, PaysExactlyWhatTheCirclesLose) {
  Own(0);
  double lost = 0;
  const auto health = [] {
    double sum = 0;
    for (const Ref<Circle>& one : Field().Alive()) sum += one->healthCurrent();
    return sum;
  };
  for (int frame = 0; frame < 3600; ++frame) {
    const int level = Field().levelCurrent();
    const double before = health();
    play.Frames(1);
    lost += Field().levelCurrent() == level ? before - health() : before;
  }
  EXPECT_GT(lost, 20);
  EXPECT_EQ(Money().income.count(), lost);

  Field().Alive().front()->GetDamage(1);
  Money().CollectIncome();
  const double left = health();
  play.Kill();
  play.Restart();
  EXPECT_EQ(health(), left) << "what was collected isn't there to be earned again";
}

TEST_F(IdleBounce, AClearedFieldOpensTheNextLevel) {
  Own(3);
  play.RunUntil([] { return Field().levelCurrent() >= 5; }, 200s);
  EXPECT_EQ(Money().gems.count(), 1);
  EXPECT_GE(Field().Alive().size(), 10u);
  EXPECT_EQ(play.TextOf("Head/Level"), "Level: 6");
  EXPECT_EQ(Stored().GetInt("duzoVovav_bestLevel"), 6) << "the hub shows it";
  const size_t circles = Field().Alive().size();
  const double income = Money().income.count();
  play.Kill();
  play.Restart();
  EXPECT_EQ(Field().Alive().size(), circles) << "all of the new level, not the rest of the old one";
  EXPECT_EQ(Money().income.count(), income) << "and all that the old one has earned";
}

TEST_F(IdleBounce, EachLevelHasAllItsCirclesAndNoEmptyCorner) {
  constexpr int kLevels = 200;
  std::array<int, 4> quarters{};
  for (int level = 0; level < kLevels; ++level) {
    Field().AddLevel(1);
    const std::vector<Ref<Circle>> circles = Field().Alive();
    EXPECT_THAT(circles.size(), testing::AllOf(testing::Ge(13u), testing::Le(15u))) << level;
    const float width = 2 * circles[0]->Get<CircleCollider>()->radius;
    const Rect room = Rect::Around({}, Field().size - Vec2{width, width});
    for (const Ref<Circle>& one : circles) {
      EXPECT_TRUE(room.Contains(one->Place())) << level << ": it lies in a wall";
      ++quarters[(one->Place().x > 0) + 2 * (one->Place().y > 0)];
    }
  }
  EXPECT_THAT(quarters, testing::Each(testing::Gt(kLevels * 14 / 5))) << "a fifth of them at least";
}

TEST_F(IdleBounce, LaysCirclesInRowsForASceneThatWantsThem) {
  Field().isSquare = true;
  Field().AddLevel(3);
  Field().AddLevel(3);
  EXPECT_EQ(Field().levelCurrent(), 6);
  EXPECT_EQ(Money().gems.count(), 1) << "for the fifth, which was skipped";
  const std::vector<Ref<Circle>> circles = Field().Alive();
  EXPECT_THAT(circles.size(), testing::AllOf(testing::Ge(13u), testing::Le(15u))) << "and none of before";
  const float radius = circles[0]->Get<CircleCollider>()->radius;
  const Vec2 room = Field().size / 2 - Vec2{radius, radius};
  for (size_t i = 0; i < circles.size(); ++i) {
    const Vec2 place = circles[i]->Place();
    EXPECT_LE(std::abs(place.x), room.x);
    EXPECT_LE(std::abs(place.y), room.y);
    for (size_t j = 0; j < i; ++j) EXPECT_GE((circles[j]->Place() - place).Length(), 2 * radius);
  }
}

TEST_F(IdleBounce, CollectsInEveryWindow) {
  for (const Vec2 window : {Vec2{1280, 720}, Vec2{1080, 720}, Vec2{720, 720}, Vec2{540, 1200}}) {
    play.Resize(window);
    Money().income.Add(100);
    play.Run(3s);
    const double credits = Money().credits.count();
    play.Tap("Row/Collect");
    EXPECT_GE(Money().credits.count(), credits + 100) << window.x;
  }
}

// Wherever circles stand as it comes in, or as a new level begins.
TEST_F(IdleBounce, NoBallStaysBetweenCirclesThatCloseItIn) {
  constexpr double kTooMuch = 1e200;  // for any circle
  DataManager::instance->SetInt("levelCurrent", 150);
  play.Restart();
  play.Run(1s);
  for (size_t i = 0; i < Balls().balls.size(); ++i) Own(int(i));
  for (int level = 0; level < 4; ++level) {
    for (const Ref<Circle>& one : Field().Alive()) one->GetDamage(kTooMuch);
    if (level == 2) play.Restart();
    play.Run(8s);
    const auto views = Balls().object->GetAllBelow<BallView>(false);
    ASSERT_EQ(views.size(), Balls().balls.size());
    std::vector<Vec2> begin;
    std::vector<float> farthest(views.size());
    for (const Ref<BallView>& ball : views) begin.push_back(ball->object->Position().xy());
    for (int frame = 0; frame < 360; ++frame) {
      play.Frames(1);
      for (size_t i = 0; i < views.size(); ++i)
        farthest[i] = std::max(farthest[i], (views[i]->object->Position().xy() - begin[i]).Length());
    }
    EXPECT_THAT(farthest, testing::Each(testing::Gt(1))) << level;
  }
}

TEST_F(IdleBounce, TheSoundSwitchIsHeardAsSoundsComeBack) {
  const auto clicks = [&] { return play.app().audio->PlayedCount("sounds/toggle"); };
  play.Tap("PauseKey");
  play.Run(0.5s);
  const int before = clicks();
  play.Tap("Sound/Switch");
  EXPECT_EQ(clicks(), before);
  play.Tap("Sound/Switch");
  EXPECT_EQ(clicks(), before + 1);
}

TEST_F(IdleBounce, TheFieldAndTheTimeAwaySurviveAKill) {
  Own(1, 3);
  play.Run(10s);
  const size_t circles = Field().Alive().size();
  const int level = Field().levelCurrent();
  const double rate = Balls().dpsTotal();
  DataManager::instance->SetBool("isTutorialWatched", true);
  DataManager::instance->SetInt("_step", 1);
  Field().SaveDateCurrent();
  Field().SaveLevel();
  play.Kill();
  play.wallClock().Advance(100);
  play.Restart();
  play.Run(0.5s);
  EXPECT_EQ(Field().levelCurrent(), level);
  EXPECT_EQ(Field().Alive().size(), circles);
  ASSERT_TRUE(play.IsVisible("Screen/Return"));
  play.Run(1.5s);
  play.Shot("bounce-return");
  const size_t left = Field().Alive().size();
  play.Restart();  // without having taken it
  EXPECT_EQ(Field().Alive().size(), left);
  play.Run(2.5s);
  ASSERT_TRUE(play.IsVisible("Screen/Return"));
  const double credits = Money().credits.count();
  const std::string amount = play.TextOf("Return/Sheet/Amount/Label");
  play.Tap("Sheet/Collect");
  EXPECT_NEAR(Money().credits.count() - credits, 100 * rate, 6 * rate);
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Return/Sheet/Amount/Label"), amount) << "also while the window fades";
}

// Not over a dialog that is open; and nothing is forgotten meanwhile.
TEST_F(IdleBounce, WelcomesBackOnceNothingElseIsOpen) {
  Own(1, 3);
  DataManager::instance->SetBool("isTutorialWatched", true);
  play.Restart();
  const double rate = Balls().dpsTotal();
  const auto minimiseFor = [&](double seconds) {
    play.Pause();
    play.wallClock().Advance(seconds);
    play.Resume();
    play.Run(4s);
  };
  for (const auto& [key, close] :
       {std::pair("PauseKey", "Pause/Sheet/GoOn"), {"Head/Gems", "Shop/Sheet/Close"}}) {
    play.Tap(key);
    play.Run(0.3s);
    minimiseFor(3600);
    minimiseFor(3600);
    EXPECT_FALSE(play.IsVisible("Screen/Return")) << key;
    play.Tap(close);
    play.Run(2s);
    const double credits = Money().credits.count();
    play.Tap("Return/Sheet/Collect");
    EXPECT_NEAR(Money().credits.count() - credits, 7200 * rate, 20 * rate);
    play.Run(3s);
  }
}

TEST_F(IdleBounce, WelcomesBackAlsoWhenTheVisitIsNotedInThatFrame) {
  Own(1);
  DataManager::instance->SetBool("isTutorialWatched", true);
  play.Restart();
  const auto noted = [] { return DataManager::instance->LoadDateTime("datetimeLastVisited").Seconds(); };
  for (const double before = noted(); noted() == before;) play.Frames(1);
  play.Frames(179);  // every three seconds
  play.Pause();
  play.wallClock().Advance(3600);
  play.Resume();
  play.Run(0.3s);
  EXPECT_TRUE(play.IsVisible("Screen/Return"));
}

TEST_F(IdleBounce, WhoLooksElsewhereDuringAnAdWasNotAway) {
  Own(1, 3);
  DataManager::instance->SetBool("isTutorialWatched", true);
  play.Restart();
  play.Get<kivora::ScriptedAds>()->usualShow.seconds = 1;
  const auto isWelcomedAfter = [&](double seconds) {
    play.Pause();
    play.wallClock().Advance(seconds);
    play.Resume();
    play.Run(2s);
    return play.IsVisible("Screen/Return");
  };
  ASSERT_TRUE(isWelcomedAfter(3600));
  play.Tap("Return/Sheet/Collect");  // an ad follows
  play.Run(0.5s);
  ASSERT_TRUE(kivora::ads::IsShowingAd());
  EXPECT_FALSE(isWelcomedAfter(60));
  for (const auto& [seconds, isWelcomed] : {std::pair(60, false), {100, true}}) {
    kivora::ads::ShowRewardedVideo([](bool) {});
    play.Run(0.5s);
    ASSERT_TRUE(kivora::ads::IsShowingAd());
    EXPECT_EQ(isWelcomedAfter(seconds), isWelcomed) << seconds;
  }
}

TEST_F(IdleBounce, PaysOnceForWhoLooksElsewhereDuringTheVideoThatDoubles) {
  Own(1, 3);
  DataManager::instance->SetBool("isTutorialWatched", true);
  play.Restart();
  play.Get<kivora::ScriptedAds>()->usualShow.seconds = 1;
  const auto lookElsewhere = [&](double seconds) {
    play.Pause();
    play.wallClock().Advance(seconds);
    play.Resume();
    play.Run(3s);
  };
  lookElsewhere(3600);
  play.Run(100s);  // in which the balls earn on behind the window
  const double credits = Money().credits.count(), rate = Balls().dpsTotal();
  play.Tap("Return/Sheet/Twice");
  play.Run(0.5s);
  ASSERT_TRUE(kivora::ads::IsShowingAd());
  lookElsewhere(600);
  EXPECT_FALSE(play.IsVisible("Screen/Return"));
  EXPECT_NEAR(Money().credits.count() - credits, 2 * 4200 * rate, 20 * rate);
}

TEST_F(IdleBounce, ShowsAPurchaseAtOnceAlsoAfterTwoQuickCollections) {
  for (int collection = 0; collection < 2; ++collection) {
    UIController::instance->TriggerSetCreditsSmooth();
    Money().credits.Add(100);
    play.Run(0.5s);
  }
  play.Run(3s);
  Money().credits.Consume(30);
  play.Frames(1);
  EXPECT_EQ(play.TextOf("Credits/Amount"), "170");
}

TEST_F(IdleBounce, APrestigeBallBeginsAnewAlsoForWhoLeavesDuringItsShow) {
  Own(0, 5);
  Own(4, 2);
  DataManager::instance->SetBool("isTutorialWatched", true);
  DataManager::instance->SetInt("levelCurrent", 45);
  Money().credits.Add(6e6);
  play.Restart();
  play.Run(3s);
  Ref<Upgradeable> crown = play.Find("Upgrades/Crown")->Get<Upgradeable>();
  UIController::instance->AskForNewStart(crown);
  play.Run(0.5s);
  play.Shot("bounce-new-start");
  play.Pause();
  play.wallClock().Advance(3600);
  play.Resume();
  play.Tap("Sheet/Yes");
  play.Run(1s);
  EXPECT_FALSE(play.IsVisible("Screen/Return")) << "the old balls' earnings are gone, too";
  play.Shot("bounce-swirl");
  EXPECT_FALSE(play.Find("Row/Collect")->Get<Button>()->interactable) << "there is nothing to collect";
  play.Restart();
  play.Run(1s);
  EXPECT_EQ(Field().levelCurrent(), 1);
  EXPECT_EQ(Money().credits.count(), 0);
  EXPECT_EQ(Balls().balls[0]->level(), 0);
  EXPECT_EQ(play.Find("Upgrades/Crown")->Get<Upgradeable>()->level(), 1);
  EXPECT_EQ(Stored().GetInt("duzoVovav_bestLevel"), 46);
  play.RunUntil([] { return Field().levelCurrent() > 3; }, 60s);
}

TEST_F(IdleBounce, BoostersAndGemsMultiply) {
  Own(2);
  play.Tap("Row/Income");
  play.Run(0.5s);
  play.Shot("bounce-boosters");
  play.Tap("Income/Watch");
  play.Run(2s);
  EXPECT_EQ(Balls().incomeBooster.currentMultiplier(), 2);
  play.wallClock().Advance(301);
  EXPECT_EQ(Balls().incomeBooster.currentMultiplier(), 1);
  play.wallClock().Advance(-86400);  // the clock was wrong until now
  EXPECT_EQ(Balls().incomeBooster.currentMultiplier(), 1);
  Balls().incomeBooster.AddTime(300);
  play.wallClock().Advance(-86400);
  EXPECT_NEAR(Balls().incomeBooster.secondsRemaining(), 300, 2);
  play.Restart();
  play.Run(0.5s);
  EXPECT_NEAR(Balls().incomeBooster.secondsRemaining(), 300, 2);
  play.wallClock().Advance(301);
  play.Tap("Row/Income");
  play.Run(0.5s);
  play.Tap("Sheet/Close");
  play.Run(0.5s);
  Own(1);
  play.Frames(2);
  const Ref<Upgradeable> ball = Balls().balls[1];
  const double damage = ball->damageCurrentBoosted();
  play.Tap("Ring/Boost");
  play.Run(2s);
  EXPECT_EQ(ball->damageCurrentBoosted(), 2 * damage);
  play.Shot("bounce-boosted");
  EXPECT_TRUE(play.IsVisible("Ring/Bonuses/Size")) << "its card says what runs";
  EXPECT_LT(play.ScreenPlace("Ring/Bonuses/Size/Time").x, 500) << "and is seen whole";
  play.wallClock().Advance(61);
  EXPECT_EQ(ball->damageCurrentBoosted(), damage);
  play.Run(0.3s);
  EXPECT_FALSE(play.IsVisible("Ring/Bonuses"));
  Money().gems.Add(15);
  play.Tap("Head/Gems");
  play.Run(0.5s);
  play.Shot("bounce-shop");
  for (int click = 0; click < 2; ++click) play.Tap("Multiplier/Buy");
  EXPECT_EQ(Balls().multiplierGlobal.value(), 2) << "a double click buys one";
  EXPECT_EQ(Money().gems.count(), 10);
  const double credits = Money().credits.count();
  play.Tap("Warp/Buy");
  EXPECT_EQ(Money().credits.count() - credits, std::floor(Balls().dpsTotal() * 7200 * 2));
  play.wallClock().Advance(-3600);  // while a video shows, and nothing looks at the clock
  ball->AddPower();
  EXPECT_TRUE(ball->boosterPower.isActiveNow());
}

TEST_F(IdleBounce, ABoostedTapReachesTheNeighbours) {
  play.Run(1.5s);
  const auto health = [] {
    std::vector<double> all;
    for (const Ref<Circle>& one : Field().Alive()) all.push_back(one->healthCurrent());
    return all;
  };
  const Ref<Circle> circle = Field().Alive().front();
  play.Tap(circle->object);
  EXPECT_EQ(std::ranges::count(health(), 4), int(health().size()) - 1);
  Balls().tap->AddBoosters();
  play.Tap(circle->object);
  EXPECT_EQ(circle->healthCurrent(), 1);
  EXPECT_THAT(health(), testing::Contains(3).Times(testing::Gt(1)));
  play.Shot("bounce-boosted-tap");
  Balls().touchBooster.AddTime(120);
  play.Run(0.3s);
  EXPECT_TRUE(play.IsVisible("touch/Bonuses/Taps")) << "its card counts down for all taps, too";
  const Ref<Text> seconds = play.Find("touch/Bonuses/Size/Time")->Get<Text>();
  EXPECT_NE(seconds->text, "");
  Balls().tap->boosterSize.RenewTime(1);
  play.Run(0.3s);
  EXPECT_EQ(seconds->text, "") << "not 0 while it still works";
}

TEST_F(IdleBounce, EveryFingerThatRestsOnACircleHitsIt) {
  play.Run(1.5s);
  const std::vector<Ref<Circle>> circles = Field().Alive();
  for (int finger = 0; finger < 2; ++finger) {
    circles[size_t(finger)]->SetHealth(100, 100);
    play.app().input->PointerPressed(play.ScreenPlace(circles[size_t(finger)]->object), finger);
    play.Frames(2);
  }
  for (int frame = 0; frame < 30; ++frame) {
    const Vec2 trembles{float(frame % 2), 0};
    for (int finger = 0; finger < 2; ++finger)
      play.app().input->PointerMoved(play.ScreenPlace(circles[size_t(finger)]->object) + trembles, finger);
    play.Frames(1);
  }
  for (int finger = 0; finger < 2; ++finger) {
    EXPECT_NEAR(circles[size_t(finger)]->healthCurrent(), 97, 0.5) << finger;
    play.app().input->PointerReleased(play.ScreenPlace(circles[size_t(finger)]->object), finger);
  }
  play.Run(0.5s);
  EXPECT_NEAR(circles[0]->healthCurrent(), 97, 0.5);
  const Vec2 from = play.ScreenPlace(circles[0]->object), to = play.ScreenPlace(circles[1]->object);
  play.app().input->PointerPressed(from, 0);
  for (float part = 0; part < 1; part += 0.02f) {
    play.app().input->PointerMoved(Mix(from, to, part), 0);
    play.Frames(1);
  }
  EXPECT_NEAR(circles[1]->healthCurrent(), 97, 0.5) << "one that slides hits nothing";
  play.app().input->PointerMoved(Mix(from, to, 0.3f), 0);
  play.Frames(1);
  for (int tap = 0; tap < 5; ++tap) {
    play.app().input->PointerPressed(to, 1);
    play.Frames(3);
    play.app().input->PointerReleased(to, 1);
    play.Frames(3);
  }
  EXPECT_NEAR(circles[1]->healthCurrent(), 92, 0.5) << "but each tap of another finger counts";
}

TEST_F(IdleBounce, ShowsPrestigeBallsOnAShelfOfTheirOwn) {
  play.Tap("Tabs/Prestige");
  play.Run(0.3s);
  play.Shot("bounce-prestige");
  EXPECT_TRUE(play.IsVisible("Crown/Buy"));
  EXPECT_FALSE(play.IsVisible("Plain/Buy"));
  play.Resize({1024, 768});
  play.Frames(2);
  EXPECT_NEAR(play.ScreenPlace("Crown").x + play.ScreenPlace("Eye").x, 1024, 2) << "in the middle";
}

TEST_F(IdleBounce, AHeldCardBuysOnAndOnButBeginsNothingAnew) {
  DataManager::instance->SetBool("isTutorialWatched", true);
  DataManager::instance->SetInt("levelCurrent", 45);
  play.Restart();
  const auto hold = [&](const char* card) {
    play.Press(card);
    play.Run(1.55s);
    play.Release();
    play.Run(0.5s);
  };
  Money().credits.Add(1e7);
  play.Frames(1);
  hold("Plain/Name");
  EXPECT_NEAR(Balls().balls[0]->level(), 11, 1);
  const Vec2 card = play.ScreenPlace("Plain/Name"), field = {270, 600};
  play.app().input->PointerPressed(card, 0);
  play.Run(0.3s);
  play.app().input->PointerPressed(field, 1);
  play.Run(1.25s);
  EXPECT_NEAR(Balls().balls[0]->level(), 22, 2) << "also while another finger taps circles";
  play.app().input->PointerReleased(card, 0);
  play.Run(0.5s);
  EXPECT_NEAR(Balls().balls[0]->level(), 22, 2) << "but no longer than it is held";
  play.app().input->PointerReleased(field, 1);
  play.Tap("Tabs/Prestige");
  play.Run(0.3s);
  hold("Crown/Name");
  EXPECT_TRUE(play.IsVisible("Screen/NewStart")) << "it asks";
  EXPECT_EQ(Field().levelCurrent(), 45);
}

// A player who collects and buys whatever pays off soonest.
TEST_F(IdleBounce, AnHourWithAGreedyBuyerGoesOnWell) {
  DataManager::instance->SetBool("isTutorialWatched", true);
  std::string story;
  int seen = 0;
  for (int second = 0; second < 3600; ++second) {
    for (int tap = 0; tap < 3; ++tap) {
      if (const auto alive = Field().Alive(); !alive.empty() && second < 1200)
        alive.front()->TapDamage(Balls().tap->damageCurrent(), true);
      play.Frames(20);
    }
    if (second % 5 == 0) Money().CollectIncome();
    for (int i = int(Balls().balls.size()) - 1; i >= 0; --i) {
      const Ref<Upgradeable> ball = Balls().balls[size_t(i)];
      if (!ball->isPrestige && ball->isUnlockable()) SlotsController::Spin(ball);
    }
    if (Money().credits.count() > Balls().tap->spinPrice() * 4) SlotsController::Spin(Balls().tap);
    if (Balls().GetBallIdLastUnlocked() > seen) {
      seen = Balls().GetBallIdLastUnlocked();
      story += Join(" ball ", seen, " at ", second / 60, " min, level ", Field().levelCurrent(), ";");
    }
    if (second == 60 || second == 1800) play.Shot(Join("bounce-minute-", second / 60));
    for (const Ref<BallView>& ball : Balls().object->GetAllBelow<BallView>(false)) {
      const Vec2 place = ball->object->Position().xy();
      ASSERT_LE(std::abs(place.x), Field().size.x / 2 + 0.1f) << second;
      ASSERT_LE(std::abs(place.y), Field().size.y / 2 + 0.1f) << second;
    }
  }
  play.Shot("bounce-minute-60");
  std::puts(Join(story, " level ", Field().levelCurrent()).c_str());
  EXPECT_GE(Field().levelCurrent(), 40);
}

}  // namespace
}  // namespace duzovovav
