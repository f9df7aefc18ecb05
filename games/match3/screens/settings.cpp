#include "games/match3/screens/settings.h"

#include "games/match3/configure.h"

namespace duvovorarevuvuvi {

// --- What is heard ---

void BackgroundMusic::OnFirst() {
  Get<AudioSource>()->volume = float(PlayerPrefsManager::GetInt("music_on"));
  Get<AudioSource>()->Play();
}

void BackgroundMusic::Fade(float from, float to) {
  if (PlayerPrefsManager::GetInt("music_on") != 1) return;
  const Ref<AudioSource> source = Get<AudioSource>();
  Tween::StopAll(source);
  Tween::Value(source, from, to, 1, [source = source.Get()](float now) {
    source->volume = now;
  })->With(Ease::kLinear);
}

void MusicButton::OnStart() {
  Get<engine::Toggle>()->SetSilently(PlayerPrefsManager::GetInt("music_on") == 1);
}
void MusicButton::Toggle(bool isOn) {
  PlayerPrefsManager::SetInt("music_on", isOn);
  const Ref<AudioSource> source = BackgroundMusic::instance->Get<AudioSource>();
  Tween::StopAll(source);
  source->volume = isOn;
}

void SoundButton::OnStart() {
  Get<engine::Toggle>()->SetSilently(PlayerPrefsManager::GetInt("sound_on") == 1);
}
void SoundButton::Toggle(bool isOn) {
  PlayerPrefsManager::SetInt("sound_on", isOn);
  App::Current().audio->effectsOn = isOn;
}

// --- The window over the board ---

void UISettings::SettingsClick() {
  board->WhenSettled([this] {
    settingsPopup->OpenPopup();
    board->state = GAME_STATE::OPENING_POPUP;
  });
}

// Nobody leaves a level by accident.
bool UISettings::OnBackKey() {
  SettingsClick();
  return true;
}

void UISettingsPopup::CloseButtonClick() {
  if (const Ref<Board> board = Find<Board>()) board->state = GAME_STATE::WAITING_USER_SWAP;
  Close();
}

void UISettingsPopup::GoToMap() {
  Settle();
  toMap->PerformTransition();
}
void UISettingsPopup::Replay() {
  Configure::instance->autoPopup = LevelLoader::instance->level;
  GoToMap();
}

REGISTER(BackgroundMusic, FadeIn, FadeOut);
REGISTER(MusicButton, Toggle);
REGISTER(SoundButton, Toggle);
REGISTER(UISettings, board, settingsPopup, SettingsClick);
REGISTER(UISettingsPopup, toMap, GoToMap, Replay, CloseButtonClick);

}  // namespace duvovorarevuvuvi
