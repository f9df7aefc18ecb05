// What designers turn, and what one screen leaves for the next.
#pragma once

#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Set in the scene. Keeps the lives in the player's preferences, where the switches "music_on" and "sound_on"
// are on at first.
class Configure : public Lasting<Configure> {
 public:
  // --- The board; seconds ---
  float swapTime = 0.2f, destroyTime = 0.2f;
  float dropTime = 0.08f;  // a cell
  float changingTime = 0.3f, hintDelay = 4;
  int scoreItem = 20, finishedScoreItem = 80;  // while the moves that are left fire by themselves
  int encouragingPopup = 3;                    // waves of one swap that earn praise
  bool checkSwap = true;                       // a swap without a run is taken back
  bool showHint = true;                        // hints, and a new deal where no move is left
  int plusMoves = 5, maxLevel = 100;
  int bonus1Star = 5, bonus2Star = 10, bonus3Star = 15;

  // --- Prices; the second package is the larger one ---
  int package1Amount = 3, package2Amount = 8;
  int beginFiveMovesLevel = 10, beginRainbowLevel = 20, beginBombBreakerLevel = 23;
  int beginFiveMovesCost1 = 30, beginFiveMovesCost2 = 70;
  int beginRainbowCost1 = 40, beginRainbowCost2 = 95;
  int beginBombBreakerCost1 = 30, beginBombBreakerCost2 = 70;
  int singleBreakerCost1 = 20, singleBreakerCost2 = 45;
  int rowBreakerCost1 = 25, rowBreakerCost2 = 60;
  int columnBreakerCost1 = 25, columnBreakerCost2 = 60;
  int rainbowBreakerCost1 = 40, rainbowBreakerCost2 = 95;
  int ovenBreakerCost1 = 30, ovenBreakerCost2 = 70;
  int keepPlayingCost = 50, skipLevelCost = 100;
  int watchVideoCoin = 10, FBLoginCoin = 0;
  bool FBLeaderboard = true;  // a level's window names the best score

  // --- Lives ---
  int maxLife = 5, recoveryCostPerLife = 10;
  int lifeRecoveryHour = 0, lifeRecoveryMinute = 30, lifeRecoverySecond = 0;
  int life = 5;
  float timer = 0;           // seconds until the next; 0: no countdown
  std::string exitDateTime;  // the moment that `timer` belongs to

  // --- From one screen to the next ---
  int autoPopup = 0;  // the level whose popup the map opens by itself
  bool beginFiveMoves = false, beginRainbow = false, beginBombBreaker = false;  // taken into the next level

  void SaveLifeInfo();
  void OnPause(bool paused) override;
  void OnQuit() override { SaveLifeInfo(); }

 protected:
  void OnFirst() override;
};

}  // namespace duvovorarevuvuvi
