#include "games/match3/configure.h"

#include "engine/audio/audio.h"
#include "games/match3/screens/lives.h"

namespace duvovorarevuvuvi {

namespace {
constexpr std::string_view kLife = "string_life", kTimer = "string_timer", kMoment = "string_exit_date_time";
}

void Configure::OnFirst() {
  if (!PlayerPrefsManager::HasKey(kLife)) PlayerPrefsManager::SetInt(kLife, maxLife);
  life = std::clamp(PlayerPrefsManager::GetInt(kLife, maxLife), 0, maxLife);
  timer = PlayerPrefsManager::GetFloat(kTimer);
  exitDateTime = PlayerPrefsManager::GetString(kMoment);

  for (const char* isOn : {"music_on", "sound_on"}) {
    if (!PlayerPrefsManager::HasKey(isOn)) PlayerPrefsManager::SetInt(isOn, 1);
  }
  App::Current().audio->effectsOn = PlayerPrefsManager::GetInt("sound_on") == 1;
}

void Configure::SaveLifeInfo() {
  PlayerPrefsManager::SetInt(kLife, life);
  PlayerPrefsManager::SetFloat(kTimer, timer);
  PlayerPrefsManager::SetString(kMoment, exitDateTime);
  PlayerPrefsManager::Save();
}

// Also called as the player returns to the hub.
void Configure::OnPause(bool paused) {
  if (paused) return SaveLifeInfo();
  if (const Ref<Life> bar = Find<Life>()) bar->runTimer = false;  // it has missed the time in between
}

REGISTER(Configure, swapTime, destroyTime, dropTime, changingTime, hintDelay, scoreItem, finishedScoreItem,
         encouragingPopup, checkSwap, showHint, plusMoves, maxLevel, bonus1Star, bonus2Star, bonus3Star,
         package1Amount, package2Amount, beginFiveMovesLevel, beginRainbowLevel, beginBombBreakerLevel,
         beginFiveMovesCost1, beginFiveMovesCost2, beginRainbowCost1, beginRainbowCost2,
         beginBombBreakerCost1, beginBombBreakerCost2, singleBreakerCost1, singleBreakerCost2,
         rowBreakerCost1, rowBreakerCost2, columnBreakerCost1, columnBreakerCost2, rainbowBreakerCost1,
         rainbowBreakerCost2, ovenBreakerCost1, ovenBreakerCost2, keepPlayingCost, skipLevelCost,
         watchVideoCoin, FBLoginCoin, FBLeaderboard, maxLife, recoveryCostPerLife, lifeRecoveryHour,
         lifeRecoveryMinute, lifeRecoverySecond, autoPopup, beginFiveMoves, beginRainbow, beginBombBreaker);

}  // namespace duvovorarevuvuvi
