// What outlives a restart: level and score, switches, skins, and the board.
#pragma once

#include <optional>

#include "games/pie_slices/rules.h"

namespace slices {

struct Prefs {
  using Keys = PlayerPrefsManager;
  static int CurrentLevel() { return Keys::GetInt("current_level", 1); }
  static void SetCurrentLevel(int level) { Keys::SetInt("current_level", level); }
  static int CurrentScore() { return Keys::GetInt("current_score"); }
  static void SetCurrentScore(int score) { Keys::SetInt("current_score", score); }
  static std::string SavedBoard() { return Keys::GetString("saved_data"); }
  static void SetSavedBoard(const std::string& json) { Keys::SetString("saved_data", json); }
  static void ClearSavedBoard() { Keys::DeleteKey("saved_data"); }

  static bool IsSoundEnabled() { return Keys::GetBool("is_sound_enabled", true); }
  static void SetSoundEnabled(bool enabled) { Keys::SetBool("is_sound_enabled", enabled); }
  static bool IsVibrateEnabled() { return Keys::GetBool("is_vibrate_enabled", true); }
  static void SetVibrateEnabled(bool enabled) { Keys::SetBool("is_vibrate_enabled", enabled); }

  static int CurrentSliceItem() { return Keys::GetInt("current_slice_item"); }
  static void SetCurrentSliceItem(int skin) { Keys::SetInt("current_slice_item", skin); }
  static bool IsSliceUnlocked(int skin) { return Keys::GetBool(Join("is_slice_unlocked_", skin)); }
  static void UnlockSlice(int skin) { Keys::SetBool(Join("is_slice_unlocked_", skin), true); }
  static int NumAdRemainder(int skin) {
    return Keys::GetInt(Join("num_ad_remainder_", skin), ConfigController::Config().unlockSliceNumWatchAd);
  }

  static bool IsTutorialShowed() { return Keys::GetInt("isTutorialShowed") != 0; }
  static void SetTutorialShowed() { Keys::SetInt("isTutorialShowed", 1); }

  // Of all games that count levels: without the game's prefix.
  static int TotalLevelComplete() { return Stored().GetInt("lvls_cmplt", 0); }
  static void SetTotalLevelComplete(int count) { Stored().SetInt("lvls_cmplt", count); }
};

// The board as it is kept between two visits.
struct SlotData {
  std::vector<SliceData> sliceDatas;  // in the order in which they were laid
};
struct SavedData {
  Turn currentTurn, nextTurn;
  std::vector<SlotData> slotDatas;
};

std::string WriteBoard(const SavedData& board);
// None for a text that is no board, or one that could never be played to.
std::optional<SavedData> ReadBoard(const std::string& json);

}  // namespace slices
