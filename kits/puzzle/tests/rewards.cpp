// Videos for a reward, and what happens again after a while.
#include <gmock/gmock.h>

#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/puzzle/puzzle.h"
#include "kits/puzzle/spare/achievements.h"
#include "kits/puzzle/spare/ads.h"
#include "kits/puzzle/spare/parts.h"

namespace puzzle {
namespace {

using kivora::ScriptedAds;
using testing::ElementsAre;

std::string ToastNow(const Play& play) { return play.TextOf("Toast/Background/Message"); }

TEST(RewardedVideos, PayAndRest) {
  Play play("puzzle", {}, {.beforeScene = ScriptedAds::Start});
  ScriptedAds& ads = *play.Get<ScriptedAds>();
  play.Run(1s);
  play.Shot("puzzle-rewards");

  ads.shows.push_back({.isRewarded = false});
  play.Tap("Group/Button");
  play.Run(5s);
  EXPECT_EQ(CurrencyController::GetBalance(), 10) << "closed before its end";
  EXPECT_TRUE(play.CanTap("Group/Button"));

  play.Tap("Group/Button");
  play.RunUntil([] { return CurrencyController::GetBalance() == 25; }, 5s);
  EXPECT_EQ(play.TextOf("Group/Rest"), "05:00");
  EXPECT_FALSE(play.IsVisible("Group/Button"));
  play.Tap("Screen/Earn");
  play.Run(0.2s);
  EXPECT_EQ(ToastNow(play), "Ad is not available now, please wait..");
  play.Run(3s);

  // The rest goes on while the player is on another screen, and ends with a button only if there is a video.
  CUtils::ReloadScene();
  play.Run(1s);
  EXPECT_THAT(play.TextOf("Group/Rest"), testing::StartsWith("04:5"));
  play.Run(300s);
  EXPECT_TRUE(play.CanTap("Group/Button"));
  play.Tap("Screen/Earn");
  play.Run(1s);
  EXPECT_EQ(CurrencyController::GetBalance(), 40);
  EXPECT_EQ(ToastNow(play), "You've received 15 rubies");

  play.wallClock().Advance(-240 * 3600);  // the clock was wrong
  CUtils::ReloadScene();
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Group/Rest"), "05:00");
  play.Run(302s);
  EXPECT_TRUE(play.CanTap("Group/Button"));
}

TEST(RewardedVideos, WaitForAdsThatStartLate) {
  Play play("puzzle");  // no advertising yet
  EXPECT_FALSE(play.IsVisible("Group/Button"));
  Object::Create("Payer")->Add<RewardedVideoCallBack>();
  play.Run(1s);
  ScriptedAds::Start(play.app());
  play.Run(1.1s);
  EXPECT_TRUE(play.IsVisible("Group/Button"));
  kivora::ads::ShowRewardedVideo({});  // by whomever
  play.Run(1s);
  EXPECT_EQ(CurrencyController::GetBalance(), 25);
}

TEST(RewardedVideos, TheDecliningButtonWaitsOnlyAfterManyLostRuns) {
  Play play("puzzle");
  Ref<Object> button = play.Find("Screen/Rate");
  auto offer = [&] {
    Ref<Object> panel = Object::Create("Offer");
    panel->SetActive(false);
    panel->Add<NoThanksDelayController>()->obj = button;
    panel->SetActive(true);
  };
  NoThanksDelayController::CountGameover();
  offer();
  EXPECT_TRUE(button->IsActive());
  Saved::SetInt("gameovers", NoThanksDelayController::Postpone);
  NoThanksDelayController::gameoverCounterSession = NoThanksDelayController::Frequency;
  offer();
  EXPECT_FALSE(button->IsActive());
  play.Run(0.5s);
  EXPECT_TRUE(button->IsActive());
  EXPECT_EQ(button->Get<Group>()->alpha, 1);
}

TEST(Again, ActionsAndDays) {
  Play play("puzzle");
  int actions = 0, days = 0;
  auto start = [&] {
    Ref<Object> home = Object::Create("Gifts");
    Ref<RepeatingAction> action = home->Add<RepeatingAction>();
    action->actionName = "gift", action->inTimeSeconds = 60;
    action->onActionReached.Add([&] { ++actions; });
    Ref<DayAction> day = home->Add<DayAction>();
    day->actionName = "gift";
    day->onActionReached.Add([&] { ++days; });
    play.Frames(2);
    return action;
  };
  Ref<RepeatingAction> action = start();
  EXPECT_EQ(actions, 0);
  play.wallClock().Advance(61);
  action->UpdateAction();
  action->UpdateAction();
  EXPECT_EQ(actions, 1);
  start();
  EXPECT_EQ(days, 1);
  play.wallClock().Advance(86400);
  start();
  EXPECT_EQ(actions, 2);
  EXPECT_EQ(days, 2);
  play.wallClock().Advance(-10 * 86400);  // it was wrong
  start();
  EXPECT_EQ(days, 2);
  play.wallClock().Advance(86400);
  start();
  EXPECT_EQ(days, 3);
}

TEST(Again, WhoWasAwayForLongIsPaidOnce) {
  Play play("puzzle");
  CUtils::SetActionTime("out_game", CUtils::GetCurrentTime() - 200 * 3600);
  for (int i = 3; i <= 7; ++i) Saved::SetInt(Join("noti_", i, "_ruby"), 5);
  play.device().Schedule({7, "Rubies for you", "Come back"});
  Object::Create("Comeback")->Add<NotificationController>();
  play.Frames(2);
  EXPECT_TRUE(play.device().Notices().empty()) << "the player is back";
  EXPECT_EQ(CurrencyController::GetBalance(), 20) << "for 96 and for 168 hours";
  play.Pause();
  play.Resume();
  EXPECT_EQ(CurrencyController::GetBalance(), 20);
}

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

}  // namespace
}  // namespace puzzle
