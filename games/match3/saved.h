// What outlives a restart: progress, coins and boosters, in "cookie.dat".
#pragma once

#include <vector>

#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Every setter writes the whole file at once.
class GameData : public Lasting<GameData> {
 public:
  int playerCoin = 100, openedLevel = 1;
  int singleBreaker = 3, rowBreaker = 3, columnBreaker = 3, rainbowBreaker = 3, ovenBreaker = 3;
  int beginFiveMoves = 3, beginRainbow = 3, beginBombBreaker = 3;
  struct LevelStatistics {
    int level_number = 0, level_score = 0, level_star = 0;
  };
  std::vector<LevelStatistics> levelStatistics;  // of every level ever won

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
  void SavePlayerCoin(int coin);
  void SaveOpendedLevel(int level);
  void SaveSingleBreaker(int number);
  void SaveRowBreaker(int number);
  void SaveColumnBreaker(int number);
  void SaveRainbowBreaker(int number);
  void SaveOvenBreaker(int number);
  void SaveBeginFiveMoves(int number);
  void SaveBeginRainbow(int number);
  void SaveBeginBombBreaker(int number);

  int GetLevelScore(int level) const;  // 0 when it was never won
  int GetLevelStar(int level) const;
  void SaveLevelStatistics(int level, int score, int star);  // keeps the best of each

  std::string PrepareGameData();
  void SaveGameData(const std::string& jsonString);
};

}  // namespace duvovorarevuvuvi
