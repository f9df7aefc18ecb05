// Runs: knives, targets, bosses, and the end.
#include "games/target_throw/tests/player.h"
#include "hub_services/tests/logged_events.h"

namespace arrows {
namespace {

using testing::Contains;
using testing::HasSubstr;

TEST_F(Thrower, FillsATargetAndMeetsTheNext) {
  const float angle = Target()->object->LocalAngle();
  play.Run(0.5s);
  EXPECT_GT(std::abs(Target()->object->LocalAngle() - angle), 5) << "it turns";
  ClearTarget();
  const int wanted = Target()->totalKnife;
  Throw();
  EXPECT_EQ(Stuck(), 1);
  const Ref<Object> knife = Target()->hitedKnife[0]->object;
  const Vec3 place = knife->LocalPosition();
  EXPECT_NEAR(place.xy().Length(), Target()->Radius() + 0.12f, 0.05f) << "as deep as those that were there";
  TurnTarget(90);
  play.Run(0.2s);
  EXPECT_NEAR(knife->Position().x - Target()->object->Position().x, Target()->Radius() + 0.12f, 0.05f);

  for (int i = 1; i < wanted; ++i) {
    TurnTarget(90 + 30.0f * float(i));
    Throw();
  }
  EXPECT_EQ(play.TextOf("Screen/Score"), Join(wanted));
  play.Run(1s);
  play.TapWorld({1, -3.5f});
  EXPECT_EQ(GameManager::Stage(), 1) << "the target is still falling apart";
  play.Run(1.2s);
  EXPECT_EQ(play.TextOf("Screen/Stage"), "STAGE 2");
  EXPECT_EQ(Stuck(), 0);
  EXPECT_THAT(kivora::LoggedEvents(), Contains(HasSubstr("is_boss=False")));
  Throw();
  EXPECT_EQ(Stuck() + *GameManager::isGameOver, 1);
}

TEST_F(Thrower, KnivesAreOfOneSizeInEveryWindow) {
  ClearTarget();
  for (Vec2 window : {Vec2{540, 960}, {300, 960}, {1280, 720}}) {
    play.Resize(window);
    TurnTarget(60.0f * float(Stuck()));
    Throw();
    EXPECT_FLOAT_EQ(Target()->hitedKnife.back()->object->Scale().x, 0.65f) << "as those that were there";
  }
}

// The blade may reach the wood and another knife within one step.
TEST_F(Thrower, NeverSticksOnAnotherKnife) {
  ClearTarget();
  Target()->totalKnife = 1000;
  Game().circlePrefabs.clear();
  TurnTarget(0);
  Throw();
  for (int i = -12; i <= 12; ++i) {
    SCOPED_TRACE(i);
    const int stuck = Stuck();
    TurnTarget(float(i) / 2);  // six degrees are less than a handle
    Throw();
    ASSERT_TRUE(*GameManager::isGameOver);
    EXPECT_EQ(Stuck(), stuck);
    play.Run(0.2s);
    GameManager::isGameOver = false;
    Game().StopRoutines();
    for (const Ref<Object>& child : std::vector(Game().KnifeSpawnPoint->Children())) child->DestroyNow();
    Game().HandOutKnife();
  }
}

TEST_F(Thrower, CollectsApplesOnTheWay) {
  ClearTarget();
  auto growApple = [](Vec2 side) {
    const Ref<Object> apple = Game().ApplePrefab->Copy(Target()->object);
    apple->SetLocalPosition(Vec3(side * (Target()->Radius() + 0.28f)));
    return apple;
  };
  growApple({0, -1});
  Throw();
  play.Run(0.1s);
  EXPECT_EQ(GameManager::Apple(), 1);
  EXPECT_EQ(play.TextOf("Apples/Counter/Label"), "1");
  EXPECT_EQ(Stuck(), 1);

  const Ref<Object> left = growApple({0, 1});
  Target()->totalKnife = 2;
  TurnTarget(40);
  Throw();
  play.Run(1.4s);
  ASSERT_TRUE(left);
  EXPECT_LT(left->Position().y, -3) << "it falls with the rest";
  EXPECT_EQ(GameManager::Apple(), 1);
}

TEST_F(Thrower, GoesOnTwiceForAVideo) {
  ClearTarget();
  for (int video = 0; video < 2; ++video) {
    SCOPED_TRACE(video);
    Lose();
    const int stuck = Stuck(), spawned = Game().totalSpawnKnife;
    EXPECT_FALSE(play.device().vibrations.empty());
    play.Run(1.2s);
    EXPECT_EQ(play.TextOf("Revive/Panel/Sheet/Score/Label"), "1");
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(0.1s);
    EXPECT_FALSE(*GameManager::isGameOver);
    WaitForKnife();
    EXPECT_EQ(Stuck(), stuck);
    EXPECT_EQ(Game().totalSpawnKnife, spawned) << "the lost knife is back";
  }
  Lose();
  play.Run(0.8s);
  play.Tap("GameOver/Sheet/Again");
  play.Run(0.7s);
  EXPECT_EQ(play.TextOf("GameOver/Sheet/Score"), "1") << "a tap that comes so soon was a throw";
  EXPECT_EQ(play.TextOf("GameOver/Sheet/Stage"), "STAGE 1");
  EXPECT_FALSE(play.IsVisible("GameOver/Sheet/NewBest")) << "in the first run everything is a best";
  play.Shot("target_throw-over");
  EXPECT_EQ(GameManager::HighScore(), 1);
  play.Tap("GameOver/Sheet/Shop");
  play.Run(0.3s);
  play.Key(Key::kEscape);
  play.Run(0.3s);
  EXPECT_FALSE(play.IsVisible("Shopping/Sheet/Items")) << "the key closes the shop, and nothing below it";
  play.Tap("GameOver/Sheet/Again");
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Screen/Score"), "0");
  Lose();
  play.Run(1.2s);
  EXPECT_TRUE(play.IsVisible("Revive/Panel/Sheet/Watch")) << "a new run has its own chances";
  GameManager::SetScore(5);
  play.Run(9s);
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/Again")) << "who thinks too long has declined";
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/NewBest"));
  play.Shot("target_throw-best");
  play.Tap("GameOver/Sheet/Home");
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Best/Label"), "5");
}

TEST_F(Thrower, KeepsTheBestOfARunThatIsLeftDuringTheOffer) {
  ClearTarget();
  Lose();
  play.Run(1.2s);
  ASSERT_TRUE(play.IsVisible("Revive/Panel"));
  play.Kill();
  play.Restart();
  EXPECT_EQ(GameManager::HighScore(), 1);
}

TEST_F(Thrower, SeesEachOfferCountFromTenToZero) {
  std::vector<std::string> all;
  for (int number = 10; number >= 0; --number) all.push_back(Join(number));
  for (int offer = 0; offer < 2; ++offer) {
    ClearTarget();
    Lose();
    play.RunUntil([&] { return play.IsVisible("Revive/Panel"); });
    std::vector<std::string> seen;
    for (; play.IsVisible("Revive/Panel"); play.Run(0.1s)) {
      const std::string now = play.TextOf("Revive/Panel/Sheet/Ring/Count");
      if (seen.empty() || seen.back() != now) seen.push_back(now);
    }
    EXPECT_EQ(seen, all);
    play.Run(0.7s);
    play.Tap("GameOver/Sheet/Again");
    play.Run(1s);
  }
}

TEST_F(Thrower, EndsAtOnceWithoutAVideo) {
  play.Get<kivora::ScriptedAds>()->shows.push_back({.isRewarded = false});
  ClearTarget();
  Lose();
  play.Run(1.2s);
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/Again")) << "it was closed before its end";
}

TEST_F(Thrower, SeesNoOfferOverTheSettings) {
  ClearTarget();
  Lose();
  play.Tap("Screen/Settings");
  play.Run(3s);
  EXPECT_FALSE(play.IsVisible("Revive/Panel"));
  play.Tap("Setting/Window/Sheet/Done");
  play.Run(1.2s);
  EXPECT_TRUE(play.CanTap("Revive/Panel/Sheet/Watch"));
}

TEST_F(Thrower, MeetsABossEveryFifthStage) {
  for (int stage = 1; stage < 5; ++stage) {
    FillTarget();
    play.Run(2.2s);
  }
  EXPECT_TRUE(play.IsVisible("BossStart"));
  play.Run(2.2s);
  EXPECT_FALSE(play.IsVisible("BossStart"));
  EXPECT_TRUE(Target()->isBoss);
  EXPECT_THAT(play.TextOf("Screen/Stage"), HasSubstr("Boss : "));
  EXPECT_FALSE(play.IsVisible("Screen/Stages/4"));
  play.Shot("target_throw-boss");
  FillTarget();
  play.Run(2s);
  EXPECT_TRUE(play.IsVisible("BossEnd"));
  play.Run(2.2s);
  EXPECT_EQ(play.TextOf("Screen/Stage"), "STAGE 6");
  EXPECT_EQ(Target()->Get<SpriteView>()->sprite, Target()->blueWoodSprite);
}

// Whatever a target carries, all its knives find a free place.
TEST_F(Thrower, FindsRoomOnEveryTarget) {
  constexpr float kKnife = 10;  // degrees
  std::vector<Ref<Object>> targets = Game().circlePrefabs;
  for (const Bosses& boss : Game().BossPrefabs) targets.push_back(boss.BossPrefab);
  for (const Ref<Object>& target : targets) {
    SCOPED_TRACE(target->Name());
    const Ref<Circle> circle = target->Get<Circle>();
    float turn = 0;
    for (const RotationVariation& step : circle->RandomRotation) turn += step.z;
    EXPECT_GT(std::abs(turn), 60) << "all sides come round";
    for (const LevelVariation& level : circle->RandomLevels) {
      std::vector<float> taken = level.KnifeAngles;
      taken.insert(taken.end(), level.AppleAngles.begin(), level.AppleAngles.end());
      std::ranges::sort(taken);
      for (size_t i = 1; i < taken.size(); ++i) EXPECT_GE(taken[i] - taken[i - 1], 2 * kKnife);
      EXPECT_LT(float(circle->totalKnife + int(level.KnifeAngles.size())) * 2 * kKnife, 360);
    }
  }
}

}  // namespace
}  // namespace arrows
