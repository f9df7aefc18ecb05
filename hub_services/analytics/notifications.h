// Reminders on the player's desktop.
#pragma once

#include <optional>
#include <string>

#include "framework/one_of_scene.h"
#include "framework/time_span.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

// Keeps two reminders waiting, which come again every `notificatioHours` of the experiments: to play again,
// counted from the last launch of a game, and that a new game is unlocked.
class NotificationsController : public framework::OneOfScene<NotificationsController> {
 public:
  std::optional<NotificationLaunch> notificationCallback;  // the notification that opened the program
  engine::Event<const std::string&> CallbackRetrieved;     // its data, about 1 s after the start or return

  // A new game will be unlocked after this time.
  void SchedulleDaily(framework::TimeSpan delay);
  void CancelDaily();

  // What games have scheduled goes; the hub's two reminders stay.
  static void CancelAllOfGames();

  void OnStart() override;
  void OnPause(bool paused) override;

 protected:
  void OnRegistered() override;

 private:
  void RemindToPlay();
  engine::Routine ReportLaunch();
};

}  // namespace kivora
