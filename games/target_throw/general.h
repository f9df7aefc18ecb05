// What outlives the scenes: sounds, the apples in the corner, the back key; and the settings.
#pragma once

#include "games/target_throw/saved.h"

namespace arrows {

// Plays what the player wants to hear, and lets the device tremble.
class SoundManager : public framework::OneOfScene<SoundManager> {
 public:
  Ref<AudioSource> efxSource;
  Ref<Clip> timeSfx;

  static void PlaySingle(const Ref<Clip>& clip);
  void PlayTimerSound();
  void StopTimerSound() { efxSource->Stop(); }
  static void playVibrate();
  static void ApplySwitch();

 protected:
  void OnRegistered() override { ApplySwitch(); }
};

// Shows the apples. Before the back key leaves the game, it asks to be pressed again.
class GeneralFunction : public framework::OneOfScene<GeneralFunction> {
 public:
  Ref<Text> appleLbl;
  double EscTime = -10;  // when it asked last

  void ShowApples() { appleLbl->text = Grouped(GameManager::Apple()); }

  bool OnBackKey() override;

 protected:
  void OnRegistered() override { ShowApples(); }
};

class SettingUI : public framework::OneOfScene<SettingUI> {
 public:
  Ref<Toggle> soundToggle, vibrationToggle;
  Ref<Popup> UIParent;

  void showUI();
  void CloseUI() { UIParent->Close(); }
  void OnStart() override;
};

// An interstitial, and a note for those that keep a distance from it.
void ShowInterstitialNow();

}  // namespace arrows
