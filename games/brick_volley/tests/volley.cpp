// Balls, and what they meet.
#include <numeric>

#include "framework/wide_layout.h"
#include "games/brick_volley/bonuses.h"
#include "games/brick_volley/tests/player.h"
#include "hub_services/ads/ads.h"

namespace ballhit {
namespace {

using Type = RowObject::ObjectType;
constexpr float kSlot = 0.725f;  // from one slot to the next

BlockSaveable BrickOf(int life, float x) { return {life, false, x, int(Type::kBrick)}; }
BlockSaveable BonusOf(Type type, float x) { return {0, false, x, int(type)}; }

TEST_F(Player, FiresOnlyFromTheField) {
  StartGame();
  const Vec2 launcher = play.ScreenPlace("Launcher");
  play.TapAt(launcher - Vec2{0, 20});
  play.Tap("Game/Help");
  play.Run(0.5s);
  play.Tap("Tutorial/Sheet/GoOn");
  play.Run(0.5s);
  EXPECT_EQ(BallsInFlight(), 0);

  play.PressAt(launcher - Vec2{1, 30});
  play.Frames(2);
  EXPECT_EQ(std::abs(Pointer::instance->LastRotation()), 85);
  play.Release();
  play.TapAt(launcher + Vec2{0, 100});
  play.Frames(3);
  EXPECT_EQ(BallsInFlight(), 1);
}

TEST_F(Player, LasersHitTheirRowOrColumnWithEachPass) {
  StartGame();
  const struct {
    Type laser;
    int above, aboveLeft, beside;  // lives that are left
  } cases[] = {{Type::kHorizontalBonus, 9, 9, 7}, {Type::kVerticalBonus, 7, 9, 9}};
  for (const auto& one : cases) {
    Pointer::instance->PlaceAt(0);
    Lay({{BrickOf(9, -kSlot), BrickOf(9, 0)}, {BonusOf(one.laser, 0), BrickOf(9, kSlot)}}, 3);
    for (const Ref<RowObject>& brick : Rows()[0]->rowObjects) brick->Get<Collider>()->SetEnabled(false);
    Shoot(0);
    play.RunUntil([] { return BallsInFlight() == 0; });  // it has gone up and down
    EXPECT_EQ(BrickAt(0, 1)->life, one.above);
    EXPECT_EQ(BrickAt(0, 0)->life, one.aboveLeft);
    EXPECT_EQ(BrickAt(1, 1)->life, one.beside);
    play.Run(1s);
    EXPECT_EQ(Rows()[1]->rowObjects.size(), 1u) << "a used laser goes with the next move";
  }
}

TEST_F(Player, ABrickBreaksOnce) {
  StartGame();
  Lay({{BrickOf(2, 0), BrickOf(5, kSlot)}});
  Ref<Brick> brick = BrickAt(0, 0);
  brick->TakeDamage();
  brick->TakeDamage();
  const int effects = play.Find("Effects")->ChildCount();
  brick->TakeDamage();
  EXPECT_EQ(brick->life, 0);
  EXPECT_EQ(play.Find("Effects")->ChildCount(), effects);
  EXPECT_FALSE(brick->Get<Collider>()->IsEnabled() && BallsInFlight());
  play.Run(1s);
  EXPECT_LT(brick->object->Position().y, 0) << "it falls";
  play.Run(1.2s);
  EXPECT_EQ(Rows()[0]->rowObjects.size(), 1u);
  EXPECT_EQ(GameManager::instance->gameState, GameState::kGame) << "what falls does not end the run";
}

TEST_F(Player, ABonusServesTheVolleyThatTakesIt) {
  StartGame();
  ShootHandler::instance->ammos = 3;
  Lay({{BonusOf(Type::kCoin, 0)}, {BonusOf(Type::kPlus, 0)}}, 0);
  Shoot(0);
  int most = 0;
  std::string leftToShoot;
  play.RunUntil([&] {
    most = std::max(most, BallsInFlight());
    if (BallsInFlight() > 0) leftToShoot = play.Find("Character/Count")->Get<Text>()->text;
    return BallsInFlight() == 0;
  });
  EXPECT_EQ(most, 4) << "the ball that was won flies at once";
  EXPECT_EQ(leftToShoot, "x0") << "until the volley is back";
  EXPECT_EQ(ShootHandler::instance->ammos, 4);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 1);
  GameManager::instance->RestartGame();
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 1) << "coins are the player's at once";
}

