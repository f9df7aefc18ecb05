// Videos for a reward, and what happens again after a while.
#include <gmock/gmock.h>

#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/puzzle/puzzle.h"

namespace puzzle {
namespace {

using kivora::ScriptedAds;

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
  play.Find("Group")->SetActive(false);
  play.Run(10s);
  play.Find("Group")->SetActive(true);
  play.Frames(2);
  EXPECT_THAT(play.TextOf("Group/Rest"), testing::StartsWith("04:4"));
  play.wallClock().Advance(60);  // as behind a window, where game time stands still
  play.Run(240s);
  EXPECT_TRUE(play.CanTap("Group/Button")) << "the countdown lies over it";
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
  play.Run(1s);
  ScriptedAds::Start(play.app());
  play.Run(1.1s);
  EXPECT_TRUE(play.IsVisible("Group/Button"));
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

TEST(Again, ANewDayCountsOnce) {
  Play play("puzzle");
  int days = 0;
  auto start = [&] {
    Ref<DayAction> day = Object::Create("Gifts")->Add<DayAction>();
    day->actionName = "gift";
    day->onActionReached.Add([&] { ++days; });
    play.Frames(2);
    return days;
  };
  EXPECT_EQ(start(), 1);
  EXPECT_EQ(start(), 1);
  play.wallClock().Advance(86400);
  EXPECT_EQ(start(), 2);
  play.wallClock().Advance(-10 * 86400);  // it was wrong
  EXPECT_EQ(start(), 2);
  play.wallClock().Advance(86400);
  EXPECT_EQ(start(), 3);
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

}  // namespace
}  // namespace puzzle
