#include "kits/puzzle/players.h"

#include "kits/puzzle/cutils.h"

namespace puzzle {

namespace {

Ref<Clip> ClipAt(const std::vector<Ref<Clip>>& clips, int number) {
  return number >= 0 && number < int(clips.size()) ? clips[size_t(number)] : nullptr;
}
Ref<Clip> SoundAt(const std::vector<Ref<Clip>>& clips, int number) {
  Ref<Clip> clip = ClipAt(clips, number);
  if (!clip) Log("There is no sound number ", number);
  return clip;
}

}  // namespace

// --- Music ---

int Music::FirstTrack() const {
  auto isTrack = [](const Ref<Clip>& clip) { return bool(clip); };
  return int(std::find_if(musicClips.begin(), musicClips.end(), isTrack) - musicClips.begin());
}

void Music::Play(int type) {
  if (type < 0 && currentType < 0) type = FirstTrack();
  if (!ClipAt(musicClips, type)) return;
  currentType = type;
  Play();
}
void Music::Play() {
  Ref<Clip> clip = ClipAt(musicClips, currentType);
  if (clip && IsEnabled()) App::Current().audio->PlayMusic(clip);
}
void Music::Stop() { App::Current().audio->StopMusic(); }
void Music::SetEnabled(bool enabled) {
  Saved::SetBool("music_enabled", enabled);
  enabled ? Play() : Stop();
}

void Music::ChangeMusic(float rest) {
  if (Time().now - lastMusicTime_ <= rest) return;
  std::vector<int> tracks;
  for (int i = 0; i < int(musicClips.size()); ++i) {
    if (musicClips[size_t(i)] && i != currentType) tracks.push_back(i);
  }
  if (tracks.empty()) return;
  lastMusicTime_ = Time().now;
  Play(CUtils::GetRandom(tracks));
}

// --- Sound ---

void Sound::OnRegistered() {
  audioSource_ = Add<AudioSource>();
  loopAudioSource_ = Add<AudioSource>();
  loopAudioSource_->loops = true;
  App::Current().audio->effectsOn = IsEnabled();
}
void Sound::PlayButton(int button) {
  if (!Control::HasClicked()) Play(SoundAt(buttonClips, button));
}
void Sound::Click() {
  if (instance) instance->PlayButton();
}
void Sound::Play(int other, float volume) {
  if (Ref<Clip> clip = SoundAt(otherClips, other)) audioSource_->PlayOnce(clip, volume);
}
void Sound::Play(const Ref<Clip>& clip) {
  if (clip) audioSource_->PlayOnce(clip);
}
void Sound::Play(const Ref<AudioSource>& source) {
  if (source) source->Play();
}
void Sound::PlayLooping(int other, float volume) {
  loopAudioSource_->clip = SoundAt(otherClips, other);
  loopAudioSource_->volume = volume;
  if (loopAudioSource_->clip) loopAudioSource_->Play();
}
void Sound::StopLooping() { loopAudioSource_->Stop(); }
void Sound::SetEnabled(bool enabled) {
  Saved::SetBool("sound_enabled", enabled);
  App::Current().audio->effectsOn = enabled;
}

REGISTER(Music, musicClips);
REGISTER(Sound, buttonClips, otherClips);

}  // namespace puzzle