TEST_F(Player, IsToldOfPointsAndCoinsThatASceneGives) {
  const Ref<ScoreHandler> scores = ScoreHandler::instance;
  std::string told;
  scores->onHighscoreChanged.Add([&](int best) { told += Join("best ", best, ", "); });
  scores->onSpecialPointsChanged.Add([&] { told += Join("coins ", scores->SpecialPoints()); });
  scores->IncreaseScore(5);
  scores->IncreaseSpecialPoints(20);
  EXPECT_EQ(told, "best 5, coins 20");
}

TEST_F(Player, EveryTenthRowIsDouble) {
  StartGame();
  for (int score = 9; score < 11; ++score) {
    ScoreHandler::instance->SetScore(score);
    Shoot(85);
    BallsContainer::instance->Reset();
    ShootHandler::instance->Reset();
    play.Run(1s);
    for (const Ref<RowObject>& one : Rows().back()->rowObjects) {
      Ref<Brick> brick = one->Get<Brick>();
      if (!brick) continue;
      EXPECT_EQ(brick->life, score == 9 ? 20 : 11);
      EXPECT_EQ(brick->isDoubleLife, score == 9);
    }
  }
}

TEST_F(Player, ASceneMayHaveOtherThingsInItsRows) {
  const Ref<RowsGenerator> rows = RowsGenerator::instance;
  rows->brick->Get<Brick>()->life = 7;
  rows->bounceBonus->Add<Coin>();  // it is a coin, too
  rows->savedObjects = {{Type::kCoin, rows->bounceBonus}};
  StartGame();
  for (const Ref<RowObject>& one : Rows()[0]->rowObjects) {
    if (Ref<Brick> brick = one->Get<Brick>()) {
      EXPECT_EQ(brick->life, 7);
    }
  }
  Lay({{BrickOf(3, 0), BonusOf(Type::kCoin, kSlot)}});
  EXPECT_EQ(BrickAt(0, 0)->life, 3) << "a saved brick keeps what it had left";
  EXPECT_EQ(Rows()[0]->rowObjects[1]->Type(), Type::kBounceBonus);
}

TEST_F(Player, CanHurryAVolley) {
  StartGame();
  ShootHandler::instance->ammos = 30;
  Lay({{BrickOf(500, 0)}});
  Shoot(0);
  auto fastest = [] {
    float most = 0;
    for (const Ref<Body>& ball : BallsContainer::instance->object->GetAllBelow<Body>()) {
      most = std::max(most, ball->Velocity().Length());
    }
    return most;
  };
  play.Run(1.4s);
  EXPECT_FALSE(play.IsVisible("Speed/Faster"));
  EXPECT_NEAR(fastest(), 8, 0.01);
  play.Run(0.3s);
  play.Tap("Speed/Faster");
  play.Run(0.1s);
  EXPECT_FALSE(play.IsVisible("Speed/Faster"));
  EXPECT_NEAR(fastest(), 16, 0.01);
}

TEST_F(Player, ABallBetweenTheWallsGetsAWayOut) {
  StartGame();
  Lay({{BrickOf(5, 0)}}, 3);
  Shoot(85);
  play.Frames(5);
  Ref<Object> ball = BallsContainer::instance->object->Child(0);
  ball->SetPosition({0, 0.3f});
  ball->Get<Ball>()->Push({400, 0});
  play.RunUntil([] { return Rows().size() == 2; }, 20s);
  EXPECT_EQ(Rows()[1]->rowObjects[0]->Type(), Type::kBounceBonus);
  EXPECT_NEAR(Rows()[1]->object->Position().y, 0.3f, 0.01);
  WaitForBalls();
}

TEST_F(Player, AFlatBallComesDownInTime) {
  StartGame();
  Lay({{BrickOf(500, kSlot)}}, 0.3f);
  Shoot(85);
  play.Frames(5);
  Ref<Object> ball = BallsContainer::instance->object->Child(0);
  ball->SetPosition({-1, 0.3f});
  ball->Get<Ball>()->Push({400, 1});
  play.Run(3s);
  EXPECT_LT(std::abs(ball->Get<Body>()->Velocity().y), 0.1f) << "it flies as it was sent";
  play.RunUntil([] { return BallsInFlight() == 0; }, 15s);
}

