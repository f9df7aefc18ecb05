// What a game gets that takes one of the spare parts.
#include "kits/puzzle_spare/parts.h"

#include <gtest/gtest.h>

#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/puzzle/puzzle.h"
#include "kits/puzzle_spare/achievements.h"
#include "kits/puzzle_spare/ads.h"
#include "kits/puzzle_spare/buttons.h"
#include "kits/puzzle_spare/secret_prefs.h"
#include "kits/puzzle_spare/utils.h"

namespace puzzle {
namespace {

TEST(Parts, Achievements) {
  Play play("puzzle");
  const std::string list = R"([{"id": "solver", "totalStep": 3, "reward_type": "ruby", "reward_number": 5}])";
  puzzle::Achievements game;
  game.Load(list);
  int complete = 0;
  game.onAchievementComplete.Add([&](const Achievement&) { ++complete; });
  game.Increasement("solver", 2);
  game.Increasement("solver", 5);
  EXPECT_EQ(complete, 1);

  puzzle::Achievements later;
  later.Load(list);
  later.UpdateData();
  EXPECT_EQ(later.GetAchievement("solver")->currentStep, 3);
  EXPECT_EQ(later.GetAchievementsToShow().size(), 1u);
  later.ReceiveReward("solver");
  EXPECT_TRUE(later.GetAchievementsToShow().empty());
  Saved::SetString("achievement_solver", R"({"id": 5})");
  play.ExpectError("a kept achievement");
  EXPECT_NO_THROW(later.UpdateData()) << "the others are read";
}

TEST(Parts, PoolsGiveCopiesBack) {
  Play play("puzzle");
  Ref<Object> home = Object::Create("Pool");
  Ref<Pooler> pool = home->Add<Pooler>();
  pool->pooledObject = play.Find("Screen/Rate");
  Ref<Object> first = pool->GetPooledObject(), second = pool->GetPooledObject();
  EXPECT_NE(first, second);
  EXPECT_FALSE(first->IsActive());
  pool->Push(first);
  pool->Push(first);
  EXPECT_EQ(pool->GetPooledObject(), first);
  EXPECT_NE(pool->GetPooledObject(), first);
}

TEST(Parts, ARepeatedActionRestsInBetween) {
  Play play("puzzle");
  int actions = 0;
  Ref<RepeatingAction> action = Object::Create("Gifts")->Add<RepeatingAction>();
  action->actionName = "gift", action->inTimeSeconds = 60;
  action->onActionReached.Add([&] { ++actions; });
  play.Frames(2);
  EXPECT_EQ(actions, 0);
  play.wallClock().Advance(61);
  action->UpdateAction();
  action->UpdateAction();
  EXPECT_EQ(actions, 1);
  play.wallClock().Advance(3600);
  play.Frames(1);
  EXPECT_EQ(actions, 2) << "by itself";
}

TEST(Parts, HintsStayForTheirTimeEachTime) {
  Play play("puzzle");
  Ref<Object> hint = Object::Create("Hint"), content = Object::Create("Content");
  Ref<GuideController> guides = hint->Add<GuideController>();
  Ref<Guide> guide = hint->Add<Guide>();
  guide->content = content, guide->autoHideAfterTime = 2;
  guides->guides = {guide};
  guides->Show(0);
  play.Run(1.5s);
  guides->Hide(0);
  guides->Show(0);
  play.Run(1.5s);
  EXPECT_TRUE(content->IsActive());
  play.Run(1s);
  EXPECT_FALSE(content->IsActive());
  guides->Show(0);
  guides->Done(0);
  EXPECT_FALSE(content->IsActive());
  guides->Show(0);
  EXPECT_FALSE(content->IsActive()) << "who knows it is not told again";
}

TEST(Parts, ShowTheNumbersThatTheyWereGiven) {
  Play play("puzzle");
  Ref<Object> window = Object::Create("Window"), label = Object::Create("Label", window);
  window->SetActive(false);
  label->Add<Text>();
  label->Add<CTextNumber>()->SetNumber(9);
  window->SetActive(true);
  EXPECT_EQ(play.TextOf("Window/Label"), "9");

  Ref<CProgress> bar = window->Add<CProgress>();
  bar->rectransform = label, bar->maxProgress = 50, bar->targetsPercent = {0.3f};
  bar->SetCurrent(15);
  EXPECT_EQ(bar->GetReachedTarget(), 1);
}

TEST(Parts, AButtonHasTheTextColourOfItsState) {
  Play play("puzzle");
  Ref<Object> key = play.Find("Screen/Play");
  Ref<CButton> looks = key->Add<CButton>();
  looks->button = key->Get<Button>(), looks->buttonText = key->GetBelow<Text>();
  looks->activeTextColor = kWhite, looks->inActiveTextColor = kBlack;
  looks->isActive = false;
  play.Frames(2);
  EXPECT_FALSE(looks->button->interactable) << "as the scene says";
  for (bool isActive : {false, true, false}) {
    looks->SetActiveSprite(isActive);
    play.Frames(2);
    EXPECT_EQ(looks->buttonText->color, isActive ? kWhite : kBlack);
  }
}

TEST(Parts, AnyVideoPays) {
  Play play("puzzle");  // no advertising yet
  Object::Create("Payer")->Add<RewardedVideoCallBack>();
  play.Run(1s);
  kivora::ScriptedAds::Start(play.app());
  play.Run(1.1s);
  kivora::ads::ShowRewardedVideo({});  // by whomever
  play.Run(1s);
  EXPECT_EQ(CurrencyController::GetBalance(), 25);
}

TEST(Parts, KeepSecrets) {
  Play play("puzzle");
  CPlayerPrefs::password = "sesame";
  CPlayerPrefs::SetInt("coins", 12);
  EXPECT_EQ(CPlayerPrefs::GetInt("coins", 5), 12);
  CPlayerPrefs::password = "other";
  EXPECT_EQ(CPlayerPrefs::GetInt("coins", 5), 5);
}

TEST(Parts, ChanceFollowsItsWeights) {
  Play play("puzzle");
  for (int i = 0; i < 50; ++i) EXPECT_EQ(SpareUtils::ChooseRandomWithProbs({0, 0, 1}), 2);
}

TEST(Parts, NamesAreFoundWithLargeAndSmallLetters) {  // packages keep small ones
  Play play("puzzle");
  EXPECT_TRUE(SpareUtils::GetAnimationClip(ScreenFader::instance->anim, "Fade-In"));
}

TEST(Parts, WhatIsBehindACameraIsNotSeen) {
  Play play("puzzle");
  const Ref<Camera> camera = Object::Create("Eye")->Add<Camera>();
  const Ref<Object> thing = Object::Create("Thing");
  camera->isPerspective = true;
  for (const float z : {5.0f, -5.0f}) {
    thing->SetPosition({0, 0, z});
    EXPECT_EQ(SpareUtils::IsObjectSeenByCamera(camera, thing), z > 0);
  }
}

}  // namespace
}  // namespace puzzle
