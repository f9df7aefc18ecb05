// The sounds, if the player wants to hear them.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

class AudioManager : public SingletonMono<AudioManager> {
 public:
  std::vector<Ref<Clip>> m_Combine;  // by the link of a chain; the last one holds on
  Ref<Clip> m_Shot, m_Hit, m_Money, m_Win, m_Fail, m_Caidai, m_Resurgence;

  void PlayCombineAudio(int count = 0);
  void PlayShotAudio() { Play(m_Shot); }
  void PlayHitAudio() { Play(m_Hit); }
  void PlayMoneyAudio() { Play(m_Money); }
  void PlayCaidaiAudio() { Play(m_Caidai); }
  void PlayResurgenceAudio() { Play(m_Resurgence); }
  // `call` follows after so many seconds, heard or not.
  Routine PlayWinAudio(std::function<void()> call = {}, float delay = 0) {
    return PlayThen(m_Win, call, delay);
  }
  Routine PlayFailAudio(std::function<void()> call = {}, float delay = 0) {
    return PlayThen(m_Fail, call, delay);
  }

 private:
  void Play(const Ref<Clip>& clip);
  Routine PlayThen(Ref<Clip> clip, std::function<void()> call, float delay);
};

}  // namespace merge2048
