#include "hub_services/ads/ads.h"

#include "engine/device/wall_clock.h"
#include "engine/store/preferences.h"
#include "engine/tests/heart.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/ads_on_resume_controller.h"
#include "hub_services/ads/report_words.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/remote_values.h"
#include "hub_services/spare/ad_networks_simple.h"

namespace kivora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Ads : public testing::Test {
 protected:
  Ads() { heart.app.wallClock = clock; }
  void Start() {
    manager = ScriptedAds::Create();
    network = manager->Get<ScriptedAds>();
    Run(1.5);
  }
  void Run(double seconds) {
    for (int i = 0; i < std::lround(seconds * 60); ++i) {
      heart.Frames(1);
      clock->Advance(1 / 60.0);
    }
  }
  std::function<void(bool)> Note(const std::string& who = "") {
    return [this, who](bool watched) { answers.push_back(who + (watched ? "watched" : "not watched")); };
  }
  MediationRewardedAdUnit& Rewarded() { return *manager->settingsDefault.rewardedVideoUnits.adUnit; }
  MediationInterstitialAdUnit& Interstitial() { return *manager->settingsDefault.interstitialUnits.adUnit; }

  Heart heart;
  std::shared_ptr<SettableClock> clock = std::make_shared<SettableClock>();
  Ref<AdNetworksManager> manager;
  Ref<ScriptedAds> network;
  std::vector<std::string> answers;
};

TEST_F(Ads, WithoutTheHubNothingIsLoadedAndCallersGetTheirAnswer) {
  ads::ShowBanner();
  ads::ShowInterstitial([this] { answers.push_back("closed"); });
  EXPECT_FALSE(ads::RewardedVideoLoaded());
  ads::ShowRewardedVideo(Note());
  EXPECT_THAT(answers, ElementsAre("not watched"));
}

TEST_F(Ads, AskForConsentFirstThenStartAndAreReadyATenthOfASecondLater) {
  manager = ScriptedAds::Create();
  network = manager->Get<ScriptedAds>();
  EXPECT_THAT(network->calls, IsEmpty());
  heart.Frames(1);
  EXPECT_THAT(network->calls, ElementsAre("consent"));
  heart.Frames(1);
  EXPECT_THAT(network->calls, ElementsAre("consent"));
  heart.Frames(1);
  EXPECT_THAT(network->calls, ElementsAre("consent", "start"));
  heart.Frames(6);
  EXPECT_FALSE(manager->IsInitialized());
  heart.Frames(2);
  EXPECT_TRUE(manager->IsInitialized());
}

TEST_F(Ads, StartedAgainWhileTheFirstStartIsUnderWayHearTheNetworkOnce) {
  manager = ScriptedAds::Create();
  network = manager->Get<ScriptedAds>();
  heart.Frames(5);
  manager->Initialize(false);
  Run(2);
  EXPECT_THAT(network->Count("consent"), 1);
  EXPECT_THAT(network->Count("no consent"), 1);
  network->onEvent({AdEvent::kClicked, AdUnitType::kInterstitial, "of the network: interstitial 7"});
  EXPECT_EQ(Interstitial().counterClick, 1);
}

TEST_F(Ads, ShowTheBannerAfterAStartAsItWasLastAskedFor) {
  manager = ScriptedAds::Create();
  network = manager->Get<ScriptedAds>();
  const std::pair<std::function<void()>, bool> cases[] = {
      {[] { ads::ShowBanner(), ads::HideBanner(); }, false},
      {[] { ads::ShowBanner(); }, true},
      {[&] { manager->Initialize(true); }, true},
      {[] { ads::HideBanner(); }, false}};
  for (const auto& [askMeanwhile, isShown] : cases) {
    network->isStarting = false;
    manager->Initialize(true);
    Run(0.5);
    askMeanwhile();
    Run(0.5);
    network->isStarting = true;
    network->onInitialized("late");
    Run(3);
    EXPECT_EQ(manager->IsBannerShowing(), isShown);
  }
}

