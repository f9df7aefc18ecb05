// What happens in the sky.
#include "games/plane_dodge/tests/player.h"

namespace plane {
namespace {

TEST_F(Player, SteersThePlaneWithTheStick) {
  const Vec2 waiting = Place();
  play.Run(1s);
  EXPECT_EQ(Place(), waiting) << "behind the menu nothing moves";
  StartQuietly();
  const float speed = PlaneController::instance->SpeedMultiplier;
  const Vec2 start = Place();
  play.Run(1s);
  EXPECT_NEAR(Distance(Place(), start + Vec2{0, speed}), 0, 0.01f) << "it flies straight on by itself";

  Steer({-1, 0});
  play.Frames(1);
  EXPECT_GT(Angle(), 0) << "at once";
  play.Run(0.23s);
  EXPECT_NEAR(Angle(), 45, 7) << "180 degrees a second";
  play.Run(0.5s);
  EXPECT_NEAR(Angle(), 90, 0.5f);
  play.Release();
  play.Run(0.5s);
  EXPECT_NEAR(Angle(), 90, 0.5f) << "it keeps its heading";

  const Vec2 base = play.ScreenPlace("Stick/Sheet"), right = base + Vec2{50, 0};
  play.PressAt(base - Vec2{50, 0});
  Touches().PointerPressed(right, 1);
  play.Run(0.3s);
  EXPECT_NEAR(Angle(), 90, 0.5f) << "another finger doesn't take the stick";
  play.Release();
  play.Run(1.2s);
  EXPECT_NEAR(Angle(), -90, 0.5f) << "until the first one has gone";
  Touches().PointerReleased(right, 1);

  play.Press("Game/Pause");
  play.Run(0.3s);
  EXPECT_NEAR(Angle(), -90, 0.5f) << "a button is no stick";
}

TEST_F(Player, FetchesStarsOneAfterTheOther) {
  StartGame();
  for (int round = 1; round <= 2; ++round) {
    std::vector<Ref<Point>> stars = Stage().FindAll<Point>();
    ASSERT_EQ(stars.size(), 1u);
    EXPECT_NEAR(Distance(stars[0]->object->Position().xy(), Place()), 15, 0.5f);
    stars[0]->object->SetPosition(Place());
    play.Frames(3);
    EXPECT_EQ(Score(), 10 * round);
    EXPECT_EQ(play.TextOf("Head/Best/Label"), Join(round));
    play.Run(1.8s);
    EXPECT_TRUE(Stage().FindAll<Point>().empty());
    play.Run(0.3s);
  }
}

TEST_F(Player, MeetsWhatFurtherSpawnersOfASceneSend) {
  Ref<SpawnInPlaneRadius> stars = play.Find("/Spawners/Points")->Get<SpawnInPlaneRadius>();
  stars->object->Copy(stars->object->Parent())->Get<SpawnInPlaneRadius>()->spawnAtStart = true;
  StartGame();
  EXPECT_EQ(Stage().FindAll<Point>().size(), 2u);
}

TEST_F(Player, SeesNothingAppearInAVeryWideWindow) {
  play.Resize({3840, 1080});
  StartQuietly();
  Ref<SpawnInPlaneRadius> missiles = SpawnerManager::instance->missilespawner;
  for (int i = 0; i < 30; ++i) missiles->CallSpawnItem(0);
  play.Frames(1);
  const std::vector<Ref<Missile>> all = Stage().FindAll<Missile>();
  EXPECT_EQ(all.size(), 30u);
  for (const Ref<Missile>& one : all) {
    EXPECT_FALSE(Camera::Main()->VisibleWorld().Contains(one->object->Position().xy()));
  }
  missiles->items = std::vector<Ref<Object>>();
  missiles->CallSpawnItem(0);
  EXPECT_EQ(Stage().FindAll<Missile>().size(), 30u) << "a sky may be without them";
}

TEST_F(Player, IsSafeFromMissilesForAWhile) {
  StartQuietly();
  Put("Bonuses", {});
  play.Run(3s);
  EXPECT_TRUE(play.IsVisible("Shield"));
  Ref<Object> missile = Put("Missiles", {});
  play.Frames(3);
  EXPECT_FALSE(missile);
  ASSERT_TRUE(Plane::instance);
  Put("Bonuses", {});
  play.Run(4.8s);
  EXPECT_TRUE(Plane::instance->isInvulnerable) << "the second bonus counts in full";
  play.Run(0.4s);
  EXPECT_FALSE(play.IsVisible("Shield"));
  missile = Put("Missiles", {});
  play.Frames(3);
  EXPECT_FALSE(Plane::instance);
  EXPECT_FALSE(missile);
}

TEST_F(Player, GetsPointsWhenMissilesMeet) {
  StartQuietly();
  Ref<Object> one = Put("Missiles", {4, 5}), other = Put("Missiles", {4.1f, 5});
  play.Frames(4);
  EXPECT_FALSE(one || other);
  EXPECT_EQ(Score(), 10);
  EXPECT_EQ(play.TextOf("Game/Plus"), "+10");
  play.Run(2.2s);
  EXPECT_FALSE(play.Find("Game/Plus")->Get<Text>()->IsEnabled());
}

TEST_F(Player, OutlivesAMissile) {
  StartQuietly();
  Ref<Missile> missile = Put("Missiles", {6, 0})->Get<Missile>();
  missile->suicideTime = 0.5f;
  missile->SpeedMultiplier = 0;
  play.Run(0.7s);
  EXPECT_TRUE(missile->suicided);
  missile->object->SetPosition(Place());
  play.Frames(5);
  EXPECT_TRUE(Plane::instance) << "it can't hit any more";
  play.Run(1.5s);
  EXPECT_FALSE(missile);
}

TEST_F(Player, IsShownWhereThingsAre) {
  StartQuietly();
  Ref<Object> star = Put("Points", {9, 0});
  play.Frames(2);
  Ref<Object> sign = play.Find("Field/Point");
  EXPECT_TRUE(sign->IsActive());
  EXPECT_NEAR(sign->Angle(), -90, 1) << "it points to the right";
  EXPECT_GT(play.ScreenPlace(sign).x, 480);
  star->SetPosition(Place() + Vec2{0, -20});
  play.Frames(2);
  EXPECT_NEAR(play.ScreenPlace(sign).y, 78 + 35, 3) << "above the strip of the banner";
  star->SetPosition(Place() + Vec2{2, 0});
  play.Frames(2);
  EXPECT_FALSE(sign->IsActive());
}

TEST_F(Player, SeesDangerWhereSignsMeet) {
  StartQuietly();
  Put("Missiles", {-9, 0});
  Put("Bonuses", {-9, 0});
  play.Frames(2);
  const Vec2 rim = play.ScreenPlace("Field/Missile") + Vec2{0, 16};
  EXPECT_LT(play.Look().At(int(rim.x), int(960 - rim.y)).g, 0.5f) << "red, not the white of the other sign";
}

TEST_F(Player, FliesUnderCloudsWithoutEnd) {
  StartQuietly();
  Ref<Object> clouds = play.Find("/Clouds");
  const Vec2 home = clouds->Position().xy();
  Ref<Object> camera = Camera::Main()->object;
  camera->SetPosition({0, 0, -8});
  for (const float distance : {499.0f, 501.0f}) {
    Plane::instance->object->SetPosition(home + Vec2{distance, 0});
    play.Frames(1);
    EXPECT_EQ(clouds->Position().xy() == home, distance < 500);
  }
  EXPECT_EQ(camera->Position(), Plane::instance->object->Position() + Vec3(0, 0, -8)) << "from its height";
  Plane::instance->Explode();
  play.Run(1.5s);
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(0.3s);
  EXPECT_LT(Distance(clouds->Position().xy(), Place()), 5) << "they follow the next plane, too";
  Object::Create("ClearSky")->Add<CloudsSpawner>();
  play.Frames(1);
  play.Look();
}

TEST_F(Player, LeavesATrailThatFades) {
  StartQuietly();
  Ref<SketchLinesContainer> trails = SketchLinesContainer::Instance();
  play.Run(8s);
  const float speed = PlaneController::instance->SpeedMultiplier;
  EXPECT_NEAR(trails->Count(), 6 * speed / 0.8f, 2.5f) << "six seconds of it";
  Plane::instance->Explode();
  play.Run(6.1s);
  EXPECT_EQ(trails->Count(), 0);
}

}  // namespace
}  // namespace plane
