#include "framework/audio_controller.h"

namespace framework {

REGISTER_RECORD(SoundData, name, clip, volume);
REGISTER(SoundsByName, sounds, music, SetSoundAllowed, SetMusicAllowed, OnSoundChanged);

void SoundsByName::Prepare() {
  for (std::vector<SoundData>* list : {&sounds, &music}) {
    for (SoundData& sound : *list) {
      if (sound.name.empty() && sound.clip) sound.name = sound.clip->ShortName();
    }
  }
  for (const SoundData& sound : sounds) {
    if (!byName_.emplace(sound.name, sound).second)
      LogError("### [AudioController]: Duplicate sound clip identifiers!");
  }
  musicSource_ = Add<AudioSource>();
  musicSource_->isMusic = true;
  App::Current().audio->effectsOn = isSoundAllowed();
}

void SoundsByName::PlaySound(const std::string& clipName, float pitch) {
  auto found = byName_.find(clipName);
  if (found != byName_.end()) PlaySound(found->second.clip, pitch, found->second.volume);
}

void SoundsByName::PlaySound(const Ref<Clip>& clip, float pitch, float volume) {
  constexpr double kLeastPause = 0.05;
  if (!isSoundAllowed() || !clip) return;
  auto [started, isFirst] = startedAt_.emplace(clip, Time().now);
  if (!isFirst && Time().now - started->second <= kLeastPause) return;
  started->second = Time().now;
  Ref<AudioSource> source = GetFreeSource();
  source->clip = clip;
  source->pitch = pitch;
  source->volume = volume;
  source->Play();
}

Ref<AudioSource> SoundsByName::GetFreeSource() {
  constexpr size_t kMostSources = 16;
  if (sources_.size() >= kMostSources) return sources_.back();
  for (const Ref<AudioSource>& source : sources_) {
    if (!source->IsPlaying()) return source;
  }
  return sources_.emplace_back(Add<AudioSource>());
}

namespace {
SoundData Named(const std::vector<SoundData>& list, const std::string& name) {
  for (const SoundData& sound : list) {
    if (sound.name == name) return sound;
  }
  return {{}, {}, 0};
}
}  // namespace

void SoundsByName::PlayMusic(const std::string& name, bool isLoop) {
  if (!name.empty() && !isMusicAllowed()) return Log("Music is not allowed");
  if (musicSource_->IsPlaying() && musicPlaying_ == name) return;
  if (!name.empty()) lastMusicPlayed_ = name;
  musicPlaying_ = name;
  if (name.empty()) return musicSource_->Stop();
  SoundData track = Named(music, name);
  musicSource_->clip = track.clip;
  musicSource_->volume = track.volume;
  musicSource_->loops = isLoop;
  musicSource_->Play();
}

void SoundsByName::SetMusicAllowed(bool allowed) {
  StoreMusicAllowed(allowed);
  if (!allowed) PlayMusic("", false);
  else if (!lastMusicPlayed_.empty()) PlayMusic(lastMusicPlayed_, true);
}

void SoundsByName::OnSoundChanged(bool state) {
  for (const Ref<AudioSource>& source : sources_) {
    if (!state) source->Stop();
  }
}

float SoundsByName::GetClipLengt(const std::string& identifier) const {
  for (const SoundData& sound : {Named(sounds, identifier), Named(music, identifier)}) {
    if (sound.clip) return sound.clip->seconds;
  }
  return 0;
}

}  // namespace framework