// Whatever goes wrong, a request for a rewarded video ends exactly once, and the next one works.
TEST_F(Ads, AnswerEachRequestForAVideoOnce) {
  Start();
  Ref<Object> popup = LoadingScreenPopup::Instance()->object;
  auto ask = [this] { ads::ShowRewardedVideo(Note()); };
  struct Case {
    const char* name;
    std::function<void()> act;
    std::vector<std::string> expected;
    double within;
  };
  std::vector<Case> cases{
      {"watched", ask, {"watched"}, 0.2},
      {"closed early",
       [&] {
         network->shows = {{.isRewarded = false}};
         ask();
       },
       {"not watched"},
       0.2},
      {"not shown by the network",
       [&] {
         network->shows = {{.succeeds = false}};
         ask();
       },
       {"not watched"},
       0.2},
      {"not shown, with an error callback",
       [&] {
         network->shows = {{.succeeds = false}};
         manager->ShowRewardedVideo(Note(), "", false, "", [&] { answers.push_back("error"); });
       },
       {"error"},
       0.2},
      {"never loaded",
       [&] {
         manager->SetBlockLoading(true);
         ask();
       },
       {"not watched"},
       4.2},
      {"never loaded, behind a countdown",
       [&] {
         manager->SetBlockLoading(true);
         Rewarded().isShowAdsBreakPopup = true;
         ask();
       },
       {"not watched"},
       4.4},
      {"never loaded, without an ad break",
       [&] {
         manager->SetBlockLoading(true);
         popup->GetAbove<LoadingScreenPopup>()->Destroy();
         heart.Frames(1);
         ask();
       },
       {"not watched"},
       91},
      {"offline, without an ad break",
       [&] {
         manager->SetBlockLoading(true);
         network->isReachable = false;
         ask();
       },
       {"not watched"},
       0},
      {"replaced by a newer one",
       [&] {
         manager->ShowRewardedVideo(Note("first "));
         manager->ShowRewardedVideo(Note("second "));
       },
       {"first not watched", "second watched"},
       0.2},
      {"advertising starts anew",
       [&] {
         manager->SetBlockLoading(true);
         ask();
         heart.Frames(10);
         manager->Initialize(true);
         ask();
       },
       {"not watched", "not watched"},
       0},
      {"asked for again as soon as advertising starts anew",
       [&] {
         manager->SetBlockLoading(true);
         manager->ShowRewardedVideo([&](bool) { manager->ShowRewardedVideo(Note("second ")); });
         manager->Initialize(true);
       },
       {"second not watched"},
       0},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    answers.clear();
    c.act();
    Run(c.within);
    EXPECT_EQ(answers, c.expected);
    manager->SetBlockLoading(false);
    Rewarded().isNotReadyDebug = Rewarded().isShowAdsBreakPopup = false;
    network->isReachable = true;
    Run(8);  // time to load the next one
    EXPECT_EQ(answers, c.expected);
    EXPECT_TRUE(ads::RewardedVideoLoaded());
  }
}

TEST_F(Ads, AreCountedOverAllUnitsOfAKind) {
  Start();
  AdUnits<MediationRewardedAdUnit> videos = manager->adUnitsCurrent().rewardedVideoUnits;
  for (int i = 0; i < 2; ++i) {
    ads::ShowRewardedVideo(Note());
    Run(8);
  }
  EXPECT_EQ(videos.countersShow(), 2);
  EXPECT_EQ(videos.countersReward(), 2);
  videos.CountersReset(false);
  EXPECT_EQ(videos.countersShow(), 0);
  EXPECT_EQ(videos.countersShowTotal(), 2);
  videos.CountersReset(true);
  EXPECT_EQ(videos.countersShowTotal(), 0);

  EXPECT_NEAR(AdsIntervals::secondsAfterFirstLaunch(), AdsIntervals::secondsAfterInit(), 1);
  Stored().SetInt("FIRST_LAUNCH_DATE", AdNetworksManager::CurrentTime() - 5000);
  EXPECT_NEAR(AdsIntervals::secondsAfterFirstLaunch(), 5000, 1);
}

TEST_F(Ads, ACallbackMayAskForTheNextVideo) {
  Start();
  network->shows = {{.isRewarded = false}};
  ads::ShowRewardedVideo([&](bool watched) {
    Note("first ")(watched);
    ads::ShowRewardedVideo(Note("second "));
  });
  Run(3);
  EXPECT_THAT(answers, ElementsAre("first not watched", "second watched"));
}

