// What the game knows outside of one target: the present run, and what the player owns.
#pragma once

#include "games/target_throw/framework.h"

namespace arrows {

struct GameManager {
  // --- The run ---
  static inline const PerApp<bool> isGameOver{false};
  static int Score() { return *score_; }
  static void SetScore(int score);
  static int Stage() { return *stage_; }  // from 1
  static void SetStage(int stage);
  static bool IsBossStage() { return Stage() % 5 == 0; }
  // Which of the two looks normal targets have: five stages each, in turn.
  static bool IsWoodStage() { return Stage() % 10 < 5; }

  // --- What stays ---
  static int HighScore() { return PlayerPrefsManager::GetInt("Player's HighScore"); }
  static void SetHighScore(int score) { PlayerPrefsManager::SetInt("Player's HighScore", score); }
  static int Apple() { return PlayerPrefsManager::GetInt("Player's Apple"); }
  static void SetApple(int apples);
  static int SelectedKnifeIndex() { return PlayerPrefsManager::GetInt("SelectedKnifeIndex"); }
  static void SetSelectedKnifeIndex(int index) { PlayerPrefsManager::SetInt("SelectedKnifeIndex", index); }
  static bool Sound() { return PlayerPrefsManager::GetInt("GameSound", 1) == 1; }
  static void SetSound(bool isOn) { PlayerPrefsManager::SetInt("GameSound", isOn); }
  static bool Vibration() { return PlayerPrefsManager::GetInt("GameVibration", 1) == 1; }
  static void SetVibration(bool isOn) { PlayerPrefsManager::SetInt("GameVibration", isOn); }

  // --- The free gift, which comes every `period` seconds. Moments are seconds of UTC ---
  static void SetNextGiftTime(double utc);
  static double RemendingTimeSpanForGift(double period);  // seconds; 0 when none was taken yet
  static bool GiftAvalible(double period) { return RemendingTimeSpanForGift(period) == 0; }

  // --- What the main camera is set to see, in world units; 0 without one. A narrow window shows more, and
  // what is measured by this keeps its size ---
  static float ScreenHeight();
  static float ScreenWidth();

 private:
  static inline const PerApp<int> score_{0}, stage_{1};
};

}  // namespace arrows
