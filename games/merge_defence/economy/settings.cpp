#include "games/merge_defence/economy/settings.h"

namespace cardefender {

namespace {
std::string LanguageName(const std::string& code) { return Say("Text_language_" + code); }
Ref<Sprite> LanguageIcon(const std::string& code) { return Picture("languages/" + code); }
}  // namespace

void SettingManager::OnOpen() {
  sound->SetSilently(Contains::IsSoundOn);
  music->SetSilently(Contains::IsMusicOn);
  notification->SetSilently(Contains::IsNotificationOn);
  battery->SetSilently(Contains::IsBatteryOn);
  language->text = LanguageName(player->DefaultLanguage);
  _LanguageIcon->sprite = LanguageIcon(player->DefaultLanguage);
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

void SettingManager::Rate() { ApplicationManager::InstanceAwake()->OpenUrlStore(); }
void SettingManager::OpenTwitter() { App::Current().device->OpenLink(_TwitterFanpage); }
void SettingManager::OpenFacebook() { App::Current().device->OpenLink(_FacebookFanpage); }
void SettingManager::OpenLanguages() { UILanguageManager::InstanceAwake()->EnableHud(); }

// The sheet is as high as its list.
void UILanguageManager::Refresh() {
  constexpr float kAround = 360, kEach = 140;
  const std::vector<std::string> codes = ApplicationLanguage::InstanceAwake()->GetSupportLanguage();
  while (list->ChildCount() < int(codes.size())) row->Copy(list);
  for (size_t i = 0; i < codes.size(); ++i) list->Child(int(i))->Get<LanguageChoice>()->Init(codes[i]);
  view->sheet->SetSize({view->sheet->Size().x, kAround + kEach * float(codes.size())});
}

void LanguageChoice::Init(const std::string& code) {
  const bool isChosen = code == player->DefaultLanguage;
  code_ = code;
  icon->sprite = LanguageIcon(code);
  name->text = LanguageName(code);
  mark->SetActive(isChosen);
  Get<Button>()->interactable = !isChosen;
}

void LanguageChoice::Choose() {
  ApplicationLanguage::InstanceAwake()->ChangeLanguage(code_);
  UILanguageManager::InstanceAwake()->Refresh();
}

REGISTER(SettingManager, view, sound, music, notification, battery, language, version, _LanguageIcon,
         VersionLabel, _TwitterFanpage, _FacebookFanpage, SetSound, SetMusic, SetNotification, SetBattery,
         Rate, OpenTwitter, OpenFacebook, OpenLanguages, InteractClose);
REGISTER(UILanguageManager, view, list, row, InteractClose);
REGISTER(LanguageChoice, icon, name, mark, Choose);

}  // namespace cardefender
