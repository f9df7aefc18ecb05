// Sound, music, reminders, the battery, and the language.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

class SettingManager : public Panel<SettingManager> {
 public:
  Ref<Toggle> sound, music, notification, battery;
  Ref<Text> language, version;
  Ref<Image> _LanguageIcon;
  std::string VersionLabel = "Version {0}", _TwitterFanpage, _FacebookFanpage;

  void SetSound(bool on);
  void SetMusic(bool on);
  void SetNotification(bool on) { Contains::IsNotificationOn.Set(on); }
  void SetBattery(bool on);
  void Rate();
  void OpenTwitter();
  void OpenFacebook();
  void OpenLanguages();

 protected:
  void OnOpen() override;
};

class UILanguageManager : public Panel<UILanguageManager> {
 public:
  Ref<Object> list, row;  // the row is a template
  void Refresh();

 protected:
  void OnOpen() override { Refresh(); }
};

class LanguageChoice : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> name;
  Ref<Object> mark;  // of the one that is chosen

  void Init(const std::string& code);
  void Choose();

 private:
  std::string code_;
};

}  // namespace cardefender
