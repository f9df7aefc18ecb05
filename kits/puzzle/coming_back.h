// What happens on a new day, and what waits for a player who comes back.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Raises its event when it starts on a new day.
class DayAction : public Component {
 public:
  int dayInterval = 1;
  std::string actionName;
  Event<> onActionReached;
  void OnStart() override;
};

// Pays what was promised to a player who has been away for long, and takes back the reminders of it.
class NotificationController : public Component {
 public:
  static constexpr int NOTI_DELAY_1 = 24, NOTI_DELAY_2 = 48, NOTI_DELAY_3 = 96, NOTI_DELAY_4 = 168,
                       NOTI_DELAY_5 = 240, NOTI_DELAY_6 = 360, NOTI_DELAY_7 = 720;  // hours
  void InGame();
  void OutGame();
  void GiveFreeRuby(int amount);
  void OnStart() override { InGame(); }
  void OnPause(bool paused) override { paused ? OutGame() : InGame(); }
  void OnQuit() override { OutGame(); }

 private:
  bool ingame_ = false;
};

}  // namespace puzzle
