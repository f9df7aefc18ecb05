#include "games/merge_defence/sounds.h"

#include "games/merge_defence/saved.h"

namespace cardefender {

namespace {
constexpr float kMusicVolume = 1, kSoundVolume = 0.7f;

// One of several by chance. That of the rules is not spent on sounds.
template <class T>
const T& AnyOf(const std::vector<T>& several) {
  return several[size_t(Time().frame % several.size())];
}
}  // namespace

void SoundManager::OnCreate() {
  Singleton::OnCreate();
  isMusicOn_ = Contains::IsMusicOn;
  SetStateSound(Contains::IsSoundOn);
}

void SoundManager::PlaySound(SoundId id, int which) {
  std::vector<std::pair<const SoundItem*, size_t>> clips;
  for (const Ref<SoundRegister>& scene : registers_) {
    for (const SoundItem& item : scene->soundItems) {
      for (size_t i = 0; item.id == id && i < item.clips.size(); ++i) clips.emplace_back(&item, i);
    }
  }
  if (clips.empty()) return;
  const auto& [item, clip] = which < 0 ? AnyOf(clips) : clips[std::min(size_t(which), clips.size() - 1)];
  double& last = lastPlayed_.try_emplace(id, -1).first->second;
  if (Time().realNow - last < item->gap) return;
  last = Time().realNow;
  Play(item->clips[clip], item->volume * kSoundVolume);
}

void SoundManager::PlayMusic(MusicId id, bool IsReset, bool IsLoop) {
  std::vector<Ref<Clip>> tracks;
  for (const Ref<SoundRegister>& scene : registers_) {
    for (const MusicItem& item : scene->musicItems) {
      if (item.id == id) tracks.push_back(item.clip);
    }
  }
  if (tracks.empty()) return;
  const Ref<Clip>& track = AnyOf(tracks);
  music_ = IsLoop ? track : nullptr;
  if (isMusicOn_) App::Current().audio->PlayMusic(track, kMusicVolume, IsLoop, IsReset);
}

void SoundManager::StopMusic() {
  music_ = nullptr;
  App::Current().audio->StopMusic();
}

void SoundManager::SetStateMusic(bool IsEnable) {
  isMusicOn_ = IsEnable;
  if (!IsEnable) App::Current().audio->StopMusic();
  else if (music_) App::Current().audio->PlayMusic(music_, kMusicVolume);
}

void SoundManager::OnPause(bool paused) { SetStateMusic(!paused && Contains::IsMusicOn); }

void SoundRegister::OnEnable() {
  if (auto manager = SoundManager::InstanceAwake()) manager->registers_.push_back(this);
}
void SoundRegister::OnDisable() {
  if (auto manager = SoundManager::InstanceAwake()) std::erase(manager->registers_, Ref<SoundRegister>(this));
}

REGISTER_RECORD(SoundItem, id, clips, volume, gap);
REGISTER_RECORD(MusicItem, id, clip);
REGISTER(SoundManager);
REGISTER(SoundRegister, soundItems, musicItems);

}  // namespace cardefender
