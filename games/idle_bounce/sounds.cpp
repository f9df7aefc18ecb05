#include "games/idle_bounce/sounds.h"

#include "games/idle_bounce/field.h"

namespace duzovovav {

void SoundController::OnStart() {
  SetSoundAllowed(isSoundAllowed());
  SetMusicState(SettingsController::isMusic());
  GameFieldController::instance->onLevelUp.Add(this, [this](int) { Play(levelUp); });
}

void SoundController::PlayHit(bool isLast) {
  constexpr double kBetweenHits = 0.11, kBetweenGone = 0.16;
  constexpr float kSoft = 0.3f, kSofter = 0.5f;
  const double now = Time().realNow;
  double& last = isLast ? lastGone_ : lastHit_;
  if (now - last < (isLast ? kBetweenGone : kBetweenHits)) return;
  last = now;
  Play(isLast ? gone : Dice().Pick(hits), Dice().Float(kSoft, kSofter));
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

REGISTER(SoundController, music, gone, levelUp, reset, hits);

}  // namespace duzovovav
