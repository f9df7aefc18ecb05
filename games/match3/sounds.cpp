#include "games/match3/sounds.h"

namespace duvovorarevuvuvi {

REGISTER(AudioManager, efxSource, delay, swap, swapBack, cookieCrush, bomb, bombExplode, colRowBreaker,
         colRowBreakerExplode, rainbow, rainbowExplode, drop, coinPay, coinAdd, UIPopupLevelSkipped,
         waffleExplode, collectTarget, cageExplode, gingerbreadExplode, gingerbread, marshmallowExplode,
         collectibleExplode, chocolateExplode, rockCandyExplode, amazing, exellent, great, star1, star2,
         star3, buttonClick, UIPopupTarget, UIPopupCompleted, UIPopupWin, UIPopupLose, UIPopupNoMatches,
         singleBooster, rowBooster, columnBooster, rainbowBooster, ovenBooster, cascades, ButtonClickAudio,
         PlaySingleSound);
REGISTER(PoolObjects, circleEffect);

void AudioManager::PlaySingleSound(const Ref<Clip>& clip) {
  if (PlayerPrefsManager::GetInt("sound_on") == 1) efxSource->PlayOnce(clip);
}

void AudioManager::CookieCrushAudio(int wave) {
  PlayAndRest(cascades.empty() ? cookieCrush : cascades[std::min(size_t(wave), cascades.size()) - 1]);
}

// It rests also when the sounds are off.
void AudioManager::PlayAndRest(const Ref<Clip>& clip) {
  double& until = restsUntil_[&clip];
  if (Time().realNow < until) return;
  until = Time().realNow + delay;
  PlaySingleSound(clip);
}

}  // namespace duvovorarevuvuvi