TEST_F(Ads, InterruptTenGameOversOnlyAsOftenAsTheirRuleAllows) {
  Start();
  Interstitial().intervals = {.delayBetweenAds = 60, .delayFirst = 30};
  std::vector<int> shownAfter;
  Run(20 - Time().now);
  for (int gameOver = 1; gameOver <= 10; ++gameOver) {
    ads::ShowInterstitial([&, gameOver] { shownAfter.push_back(gameOver * 20); });
    Run(20);
  }
  EXPECT_THAT(shownAfter, ElementsAre(40, 120, 200));

  // A rewarded video starts the wait anew, and the remote configuration may shorten it.
  Run(50);
  ads::ShowRewardedVideo(Note());
  Run(20);
  EXPECT_FALSE(Interstitial().IsShowAllowed());
  Interstitial().intervals.isRemote = true;
  Remote().fetched["inter_delay"] = "15,5";
  EXPECT_FALSE(Interstitial().IsShowAllowed());
  Remote().isUpdated = true;
  EXPECT_TRUE(Interstitial().IsShowAllowed());
  clock->Advance(-86400);  // set right by its owner
  EXPECT_FALSE(Interstitial().IsShowAllowed());
  Run(16);
  EXPECT_TRUE(Interstitial().IsShowAllowed());
}

TEST_F(Ads, CarryTheWordOfTheFirstRemoteValues) {
  Start();
  EXPECT_EQ(Placements::Get(), "max_placement_invalid");
  Remote().isUpdated = true;
  for (const char* word : {"first", "second"}) {
    Remote().fetched["max_placement"] = word;
    Remote().onUpdated();
    EXPECT_EQ(Placements::Get(), "first");
  }
}

TEST_F(Ads, EverythingElseWaitsBehindThemWhicheverNetworkBringsThem) {
  Start();
  const Ref<Object> game = Object::Create("Game");
  for (bool isVideo : {false, true}) {
    network->shows = {{.seconds = 1}, {.succeeds = false}};
    for (bool isShown : {true, false}) {
      isVideo ? ads::ShowRewardedVideo(Note()) : ads::ShowInterstitial();
      Run(0.5);
      EXPECT_EQ(heart.app.IsHeld(*game), isShown);
      Run(8);
      EXPECT_FALSE(heart.app.IsHeld(*game));
    }
  }
}

TEST_F(Ads, ARetryThatComesLateLeavesTheNextOneOnTheScreen) {
  Start();
  network->shows = {{.succeeds = false}, {.seconds = 10}};
  ads::ShowInterstitial();
  Run(1);  // four seconds before it loads again
  manager->Initialize(true);
  Run(2);
  ads::ShowInterstitial();
  Run(4);
  EXPECT_TRUE(manager->IsShowingInterstitial());
  EXPECT_TRUE(heart.app.IsHeld(*Object::Create("Game")));
}

TEST_F(Ads, ARequestBehindAnInterstitialLeavesItsCallbackAlone) {
  Start();
  network->shows = {{.seconds = 1}};
  ads::ShowInterstitial([this] { answers.push_back("closed"); });
  ads::ShowInterstitial();  // in the same frame, before it is on the screen
  Run(0.5);
  ads::ShowInterstitial([this] { answers.push_back("second closed"); });
  Run(3);
  EXPECT_THAT(answers, ElementsAre("closed"));

  manager->SetBlockLoading(true);
  manager->ShowInterstitial([this] { answers.push_back("waited"); }, "", true);
  ads::ShowInterstitial([this] { answers.push_back("second waited"); });
  manager->SetBlockLoading(false);
  Run(1);
  EXPECT_THAT(answers, ElementsAre("closed", "waited"));
}

TEST_F(Ads, AnInterstitialLeavesAVideoThatWasJustAskedFor) {
  Start();
  ads::ShowRewardedVideo(Note());
  ads::ShowInterstitial();
  Run(1);
  EXPECT_THAT(answers, ElementsAre("watched"));
  EXPECT_EQ(network->Count("show interstitial"), 0);
}

TEST_F(Ads, LoadAgainAfterAFailureAndWaitForTheNetwork) {
  Start();
  network->loads = {{.succeeds = false}, {.succeeds = false}};
  ads::ShowInterstitial();
  Run(4);
  EXPECT_EQ(Interstitial().GetLoadStatus(), AdUnit::LoadStatus::kFailed);
  network->isReachable = false;  // the second failure
  Run(10);
  EXPECT_EQ(Interstitial().GetLoadStatus(), AdUnit::LoadStatus::kFailed);
  network->isReachable = true;
  Run(6);
  EXPECT_TRUE(ads::InterstitialLoaded());
}

