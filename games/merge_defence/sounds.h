// Sounds and music by what they are for.
#pragma once

#include "games/merge_defence/enums.h"
#include "games/merge_defence/framework.h"

namespace cardefender {

class SoundRegister;

struct SoundItem {
  SoundId id = SoundId::None;
  std::vector<Ref<Clip>> clips;  // one of them each time
  float volume = 1;
  float gap = 0.05f;  // seconds in which it sounds only once
};
struct MusicItem {
  MusicId id = MusicId::None;
  Ref<Clip> clip;
};

// Plays what the scene's registers know; the rest is silence. What several of them have for a purpose takes
// turns.
class SoundManager : public Singleton<SoundManager> {
 public:
  // Without a number one of the clips by chance.
  void PlaySound(SoundId id, int which = -1);
  // The same track goes on unless it is to begin anew.
  void PlayMusic(MusicId id, bool IsReset = false, bool IsLoop = true);
  void StopMusic();
  void SetStateSound(bool IsEnable) { App::Current().audio->effectsOn = IsEnable; }
  void SetStateMusic(bool IsEnable);

  void OnCreate() override;
  void OnPause(bool paused) override;

 private:
  friend class SoundRegister;
  std::vector<Ref<SoundRegister>> registers_;
  std::map<SoundId, double> lastPlayed_;  // real time
  Ref<Clip> music_;                       // comes back with the switch: what plays only once does not
  bool isMusicOn_ = true;
};

// The sounds of a scene: known while it is active.
class SoundRegister : public Component {
 public:
  std::vector<SoundItem> soundItems;
  std::vector<MusicItem> musicItems;
  void OnEnable() override;
  void OnDisable() override;
};

inline void PlayAudioSound(SoundId id, int which = -1) {
  if (auto sounds = SoundManager::InstanceAwake()) sounds->PlaySound(id, which);
}

}  // namespace cardefender
