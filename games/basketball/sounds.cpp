#include "games/basketball/sounds.h"

#include "games/basketball/run.h"

namespace Dunk {

void AudioController::AwakeSingleton() { App::Current().audio->effectsOn = IsSoundOn(); }
void AudioController::OnStart() {
  GameplayController::instance->onDunk.Add(this, &AudioController::PlayDunk);
  GameplayController::instance->onStateChanged.Add(this, [this](GameStates state) {
    if (state == GameStates::LOSE) PlayClip(_loseClip);
  });
}

void AudioController::SetSoundOn(bool isOn) {
  DataManager::instance->SetBool("isSound", isOn);
  App::Current().audio->effectsOn = isOn;
  if (isOn) return;
  for (const Ref<AudioSource>& source : _sources) source->Stop();
  _perfectSource->Stop();
}

void AudioController::PlayDunk(bool isPerfect) {
  if (isPerfect) {
    const int before = GameplayController::instance->perfectCounter() - 1;
    _perfectSource->pitch = std::min(_pitch * StepPitch(before), _pitchMax);
    _perfectSource->Play();
  }
  PlayClip(_dunkClip);
}

void AudioController::PlayClip(const Ref<Clip>& clip) {
  if (_sources.empty()) return;
  auto free = std::find_if(_sources.begin(), _sources.end(),
                           [](const Ref<AudioSource>& source) { return !source->IsPlaying(); });
  Ref<AudioSource> source = free == _sources.end() ? _sources.front() : *free;
  source->clip = clip;
  source->Play();
}

REGISTER(AudioController, _sources, _dunkClip, _jumpClip, _loseClip, _perfectSource, _pitch, _pitchMax);

}  // namespace Dunk
