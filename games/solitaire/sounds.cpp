#include "games/solitaire/sounds.h"

#include "games/solitaire/settings.h"

namespace SolitaireVelisk {

void AudioController::PlaySound(const Ref<Clip>& clip, float pitch) {
  if (!clip || !SettingsController::instance->sett_isSound.value()) return;
  Ref<AudioSource> source = GetFreeSource();
  source->clip = clip;
  source->pitch = pitch;
  source->Play();
}

Ref<AudioSource> AudioController::GetFreeSource() {
  if (_sourcesPool.size() > POOL_LIMIT) return _sourcesPool.back();
  for (const Ref<AudioSource>& source : _sourcesPool) {
    if (!source->IsPlaying()) return source;
  }
  _sourcesPool.push_back(Add<AudioSource>());
  return _sourcesPool.back();
}

void AudioController::OnStart() {
  SettingsController::Setting& sound = SettingsController::instance->sett_isSound;
  sound.onChanged.Add(this, &AudioController::OnSoundChanged);
  App::Current().audio->effectsOn = sound.value();
}

void AudioController::OnSoundChanged(bool state) {
  App::Current().audio->effectsOn = state;
  for (const Ref<AudioSource>& source : _sourcesPool) {
    if (!state && source->IsPlaying()) source->Stop();
  }
}

REGISTER(AudioController, _soundButtonTap, _soundOpenPopup, _soundGameWin, _soundShuffle, _soundInitShuffle,
         _soundHint, _soundOnFoundation);

}  // namespace SolitaireVelisk
