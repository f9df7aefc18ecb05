// Fixed numbers and texts of the game, and its tables.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "games/number_merge/framework.h"

namespace mergeblock {

struct GameStaticData {
  // --- The board and its cards ---
  static constexpr int MergeColumn = 5, MergeLine = 5;
  static constexpr int CardCount = 5;      // in a full tray
  static constexpr int MaxNumber = 50;     // from here on a block takes no card
  static constexpr int MinMergeCount = 3;  // equal neighbours that merge
  static constexpr int InitNumberMin = 1, InitNumberMax = 5;
  // How many cards of each value there are in a bag of a hundred.
  static constexpr int Proportion01 = 80, CardNumber01 = 1;
  static constexpr int Proportion02 = 10, CardNumber02 = -1;
  static constexpr int Proportion03 = 5, CardNumber03 = 2;
  static constexpr int Proportion04 = 5, CardNumber04 = -2;
  static constexpr int DiamondMinStep = 25,
                       DiamondMaxStep = 35;  // drops until the next one, below the latter

  // --- What a round offers, and its prices in tokens ---
  static constexpr int ReviveCount = 2, FillCount = 1;
  static constexpr int FirstRevivePrice = 15, SecondRevivePrice = 25;
  static constexpr int HammerPrice = 10, RainbowPrice = 20;
  static constexpr int FreeReward = 1, MergeReward = 1;  // for a video, for a diamond
  static constexpr int FirstTokens = 40;

  // --- Seconds ---
  static constexpr float ReviceTimes = 6, ReviceCloseTimes = 2;
  static constexpr int FreeInterval = 600;
  static constexpr int AgainInterstitialInterval = 180, LevelUpInterstitialInterval = 600;
  static constexpr int InterstitialLevel = 5;

  // --- Names and texts ---
  static constexpr const char* ScoreGameCenter = "kelfin_sarvolt_highscore";
  static constexpr const char* NumberGameCenter = "kelfin_sarvolt_highnumber";
  static constexpr const char *CourseTips = "course_tips", *FillTips = "fill_tips";  // in the table of texts
  static constexpr std::array<const char*, 3> msgArr{
      "I am playing Sar Volt Now,Join us!", "WOW,I Got {0} Scores,Come to Play with me!",
      "I am the high ranking on the leaderboard of this,Let's play together!"};

  // The board and the tray of the first lesson: columns from the left, numbers from the bottom.
  static constexpr int CourseNumbers[MergeColumn][MergeLine] = {
      {3, 2, 3, 1, 2}, {2, 5, 1, 4, 5}, {5, 3, 1, 3, 1}, {1, 4, 2, 1, 5}, {4, 2, 4, 2, 4}};
  static constexpr std::array<int, CardCount> CourseCards{1, 1, 1, 1, 1};
};

struct LevelData {
  int ID = 0, Index = 0;
  int Exp = 0;  // completes the level
};
struct AudioData {
  int ID = 0, Index = 0;
  std::string Name, Path, Resource;
};
struct GameDailyReward {
  int ID = 0, Index = 0;
  std::string Name;
  int Days = 0, GetGoldCoins = 0;
};

// Rows by their ID. Without a row there is no table at all.
template <class Row>
using Table = std::optional<std::map<int, Row>>;

class GameStaticDataManager {
 public:
  static inline const PerApp<Table<AudioData>> audioDataDic;
  static inline const PerApp<Table<LevelData>> levelDataDic;
  static inline const PerApp<Table<GameDailyReward>> dailyRewardDataDic;  // when its page opens

  static void LoadData();
  static void LoadDailyRewards();

  static std::optional<LevelData> GetLevelDataBaseIndex(int index);
  static std::optional<GameDailyReward> GetDailyRewardBaseDays(int days);
};

}  // namespace mergeblock
