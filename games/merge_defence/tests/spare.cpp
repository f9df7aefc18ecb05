// Parts that no scene uses yet.
#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/merge_defence/battle/bullets.h"
#include "games/merge_defence/battle/unit.h"
#include "games/merge_defence/spare/scene_parts.h"
#include "games/merge_defence/tests/player.h"

namespace cardefender {
namespace {

TEST(MergeDefenceSpare, LayersMeetAsToldUntilItEnds) {
  Play play("merge_defence", "Scene-Empty");
  const Physics::Settings before = Space().settings;
  const Ref<Object> home = Object::Create("Layers");
  home->Add<CollisionsSaver>()->_collisions = {0, 5};
  play.Frames(1);
  EXPECT_EQ(Space().settings.masks[0], 0u);
  EXPECT_EQ(Space().settings.masks[1], 5u);
  Stage().Load("Scene-Empty");
  play.Frames(2);
  EXPECT_EQ(Space().settings.masks[1], 5u) << "it outlives its scene";
  home->Destroy();
  play.Frames(1);
  EXPECT_EQ(Space().settings, before);
}

TEST(MergeDefenceSpare, ATriggerTellsOfWhateverTouchesIt) {
  Play play("merge_defence", "Scene-Empty");
  const Ref<Object> gate = Object::Create("Gate"), ball = Object::Create("Ball");
  std::vector<std::string> heard;
  const Ref<TriggerCollider> trigger = gate->Add<TriggerCollider>();
  trigger->_OnTriggerEnter.Add([&](const Ref<Object>& one) { heard.push_back(one->Name() + " in"); });
  trigger->_OnTriggerExit.Add([&](const Ref<Object>& one) { heard.push_back(one->Name() + " out"); });
  gate->Add<BoxCollider>()->isTrigger = true;
  ball->Add<BoxCollider>();
  ball->Add<Body>()->kind = Body::Kind::kKinematic;
  play.Frames(3);
  ball->SetPosition({9, 0});
  play.Frames(3);
  EXPECT_THAT(heard, testing::ElementsAre("Ball in", "Ball out"));
}

TEST(MergeDefenceSpare, AUnitMayHaveBarrelsThatPointAnywhere) {
  Player me;
  me.Fill({{{1, 0}, 25}});
  const Ref<WeaponBehaviour> weapon = Player::Game()->NodeAt({1, 0})->Get<WeaponBehaviour>();
  const int before = BulletsManager::InstanceAwake()->Count();
  for (float angle : {-40.0f, 0.0f, 40.0f}) {
    weapon->transform_holder.push_back(Object::Create("Barrel", weapon->object));
    weapon->transform_holder.back()->SetLocalAngle(angle);
  }
  weapon->Fire();
  EXPECT_EQ(BulletsManager::InstanceAwake()->Count() - before,
            3 * GameData::Instance().GetWeapon(25).NumberBullets);
  float left = 0, right = 0;
  for (const Ref<BulletsBehaviour>& bullet : Stage().FindAll<BulletsBehaviour>()) {
    left = std::max(left, bullet->object->LocalAngle());
    right = std::min(right, bullet->object->LocalAngle());
  }
  EXPECT_GT(left, 30);
  EXPECT_LT(right, -30);
  weapon->transform_holder.back()->SetLocalAngle(180);
  weapon->Fire();
  weapon->Destroy();
  me.play.Run(10s);
  EXPECT_EQ(BulletsManager::InstanceAwake()->Count(), 0) << "some fly beyond the window for ever";
}

// Scenes name the clips of a purpose where they like.
TEST(MergeDefenceSpare, SoundsOfOnePurposeTakeTurns) {
  Play play("merge_defence", "Scene-Empty");
  Object::Create("Sounds")->Add<SoundManager>();
  const std::vector<std::string> clips{"sounds/defence-shot-1", "sounds/defence-shot-2"};
  for (const std::string& name : clips) {
    const Ref<Clip> clip = Stage().Home()->Load<Clip>(name);
    Object::Create("Register")->Add<SoundRegister>()->soundItems = {{SoundId::Shoot, {clip}}};
  }
  for (int i = 0; i < 20; ++i) {
    PlayAudioSound(SoundId::Shoot);
    play.Frames(7);
  }
  for (const std::string& name : clips) EXPECT_GT(play.app().audio->PlayedCount(name), 0) << name;
}

TEST(MergeDefenceSpare, MusicMayPlayOnceAndBeginAnew) {
  Player me;
  auto sounds = SoundManager::InstanceAwake();
  const std::string track = "sounds/defence";
  auto beginningsAfter = [&](bool isAnew, bool loops) {
    sounds->PlayMusic(MusicId::Background, isAnew, loops);
    me.play.Run(1s);
    return me.play.app().audio->PlayedCount(track);
  };
  EXPECT_EQ(beginningsAfter(true, false), 2);
  EXPECT_EQ(beginningsAfter(false, false), 2) << "it goes on";
  me.play.Run(std::chrono::duration<double>(Stage().Home()->Load<Clip>(track)->seconds));
  EXPECT_EQ(beginningsAfter(false, true), 3) << "it had ended";
  EXPECT_EQ(beginningsAfter(false, true), 3);
  EXPECT_EQ(beginningsAfter(true, true), 4);
  sounds->SetStateMusic(false);
  me.play.Run(1s);
  sounds->SetStateMusic(true);
  EXPECT_EQ(beginningsAfter(false, true), 5) << "it was silent";
}

TEST(MergeDefenceSpare, DevelopersNeedNotEarnWhatTheyTry) {
  Player me;
  const Ref<UIGameManager> hud = UIGameManager::InstanceAwake();
  const Ref<Gifts> gifts = Object::Create("Gifts")->Add<Gifts>();
  gifts->AddGold(5, 3);
  EXPECT_GE(player->Coins, (Amount{5, 3}));
  EXPECT_EQ(hud->_TextCoins->text, AppendFromCashUnit(player->Coins));

  const size_t cells = Player::Game()->cells.All().size();
  for (int level = player->Level; level < 4; ++level) gifts->LevelUp();
  EXPECT_GT(Player::Game()->cells.All().size(), cells);
  me.play.Run(1s);
  EXPECT_TRUE(LevelPlayerManager::InstanceAwake()->IsEnable()) << "each is celebrated";

  gifts->AddMultiRewardCoins(20);
  EXPECT_GT(contains->MultiRewardFromLuckyWheel, 0);
  me.play.Run(21s);
  EXPECT_EQ(contains->MultiRewardFromLuckyWheel, 0);
}

}  // namespace
}  // namespace cardefender
