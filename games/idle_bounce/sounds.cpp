#include "games/idle_bounce/sounds.h"

#include "games/idle_bounce/field.h"

namespace duzovovav {

void SoundController::OnStart() {
  SetSoundAllowed(isSoundAllowed());
  SetMusicState(SettingsController::isMusic());
  if (volume) volume->value = SettingsController::soundVolume();
  GameFieldController::instance->onLevelUp.Add(this, [this](int) {
    constexpr double kAfterTheLastHit = 0.15;
    After(kAfterTheLastHit, [this] { Sound(levelUp); });
  });
}

void SoundController::PlayHit(bool isLast) {
  constexpr double kBetweenHits = 0.11, kBetweenGone = 0.16;
  constexpr float kSoft = 0.6f, kFirm = 0.9f;
  Sound(isLast ? gone_.Next({gone}, kBetweenGone) : hits_.Next(hits, kBetweenHits),
        Dice().Float(kSoft, kFirm));
}

void SoundController::SetSoundAllowed(bool isOn) {
  DataManager::instance->SetBool("isSoundAllowed", isOn);
  App::Current().audio->effectsOn = isOn;
}

void SoundController::SetMusicState(bool isOn) {
  SettingsController::SetMusic(isOn);
  Audio& audio = *App::Current().audio;
  isOn ? audio.PlayMusic(music, SettingsController::soundVolume()) : audio.StopMusic();
}

void SoundController::SetVolume(float volume) {
  SettingsController::SetSoundVolume(volume);
  if (SettingsController::isMusic()) App::Current().audio->PlayMusic(music, volume);
}

REGISTER(SoundController, music, gone, levelUp, coins, reset, hits, volume, SetVolume, OnSoundChanged);

}  // namespace duzovovav
