// Sound, music, reminders, the battery, and the language.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

class SettingManager : public Panel<SettingManager> {
 public:
  Ref<Toggle> sound, music, notification, battery;
  Ref<Text> language, version;
  std::string VersionLabel = "Version {0}", fanPage, storeAddress;

  void SetSound(bool on);
  void SetMusic(bool on);
  void SetNotification(bool on) { Contains::IsNotificationOn.Set(on); }
  void SetBattery(bool on);
  void Rate();
  void OpenFanPage();
  void OpenLanguages();

 protected:
  void OnOpen() override;
};

class UILanguageManager : public Panel<UILanguageManager> {
 public:
  Ref<Object> list, row;  // the row is a button with a text; a template

 protected:
  void OnOpen() override;

 private:
  void Choose(const std::string& code);
};

}  // namespace cardefender
