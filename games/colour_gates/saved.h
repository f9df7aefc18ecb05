// What outlives a restart: the record in the game's file, and single values and lists in the preferences.
// Where both hold a value, the preferences win.
#pragma once

#include "games/colour_gates/framework.h"
#include "games/colour_gates/game_info.h"

namespace zorvane {

struct SaveLoad {
  // The record that screens and runs read and change. It is loaded at its first use.
  static GameInfo& SavedGame();

  // A damaged file is set aside, and what the preferences know of it is kept.
  static void LoadSavedGame(int normalLives = 10, int levelLives = 5);
  static std::optional<GameInfo> LoadGameInfo(const std::string& name);  // none when missing or damaged
  static bool SaveGameInfo(const GameInfo& saveGame, const std::string& name);
  static bool SaveGame();
  static std::string GetSavePath(const std::string& name);
  static bool DoesSaveGameInfoExist(const std::string& name);
  static bool DeleteSaveGameInfo(const std::string& name);
  static void DeleteAllGameSaved() { DeleteSaveGameInfo("Zorvane"); }
  static void UpgradeVersion();
  static void IncreaseCharacters(std::vector<CharacterInfo>& values, int incrementLength);

  static void SaveCoin();
  static void Earn(int coins);  // or spend
  static int GetCoin() { return PlayerPrefsManager::GetInt("Coin"); }
  static void SaveScore(float score);  // when it is the best
  static int GetHighcore() { return PlayerPrefsManager::GetInt("HighScore"); }
  static void SaveTimesPlay(int times) { PlayerPrefsManager::SetInt("TimesPlay", times); }
  static int GetTimesPlay() { return PlayerPrefsManager::GetInt("TimesPlay"); }
  static void SaveDieTimes(int dieTimes) { PlayerPrefsManager::SetInt("DieTimes", dieTimes); }
  static int GetDieTimes() { return PlayerPrefsManager::GetInt("DieTimes"); }
  static int SaveIncrDieTimes();
  static void SaveLastScene(const std::string& name) { PlayerPrefsManager::SetString("LastSceneName", name); }
  static std::string GetLastScene() { return PlayerPrefsManager::GetString("LastSceneName"); }
  static void SaveCurrentMission(int mission) { PlayerPrefsManager::SetInt("CurrentMission", mission); }
  static int GetCurrentMission() { return PlayerPrefsManager::GetInt("CurrentMission"); }
  static void SaveCurrentVersion(const std::string& version) {
    PlayerPrefsManager::SetString("CurrentVersion", version);
  }
  static std::string GetCurrentVersion() { return PlayerPrefsManager::GetString("CurrentVersion", "1.0.0"); }
  static void SaveIsRate(int isRate) { PlayerPrefsManager::SetInt("IsRate", isRate); }
  static bool CheckIsRate() { return PlayerPrefsManager::GetInt("IsRate") != 0; }

  // The highest finished level of a mode, by its word, and the level that is played next.
  static void SaveCurrentLevel(const std::string& gameModeName, int currentLevel);
  static int GetCurrentLevel(const std::string& gameModeName);
  static void SaveActiveLevel(int activeLevel) { PlayerPrefsManager::SetInt("ActiveLevel", activeLevel); }
  static int GetActiveLevel() { return PlayerPrefsManager::GetInt("ActiveLevel"); }
  static void UnlockLevel(const std::string& gameModeName, int level);

  static void SaveCurrentCharId(const std::string& id);
  static std::string GetCurrentCharId() { return PlayerPrefsManager::GetString("CurrentCharId", "1"); }
  static Ref<Sprite> GetCurrentCharSprite();  // the first one's when the chosen one has none
  static CharacterInfo* GetFirstLockCharacter();
  static void UnlockCharacter(const std::string& id);
  static bool CheckIsCharacterUnlocked(const std::string& id);

  // --- Dates: seconds of the player's clock, kept to the minute ---
  static void SaveLastPrizeDate(double date) { SaveDate("LastPrizeDate", date); }
  static std::optional<double> GetLastPrizeDate() { return GetDate("LastPrizeDate"); }
  static double SecondsUntilPrize();
  static bool CanUsePrizeWheel() { return SecondsUntilPrize() <= 0; }
  static void SaveLimitedLivesDate(double date) { SaveDate("LastLivesDate", date); }
  static std::optional<double> GetLastLimitedLivesDate() { return GetDate("LastLivesDate"); }
  static bool IsLimitedLivesDate(int days);  // the lives may not fill up yet

 private:
  static void SaveDate(std::string_view key, double date);
  static std::optional<double> GetDate(std::string_view key);
  static void RestorePreferences(const GameInfo& info);
  static void WriteLists();
  static void WriteCharacters();
  static void WriteLevels(const LevelMode& mode);
  static GameInfo Rebuilt(int normalLives, int levelLives);
};

// The player's clock, in seconds.
double Now();

// Loads the record when the game opens, and fills up the lives once a day.
class StartManager : public OneOfScene<StartManager> {
 public:
  int livesInNMode = 10, livesInLMode = 5;
  int daysInLives = 0;            // until they fill up, after the day of the last one spent
  bool isSetLivesEngine = false;  // without it nobody runs out of lives
  static bool HasLivesEngine() { return *hasLivesEngine_; }  // also after its scene
  void OnStart() override;

 protected:
  void OnRegistered() override { SaveLoad::LoadSavedGame(livesInNMode, livesInLMode); }

 private:
  static inline const PerApp<bool> hasLivesEngine_{false};
};

}  // namespace zorvane