TEST_F(Ads, ABannerAskedForTooEarlyShowsLaterUnlessItIsHiddenBefore) {
  manager = ScriptedAds::Create();
  network = manager->Get<ScriptedAds>();
  manager->isShowBannerOverlay = true;
  manager->isShowBannerOverlayAlways = false;
  manager->SetBannerOverlay(true);
  heart.Frames(1);
  manager->SetBannerOverlay(false);  // before the strip is there
  manager->ShowBanner("", "", true);
  Run(2);
  EXPECT_EQ(network->Count("show banner"), 1);
  Ref<Object> overlay = Stage().FindObject("ImageBannerOverlay");
  EXPECT_NEAR(overlay->Size().y, ads::BannerHeight(), 0.1);
  EXPECT_TRUE(manager->IsBannerShowing());
  EXPECT_EQ(Stored().GetInt("c_banner_banner_show"), 1);

  ads::HideBanner();
  EXPECT_FALSE(manager->IsBannerShowing());
  EXPECT_FALSE(overlay->IsActive());
  manager->SetBlockLoading(true);
  manager->ShowBanner("", "", true);
  Run(1);
  ads::HideBanner();
  manager->SetBlockLoading(false);
  Run(2);
  EXPECT_EQ(network->Count("show banner"), 1);
}

TEST_F(Ads, TheBannerOfAGameThatBeginsBeforeTheNetworkComesWithItsFirstAd) {
  manager = ScriptedAds::Create();
  ads::ShowBanner();
  Run(2);
  EXPECT_TRUE(manager->IsBannerShowing());
}

TEST_F(Ads, AUnitWithoutASlotLeavesItToTheDefaultOne) {
  manager = ScriptedAds::Create();
  network = manager->Get<ScriptedAds>();
  auto named = [&](auto unit) {
    unit->name = "menu";
    return unit;
  };
  AdsSettings& units = manager->settingsDefault;
  units.bannerUnits.adUnitsCustom = {named(manager->Add<MediationBannerUnit>())};
  units.interstitialUnits.adUnitsCustom = {named(manager->Add<MediationInterstitialAdUnit>())};
  units.rewardedVideoUnits.adUnitsCustom = {named(manager->Add<MediationRewardedAdUnit>())};
  manager->Initialize(true);
  Run(1.5);
  EXPECT_TRUE(manager->GetBanner("menu")->identifier.empty());
  manager->ShowBanner("menu");
  manager->ShowInterstitial([this] { answers.push_back("closed"); }, "menu");
  Run(3);
  manager->ShowRewardedVideo(Note(), "menu");
  Run(3);
  EXPECT_TRUE(manager->IsBannerShowing());
  EXPECT_THAT(answers, ElementsAre("closed", "watched"));
}

TEST_F(Ads, TheAdBreakCountsDownAndPutsBackOnlyItsOwnTimeScale) {
  Start();
  Ref<LoadingScreenPopup> popup = LoadingScreenPopup::Instance();
  popup->textCountdown = popup->panel->Add<Text>();
  popup->isTimeStop = true;
  Rewarded().isShowAdsBreakPopup = true;
  std::vector<std::string> counts;
  ads::ShowRewardedVideo(Note());
  for (int i = 0; i < 150 && answers.empty(); ++i) {
    EXPECT_EQ(Time().scale, 0);
    if (counts.empty() || counts.back() != popup->textCountdown->text) {
      counts.push_back(popup->textCountdown->text);
    }
    Run(1 / 60.0);
  }
  EXPECT_THAT(counts, ElementsAre("5", "4", "3", "2", "1", "0"));
  Run(0.2);
  EXPECT_THAT(answers, ElementsAre("watched"));
  EXPECT_EQ(Time().scale, 1);

  Run(1);
  ads::ShowRewardedVideo([](bool) { Time().scale = 0.5f; });
  Run(4);
  EXPECT_EQ(Time().scale, 0.5f);
}

TEST_F(Ads, AreAskedForOnceWhenThePlayerComesBack) {
  Start();
  Object::Create("Resume")->Add<AdsOnResumeController>();
  Run(1);
  auto comeBack = [this] {
    heart.app.SetPaused(true);
    heart.app.SetPaused(false);
  };
  comeBack();
  heart.Frames(1);
  comeBack();
  Run(1);
  EXPECT_EQ(network->Count("show interstitial"), 1);
  Remote().fetched["app_resume_interstitial"] = "false";
  comeBack();
  Run(1);
  EXPECT_EQ(network->Count("show interstitial"), 1);
}

TEST_F(Ads, CanBeABannerAndNothingElse) {
  Ref<Object> object = Object::Create("Ads");
  network = object->Add<ScriptedAds>();
  Ref<AdNetworksSimple> simple = object->Add<AdNetworksSimple>();
  simple->bannerId = "strip";
  simple->Initialize(true);
  Run(1);
  EXPECT_THAT(network->calls, ElementsAre("consent", "start", "create strip", "show strip"));
}

}  // namespace
}  // namespace kivora