// Straight above a strong brick it would go up and down for minutes.
TEST_F(Player, ATiredBallComesDownFromWhereverItIs) {
  StartGame();
  for (const Vec2 push : {Vec2{0, 400}, {100, 390}}) {
    Lay({{BrickOf(5000, 0)}}, 0.5f);
    Shoot(85);
    play.Frames(5);
    Ref<Object> ball = BallsContainer::instance->object->Child(0);
    ball->SetPosition({0, 2});
    ball->Get<Ball>()->Push(push);
    play.RunUntil([] { return BallsInFlight() == 0; }, 22s);
  }
}

// The control keeps its place between the field and the banner, or beside the field, whatever becomes of the
// window.
TEST_F(Player, CanHurryAVolleyInAnyWindow) {
  StartGame();
  ShootHandler::instance->ammos = 200;
  Lay({{BrickOf(5000, 0)}});
  Shoot(0);
  play.Run(1.8s);
  for (Vec2 screen : {Vec2{540, 960}, {450, 1100}, {1200, 800}}) {
    play.Resize(screen);
    play.Frames(2);
    const float unit = play.Find("Speed/Faster")->GetAbove<Canvas>()->PixelsPerUnit();
    const float launcher = play.ScreenPlace("Character/Count").y;
    const float middle = play.ScreenPlace("Speed/Faster").y;
    const float half = play.Find("Speed/Faster")->Size().y * unit / 2;
    if (framework::IsWideWindow())
      EXPECT_GT(play.ScreenPlace("Speed/Faster").x,
                Camera::Main()->ToScreen(GameBounds::instance->Inside().Max()).x)
          << "beside it";
    else EXPECT_LT(middle + half, launcher) << screen.x;
    EXPECT_GT(middle - half, kivora::ads::BannerHeight()) << screen.x;
    EXPECT_LE(play.Find("Speed/Faster")->Size().y, 132);
    EXPECT_GT(play.Find("Speed/Faster")->Size().y, 60);
    play.Shot(Join("brick_volley/hurry-", screen.x));
  }
  play.Tap("Speed/Faster");
  EXPECT_TRUE(ShootHandler::instance->isSpeedUp);
}

TEST_F(Player, HearsEachHitAsANoteOfItsOwn) {
  StartGame();
  auto heard = [&](const std::string& name) { return play.app().audio->PlayedCount("sounds/" + name); };
  auto notes = [&] {
    std::vector<int> counts;
    for (int i = 1; i <= 5; ++i) counts.push_back(heard(Join("bounce-", i)));
    return counts;
  };
  ShootHandler::instance->ammos = 30;
  Lay({{BrickOf(29, 0)}});
  Shoot(0);
  EXPECT_EQ(heard("range-shot"), 1);
  play.Run(2s);
  EXPECT_EQ(heard("bounces-break"), 0);
  const std::vector<int> played = notes();
  const int all = std::accumulate(played.begin(), played.end(), 0);
  EXPECT_GE(all, 8);
  EXPECT_THAT(played, testing::Each(testing::Le((all + 1) / 2))) << "never the same twice";
  WaitForBalls();
  EXPECT_EQ(heard("range-shot"), 1) << "once a volley";
  EXPECT_EQ(heard("bounces-break"), 1);
}

// Ten minutes of volleys of 40 balls, at every angle.
TEST_F(Player, NoBallLeavesTheField) {
  StartGame();
  const Rect field = GameBounds::instance->Inside();
  Random chance(3);
  double end = Time().now + 600;
  for (int volley = 0; Time().now < end; ++volley) {
    Lay({{BrickOf(100, -3 * kSlot), BrickOf(100, -kSlot), BonusOf(Type::kBounceBonus, 0),
          BrickOf(100, 2 * kSlot)},
         {BrickOf(100, -2 * kSlot), BrickOf(100, kSlot), BrickOf(100, 3 * kSlot)}},
        chance.Float(-0.5f, 3));
    ShootHandler::instance->ammos = 40;
    Shoot(volley % 4 == 0 ? 85 : chance.Float(-85, 85));
    double begin = Time().now;
    while (BallsInFlight() > 0) {
      for (const Ref<Object>& ball : BallsContainer::instance->object->Children()) {
        Vec2 place = ball->Position().xy();
        ASSERT_TRUE(place.x > field.x && place.x < field.Max().x && place.y > field.y &&
                    place.y < field.Max().y)
            << place.x << " " << place.y;
      }
      if (Time().now - begin > 3 && play.IsVisible("Speed/Faster")) ShootHandler::instance->Speedup();
      ASSERT_LT(Time().now - begin, 150) << "a volley that never ends";
      play.Frames(1);
    }
  }
}

}  // namespace
}  // namespace ballhit
