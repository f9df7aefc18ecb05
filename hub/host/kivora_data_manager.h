// What the hub counts and remembers over restarts:
//
//   KivoraDataManager::openCount.Increase();
//   if (KivoraDataManager::gameLaunches >= 7) ...
//   KivoraDataManager::lastLoadedGameName = "";
//
// Every reading and writing goes to the disk.
#pragma once

#include <limits>
#include <map>
#include <string>
#include <vector>

#include "framework/data_manager.h"
#include "framework/observable.h"

namespace kivora {

template <class T>
class StoredValue {
 public:
  constexpr explicit StoredValue(const char* key) : key_(key) {}
  T Get() const { return framework::DataManager::instance->Load<T>(key_); }
  operator T() const { return Get(); }
  void operator=(const T& value) const {
    engine::Guarded("the hub's data", [&] { framework::DataManager::instance->Save(value, key_); });
  }
  void Increase() const {  // by one; stays at the largest number
    if (T value = Get(); value < std::numeric_limits<T>::max()) *this = value + 1;
  }

 private:
  const char* key_;
};

// The games that were ever launched, as they stood when it was made. Add and Remove store the whole list.
class PlayedGameIds : public framework::ObservableList<std::string> {
 public:
  PlayedGameIds();
  PlayedGameIds(const PlayedGameIds&) = delete;
  bool Contains(const std::string& gameID) const { return std::find(begin(), end(), gameID) != end(); }
};

struct KivoraDataManager {
  static constexpr StoredValue<int> balanceToUnlockGames{"balance_to_unlock_games"};
  static constexpr StoredValue<int> mainMenuOpeningCounts{"main_menu_opening_count"};
  static constexpr StoredValue<float> savedInternalVersion{"saved_internal_version"};
  static constexpr StoredValue<int> highscoreWindowShowCount{"highscore_window_show_count"};
  static constexpr StoredValue<int> globalGameOversCount{"global_game_over_count"};
  static constexpr StoredValue<int> gameLaunches{"game_launches"};
  static constexpr StoredValue<int> openCount{"open_count"};
  static constexpr StoredValue<std::string> lastLoadedGameName{"last_loaded_game"};  // empty: none

  static PlayedGameIds playedGameIds() { return PlayedGameIds(); }
  static bool playedOnlyOneGame() { return playedGameIds().size() < 2; }

  using Counts = std::map<std::string, int>;  // by gameID
  static Counts gamesOpenCount();
  static void SetGamesOpenCount(const Counts& counts);
};

}  // namespace kivora
