#include "hub_services/analytics/hub_analytics.h"

#include <cmath>
#include <ctime>
#include <locale>
#include <sstream>

#include "engine/device/wall_clock.h"
#include "engine/store/preferences.h"
#include "hub_services/analytics/experiments.h"
#include "hub_services/analytics/notifications.h"
#include "hub_services/hub_events.h"

namespace kivora {

using namespace engine;

namespace {

constexpr double kDay = 24 * 60 * 60;

// As the player's country writes it.
std::string ShortDate(const Date& date) {
  std::ostringstream text;
  try {
    text.imbue(std::locale(""));
  } catch (const std::runtime_error&) {  // a country that this system does not know
  }
  std::tm day{};
  day.tm_year = date.year - 1900, day.tm_mon = date.month - 1, day.tm_mday = date.day;
  std::use_facet<std::time_put<char>>(text.getloc()).put(text, text, ' ', &day, 'x');
  return text.str();
}

std::string Trimmed(const std::string& text) {
  constexpr const char* kBlanks = " \t\r\n";
  size_t begin = text.find_first_not_of(kBlanks);
  return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(kBlanks) + 1 - begin);
}

}  // namespace

// --- Everything around the games ---

void AnalyticsController::OnStart() {
  LogGame("back_button_from_game", hubEvents->BackButtonFromGamePressed);
  LogGame("game_download_started", hubEvents->DownloadStarted);
  LogGame("game_download_success", hubEvents->DownloadSuccess);
  LogGame("game_succesfully_launched", hubEvents->GameSuccesfullyLaunched);
  LogGame("game_launch_attempt", hubEvents->LoadGameStarted);
  LogGame("game_download_error", hubEvents->DownloadError);
  hubEvents->ForceBackToMainMenu.Add(this, &AnalyticsController::LogForcedReturn);
  hubEvents->FirstOpen.Add(this, &AnalyticsController::LogFirstOpen);
  if (Ref<ExperimentsController> experiments = ExperimentsController::instance)
    experiments->ExperimentSet.Add(this, &AnalyticsController::LogExperiment);
  if (Ref<NotificationsController> notifications = NotificationsController::instance)
    notifications->CallbackRetrieved.Add(this, &AnalyticsController::LogNotificationLaunch);
  LogGame("continue_game_yes_pressed", hubEvents->onYesPressed);
  LogGame("continue_game_no_pressed", hubEvents->onNoPressed);

  Outside().appEvents->Initialize([self = Ref(this)] {
    if (self) self->Complete();
  });
}

void AnalyticsController::Complete() {
  initialized_ = true;
  Outside().appEvents->ActivateApp();
  OnFBInitializationCompleted();
}

void AnalyticsController::LogEvent(const std::string& name, const EventParameters& parameters) {
  if (initialized_) Outside().appEvents->LogAppEvent(name, parameters);
  else OnFBInitializationCompleted.Add(this, [=, this] { LogEvent(name, parameters); });
}

void AnalyticsController::LogGame(const char* name, Event<const std::string&>& event) {
  event.Add(this, [=, this](const std::string& gameId) { LogEvent(name, {{"game_id", gameId}}); });
}

void AnalyticsController::LogForcedReturn() {
  int count = ExperimentsController::instance->gameOversToForceMainMenu.assignedVariant.value;
  LogEvent("force_menu", {{"game_count", count}});
}

void AnalyticsController::LogFirstOpen() {
  LogEvent("first_app_open_custom", {{"date", ShortDate(Date::At(App::Current().wallClock->LocalNow()))}});
}

void AnalyticsController::LogExperiment(const std::string& name, const std::string& variant) {
  LogEvent("experiment_set", {{name, variant}});
}

void AnalyticsController::LogNotificationLaunch(const std::string& data) {
  if (data.empty()) Log("gameId is empty! Set.");
  std::string gameId = data.empty() ? "undefined" : data;
  LogEvent("notification_launch", {{"game_id", Trimmed(gameId)}});
  Log("Logging game launched from notification with game id: ", gameId);
}

// --- Single events ---

void FacebookEventLogger::LogFacebookEvent(const std::string& name, const EventParameters& parameters) {
  if (!Outside().appEvents->IsInitialized()) {
    Run(LogLater(name, parameters));
    return;
  }
  Outside().appEvents->LogAppEvent(name, parameters);
  Log("#FBEventLogger: ", name);
}

Routine FacebookEventLogger::LogLater(std::string name, EventParameters parameters) {
  co_await Until([] { return Outside().appEvents->IsInitialized(); });
  LogFacebookEvent(name, parameters);
}

// --- The first launch ---

void FirstLaunchLoggerController::AwakeSingleton() {
  bool isKnownPlayer = !keyToCheck.empty() && Stored().Has(keyToCheck);
  isFirstLaunch_ = !isKnownPlayer && !Stored().Has(FIRST_LAUNCH_CHECK_KEY);
  Log("### Check1stLaunch: ", isFirstLaunch_ ? "True" : "False");
}

void FirstLaunchLoggerController::OnStart() {
  double now = App::Current().wallClock->UtcNow();
  if (isFirstLaunch_) {
    int64_t today = int64_t(std::floor(now / kDay) * kDay);
    Log("### Check1stLaunch: LogEvent with time = ", today);
    FacebookEventLogger::instance->LogFacebookEvent("first_app_launch_custom", {{"date_time", today}});
  }
  Log(DateText(now));
  Stored().SetInt(FIRST_LAUNCH_CHECK_KEY, 1);
  object->Destroy();
}

REGISTER(AnalyticsController, OnFBInitializationCompleted);
REGISTER(FacebookEventLogger);
REGISTER(FirstLaunchLoggerController, keyToCheck);

}  // namespace kivora
