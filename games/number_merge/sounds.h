// Music, sounds and vibration with the player's switches.
#pragma once

#include <map>

#include "engine/audio/audio.h"
#include "games/number_merge/framework.h"

namespace mergeblock {

// The background is called sound here and the effects music: the saved switches have these names.
class SoundManage : public Singleton<SoundManage> {
 public:
  static constexpr int ButtonAudio = 1001, GameBGM = 1002, CardMerge = 1003, Fill = 1004, Failure = 1005,
                       LevelUp = 1006, Merge = 1007, Hammer = 1008, Rainbow = 1009, Pick = 1021,
                       Refused = 1022;
  // One for each link of a chain, rising; the last one stays.
  static constexpr int FirstLink = 1011, LastLink = 1020;

  void Init();
  Ref<Clip> GetAudioClipBaseIndex(int id) const;
  // The background, from now on.
  void PlaySound(int id) { PlaySound(GetAudioClipBaseIndex(id)); }
  void PlaySound(const Ref<Clip>& clip);
  // Once.
  void PlayMusic(int id) { PlayMusic(GetAudioClipBaseIndex(id)); }
  void PlayMusic(const Ref<Clip>& clip);
  void PlayLink(int link);  // of a chain, from 0
  void SetSoundOpen(bool open);
  void SetMusicOpen(bool open);
  void SetShockOpen(bool open) { isOpenShock = open; }
  void SetSoundVolume(float volume) { BgAS->volume = volume; }
  void SetMusicVolume(float volume) { EffAS->volume = volume; }
  void PlayShock();

 private:
  Ref<AudioSource> BgAS, EffAS;
  bool isOpenShock = false;
  std::map<int, Ref<Clip>> clipDic;
};

inline void PlaySound(int id) { SoundManage::Instance()->PlayMusic(id); }  // of SoundManage

}  // namespace mergeblock
