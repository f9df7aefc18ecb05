// Messages from outside: reminders to come back, and settings that can be changed without a new version.
#pragma once

#include "games/merge_defence/framework.h"

namespace cardefender {

struct LocalNotification {
  // Two, the second two days after the first.
  static void EnableRetentionNotification();
  static void DisableRetentionNotification();
};

// Follows the remote settings, and offers an update once in each run.
class RemoteManager : public Singleton<RemoteManager> {
 public:
  void OnCreate() override;

 private:
  void RefreshValueNotification();
  Routine RefreshUpdate();
  void CheckUpdate();
  bool is_check_update_ = false;
};

}  // namespace cardefender
