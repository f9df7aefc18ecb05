// What a player has reached. Levels count from 0; screens show them from 1.
#pragma once

#include "games/letter_wheel/framework.h"

namespace words {

struct Prefs {
  static int CurrentLevel() { return std::clamp(Saved::GetInt("current_level"), 0, Const::TOTAL_LEVEL - 1); }
  static void SetCurrentLevel(int level) { Saved::SetInt("current_level", level); }
  static LevelRoad Road() {
    return {.count = Const::TOTAL_LEVEL, .first = 0, .openKey = "unlocked_level", .keptAtFirst = 0};
  }
  static int UnlockedLevel() { return Road().Newest(); }  // the first unsolved one
  static bool IsLastLevel() { return CurrentLevel() == UnlockedLevel(); }

  // Which letter of the level's word lies in which slot of the wheel; empty when nothing sound is stored.
  static std::vector<int> GetPanWordIndexes(int level, int letters);
  static void SetPanWordIndexes(int level, const std::vector<int>& indexes);

  // Of the first unsolved level: which letters of each line are shown ("0110").
  static std::vector<std::string> LevelProgress();
  static void SetLevelProgress(const std::vector<std::string>& lines);
  static void ClearLevelProgress();

  static std::vector<std::string> GetExtraWords(int level) {
    return Saved::GetStringArray(Join("extra_words_", level));
  }
  static void SetExtraWords(int level, const std::vector<std::string>& found) {
    Saved::SetStringArray(Join("extra_words_", level), found);
  }
  static int ExtraProgress() { return std::max(0, Saved::GetInt("extra_progress")); }  // not yet claimed
  static void SetExtraProgress(int count) { Saved::SetInt("extra_progress", count); }
  static void CountExtraWord();
  static void AddToNumHint(int level);

  // What is due to the player: rubies that were earned and are still on their way, and what was paid for a
  // box that is still to be opened. Whoever leaves before gets it on the next screen, however he left.
  static int OwedRubies() { return std::max(0, Saved::GetInt("owed_rubies")); }
  static void Owe(int rubies) { Saved::SetInt("owed_rubies", OwedRubies() + rubies); }
  static void PayOwed(int rubies);  // they have arrived
  static int PaidBox() { return std::max(0, Saved::GetInt("paid_box")); }
  static void SetPaidBox(int cost) { Saved::SetInt("paid_box", cost); }
  static bool PayBox(int cost);  // false: the player can't
  static void SettleDebts();
};

}  // namespace words
