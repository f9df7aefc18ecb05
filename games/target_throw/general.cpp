#include "games/target_throw/general.h"

#include "hub_services/ads/ads.h"

namespace arrows {

void ShowInterstitialNow() {
  kivora::ads::ShowInterstitial();
  CUtils::SetActionTime("show_ads");
}

// --- Sounds ---

void SoundManager::ApplySwitch() { App::Current().audio->effectsOn = GameManager::Sound(); }

void SoundManager::PlaySingle(const Ref<Clip>& clip) {
  if (clip) App::Current().audio->PlayOnce(clip);
}
void SoundManager::PlayTimerSound() {
  efxSource->clip = timeSfx;
  efxSource->loops = true;
  efxSource->Play();
}
void SoundManager::playVibrate() {
  if (GameManager::Vibration()) App::Current().device->Vibrate(Haptic::kHeavy);
}

// --- Apples and the back key ---

bool GeneralFunction::OnBackKey() {
  constexpr double kPatience = 3;
  if (Time().realNow - EscTime < kPatience) return false;  // the second press is left to the hub
  EscTime = Time().realNow;
  Toast::instance->ShowMessage("Press again to exit game", 2);
  return true;
}

// --- Settings ---

void SettingUI::OnStart() {
  soundToggle->SetSilently(GameManager::Sound());
  vibrationToggle->SetSilently(GameManager::Vibration());
  soundToggle->onChanged.Clear();
  vibrationToggle->onChanged.Clear();
  soundToggle->onChanged.Add(this, [](bool isOn) {
    GameManager::SetSound(isOn);
    if (SoundManager::instance) SoundManager::instance->ApplySwitch();
  });
  vibrationToggle->onChanged.Add(this, &GameManager::SetVibration);
}

void SettingUI::showUI() {
  UIParent->Open();
  ShowInterstitialNow();
}

REGISTER(SoundManager, efxSource, timeSfx);
REGISTER(GeneralFunction, appleLbl);
REGISTER(SettingUI, soundToggle, vibrationToggle, UIParent, showUI, CloseUI);

}  // namespace arrows
