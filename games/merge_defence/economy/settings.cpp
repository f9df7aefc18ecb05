#include "games/merge_defence/economy/settings.h"

#include "engine/device/desktop.h"

namespace cardefender {

void SettingManager::OnOpen() {
  sound->SetSilently(Contains::IsSoundOn);
  music->SetSilently(Contains::IsMusicOn);
  notification->SetSilently(Contains::IsNotificationOn);
  battery->SetSilently(Contains::IsBatteryOn);
  language->text = Say("Text_language_" + player->DefaultLanguage);
  version->text = Filled(VersionLabel, {"1.0"});
}

void SettingManager::SetSound(bool on) {
  Contains::IsSoundOn.Set(on);
  if (auto sounds = SoundManager::InstanceAwake()) sounds->SetStateSound(on);
}
void SettingManager::SetMusic(bool on) {
  Contains::IsMusicOn.Set(on);
  if (auto sounds = SoundManager::InstanceAwake()) sounds->SetStateMusic(on);
}
void SettingManager::SetBattery(bool on) {
  Contains::IsBatteryOn.Set(on);
  Time().framesPerSecond = on ? 30 : 60;
}

void SettingManager::Rate() { App::Current().device->OpenLink(storeAddress); }
void SettingManager::OpenFanPage() { App::Current().device->OpenLink(fanPage); }
void SettingManager::OpenLanguages() { UILanguageManager::InstanceAwake()->EnableHud(); }

void UILanguageManager::OnOpen() {
  const std::vector<std::string> codes = ApplicationLanguage::InstanceAwake()->GetSupportLanguage();
  while (list->ChildCount() < int(codes.size())) row->Copy(list);
  for (size_t i = 0; i < codes.size(); ++i) {
    const Ref<Object> choice = list->Child(int(i));
    choice->GetBelow<Text>()->text = Say("Text_language_" + codes[i]);
    Ref<Button> button = choice->Get<Button>();
    button->interactable = codes[i] != player->DefaultLanguage;
    button->onClick.RemoveAll(this);
    button->onClick.Add(this, [this, code = codes[i]] { Choose(code); });
  }
}

void UILanguageManager::Choose(const std::string& code) {
  ApplicationLanguage::InstanceAwake()->ChangeLanguage(code);
  OnOpen();
}

REGISTER(SettingManager, view, sound, music, notification, battery, language, version, VersionLabel, fanPage,
         storeAddress, SetSound, SetMusic, SetNotification, SetBattery, Rate, OpenFanPage, OpenLanguages,
         InteractClose);
REGISTER(UILanguageManager, view, list, row, InteractClose);

}  // namespace cardefender
