// What the player has reached, and the texts of the game.
#pragma once

#include <array>

#include "framework/player_prefs.h"
#include "games/move_lines/level.h"

namespace line {

using PlayerPrefsManager = framework::PlayerPrefsOf<"line">;

struct DataSaveModule {
  std::array<int, 3> levelMax{1, 1, 1};  // the newest open level of each mode
  int hintCount = 0, coinCount = 0;
  bool isSoundOn = true, isMusicOn = true;

  int LevelsCompleted() const { return levelMax[0] + levelMax[1] + levelMax[2] - 3; }
  void Save() const;
  static DataSaveModule Load();  // at the very first start with three hints
};

struct LanguageManager {
  static std::string GetText(std::string_view key);  // empty when there is none
};

}  // namespace line
