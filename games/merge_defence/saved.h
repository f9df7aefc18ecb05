// What outlives a restart.
//
// Numbers and moments are written whenever they change. Money changes all the time, so it is written when it
// is told to.
#pragma once

#include <climits>
#include <vector>

#include "games/merge_defence/amount.h"
#include "games/merge_defence/enums.h"
#include "games/merge_defence/framework.h"

namespace cardefender {

inline double GetUtcTime() { return App::Current().wallClock->UtcNow(); }

// Reads as its initial value when what is stored lies outside its range.
class StoredInt {
 public:
  StoredInt(std::string key, int initial, int least = 0, int most = INT_MAX)
      : key_(std::move(key)), initial_(initial), least_(least), most_(most), value_(initial) {}
  void Load();
  operator int() const { return value_; }
  StoredInt(const StoredInt&) = default;
  StoredInt& operator=(const StoredInt& other) { return *this = int(other); }
  StoredInt& operator=(int value);
  StoredInt& operator+=(int more) { return *this = value_ + more; }

 private:
  std::string key_;
  int initial_, least_, most_, value_;
};

class StoredInts {
 public:
  StoredInts(std::string key, int count) : key_(std::move(key)), values_(size_t(count)) {}
  void Load();
  int Get(int index) const { return values_.at(size_t(index)); }
  void Set(int index, int value);

 private:
  std::string Key(size_t index) const { return Join(key_, "-", index); }
  std::string key_;
  std::vector<int> values_;
};

class StoredAmount : public Amount {
 public:
  explicit StoredAmount(std::string key) : key_(std::move(key)) {}
  StoredAmount(const StoredAmount&) = default;
  StoredAmount& operator=(const StoredAmount& other) { return *this = Amount(other); }
  StoredAmount& operator=(Amount amount);
  void Load();                           // nothing, when what is stored is no amount
  void Save(bool alsoFraction = false);  // else not when only that has changed

 private:
  std::string key_;
  Amount saved_;
};

// A moment of UTC, in whole seconds.
class StoredMoment {
 public:
  enum class Initially { kLongAgo, kNow };
  explicit StoredMoment(std::string key, Initially initially = Initially::kLongAgo)
      : key_(std::move(key)), initially_(initially) {}
  void Load();
  void SetNow() { Set(GetUtcTime()); }
  void Set(double moment);
  // When the clock has been set back, the time begins anew: nobody waits for longer than once.
  double SecondsSince();
  int SecondsLeft(int period);  // until so much has passed
  double At() const { return at_; }

 private:
  std::string key_;
  Initially initially_;
  double at_ = 0;
};

// Bought time that runs out, also while the game is closed.
class StoredTime {
 public:
  StoredTime(std::string totalKey, std::string startKey, int most)
      : total_(std::move(totalKey), 0, 0, most), start_(std::move(startKey)), most_(most) {}
  void Load();
  int Left();
  void Add(int seconds);  // never more than it can hold
  int Most() const { return most_; }

