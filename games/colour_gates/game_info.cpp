#include "games/colour_gates/game_info.h"

namespace zorvane {

std::span<const LevelMode> LevelMode::All() {
  using enum GameMode;
  static constexpr LevelMode kModes[] = {
      {kChallengeMode, "Challenge", "CHALLENGE", "Qelt_GameChallenge", &GameInfo::challengeLevels, 3, 1},
      {kReservedMode, "Reserved", "RESERVED", "Qelt_GameReserved", &GameInfo::reservedLevels, 3, 1},
      {kCaveMode, "Cave", "CAVE", "Qelt_GameCave", &GameInfo::caveLevels, 4, 2},
      {kFlyMode, "ColorFly", "COLOR FLY", "Qelt_GameColorFly", &GameInfo::flyLevels, 4, 2},
      {kSplitMode, "Split", "SPLIT", "Qelt_GameSplit", &GameInfo::splitLevels, 5, 4},
  };
  return kModes;
}

const LevelMode* LevelMode::Find(GameMode mode) {
  const auto found = std::ranges::find(All(), mode, &LevelMode::mode);
  return found == All().end() ? nullptr : &*found;
}

std::vector<LevelItem> NewLevels() {
  constexpr int kLevels = 100;
  std::vector<LevelItem> levels;
  for (int i = 1; i <= kLevels; ++i) levels.push_back({Join(i), i, true});
  return levels;
}

std::vector<CharacterInfo> NewCharacters() {
  constexpr int kCharacters = 30, kFirstPrice = 20, kMoreForEach = 5;
  std::vector<CharacterInfo> characters;
  for (int i = 0; i < kCharacters; ++i) {
    characters.push_back({.id = Join(i + 1), .isUnlocked = i == 0, .price = kFirstPrice + kMoreForEach * i});
  }
  return characters;
}

GameInfo GameInfo::New(int normalLives, int levelLives) {
  GameInfo info{.normalLives = normalLives, .levelLives = levelLives};
  info.charInfos = NewCharacters();
  info.currentCharId = "1";
  for (const LevelMode& mode : LevelMode::All()) info.*mode.levels = NewLevels();
  return info;
}

REGISTER_ENUM(GameMode, kNormalMode, kChallengeMode, kTimeMode, kReservedMode, kCaveMode, kFlyMode,
              kSplitMode);
REGISTER_RECORD(LevelItem, _id, _value, _isLocked);
REGISTER_RECORD(CharacterInfo, id, isUnlocked, price, isSelected);
REGISTER_RECORD(GameInfo, coins, highScore, timesPlay, normalLives, levelLives, bonusNormalLives,
                bonusLevelLives, lastGameMode, charInfos, currentCharId, currentMission, challengeLevels,
                reservedLevels, caveLevels, flyLevels, splitLevels);

}  // namespace zorvane
