#include "hub_services/analytics/remote_config.h"

#include "engine/device/wall_clock.h"
#include "engine/store/files.h"
#include "engine/tests/heart.h"

namespace kivora {
namespace {

using namespace engine;
using testing::Contains;

constexpr const char* kAddress = "https://example.org/config.json";

struct RemoteConfigTest : testing::Test {
  Heart heart;
  std::shared_ptr<FakeNetwork> network = std::make_shared<FakeNetwork>();
  std::shared_ptr<SettableClock> clock = std::make_shared<SettableClock>();
  Ref<FirebaseRemoteConfigController> config;
  void SetUp() override {
    heart.app.network = network;
    heart.app.wallClock = clock;
    config = FirebaseRemoteConfigController::instance;
    config->address = kAddress;
    config->isLog = true;
  }
};

TEST_F(RemoteConfigTest, FetchedValuesStandAboveDefaultsAndTheseAboveTheReaders) {
  network->answers[kAddress] = {
      R"({"inter_delay": "0,75", "count": 7, "letters": "abc", "is": true, "tag": "On", "build": 20261226001})"};
  config->AddDefault("app_resume_interstitial", "False");
  config->AddDefault("app_resume_interstitial", "True");  // too late
  config->defaultData = {{"rewarded_count_1", "5"}, {"inter_delay", "9"}};
  int updates = 0, wanted = 0, others = 0;
  config->onUpdatedAct = {{"tag", "On", {}}, {"tag", "on", {}}};
  config->onUpdatedAct[0].action.Add([&] { ++wanted; });
  config->onUpdatedAct[1].action.Add([&] { ++others; });
  config->onUpdated().Add([&] { ++updates; });
  heart.Frames(10);

  EXPECT_TRUE(config->isUpdated());
  EXPECT_EQ(updates, 1);
  EXPECT_EQ(wanted, 1);
  EXPECT_EQ(others, 0);
  EXPECT_EQ(config->GetValue("inter_delay", 30.0f), 0.75f);
  EXPECT_EQ(config->GetValue("inter_delay", 30.0), 0.75);
  EXPECT_EQ(config->GetValue("count", 1), 7);
  EXPECT_EQ(config->GetValue("build", int64_t{0}), 20261226001);
  EXPECT_EQ(config->GetValue("letters", 3), 0);
  EXPECT_EQ(config->GetValue("is", false), true);
  EXPECT_EQ(config->GetValue("app_resume_interstitial", true), false);
  EXPECT_EQ(config->GetValue("rewarded_count_1", 0), 5);
  EXPECT_EQ(config->GetValue<std::string>("unknown", "mine"), "mine");
}

TEST_F(RemoteConfigTest, FailuresLeaveTheDefaults) {
  struct {
    FakeNetwork::Answer answer;
    const char* line;
  } cases[] = {
      {{"", 500}, "###FirebaseRemote: Fetch failed for unknown reason"},
      {{"<html>Sign in</html>", 200}, "###FirebaseRemote: Fetch completed successfully!"},
      {{"[1]", 200}, "###FirebaseRemote: Fetch completed successfully!"},
      {{R"({"a": )" + std::string(99999, '[') + std::string(99999, ']') + "}", 200},
       "###FirebaseRemote: Fetch completed successfully!"},
  };
  heart.Frames(10);  // the first fetch finds nothing there
  for (const auto& [answer, line] : cases) {
    heart.lines.clear();
    network->answers[kAddress] = answer;
    config->FetchDataAsync();
    heart.Frames(3);
    EXPECT_THAT(heart.lines, Contains(line));
    EXPECT_FALSE(config->isUpdated()) << answer.body;
    EXPECT_EQ(config->GetValue("rewarded_count_1", 0), 2);
  }
}

TEST_F(RemoteConfigTest, ABusyServerGetsAnHourOfRest) {
  network->answers[kAddress] = {"", 429};
  heart.Frames(10);
  EXPECT_THAT(heart.lines, Contains("###FirebaseRemote: Fetch throttled until 01/01/2025 11:00:00"));
  network->answers[kAddress] = {"{}"};
  for (double minutes : {30, 29, 2}) {
    EXPECT_FALSE(config->isUpdated());
    clock->Advance(minutes * 60);
    config->FetchDataAsync();
    heart.Frames(3);
  }
  EXPECT_TRUE(config->isUpdated());
  EXPECT_EQ(network->requests.size(), 2u);
}

TEST_F(RemoteConfigTest, WithoutAnAddressALocalFileCounts) {
  config->address = "";
  WriteFile(heart.app.options.dataFolder + "/remote_config.json", R"({"inter_delay": 12.5})");
  heart.Frames(10);
  EXPECT_EQ(config->GetValue("inter_delay", 30.0f), 12.5f);
}

TEST_F(RemoteConfigTest, WhatIsFarTooLongIsNotEvenRead) {
  config->address = "";
  WriteFile(heart.app.options.dataFolder + "/remote_config.json",
            R"({"inter_delay": 12.5, "padding": ")" + std::string(1 << 20, 'x') + "\"}");
  heart.Frames(10);
  EXPECT_FALSE(config->isUpdated());
}

}  // namespace
}  // namespace kivora
