#include "games/move_lines/sounds.h"

#include "games/move_lines/saved.h"

namespace line {

void AudioManager::OnStart() { App::Current().audio->effectsOn = DataSave().isSoundOn; }

Ref<Clip> AudioManager::ClipOf(AudioClipType type) const {
  const auto found = std::ranges::find(clips, type, &Entry::type);
  return found == clips.end() ? nullptr : found->clip;
}

void AudioManager::PlaySound(AudioClipType type) { Play(ClipOf(type)); }

void AudioManager::PlayMusic(AudioClipType type) {
  music_ = ClipOf(type);
  UpdateMusic();
}

void AudioManager::UpdateMusic() {
  if (DataSave().isMusicOn) App::Current().audio->PlayMusic(music_);
  else App::Current().audio->StopMusic();
}

void AudioManager::SetSoundStatus(bool isOn) {
  Log("Sound is : ", isOn);
  DataSave().isSoundOn = isOn;
  DataSave().Save();
  App::Current().audio->effectsOn = isOn;
}

void AudioManager::SetMusicStatus(bool isOn) {
  Log("Music is : ", isOn);
  DataSave().isMusicOn = isOn;
  DataSave().Save();
  UpdateMusic();
}

REGISTER_ENUM(AudioClipType, AC_BGM_GAME_1, AC_BGM_GAME_2, AC_BGM_MENU, AC_BUTTON, AC_CHANGE_LINE, AC_FINISH,
              AC_GET_COIN, AC_SMALL_BOX, AC_TOUCHEND_CORRECT, AC_UNLOCK);
REGISTER_RECORD(AudioManager::Entry, type, clip);
REGISTER(AudioManager, clips, PlaySound, PlayMusic, SetSoundStatus, SetMusicStatus);

}  // namespace line
