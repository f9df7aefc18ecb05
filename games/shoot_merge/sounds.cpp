#include "games/shoot_merge/sounds.h"

#include "games/shoot_merge/saved.h"

namespace merge2048 {

void AudioManager::Play(const Ref<Clip>& clip) {
  if (clip && Saved()->Audio()) Component::Play(clip);
}

void AudioManager::PlayCombineAudio(int count) {
  if (!m_Combine.empty()) Play(m_Combine[std::min(size_t(count), m_Combine.size() - 1)]);
}

Routine AudioManager::PlayThen(Ref<Clip> clip, std::function<void()> call, float delay) {
  Play(clip);
  co_await Seconds(delay);
  if (call) call();
}

REGISTER(AudioManager, m_Combine, m_Shot, m_Hit, m_Money, m_Win, m_Fail, m_Caidai, m_Resurgence,
         PlayCombineAudio, PlayHitAudio, PlayMoneyAudio, PlayCaidaiAudio, PlayResurgenceAudio);

}  // namespace merge2048
