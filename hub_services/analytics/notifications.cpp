#include "hub_services/analytics/notifications.h"

#include "engine/device/desktop.h"
#include "hub_services/analytics/experiments.h"
#include "hub_services/hub_events.h"

namespace kivora {

using namespace engine;

namespace {

constexpr int kReminder = 0, kDailyUnlock = 1;

double RepeatSeconds() {
  return ExperimentsController::instance->notificatioHours.assignedVariant.value * 3600.0;
}

void Schedule(int id, const std::string& message, double delay) {
  App& app = App::Current();
  app.device->Schedule({id, "Kivora", message, app.wallClock->UtcNow() + delay, RepeatSeconds()});
}

}  // namespace

void NotificationsController::OnRegistered() { notificationCallback = Outside().notificationLaunch(); }

void NotificationsController::OnStart() {
  Run(ReportLaunch());
  hubEvents->GameSuccesfullyLaunched.Add(this, &NotificationsController::RemindToPlay);
}

void NotificationsController::OnPause(bool paused) {
  if (paused) return;
  notificationCallback = Outside().notificationLaunch();
  Run(ReportLaunch());
}

Routine NotificationsController::ReportLaunch() {
  co_await Seconds(1);
  if (notificationCallback) CallbackRetrieved(notificationCallback->data);
}

void NotificationsController::RemindToPlay() {
  Schedule(kReminder, "Hey! Time to play some games!", RepeatSeconds());
}
void NotificationsController::SchedulleDaily(framework::TimeSpan delay) {
  Schedule(kDailyUnlock, "A new game unlocked!", framework::SecondsOf(delay));
}
void NotificationsController::CancelDaily() { App::Current().device->CancelNotice(kDailyUnlock); }

void NotificationsController::CancelAllOfGames() {
  Device& device = *App::Current().device;
  for (const Notice& notice : std::vector<Notice>(device.Notices())) {
    if (notice.id != kReminder && notice.id != kDailyUnlock) device.CancelNotice(notice.id);
  }
}

REGISTER(NotificationsController, CallbackRetrieved);

}  // namespace kivora
