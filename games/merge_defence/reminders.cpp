#include "games/merge_defence/reminders.h"

#include "games/merge_defence/app.h"
#include "hub_services/analytics/remote_values.h"

namespace cardefender {

namespace {
constexpr const char* kBundleVersion = "2019052801";
constexpr double kDay = 86400;
constexpr int kReminders[] = {10, 11};  // the hub's own are 0 and 1

int64_t VersionNumber(const std::string& text) { return int64_t(ParseNumber(text).value_or(0)); }
}  // namespace

void LocalNotification::EnableRetentionNotification() {
  Log("[Local-Notification] Start Register the local retention notification!");
  auto language = ApplicationLanguage::InstanceAwake();
  if (!Contains::IsNotificationOn || !language) return;
  const std::string title = language->GetRandom("Text_title_notification");
  const std::string text = language->GetRandom("Text_description_notification");
  if (title.empty() || text.empty()) return;
  const double untilMidnight = kDay - 1 - std::fmod(App::Current().wallClock->LocalNow(), kDay);
  double at = GetUtcTime() + std::floor(untilMidnight) + contains->time_to_push;
  for (int id : kReminders) {
    App::Current().device->Schedule({.id = id, .title = title, .text = text, .at = at});
    at += 2 * kDay;
  }
}

void LocalNotification::DisableRetentionNotification() {
  for (int id : kReminders) App::Current().device->CancelNotice(id);
}

void RemoteManager::OnCreate() {
  Singleton::OnCreate();
  kivora::Remote().onUpdated.Add(this, &RemoteManager::RefreshValueNotification);
  if (kivora::Remote().isUpdated) RefreshValueNotification();
}

void RemoteManager::RefreshValueNotification() {
  contains->time_to_push = kivora::Remote().GetValue("notification_time", contains->time_to_push);
  if (!std::exchange(is_check_update_, true)) Run(RefreshUpdate());
}

Routine RemoteManager::RefreshUpdate() {
  co_await Until([] { return *ApplicationManager::IsGameReady; });
  CheckUpdate();
}

void RemoteManager::CheckUpdate() {
  const std::string version = kivora::Remote().GetValue("update_version", "0");
  const std::string last = PlayerPrefsManager::GetString("VersionUpdate", kBundleVersion);
  if (VersionNumber(version) <= std::max(VersionNumber(kBundleVersion), VersionNumber(last))) return;
  auto messages = MessageManager::InstanceAwake();
  if (!messages) return;
  messages->ShowForceMessage(
      Say("Text_description_update_android"), kivora::Remote().GetValue("update_skip", false),
      [] { ApplicationManager::InstanceAwake()->OpenUrlStore(); },
      [version] { PlayerPrefsManager::SetString("VersionUpdate", version); });
}

REGISTER(RemoteManager);

}  // namespace cardefender
