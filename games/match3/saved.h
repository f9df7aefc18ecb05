// What outlives a restart: progress, coins and boosters, in "cookie.dat".
#pragma once

#include <vector>

#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Every setter writes the whole file at once. A file that can't be read is set aside as "cookie.dat.damaged",
// and the player begins anew.
class GameData : public Lasting<GameData> {
 public:
  int playerCoin = 100, openedLevel = 1;
  int singleBreaker = 3, rowBreaker = 3, columnBreaker = 3, rainbowBreaker = 3, ovenBreaker = 3;
  int beginFiveMoves = 3, beginRainbow = 3, beginBombBreaker = 3;
  struct LevelStatistics {
    int level_number = 0, level_score = 0, level_star = 0;
  };
  std::vector<LevelStatistics> levelStatistics;  // of every level ever won
  Event<> onChanged;                             // for all that shows coins or boosters

  int GetPlayerCoin() const { return playerCoin; }
  int GetOpendedLevel() const { return openedLevel; }
  int GetSingleBreaker() const { return singleBreaker; }
  int GetRowBreaker() const { return rowBreaker; }
  int GetColumnBreaker() const { return columnBreaker; }
  int GetRainbowBreaker() const { return rainbowBreaker; }
  int GetOvenBreaker() const { return ovenBreaker; }
  int GetBeginFiveMoves() const { return beginFiveMoves; }
  int GetBeginRainbow() const { return beginRainbow; }
  int GetBeginBombBreaker() const { return beginBombBreaker; }
  void SavePlayerCoin(int coin) { Save(&GameData::playerCoin, coin); }
  void SaveOpendedLevel(int level) {
    Save(&GameData::openedLevel, level);
    TellHub();
  }
  void SaveSingleBreaker(int number) { Save(&GameData::singleBreaker, number); }
  void SaveRowBreaker(int number) { Save(&GameData::rowBreaker, number); }
  void SaveColumnBreaker(int number) { Save(&GameData::columnBreaker, number); }
  void SaveRainbowBreaker(int number) { Save(&GameData::rainbowBreaker, number); }
  void SaveOvenBreaker(int number) { Save(&GameData::ovenBreaker, number); }
  void SaveBeginFiveMoves(int number) { Save(&GameData::beginFiveMoves, number); }
  void SaveBeginRainbow(int number) { Save(&GameData::beginRainbow, number); }
  void SaveBeginBombBreaker(int number) { Save(&GameData::beginBombBreaker, number); }
  void Save(int GameData::*what, int number);

  int GetLevelScore(int level) const;  // 0 when it was never won
  int GetLevelStar(int level) const;
  void SaveLevelStatistics(int level, int score, int star);  // keeps the best of each

  std::string PrepareGameData();
  void SaveGameData(const std::string& jsonString);
  std::optional<std::string> LoadGameData();  // none when there is no file, or a damaged one

 protected:
  void OnFirst() override;

 private:
  void TellHub() const;  // its tile shows the level
  const LevelStatistics* Find(int level) const;
};

}  // namespace duvovorarevuvuvi
