// What the player has reached: levels of four packs, coins, the ladder of stars, the last turn of the wheel.
#pragma once

#include "games/pipe_colours/framework.h"
#include "games/pipe_colours/level.h"

namespace harvask {

// A pack of levels.
struct LevelGroup {
  std::string LevelGroupName = "Easy";
  int TotalLevel = 50;
  std::string ResourcesFolderPath = "Easy/";  // the number of a level follows
  Color bgColor = kWhite;                     // of the board
  int StarXPReward = 1;                       // for a level that is solved for the first time
  int NoOfHint = 4;                           // cells that one hint turns
  Ref<Sprite> LevelDetailBG, LevelHeaderBG;   // the pack's emblem, and the strip behind titles

  LevelRoad Road() const {
    return {.count = TotalLevel, .openKey = Join("Completed_", LevelGroupName), .keptAtFirst = 0};
  }
  int CompletedLevel() const { return Road().Solved(); }
  void SetLevelCompleted(int level, float seconds) const;
  float AverageCompletedTime() const { return Saved::GetFloat(Join("AverageTime_", LevelGroupName)); }
  std::string AverageCompletedTimeString() const;  // "01 : 15"
  Level Load(int level) const;                     // throws as ReadLevel does
};
const std::vector<LevelGroup>& LevelGroups();  // of content/LevelGroup.object.yaml

struct GameManager {
  static int CurrentLevelNo();
  static void SetCurrentLevelNo(int level) { Saved::SetInt("currentLevelNo", level); }
  static int CurrentLevelGroupIndex();
  static void SetCurrentLevelGroupIndex(int index) { Saved::SetInt("CurrentLevelGroupIndex", index); }
  static const LevelGroup& CurrentLevelGroup() { return LevelGroups()[size_t(CurrentLevelGroupIndex())]; }
  static int CompletedLevels();  // of all packs
  static int TotalCompletedLevels() { return 1 + CompletedLevels(); }
  static void TellHub() { Saved::SetInt("completed_levels", CompletedLevels()); }  // on its tile

  // Cells of the current level that hints have turned. They were paid for, so they last until it is solved.
  static std::vector<int> HintedCells();
  static void AddHintedCell(int cell);
  static void ForgetHintedCells();

  // A rank, and the stars on the way to the next one.
  static int StarLevel() { return std::max(1, Saved::GetInt("CurrentStarLevelget", 1)); }
  static int CurrentStar() { return std::max(0, Saved::GetInt("CurrentStar")); }
  static int TotalStar() { return std::max(1, Saved::GetInt("TotalStar", 3)); }
  static float StarLevelProgress() { return std::min(1.0f, float(CurrentStar()) / float(TotalStar())); }
  static void AddStar(int count);

  static bool HasSpun() { return Saved::HasKey("LastSpinDate"); }
  static void SetLastSpin();                                          // now
  static void GrantSpin() { Saved::SetString("LastSpinDate", "0"); }  // until the next SetLastSpin
  static double SecondsUntilSpin();
  static bool CanSpin() { return SecondsUntilSpin() == 0; }
};

}  // namespace harvask
