// What the player has reached and chosen.
#pragma once

#include <array>

#include "games/move_lines/framework.h"
#include "games/move_lines/level.h"

namespace line {

struct DataSaveModule {
  std::array<int, 3> levelMax{1, 1, 1};  // the newest open level of each mode
  int hintCount = 0, coinCount = 0;
  bool isSoundOn = true, isMusicOn = true;

  int& Newest(GameMode mode) { return levelMax[size_t(mode)]; }
  int LevelsCompleted() const { return levelMax[0] + levelMax[1] + levelMax[2] - 3; }
  void Save() const;
  static DataSaveModule Load();  // at the very first start with three hints
};

// The running game's own: change it, then save it.
DataSaveModule& DataSave();

}  // namespace line
