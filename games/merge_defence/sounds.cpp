#include "games/merge_defence/sounds.h"

#include "games/merge_defence/saved.h"

namespace cardefender {

namespace {
constexpr float kMusicVolume = 1, kSoundVolume = 0.7f;

template <class Item, class Id>
const Item* Find(const std::vector<Item>& items, Id id) {
  auto found = std::find_if(items.begin(), items.end(), [id](const Item& item) { return item.id == id; });
  return found == items.end() ? nullptr : &*found;
}
}  // namespace

void SoundManager::OnCreate() {
  Singleton::OnCreate();
  isMusicOn_ = Contains::IsMusicOn;
  SetStateSound(Contains::IsSoundOn);
}

void SoundManager::PlaySound(SoundId id, int which) {
  for (const Ref<SoundRegister>& scene : registers_) {
    const SoundItem* item = Find(scene->soundItems, id);
    if (!item || item->clips.empty()) continue;
    double& last = lastPlayed_.try_emplace(id, -1).first->second;
    if (Time().realNow - last < item->gap) return;
    last = Time().realNow;
    const int count = int(item->clips.size());
    // The rules' own chance is not spent on sounds.
    const int index = which < 0 ? int(Time().frame % uint64_t(count)) : std::min(which, count - 1);
    return Play(item->clips[size_t(index)], item->volume * kSoundVolume);
  }
}

void SoundManager::PlayMusic(MusicId id, bool IsReset) {
  for (const Ref<SoundRegister>& scene : registers_) {
    const MusicItem* item = Find(scene->musicItems, id);
    if (!item) continue;
    if (music_ == item->clip && !IsReset) return;
    music_ = item->clip;
    if (isMusicOn_) App::Current().audio->PlayMusic(music_, kMusicVolume);
    return;
  }
}

void SoundManager::StopMusic() {
  music_ = nullptr;
  App::Current().audio->StopMusic();
}

void SoundManager::SetStateMusic(bool IsEnable) {
  if (std::exchange(isMusicOn_, IsEnable) == IsEnable) return;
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
