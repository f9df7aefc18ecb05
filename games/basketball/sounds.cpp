#include "games/basketball/sounds.h"

#include "games/basketball/run.h"

namespace Dunk {

void AudioController::AwakeSingleton() {
  volume_ = App::Current().audio->listenerVolume;
  Mute(!IsSoundOn());
}
void AudioController::OnStart() {
  GameplayController::instance->onDunk.Add(this, &AudioController::PlayDunk);
}

// Buttons are silent then, too.
void AudioController::Mute(bool isMuted) { App::Current().audio->listenerVolume = isMuted ? 0 : volume_; }

void AudioController::SetSoundOn(bool isOn) {
  DataManager::instance->SetBool("isSound", isOn);
  Mute(!isOn);
  if (isOn) return;
  for (const Ref<AudioSource>& source : _sources) source->Stop();
  _perfectSource->Stop();
}

void AudioController::PlayDunk(bool isPerfect) {
  if (isPerfect && IsSoundOn()) {
    _perfectSource->pitch = Mix(_pitch, _pitchMax, GameplayController::instance->multiplierRate());
    _perfectSource->Play();
  }
  PlayClip(_dunkClip);
}

void AudioController::PlayClip(const Ref<Clip>& clip) {
  if (!IsSoundOn() || _sources.empty()) return;
  auto free = std::find_if(_sources.begin(), _sources.end(),
                           [](const Ref<AudioSource>& source) { return !source->IsPlaying(); });
  Ref<AudioSource> source = free == _sources.end() ? _sources.front() : *free;
  source->clip = clip;
  source->Play();
}

REGISTER(AudioController, _sources, _dunkClip, _jumpClip, _perfectSource, _pitch, _pitchMax);

}  // namespace Dunk
