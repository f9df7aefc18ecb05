// The puzzle kit as this game knows it, and what the game keeps.
#pragma once

#include "kits/puzzle/puzzle.h"

namespace hexagon {
using namespace puzzle;
using PlayerPrefsManager = framework::PlayerPrefsOf<"hexagon">;

struct Sound : puzzle::Sound {
  enum Others { Break, GameOver, Collis };
};

struct MyUtils {
  static int GetScore() { return PlayerPrefsManager::GetInt("score_value"); }  // of the last run
  static int GetBestScore() { return PlayerPrefsManager::GetInt("best_score_value"); }
  static void SetBestScore(int score) { PlayerPrefsManager::SetInt("best_score_value", score); }
  // Raises the best score, too.
  static void SetScore(int score) {
    PlayerPrefsManager::SetInt("score_value", score);
    if (score > GetBestScore()) SetBestScore(score);
  }
};

}  // namespace hexagon
