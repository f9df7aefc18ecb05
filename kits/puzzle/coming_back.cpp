#include "kits/puzzle/coming_back.h"

#include "hub_services/analytics/notifications.h"
#include "kits/puzzle/cutils.h"
#include "kits/puzzle/progress.h"

namespace puzzle {

void DayAction::OnStart() {
  const std::string key = Join("day_action_", actionName);
  const int today = int(CUtils::GetCurrentTimeInDays());
  int last = Saved::GetInt(key, -1);
  if (last > today) Saved::SetInt(key, last = today);  // the clock was wrong
  if (today - last < dayInterval) return;
  Saved::SetInt(key, today);
  onActionReached();
}

namespace {

struct Promise {
  int hours;
  const char* key;
};
constexpr Promise kPromises[] = {{NotificationController::NOTI_DELAY_3, "noti_3_ruby"},
                                 {NotificationController::NOTI_DELAY_4, "noti_4_ruby"},
                                 {NotificationController::NOTI_DELAY_5, "noti_5_ruby"},
                                 {NotificationController::NOTI_DELAY_6, "noti_6_ruby"},
                                 {NotificationController::NOTI_DELAY_7, "noti_7_ruby"}};
constexpr const char* kOutGame = "out_game";

}  // namespace

void NotificationController::InGame() {
  if (std::exchange(ingame_, true)) return;
  const double hoursAway = CUtils::GetActionDeltaTime(kOutGame) / 3600;
  for (const Promise& promise : kPromises) {
    if (hoursAway > promise.hours) GiveFreeRuby(Saved::GetInt(promise.key));
  }
  kivora::NotificationsController::CancelAllOfGames();
}
void NotificationController::OutGame() {
  ingame_ = false;
  for (const Promise& promise : kPromises) Saved::SetInt(promise.key, 0);
  CUtils::SetActionTime(kOutGame);
}
void NotificationController::GiveFreeRuby(int amount) {
  if (amount > 0) CurrencyController::CreditBalance(amount);
}

REGISTER(DayAction, dayInterval, actionName, onActionReached);
REGISTER(NotificationController, GiveFreeRuby);

}  // namespace puzzle
