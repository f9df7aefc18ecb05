// Small values of a game, kept over restarts under a prefix of its own:
//
//   using PlayerPrefsManager = framework::PlayerPrefsOf<"duel">;     // in the game's framework.h
//   PlayerPrefsManager::SetInt("bestScore", 12);                     // stored as "duel_bestScore"
#pragma once

#include "engine/app.h"
#include "engine/core/numbers.h"
#include "engine/store/preferences.h"
#include "framework/name.h"
#include "framework/stored_lists.h"

namespace framework {
using namespace engine;

// A prefix that is known only when the program runs comes from Prefix::Text().
template <class Prefix>
class PrefixedPrefs {
 public:
  static void SetInt(std::string_view key, int value) { Stored().SetInt(Full(key), value); }
  static int GetInt(std::string_view key, int defaultValue = 0) {
    return Stored().GetInt(Full(key), defaultValue);
  }
  static void SetFloat(std::string_view key, float value) { Stored().SetFloat(Full(key), value); }
  static float GetFloat(std::string_view key, float defaultValue = 0) {
    return Stored().GetFloat(Full(key), defaultValue);
  }
  static void SetString(std::string_view key, std::string_view value) { Stored().SetText(Full(key), value); }
  static std::string GetString(std::string_view key, std::string_view defaultValue = {}) {
    return Stored().GetText(Full(key), defaultValue);
  }
  // With 15 digits, as a text.
  static void SetDouble(std::string_view key, double value) { SetString(key, NumberText(value)); }
  static double GetDouble(std::string_view key, double defaultValue = 0) {
    return ParseNumber(GetString(key, NumberText(defaultValue))).value_or(defaultValue);
  }
  static void SetBool(std::string_view key, bool value) { SetInt(key, value); }
  static bool GetBool(std::string_view key, bool defaultValue = false) {
    return GetInt(key, defaultValue) == 1;
  }

  // Lists of texts of at most 255 characters; what is missing or damaged reads as empty.
  static void SetStringArray(std::string_view key, const std::vector<std::string>& items) {
    if (auto text = StringListText::Of(items, key)) SetString(key, *text);
  }
  static std::vector<std::string> GetStringArray(std::string_view key) {
    return HasKey(key) ? StringListText::Read(GetString(key), key) : std::vector<std::string>();
  }
  static void SetBoolArray(std::string_view key, const std::vector<bool>& items) {
    SetString(key, BoolListText::Of(items));
  }
  static std::vector<bool> GetBoolArray(std::string_view key) {
    return HasKey(key) ? BoolListText::Read(GetString(key), key) : std::vector<bool>();
  }

  static bool HasKey(std::string_view key) { return Stored().Has(Full(key)); }
  static void DeleteKey(std::string_view key) { Stored().Delete(Full(key)); }
  static void DeleteAll() {}  // a game must not clear what others have stored
  static void Save() { Stored().SaveSoon(); }

 private:
  static std::string Full(std::string_view key) { return Join(Prefix::Text(), "_", key); }
};

template <Name prefix>
struct FixedPrefix {
  static constexpr std::string_view Text() { return prefix; }
};
template <Name prefix>
using PlayerPrefsOf = PrefixedPrefs<FixedPrefix<prefix>>;

// The values of the running game, for what many games share: the same as its PlayerPrefsManager. Its
// package.yaml says their prefix (`preferences: ten`), which is its name unless given; where no game runs
// there is none.
struct RunningGame {
  static std::string Text();
};
using Saved = PrefixedPrefs<RunningGame>;

}  // namespace framework
