// What 300 balls over a full board cost, beside the bare physics library with the same scene.
#include <box2d/box2d.h>

#include <chrono>
#include <cstdio>

#include "games/brick_volley/tests/player.h"

namespace ballhit {
namespace {

constexpr int kBalls = 300, kFrames = 600;
constexpr uint16_t kWall = 1, kBall = 2;

double Milliseconds(const std::function<void()>& work) {
  auto begin = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

double BareCost(const Rect& field, const std::vector<Rect>& bricks) {
  b2World world({0, 0});
  auto addBox = [&](const Rect& box) {
    b2BodyDef place;
    place.position = {box.Center().x, box.Center().y};
    b2PolygonShape shape;
    shape.SetAsBox(box.width / 2, box.height / 2);
    b2FixtureDef fixture;
    fixture.shape = &shape;
    fixture.friction = 0;
    fixture.restitution = 1;
    fixture.restitutionThreshold = 0;
    fixture.filter.categoryBits = kWall;
    world.CreateBody(&place)->CreateFixture(&fixture);
  };
  for (const Rect& brick : bricks) addBox(brick);
  addBox({field.x - 1, field.y, 1, field.height});
  addBox({field.Max().x, field.y, 1, field.height});
  addBox({field.x, field.y - 1, field.width, 1});
  addBox({field.x, field.Max().y, field.width, 1});
  for (int i = 0; i < kBalls; ++i) {
    b2BodyDef place;
    place.type = b2_dynamicBody;
    place.position = {0, field.y + 0.3f};
    const Vec2 velocity = Vec2{0, 8}.Rotated(-80 + 160.0f * float(i) / kBalls);
    place.linearVelocity = {velocity.x, velocity.y};
    b2CircleShape shape;
    shape.m_radius = 0.11f;
    b2FixtureDef fixture;
    fixture.shape = &shape;
    fixture.density = 1;
    fixture.friction = 0;
    fixture.restitution = 1;
    fixture.restitutionThreshold = 0;
    fixture.filter.categoryBits = kBall;
    fixture.filter.maskBits = kWall;
    world.CreateBody(&place)->CreateFixture(&fixture);
  }
  return Milliseconds([&] {
           for (int i = 0; i < kFrames * 50 / 60; ++i) world.Step(0.02f, 8, 3);
         }) /
         kFrames;
}

TEST_F(Player, CanHave300BallsInFlight) {
  StartGame();
  std::vector<std::vector<BlockSaveable>> rows(7);
  for (auto& row : rows) {
    for (int i = -3; i <= 3; ++i) row.push_back({1'000'000, false, 0.725f * float(i), 0});
  }
  Lay(rows, 2.5f);
  std::vector<Rect> bricks;
  for (const Ref<Brick>& brick : Stage().FindAll<Brick>())
    bricks.push_back(brick->Get<Collider>()->WorldBounds());
  ASSERT_EQ(bricks.size(), 49u);

  // They stay in the air for as long as it takes.
  Pointer::instance->object->SetPosition({0, -4});
  Stage().Find<BottomBound>()->DestroyNow();
  for (int i = 0; i < kBalls; ++i) {
    Ref<Object> ball = MainBall::instance->object->Child("Ball")->CopyAt(
        {0, GameBounds::instance->Inside().y + 0.3f}, BallsContainer::instance->object);
    ball->Get<Body>()->isSimulated = true;
    ball->Get<Ball>()->Shoot(-80 + 160.0f * float(i) / kBalls);
  }
  play.Frames(60);
  const double cost = Milliseconds([&] { play.Frames(kFrames); }) / kFrames;
  EXPECT_EQ(BallsInFlight(), kBalls);
  const double bare = BareCost(GameBounds::instance->Inside(), bricks);
  std::printf("a frame with %d balls costs %.2f ms; the bare library's part of it is %.2f ms\n", kBalls, cost,
              bare);
  RecordProperty("microseconds", int(cost * 1000));
}

}  // namespace
}  // namespace ballhit