 private:
  void Settle();
  StoredInt total_;  // that was left at the start
  StoredMoment start_;
  int most_;
};

struct PlayerData {
  StoredAmount Coins{"PlayerCoins"}, Coca{"PlayerCoca"};
  StoredInt Diamonds{"PlayerDiamonds", 0};
  StoredInt LastLevelUnlocked{"PlayerLevelUnlocked", 1, 1, GameConfig::TotalItem};  // the best unit ever
  StoredInt Level{"PlayerLevel", 1, 1}, Exp{"PlayerExp", 0};
  StoredInt LevelRound{"PlayerLevelRound", 1, 1}, HighLevelRound{"PlayerHighLevelRound", 1, 1};
  StoredTime TotalTimeSpeedUp{"PlayerTotalTimeSpeedUp", "PlayerTimeSpeedUp", GameConfig::MaxTimeSpeedUp};
  StoredTime TotalTimeMoreCash{"PlayerTotalTimeMoreCash", "PlayerTimeMoreCash", GameConfig::TimeMoreCash};
  StoredTime TotalTimeMultiRewardCoins{"PlayerTotalTimeMultiRewardCoins", "PlayerMultiRewardCoins",
                                       GameConfig::MaxTimeMultiRewardCoins};
  StoredMoment _LastTimeOnline{"PlayerTimeOnline", StoredMoment::Initially::kNow};
  StoredMoment _LastTimeSpinLucky{"PlayerTimeSpin"};
  StoredInt _LastNumberTurnSpin{"PlayerNumberTurnSpin", GameConfig::MaxNumberTurnForSpin, 0,
                                GameConfig::MaxNumberTurnForSpin};
  // Up to which unit and level the player has had his reward, and what he has won on the wheel (0: nothing).
  StoredInt UnitRewarded{"PlayerUnitRewarded", 1, 1, GameConfig::TotalItem},
      LevelRewarded{"PlayerLevelRewarded", 1, 1};
  StoredInt WheelPrize{"PlayerWheelPrize", 0};
  StoredInt BoxesWon{"PlayerBoxesWon", 0};  // that wait for a free cell
  StoredInt IsWatchAdsForSpin{"PlayerWatchForSpin", 0, 0, 1};
  StoredMoment _LastTimeWatchAdsForFreeDiamonds{"PlayerTimeWatchAdsFreeDiamonds"};
  StoredMoment _LastTimeDailyQuest{"PlayerTimeDailyQuest"};
  StoredMoment _LastTimeAppearBonusCurrency{"PlayerAppearCurrency"};
  std::string DefaultLanguage{LanguageEnums.GetKey(LanguageId::English)};
  StoredInts ShopItemProfitPercent{"ShopBuyTimeItem", GameConfig::TotalItem};  // purchases, by unit level - 1
  StoredInts ShopItemUpgradeProfitPercent{"ShopUpgradeTimeItem", GameConfig::TotalItem};
  StoredInts TutorialId{"TutorialId", TutorialEnums.GetSize()};
  StoredInts MissionId{"MissionId", MissionEnums.GetSize()},
      MissionLevel{"MissionLevel", MissionEnums.GetSize()};
  StoredInts EquipmentUpgrade{"EquipmentUpgrade", EquipmentEnums.GetSize()};

  void Load();
  void SaveHighLevelRound();
  void SaveDefaultLanguage(const std::string& code);

  // Level of the unit or box in a cell, -1: empty.
  static void SaveItemStatic(int level, int x, int y);
  static int LoadLevelItemStatic(int x, int y);

  int GetNumberBuyItemProfitCoefficient(int unitLevel) const {
    return ShopItemProfitPercent.Get(unitLevel - 1);
  }
  int GetNumberUpgradeItemProfitCoefficient(int unitLevel) const {
    return ShopItemUpgradeProfitPercent.Get(unitLevel - 1);
  }
  int GetEquipmentUpgrade(AbilityId ability) const { return EquipmentUpgrade.Get(int(ability)); }
  bool IsTutorialCompleted(cardefender::TutorialId id) const { return TutorialId.Get(int(id)) == 1; }
};
inline const PerApp<PlayerData> player;

// An option that the player switches.
class StoredSwitch {
 public:
  constexpr StoredSwitch(std::string_view key, bool initially) : key_(key), initially_(initially) {}
  operator bool() const { return PlayerPrefsManager::GetBool(key_, initially_); }
  void Set(bool on) const { PlayerPrefsManager::SetBool(key_, on); }

 private:
  std::string_view key_;
  bool initially_;
};

// Options, and what is in force at the moment.
struct Contains {
  static constexpr StoredSwitch IsSoundOn{"IsSoundOn", true}, IsMusicOn{"IsMusicOn", true},
      IsBatteryOn{"IsBatteryOn", false}, IsNotificationOn{"IsNotificationOn", true};

  int ExpNeedReach = 0;      // 0 or less: the last level
  int time_to_push = 36000;  // seconds from midnight to the reminder
  // Added to the earnings, as a factor of them.
  float MultiRewardFromCoins = 0, MultiRewardFromLuckyWheel = 0;
  float SpeedUpTimes = 0;  // by which part units shoot sooner and bullets fly faster
  float EquipmentPercentIncreaseDamage = 0, EquipmentPercentIncreaseCritRate = 0,
        EquipmentPercentIncreaseCritAmount = 0;  // as factors
};
inline const PerApp<Contains> contains;

}  // namespace cardefender
