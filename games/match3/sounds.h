// A sound for everything that happens in the game. Music is not its business.
#pragma once

#include "engine/audio/audio.h"
#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Silent until the player's switch "sound_on" is 1. What many pieces set off at once sounds once: it then
// rests for a moment.
class AudioManager : public Lasting<AudioManager> {
 public:
  Ref<AudioSource> efxSource;
  float delay = 0.3f;  // seconds of rest
  Ref<Clip> swap, swapBack, cookieCrush, bomb, bombExplode, colRowBreaker, colRowBreakerExplode, rainbow,
      rainbowExplode, drop, coinPay, coinAdd, UIPopupLevelSkipped, waffleExplode, collectTarget, cageExplode,
      gingerbreadExplode, gingerbread, marshmallowExplode, collectibleExplode, chocolateExplode,
      rockCandyExplode, amazing, exellent, great, star1, star2, star3, buttonClick, UIPopupTarget,
      UIPopupCompleted, UIPopupWin, UIPopupLose, UIPopupNoMatches, singleBooster, rowBooster, columnBooster,
      rainbowBooster, ovenBooster;
  std::vector<Ref<Clip>> cascades;  // one for each wave that a swap sets off

  void PlaySingleSound(const Ref<Clip>& clip);

  void CookieCrushAudio(int wave);  // climbs with each wave
  void BombBreakerAudio() { PlayAndRest(bomb); }
  void BombExplodeAudio() { PlayAndRest(bombExplode); }
  void ColRowBreakerAudio() { PlayAndRest(colRowBreaker); }
  void ColRowBreakerExplodeAudio() { PlayAndRest(colRowBreakerExplode); }
  void RainbowAudio() { PlayAndRest(rainbow); }
  void RainbowExplodeAudio() { PlayAndRest(rainbowExplode); }
  void DropAudio() { PlayAndRest(drop); }
  void WaffleExplodeAudio() { PlayAndRest(waffleExplode); }
  void CageExplodeAudio() { PlayAndRest(cageExplode); }
  void MarshmallowExplodeAudio() { PlayAndRest(marshmallowExplode); }
  void ChocolateExplodeAudio() { PlayAndRest(chocolateExplode); }
  void RockCandyExplodeAudio() { PlayAndRest(rockCandyExplode); }

  void SwapAudio() { PlaySingleSound(swap); }
  void SwapBackAudio() { PlaySingleSound(swapBack); }
  void CollectTargetAudio() { PlaySingleSound(collectTarget); }
  void GingerbreadAudio() { PlaySingleSound(gingerbread); }
  void GingerbreadExplodeAudio() { PlaySingleSound(gingerbreadExplode); }
  void CollectibleExplodeAudio() { PlaySingleSound(collectibleExplode); }
  void ButtonClickAudio() { PlaySingleSound(buttonClick); }
  void CoinPayAudio() { PlaySingleSound(coinPay); }
  void CoinAddAudio() { PlaySingleSound(coinAdd); }
  void PopupTargetAudio() { PlaySingleSound(UIPopupTarget); }
  void PopupCompletedAudio() { PlaySingleSound(UIPopupCompleted); }
  void PopupWinAudio() { PlaySingleSound(UIPopupWin); }
  void PopupLoseAudio() { PlaySingleSound(UIPopupLose); }
  void PopupLevelSkippedAudio() { PlaySingleSound(UIPopupLevelSkipped); }
  void PopupNoMatchesAudio() { PlaySingleSound(UIPopupNoMatches); }
  void SingleBoosterAudio() { PlaySingleSound(singleBooster); }
  void RowBoosterAudio() { PlaySingleSound(rowBooster); }
  void ColumnBoosterAudio() { PlaySingleSound(columnBooster); }
  void RainbowBoosterAudio() { PlaySingleSound(rainbowBooster); }
  void OvenBoosterAudio() { PlaySingleSound(ovenBooster); }
  void amazingAudio() { PlaySingleSound(amazing); }
  void exellentAudio() { PlaySingleSound(exellent); }
  void greatAudio() { PlaySingleSound(great); }
  void Star1Audio() { PlaySingleSound(star1); }
  void Star2Audio() { PlaySingleSound(star2); }
  void Star3Audio() { PlaySingleSound(star3); }

 private:
  void PlayAndRest(const Ref<Clip>& clip);
  std::map<const Ref<Clip>*, double> restsUntil_;  // by their fields above; real time
};

// Templates of effects that the board takes from the pool.
class PoolObjects : public Lasting<PoolObjects> {
 public:
  Ref<Object> circleEffect;
};

}  // namespace duvovorarevuvuvi
