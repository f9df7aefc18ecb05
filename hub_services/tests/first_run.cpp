// The services as they stand in the hub, played from the first start on.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/play.h"
#include "framework/hub.h"
#include "hub_services/analytics/consent.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "hub_services/hub_events.h"
#include "hub_services/tests/logged_events.h"

namespace kivora {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::StartsWith;

TEST(Services, TellTheStoryOfAFirstRunAndOnlyNewsOfASecond) {
  Play play("hub_services");
  hubEvents->FirstOpen();
  play.Run(0.3s);
  framework::hub->gameId = "blocks";
  NetworkStatsSender::instance->SubmitScore(40, true);
  EXPECT_THAT(
      LoggedEvents(),
      ElementsAre("connect", "first_app_launch_custom date_time=1735689600",  // the day's start
                  StartsWith("first_app_open_custom date="), StartsWith("experiment_set app_autoclose="),
                  StartsWith("experiment_set notification_hours="),
                  StartsWith("experiment_set game_overs_for_menu="),
                  "level_complete item_id=0 game_id=blocks score=40"));

  std::filesystem::remove(EventLog::Path());
  play.Restart();
  hubEvents->LoadGameStarted("blocks");
  play.Run(0.3s);
  EXPECT_THAT(LoggedEvents(), ElementsAre("connect", "game_launch_attempt game_id=blocks"));
}

TEST(Consent, IsAskedForOnceAndKept) {
  Play play("hub_services");
  EXPECT_FALSE(play.Find("consent(Clone)"));
  play.Run(0.5s);
  play.Tap("Ads/Switch");
  play.Run(0.2s);
  EXPECT_FALSE(GDPRConsent::instance->isConsentAdsSet());
  play.Shot("consent");
  play.Tap("Done");
  play.Run(0.5s);
  EXPECT_TRUE(GDPRConsent::instance->isConsentAds());
  EXPECT_TRUE(GDPRConsent::instance->isConsentAnalyticsSet());
  EXPECT_FALSE(GDPRConsent::instance->isConsentAnalytics());

  play.Restart();
  play.Run(0.2s);
  EXPECT_TRUE(GDPRConsent::instance->isConsentAds());
  EXPECT_TRUE(GDPRConsent::instance->isConsentAnalyticsSet());
  EXPECT_FALSE(play.Find("consent(Clone)"));
}

TEST(Consent, IsRefusedByEscape) {
  Play play("hub_services");
  play.Run(0.5s);
  play.Tap("Ads/Switch");
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(GDPRConsent::instance->isConsentAdsSet());
  EXPECT_FALSE(GDPRConsent::instance->isConsentAds());
  EXPECT_FALSE(play.Find("consent(Clone)"));
}

}  // namespace
}  // namespace kivora
