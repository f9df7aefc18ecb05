#include "hub_services/analytics/hub_analytics.h"

#include "engine/device/desktop.h"
#include "engine/device/wall_clock.h"
#include "engine/store/preferences.h"
#include "engine/tests/heart.h"
#include "hub_services/analytics/advertising.h"
#include "hub_services/analytics/experiments.h"
#include "hub_services/analytics/notifications.h"
#include "hub_services/hub_events.h"
#include "hub_services/tests/logged_events.h"

namespace kivora {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

template <class T>
Ref<T> Make() {
  return Object::Create("Service")->Add<T>();
}

TEST(HubAnalytics, HoldsEventsBackUntilTheServiceIsReady) {
  struct Slow : AppEvents {
    bool isReady = false;
    std::function<void()> completed;
    void Initialize(std::function<void()> done) override { completed = std::move(done); }
    bool IsInitialized() const override { return isReady; }
  };
  Heart heart;
  auto service = std::make_shared<Slow>();
  Outside().appEvents = service;
  Make<AnalyticsController>();
  heart.Frames(1);
  hubEvents->LoadGameStarted("ten");
  hubEvents->DownloadError("merge");
  heart.Frames(3);
  EXPECT_THAT(LoggedEvents(), IsEmpty());
  service->completed();
  hubEvents->onNoPressed("ten");
  EXPECT_THAT(LoggedEvents(),
              ElementsAre("game_launch_attempt game_id=ten", "game_download_error game_id=merge",
                          "continue_game_no_pressed game_id=ten"));
}

TEST(HubAnalytics, ReportsTheFirstLaunchOfNewPlayersOnly) {
  struct {
    std::vector<const char*> stored;
    bool isFirst;
  } cases[] = {{{}, true}, {{"isLaunched"}, false}, {{"oldKey"}, false}};
  for (const auto& [stored, isFirst] : cases) {
    Heart heart;
    heart.app.wallClock = std::make_shared<SettableClock>(86400 + 5000);
    for (const char* key : stored) Stored().SetInt(key, 1);
    Make<AnalyticsController>();
    Ref<Object> object = Object::Create("First");
    object->SetActive(false);
    object->Add<FirstLaunchLoggerController>()->keyToCheck = "oldKey";
    object->SetActive(true);
    heart.Frames(5);
    std::vector<std::string> expected;
    if (isFirst) expected = {"first_app_launch_custom date_time=86400"};
    EXPECT_EQ(LoggedEvents(), expected);
    EXPECT_EQ(Stored().GetInt("isLaunched"), 1);
    EXPECT_FALSE(object);
  }
}

struct NotificationsTest : testing::Test {
  Heart heart;
  std::shared_ptr<SettableClock> clock = std::make_shared<SettableClock>(1000000);
  std::shared_ptr<FakeDevice> device = std::make_shared<FakeDevice>();
  void SetUp() override {
    heart.app.wallClock = clock;
    heart.app.device = device;
    framework::DataManager::instance->Save(ExperimentData{true, "48"}, "notification_hours");
    Make<ExperimentsController>();
    heart.Frames(10);  // its news are out
  }
};

TEST_F(NotificationsTest, RemindAfterTheLastLaunchAndAtTheNextUnlock) {
  constexpr double kHour = 3600;
  Ref<NotificationsController> notifications = Make<NotificationsController>();
  heart.Frames(1);
  hubEvents->GameSuccesfullyLaunched("ten");
  clock->Advance(kHour);
  hubEvents->GameSuccesfullyLaunched("merge");
  notifications->SchedulleDaily(std::chrono::minutes(200));
  device->Schedule({7, "A game", "Come back"});
  NotificationsController::CancelAllOfGames();

  ASSERT_EQ(device->Notices().size(), 2u);
  const Notice &reminder = device->Notices()[0], &unlock = device->Notices()[1];
  EXPECT_EQ(reminder.text, "Hey! Time to play some games!");
  EXPECT_EQ(reminder.at, 1000000 + 49 * kHour);
  EXPECT_EQ(reminder.every, 48 * kHour);
  EXPECT_EQ(unlock.text, "A new game unlocked!");
  EXPECT_EQ(unlock.at, 1000000 + kHour + 200 * 60);
  EXPECT_EQ(unlock.every, 48 * kHour);
}

TEST_F(NotificationsTest, ALaunchByOneIsReportedAtTheStartAndAfterEachReturn) {
  std::optional<NotificationLaunch> launch = NotificationLaunch{1, " ten "};
  Outside().notificationLaunch = [&] { return launch; };
  Make<NotificationsController>();
  Make<AnalyticsController>();
  heart.Frames(70);
  launch->data = "";
  for (int i = 0; i < 2; ++i) {
    heart.app.SetPaused(true);
    heart.app.SetPaused(false);
    heart.Frames(70);
    launch.reset();
  }
  EXPECT_THAT(LoggedEvents(),
              ElementsAre("notification_launch game_id=ten", "notification_launch game_id=undefined"));
}

TEST(Advertising, TheIdentifierIsAskedForOnceAndTasksKeepTheirOrder) {
  struct Ids : AdvertisingIds {
    std::vector<Answer> asked;
    void Request(Answer answer) override { asked.push_back(std::move(answer)); }
  };
  Heart heart;
  auto ids = std::make_shared<Ids>();
  Outside().advertisingIds = ids;
  std::vector<std::string> done;
  GAIDGetter::ExecuteOnGaid([&](const std::string& gaid) {
    done.push_back("first " + gaid);
    GAIDGetter::ExecuteOnGaid([&] { done.push_back("inner"); });
  });
  GAIDGetter::ExecuteOnGaid([&] { done.push_back("second"); });
  ASSERT_EQ(ids->asked.size(), 1u);
  EXPECT_THAT(done, IsEmpty());
  ids->asked[0]("abc", true, "");
  EXPECT_THAT(done, ElementsAre("first abc", "second", "inner"));
  GAIDGetter::ExecuteOnGaid([&] { done.push_back("late"); });
  EXPECT_EQ(done.back(), "late");
  EXPECT_EQ(ids->asked.size(), 1u);
}

TEST(Advertising, AttributionConnectsAtTheStartAndAfterEachReturn) {
  Heart heart;
  Make<TenjinController>();
  heart.Frames(1);
  for (int i = 0; i < 3; ++i) heart.app.SetPaused(true), heart.app.SetPaused(false);
  EXPECT_THAT(LoggedEvents(), ElementsAre("connect", "connect", "connect", "connect"));
}

}  // namespace
}  // namespace kivora
