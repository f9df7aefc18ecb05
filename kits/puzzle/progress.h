// What a player of a puzzle game owns and has reached, and the numbers that a designer sets.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// The soft currency. Amounts below 0 are refused, and the balance stops at the largest number.
struct CurrencyController {
  static inline const PerApp<Event<>> onBalanceChanged;
  static inline const PerApp<Event<int>> onBallanceIncreased;  // by how much

  static int GetBalance();
  static void SetBalance(int value);
  static void CreditBalance(int amount);
  static bool DebitBalance(int amount);  // false, and nothing changes, when the player can't pay
};

// Shows the balance in the text of its object.
class CurrencyBallance : public Component {
 public:
  void OnStart() override;

 private:
  void UpdateText();
};

// Levels and their stars; worlds count from 1. Stars and best moves only ever improve.
struct LevelController {
  static int GetCurrentWorld() { return Saved::GetInt("current_world", 1); }
  static void SetCurrentWorld(int world) { Saved::SetInt("current_world", world); }
  static int GetUnlockWorld() { return Saved::GetInt("unlocked_world", 1); }
  static void SetUnlockWorld(int world) { Saved::SetInt("unlocked_world", world); }

  static int GetCurrentLevel(int world) { return Saved::GetInt(Join("current_level_world_", world), 1); }
  static void SetCurrentLevel(int world, int level) {
    Saved::SetInt(Join("current_level_world_", world), level);
  }
  static int GetUnlockLevel(int world) { return Saved::GetInt(Join("unlocked_level_world_", world), 1); }
  static void SetUnlockLevel(int world, int level) {
    Saved::SetInt(Join("unlocked_level_world_", world), level);
  }
  static int GetNumStarInWorld(int world, int level, int otherwise = 0) {
    return Saved::GetInt(Join("num_star_level_", world, "_", level), otherwise);
  }
  static void SetNumStarInWorld(int world, int level, int stars);
  // Of all worlds together.
  static int GetBestMove(int level, int otherwise) {
    return Saved::GetInt(Join("best_move_level_", level), otherwise);
  }
  static void SetBestMove(int level, int moves);

  // Of games without worlds.
  static int GetCurrentLevel() { return Saved::GetInt("current_level", 1); }
  static void SetCurrentLevel(int level) { Saved::SetInt("current_level", level); }
  static int GetUnlockLevel() { return Saved::GetInt("unlocked_level", 1); }
  static void SetUnlockLevel(int level) { Saved::SetInt("unlocked_level", level); }
  static int GetMovedLevel() { return Saved::GetInt("moved_level", 1); }
  static void SetMovedLevel(int level) { Saved::SetInt("moved_level", level); }
  static int GetNumStar(int level) { return Saved::GetInt(Join("num_star_level_", level)); }
  static void SetNumStar(int level, int stars);

  // How many times a level was solved.
  static int LevelCompletions() { return Saved::GetInt("level_completitions"); }
  static void SetLevelCompletions(int count) { Saved::SetInt("level_completitions", count); }
};

// The numbers that the kit itself needs. A game adds its own in a record that derives from it:
//
//   struct GameConfig : puzzle::GameConfig { int hintCost = 20; };
//   class ConfigController : public puzzle::ConfigControllerOf<GameConfig> {};
//   REGISTER_RECORD(GameConfig, hintCost);
//   REGISTER(ConfigController, config);
struct GameConfig {
  int interstitialAdPeriod = 60, rewardedVideoPeriod = 60;  // seconds
  int rewardedVideoAmount = 10;
  std::string androidPackageID, iosAppID, facebookPageID;
};

class ConfigHolder : public framework::OneOfScene<ConfigHolder> {
 public:
  static const GameConfig&
  Shared();  // of the running game; as it is by default when no scene has brought one

 protected:
  virtual const GameConfig& Values() const = 0;
};
template <class Record>
class ConfigControllerOf : public ConfigHolder {
 public:
  Record config;
  static const Record& Config() { return static_cast<const Record&>(Shared()); }

 protected:
  const GameConfig& Values() const override { return config; }
};
class ConfigController : public ConfigControllerOf<GameConfig> {};

// A value that tells when it changes:  StoredValue<int> hint{"hint", 5};
template <class T>
class StoredValue {
 public:
  StoredValue(std::string key, T defaultValue) : key_(std::move(key)), defaultValue_(defaultValue) {}
  Event<> onValueChanged;

  T GetValue() const {
    if constexpr (std::is_same_v<T, int>) return Saved::GetInt(key_, defaultValue_);
    else if constexpr (std::is_same_v<T, float>) return Saved::GetFloat(key_, defaultValue_);
    else return Saved::GetDouble(key_, defaultValue_);
  }
  void SetValue(T value) {
    if constexpr (std::is_same_v<T, int>) Saved::SetInt(key_, value);
    else if constexpr (std::is_same_v<T, float>) Saved::SetFloat(key_, value);
    else Saved::SetDouble(key_, value);
    onValueChanged();
  }
  void ChangeValue(T delta) { SetValue(GetValue() + delta); }

 private:
  std::string key_;
  T defaultValue_;
};

}  // namespace puzzle
