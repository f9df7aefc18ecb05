#include "hub_services/analytics/consent.h"

#include "engine/device/http.h"
#include "engine/tests/heart.h"

namespace kivora {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

struct ScriptedPlugin : ConsentPlugin {
  std::vector<std::string> asked;
  void GetUserConsent(const std::string&, const std::string& objectName) override {
    asked.push_back(objectName);
  }
};

struct ConsentTest : testing::Test {
  Heart heart;
  std::shared_ptr<FakeNetwork> network = std::make_shared<FakeNetwork>();
  std::shared_ptr<ScriptedPlugin> plugin = std::make_shared<ScriptedPlugin>();
  void SetUp() override {
    heart.app.network = network;
    Outside().consent = plugin;
  }
  static Ref<GDPRConsent> Make() { return Object::Create("Consent")->Add<GDPRConsent>(); }
  void Seconds(double seconds) { heart.Frames(int(seconds * 60)); }
};

TEST_F(ConsentTest, WaitsForTheNetworkAndLooksEveryFiveSeconds) {
  network->isReachable = false;
  Ref<GDPRConsent> consent = Make();
  Seconds(6);
  network->isReachable = true;
  Seconds(3.9);
  EXPECT_THAT(plugin->asked, IsEmpty());
  Seconds(0.4);
  EXPECT_THAT(plugin->asked, ElementsAre(consent->object->Name()));
  Seconds(6);
  EXPECT_EQ(plugin->asked.size(), 1u);
}

TEST_F(ConsentTest, TakesOnlyTrueForAYesAndListensToTheFirstComponent) {
  Ref<GDPRConsent> consent = Make(), second = Make();
  Seconds(0.2);
  EXPECT_FALSE(second);
  std::vector<bool> heard;
  consent->onAdsConsent.Add([&](bool isAllowed) { heard.push_back(isAllowed); });
  for (const char* answer : {"TRUE", "yes", "1", "", "true"})
    Stage().FindObject(plugin->asked.at(0))->Send("submitUserConsentAds", std::string(answer));
  EXPECT_THAT(heard, ElementsAre(true, false, false, false, true));
  EXPECT_FALSE(consent->isConsentAnalyticsSet());
}

TEST_F(ConsentTest, EventsLeaveTheDeviceOnlyWhileThePlayerAgrees) {
  Events().address = "https://example.org/events";
  Ref<GDPRConsent> consent = Make();
  auto sent = [&] {
    Events().Write("test", "event", {});
    return network->requests.size();
  };
  EXPECT_EQ(sent(), 0u);
  consent->submitUserConsentAnalytics("true");
  EXPECT_EQ(sent(), 1u);
  consent->submitUserConsentAnalytics("false");
  EXPECT_EQ(sent(), 1u);
}

}  // namespace
}  // namespace kivora
