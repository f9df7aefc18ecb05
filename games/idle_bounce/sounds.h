// Music and sounds, and their switches.
#pragma once

#include "framework/notes.h"
#include "games/idle_bounce/framework.h"

namespace duzovovav {

struct SettingsController {
  static bool isMusic() { return PlayerPrefsManager::GetBool("music", true); }
  static void SetMusic(bool isOn) { PlayerPrefsManager::SetBool("music", isOn); }
  static bool isSound() { return PlayerPrefsManager::GetBool("sound", true); }
  static void SetSound(bool isOn) { PlayerPrefsManager::SetBool("sound", isOn); }
  static float soundVolume() { return PlayerPrefsManager::GetFloat("soundLevel", 1); }
  static void SetSoundVolume(float volume) { PlayerPrefsManager::SetFloat("soundLevel", volume); }
};

class SoundController : public Latest<SoundController> {
 public:
  Ref<Clip> music, gone, levelUp, coins, reset;
  std::vector<Ref<Clip>> hits;
  Ref<Slider> volume;  // may be none; shows what SetVolume was told, also after a restart

  // Hits come ten times a second: soft, on changing notes, and never all of them.
  void PlayHit(bool isLast);
  void PlayCoins() { Sound(coins); }
  void PlayReset() { Sound(reset); }
  bool isSoundAllowed() const { return DataManager::instance->GetBool("isSoundAllowed", true); }
  void SetSoundAllowed(bool isOn);
  void SetMusicState(bool isOn);
  // For a sheet with more settings, which no scene has yet.
  void SetVolume(float volume);                                           // 0..1, of both
  void OnSoundChanged(bool isOn) { SettingsController::SetSound(isOn); }  // the field alone: clicks stay

  void OnStart() override;

 private:
  void Sound(const Ref<Clip>& clip, float volume = 1) {
    if (SettingsController::isSound()) Play(clip, volume * SettingsController::soundVolume());
  }
  framework::Patter hits_, gone_;
};

}  // namespace duzovovav
