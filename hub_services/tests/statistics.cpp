#include "engine/store/files.h"
#include "engine/tests/heart.h"
#include "framework/hub.h"
#include "hub_services/analytics/firebase_initializer.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "hub_services/analytics/outside.h"
#include "hub_services/tests/logged_events.h"

namespace kivora {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Statistics, AreNamedAfterTheRunningGameAndKeepTheirOrder) {
  Heart heart;
  Ref<NetworkStatsSender> sender = NetworkStatsSender::instance;
  framework::hub->gameId = "blocks";
  sender->SubmitScore(1, true);  // too early: nothing has looked whether the service is there
  heart.Frames(2);
  EXPECT_THAT(LoggedEvents(), IsEmpty());

  sender->SubmitScore(1250, true);
  sender->SubmitScoreAmount(-3, 7, false);
  sender->SubmitCustomStats({}, true);
  framework::hub->gamePackageName = "com.example.blocks";
  sender->SubmitAmount(5, true);
  sender->SubmitCustomStats({{"game_id", "mine"}, {"a", "1"}}, true);
  EXPECT_THAT(LoggedEvents(),
              ElementsAre("level_complete item_id=0 game_id=blocks score=1250",
                          "level_complete item_id=0 game_id=blocks score=-3 amount=7",
                          "level_complete item_id=0 game_id=blocks",
                          "level_complete item_id=0 game_id=com.example.blocks amount=5",
                          "level_complete item_id=0 game_id=com.example.blocks game_id=mine a=1"));
}

TEST(Statistics, AreDroppedWhileTheServiceIsMissing) {
  struct Missing : Statistics {
    void CheckDependencies(std::function<void(DependencyStatus)> answer) override {
      App::Current().Post([answer] { answer(DependencyStatus::kMissing); });
    }
  };
  Heart heart;
  Outside().statistics = std::make_shared<Missing>();
  int readyTimes = 0;
  FirebaseInitializer::instance->onFirebaseInitialized.Add([&] { ++readyTimes; });
  Ref<FirebaseLogger> logger = FirebaseLogger::instance;
  heart.Frames(9);
  EXPECT_EQ(readyTimes, 0);
  NetworkStatsSender::instance->SubmitScore(1, true);
  EXPECT_THAT(LoggedEvents(), IsEmpty());
  EXPECT_THAT(heart.lines, ElementsAre("Could not resolve all Firebase dependencies: UnavailableMissing",
                                       "###Could not resolve all Firebase dependencies: UnavailableMissing"));
}

TEST(EventLog, KeepsItsNewestWholeLinesWithinItsLimit) {
  Heart heart;
  Events().mostBytes = 2000;
  for (int i = 0; i < 100; ++i) Events().Write("test", "event", {{"number", i}});
  std::vector<std::string> kept = LoggedEvents();
  EXPECT_LE(ReadFile(EventLog::Path()).size(), 2000u);
  EXPECT_GT(kept.size(), 5u);
  EXPECT_EQ(kept.back(), "event number=99");
  EXPECT_EQ(kept.front(), Join("event number=", 100 - kept.size()));
}

TEST(EventLog, BeginsANewLineAfterOneThatWasCutOff) {
  Heart heart;
  WriteFile(EventLog::Path(), "{\"event\":\"whole\",\"values\":[]}\n{\"event\":\"ha");
  Events().Write("test", "next \xff", {});  // a game may send any bytes
  EXPECT_THAT(LoggedEvents(), ElementsAre("whole", "(damaged)", "next \xEF\xBF\xBD"));
}

}  // namespace
}  // namespace kivora
