// What the game keeps in its file, and the table of its modes.
#pragma once

#include "games/colour_gates/framework.h"

// Fields have the names that they have in the file, and a class the namespace.
namespace zorvane::Ondrel::Modules::Zorvane {

// A level of a mode: locked until it has been finished.
struct LevelItem {
  std::string _id;  // its number as text
  int _value = 0;   // its number, from 1
  bool _isLocked = false;
};

}  // namespace zorvane::Ondrel::Modules::Zorvane

namespace zorvane {
using Ondrel::Modules::Zorvane::LevelItem;

enum class GameMode {
  kNormalMode = 1,  // endless
  kChallengeMode,
  kTimeMode,  // no scene offers it
  kReservedMode,
  kCaveMode,
  kFlyMode,
  kSplitMode
};

struct CharacterInfo {
  std::string id;  // its number as text, from "1"
  bool isUnlocked = false;
  int price = 0;  // coins
  bool isSelected = false;
};

struct GameInfo {
  int coins = 0, highScore = 0, timesPlay = 0;
  int normalLives = 0, levelLives = 0;            // left for the normal mode, and for every other one
  int bonusNormalLives = 0, bonusLevelLives = 0;  // earned by sharing: every refill brings them too
  GameMode lastGameMode = GameMode::kNormalMode;  // chosen in the menus
  std::vector<CharacterInfo> charInfos{};
  std::string currentCharId{};
  int currentMission = 0;
  std::vector<LevelItem> challengeLevels{}, reservedLevels{}, caveLevels{}, flyLevels{}, splitLevels{};

  // As a new player finds it: the first character is open, no level is finished.
  static GameInfo New(int normalLives, int levelLives);
};

// The modes with levels and a finish.
struct LevelMode {
  GameMode mode;
  const char* word;  // in the keys of the preferences
  const char* title;
  const char* scene;
  std::vector<LevelItem> GameInfo::*levels;
  int sections;  // before the finish, on the first levels
  int bonus;     // points for the finish, on the first levels

  int SectionsOf(int level) const { return sections + level / 20; }
  int BonusOf(int level) const { return bonus + level / 10; }

  static std::span<const LevelMode> All();
  static const LevelMode* Find(GameMode mode);  // none for a mode without levels
};

std::vector<LevelItem> NewLevels();
std::vector<CharacterInfo> NewCharacters();

}  // namespace zorvane
