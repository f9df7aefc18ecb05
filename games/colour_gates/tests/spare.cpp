#include "games/colour_gates/parts.h"
#include "games/colour_gates/spare/scene_parts.h"
#include "games/colour_gates/tests/player.h"

namespace zorvane {
namespace {

TEST_F(Player, SeesThingsComeAndGoByThemselves) {
  Open("Qelt_Game");
  Ref<ItemSpawner> spawner = Object::Create("Spawner")->Add<ItemSpawner>();
  spawner->object->SetPosition({1, 20});
  spawner->itemToSpawn = Stage().Home()->Load<Object>("parts/coin");
  Ref<RemoveAfterTimeScript> leaving = Object::Create("Leaving")->Add<RemoveAfterTimeScript>();
  leaving->removeAfterTime = 1;
  Ref<RemoveAfterTimeScript> shrinking = Object::Create("Shrinking")->Add<RemoveAfterTimeScript>();
  Object::Create("Face", shrinking->object);
  shrinking->removeAfterTime = 1.7f;
  shrinking->removeAnimation = Stage().Home()->Load<AnimationClip>("motions/coin");  // 1.6 seconds of it
  play.Run(0.9s);
  auto itemsThere = [] {
    return std::ranges::count_if(Stage().FindAll<Item>(), [](const Ref<Item>& item) {
      return item->object->Position().xy() == Vec2{1, 20};
    });
  };
  EXPECT_EQ(itemsThere(), 1);
  for (bool isUsed : {false, true}) spawner->object->SetActive(isUsed);  // by the next section
  EXPECT_EQ(itemsThere(), 2);
  EXPECT_TRUE(leaving);
  play.Run(0.2s);
  EXPECT_FALSE(leaving);
  EXPECT_NE(shrinking->object->Child("Face")->LocalScale().x, 1);
  play.Run(0.7s);
  EXPECT_FALSE(shrinking);
}

TEST_F(Player, SeesThingsAppearEachTimeTheyAreUsed) {
  Open("Qelt_Game");
  Ref<Object> coin = Stage().Home()->Load<Object>("parts/coin")->Copy();
  coin->SetActive(false);
  coin->Get<Item>()->spawnAnimation = Stage().Home()->Load<AnimationClip>("motions/unveil");
  for (int use = 0; use < 2; ++use) {
    Ref<Object> one = Run()->Take(coin, {60, 30});
    EXPECT_TRUE(one->Get<Item>()->isSpawning);
    play.Run(0.5s);
    EXPECT_FALSE(one->Get<Item>()->isSpawning);
    GameController::GiveBack(one);
  }
}

TEST_F(Player, SeesTheCameraShakeAndRest) {
  Ref<Object> camera = Camera::Main()->object, follower = Object::Create("Follower");
  Ref<ShakeCamera> shake = Object::Create("Shake")->Add<ShakeCamera>();
  shake->strength = {1, 1};
  shake->cameraObject = camera;
  const Vec3 origin = camera->Position();
  float farthest = 0;
  for (int frame = 0; frame < 80; ++frame) {
    play.Frames(1);
    farthest = std::max(farthest, (camera->Position() - origin).Length());
  }
  EXPECT_GT(farthest, 0.1f);
  EXPECT_EQ(camera->Position(), origin);
  const Vec3 later = origin + Vec3(0, 8);  // the run has gone on
  camera->SetPosition(later);
  shake->object->Send("StartShake");
  play.Run(1.1s);
  EXPECT_EQ(camera->Position(), later);
  Ref<CameraFollow> follow = follower->Add<CameraFollow>();
  follow->target = Object::Create("Target");
  follow->target->SetPosition({10, 0});
  play.Run(0.5s);
  EXPECT_NEAR(follower->Position().x, 10 * (1 - std::exp(-2.5f)), 0.4f);
}

}  // namespace
}  // namespace zorvane
