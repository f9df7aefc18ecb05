#include "hub_services/ads/house_ads.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/play.h"
#include "framework/ads_on_resume.h"
#include "framework/hub.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/hub_events.h"

namespace kivora {
namespace {

// The trial scene stands in for a game.
class HouseAdsInAGame : public testing::Test {
 protected:
  void SetUp() override { play.Run(2s); }
  std::string Result() { return play.TextOf("Game/Result"); }
  Play play{"hub_services", "AdsTrial", {.network = OfflineNetwork()}};

 private:
  static std::shared_ptr<Network> OfflineNetwork() {
    auto network = std::make_shared<FakeNetwork>();
    network->isReachable = false;
    return network;
  }
};

TEST_F(HouseAdsInAGame, ABannerPresentsAGameAndCanBeHidden) {
  EXPECT_TRUE(play.IsVisible("banner(Clone)/Strip"));
  play.Shot("ads/banner");
  play.Tap("Strip/Content/Open");
  play.Run(0.3s);
  play.Shot("ads/banner-asks");
  play.Tap("Dialog/Sheet/NotNow");
  play.Run(0.3s);
  EXPECT_EQ(Result(), "Nothing asked for yet") << "a run is not lost by a slip of the finger";
  play.Tap("Strip/Content/Open");
  play.Run(0.3s);
  hubEvents->LoadGameStarted("solitaire");
  play.Frames(2);
  EXPECT_FALSE(play.Find("open-question(Clone)")) << "another ad has led past it";
  play.Tap("Strip/Content/Open");
  play.Run(0.3s);
  play.Tap("Dialog/Sheet/Open");
  play.Run(0.3s);
  EXPECT_EQ(Result().rfind("Wants to open ", 0), 0u) << Result();

  Ref<Object> withoutCamera = Object::Create("Overlay");
  withoutCamera->Add<Canvas>();
  for (const Ref<Object>& canvas : {play.Find("Game"), withoutCamera}) {
    for (const char* window : {"scrim", "dialog"}) {
      Ref<Object> shown = play.app().common->Load<Object>(window)->Copy(canvas);
      play.Run(0.5s);
      EXPECT_FALSE(play.CanTap("Strip/Content/Open")) << "darkened like all else";
      play.Shot("ads/banner-under-dialog");
      shown->Destroy();
    }
  }
  Object::Create("Praise", play.Find("Game"))->Add<Popup>();  // without a scrim
  play.Frames(2);
  EXPECT_TRUE(play.CanTap("Strip/Content/Open"));

  play.Tap("Game/Banner");
  EXPECT_FALSE(play.IsVisible("banner(Clone)/Strip"));
  play.app().common->Load<Object>("scrim")->Copy(play.Find("Game"));
  play.Run(0.5s);
  ads::ShowBanner();
  EXPECT_TRUE(play.IsVisible("Strip/Shade")) << "from its first picture on";
}

TEST_F(HouseAdsInAGame, ABannerLiesOverTheStripThatMakesRoomForOthers) {
  AdNetworksManager::instance->isShowBannerOverlay = true;
  AdNetworksManager::instance->SetBannerOverlay(true);
  play.Run(0.1s);
  EXPECT_TRUE(play.IsVisible("ImageBannerOverlay"));
  EXPECT_TRUE(play.CanTap("Strip/Content/Open"));
}

TEST(HouseAds, ABannerThatIsAskedForBeforeItIsThereComes) {
  Play play("hub_services", "AdsTrial");
  play.Run(0.5s);
  ads::HideBanner();  // in a game's menu
  ads::ShowBanner();
  play.Run(2s);
  EXPECT_TRUE(play.IsVisible("banner(Clone)/Strip"));
}

TEST_F(HouseAdsInAGame, ABannerChangesWhenItsGameIsOpened) {
  const std::string shown = play.TextOf("Strip/Content/Name");
  for (const AdvertisedGame& game : advertisedGames->games) {
    if (game.name == shown) framework::hub->gameId = game.id;
  }
  play.Frames(2);
  EXPECT_NE(play.TextOf("Strip/Content/Name"), shown);
}

TEST_F(HouseAdsInAGame, TheSceneStandsStillBehindAnInterstitialAndHearsWhenItCloses) {
  play.Tap("Game/Interstitial");
  play.Run(0.2s);
  EXPECT_EQ(play.Find("AdBreak/Panel")->Get<Group>()->alpha, 0) << "it would shine through the ad";
  play.Run(0.3s);
  play.Shot("ads/interstitial");
  double before = Time().now;
  play.Run(3s);
  EXPECT_EQ(Time().now, before);
  EXPECT_EQ(Result(), "Asked for an interstitial");
  play.Press("Content/NotNow");
  play.Release();
  EXPECT_FALSE(play.IsVisible("AdBreak/Panel")) << "a flash where the ad was";
  play.Frames(3);
  EXPECT_EQ(Result(), "Interstitial closed");
  EXPECT_GT(Time().now, before);
}

TEST_F(HouseAdsInAGame, ATapThatWasMeantForTheGameAnswersNoAd) {
  int opened = 0;
  advertisedGames->onOpen.Add([&](const std::string&) { ++opened; });
  play.Tap("Game/Interstitial");
  play.RunUntil([&] { return play.CanTap("page(Clone)/Content/Open"); });
  for (const char* key : {"Open", "NotNow"}) play.Tap(Join("page(Clone)/Content/", key));
  play.Press("page(Clone)/Content/Open");
  play.Run(1s);
  play.Release();
  play.Frames(2);
  EXPECT_EQ(opened, 0) << "it came when the next shot was aimed";
  play.Tap("page(Clone)/Content/Open");
  EXPECT_EQ(opened, 1);
}

TEST_F(HouseAdsInAGame, AVideoEarnsItsRewardOnlyWhenItIsWatchedToTheEnd) {
  play.Tap("Game/Video");
  play.Run(2s);
  play.Shot("ads/reward-waiting");
  play.Tap("Content/Close");
  EXPECT_TRUE(ads::RewardedVideoLoaded()) << "whatever offers the next one would blink";
  play.Frames(3);
  EXPECT_EQ(Result(), "Not watched");

  play.Tap("Game/Video");
  play.Run(1s);
  const double before = Time().now;
  play.Run(6s);
  EXPECT_EQ(Time().now, before);
  play.Shot("ads/reward-ready");
  play.Tap("Content/Collect");
  play.Frames(3);
  EXPECT_EQ(Result(), "Watched: reward!");
}

TEST(AdsOnResume, AGameThatAsksForAnAdOnReturnGetsOne) {
  Play play("hub_services", "AdsTrial", {.beforeScene = ScriptedAds::Start});
  play.Run(2s);
  Object::Create("game")->Add<framework::AdsOnResumeController>()->waitsForAds = true;
  play.Pause();
  play.Run(1s);
  EXPECT_EQ(play.Get<ScriptedAds>()->Count("show interstitial"), 0);
  play.Resume();
  play.Run(1s);
  EXPECT_EQ(play.Get<ScriptedAds>()->Count("show interstitial"), 1);
}

}  // namespace
}  // namespace kivora
