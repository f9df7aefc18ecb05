// Every number that shapes the game: rows that tools/tables.py writes, and how they are looked up.
//
// Members bear the names of the tables' columns. An amount has two of them, a value and a unit.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "games/merge_defence/amount.h"
#include "games/merge_defence/enums.h"
#include "games/merge_defence/framework.h"

namespace cardefender {

// --- Units ---

struct ItemNodeData {
  PoolId ItemPoolId = PoolId::None;
  int Level = 0;
  float PerCircleTime = 1;  // seconds between two payouts
  float ProfitPerSec = 0;
  int ProfitPerSecUnit = 0;
  int Exp = 0;  // for merging two of them
  float Prices = 0;
  int PricesUnit = 0;
  float PricesUpgrade = 0;
  int PricesUnitUpgrade = 0;
  // With each purchase, each upgrade; and what an upgrade does to the profit.
  float PricesCoefficient = 1, PriceUpgradeCoefficient = 1, ProfitPerUpgradeCoefficient = 1;
  int BuyFromLevel = 0;

  Amount Profit(int upgrades) const;  // a second
};
struct WeaponProperty {
  int Level = 0;
  float FireRate = 1;  // seconds
  int NumberBullets = 1;
};
struct BulletsData {
  PoolId BulletId = PoolId::None;
  int Level = 0;
  float Damage = 0;
  int DamageUnit = 0;
  float SpeedMoving = 0, CritChange = 0, CritAmount = 1;
  float DamageMissRange = 0;  // at most so much of the damage is missing, by chance
  float DamageCoefficient = 1;
};
// What the shop's bars show, 0 to 1.
struct ItemShopProperty {
  int Level = 0;
  float Speed = 0, Earning = 0, Damage = 0;
};
struct ItemDiamondPrice {
  int Level = 0, Price = 0;
};

// --- Enemies ---

struct EnemyData {
  cardefender::EnemyId EnemyId = cardefender::EnemyId::None;
  float GoldDrop = 0;
  int GoldDropUnit = 0;
  float Hp = 0;
  int HpUnit = 0;
  float SpeedMoving = 0, HpCoefficient = 1, GoldCoefficient = 1;
};
struct WaveProperty {
  int WaveIndex = 0;
  cardefender::EnemyId EnemyId = cardefender::EnemyId::None;
  int EnemyAmount = 0;
  bool IsIncreaseEachLevelRound = false;

  int AmountIn(int levelRound) const;
};
struct WaveEnemyData {
  int WaveLevel = 0;
  std::vector<WaveProperty> wave_properties;
  int MaxEnemyOnScreen = 1;

  const WaveProperty& GetWave(int waveIndex) const;
  bool IsLastWave(int waveIndex) const;  // past the last
  int GetTotalEnemy(int levelRound) const;
};

// --- The player's level ---

struct LevelProperty {
  int Level = 0, LevelUpExp = 0;
  int MaxItem = 0;  // cells
};
struct RewardLevelUpProperty {
  int Level = 0, diamond_reward = 0;
  float coins_reward = 0;
  int coins_unit_reward = 0;
};
struct ShareProperty {
  int ItemLevel = 0;
  double ValueReward = 0;
  int UnitReward = 0;
};

// --- Shops, rewards, odds ---

struct EquipmentData {
  cardefender::AbilityId AbilityId = cardefender::AbilityId::None;
  cardefender::CurrencyId CurrencyId = cardefender::CurrencyId::Lock;
  float UpgradeValue = 0;  // percent
  float Price = 0;
  int PriceUnit = 0;
  float PriceCoefficient = 1;
  int UpgradeFromLevel = 0;
  int MaxLevel = 0;  // 0: none
};
struct BoostRow {
  TimeJumpId time_jump_id = TimeJumpId::OneDay;
  int price_diamonds = 0;
};
struct BonusRow {
  cardefender::BonusId BonusId = cardefender::BonusId::None;
  int quantity = 0, Percents = 0;
};
struct WheelRow {
  RewardId Id = RewardId::Box;
  int Quantity = 0, Percent = 0;
};
struct RandomRewardDetail {
  int ItemLevel = 1, Percent = 0;
};
struct RandomRewardProperty {
  int Level = 0;
  std::vector<RandomRewardDetail> Details;
};
struct RandomRewards {
  std::vector<RandomRewardProperty> _RandomReward, _RandomTouchBox;
};
struct MissionReward {
  cardefender::RewardId RewardId = cardefender::RewardId::Box;
  int Value = 0, Unit = 0;
};
struct MissionProperty {
  int Level = -1, PlayerLevelUnlock = 0, QuantityTarget = 0, LevelTarget = 0;
  std::vector<MissionReward> _MissionReward;
};
struct MissionData {
  MissionId _MissionId = MissionId::None;
  std::vector<MissionProperty> _MissionProperties;

  MissionProperty GetMissionProperty(int level) const;  // past the last tier one of level -1
  bool IsMaxLevel(int level) const;
};
struct Missions {
  std::vector<cardefender::MissionData> DailyQuest, MissionData;
};
struct OfflineRow {
  int Min_Time = 0, Max_time = 0;  // hours
  int PercentProfit = 0;
};
struct UnitRow {
  int Id = 0;
  std::string Extension;
};

// All tables of the running game. Lookups fall back to the nearest row that makes sense, as their comments
// say.
class GameData {
 public:
  std::vector<ItemNodeData> ItemNodeGroupData;
  std::vector<WeaponProperty> WeaponData;
  std::vector<BulletsData> BulletDataGroup;
  std::vector<ItemShopProperty> ItemShopDetail;
  std::vector<ItemDiamondPrice> ItemDiamondPrices;
  std::map<std::string, cardefender::EnemyData> EnemyData;  // by the pool of each look
  std::vector<WaveEnemyData> WaveEnemyDataGroup;
  std::vector<LevelProperty> LevelData;
  std::vector<RewardLevelUpProperty> RewardLevelup;
  std::vector<ShareProperty> ShareData;
  std::vector<EquipmentData> EquipmentGroupData;
  EquipmentData MultiRewardData;
  std::vector<BoostRow> BoostData;
  std::vector<BonusRow> BonusData;
  std::vector<WheelRow> WheelLuckyData;
  RandomRewards RandomReward;
  Missions MissionData;
  std::vector<OfflineRow> OfflineData;
  std::vector<UnitRow> Unit;

  static const GameData& Instance();  // read at the first use
  static GameData ReadFrom(Package& package);

  // The first row, or the last one for whatever lies beyond it.
  const WeaponProperty& GetWeapon(int level) const;
  const BulletsData& GetBullets(int level) const;
  const WaveEnemyData& GetWaveLevel(int waveLevel) const;
  bool IsLastedLevel(int waveLevel) const;  // past the last
  const ItemShopProperty& GetShopItem(int level) const;
  const ItemNodeData& GetDataItemWithLevel(int level) const;  // or the first
  int GetMaxItemWithLevel(int playerLevel) const;             // or the last
  const RewardLevelUpProperty& GetLevelReward(int playerLevel) const;
  int GetExpWithLevel(int playerLevel) const;  // -1: there is no next one
  int GetMaxLevel() const;
  int GetDiamondPrice(int unitLevel) const;  // -1: not for sale
  Amount GetUnlockReward(int unitLevel) const;
  const EquipmentData* GetEquipment(AbilityId ability) const;  // or none
  const std::string& GetExtensionWithIndex(int index) const;

  double GetPercentProfit(int hours) const;  // share of the earnings that is paid for the time away
  double GetMaxSeconds(double away) const;

  // By their weights. A first row takes a little more than its share: it also has the next row's first
  // number.
  const BonusRow& GetRandomBonus(Random& chance) const;
  int GetRandomReward(Random& chance) const;  // a segment of the wheel
  static int GetRandomItemLevel(const std::vector<RandomRewardProperty>& table, int level, Random& chance);
};

// Pictures are named after what they show: Icon("rewards", RewardId::Box) is rewards/Box.
Ref<Sprite> Picture(const std::string& name);
std::string NameOf(const std::type_info& type, int value);
template <class Id>
Ref<Sprite> Icon(const std::string& folder, Id id) {
  return Picture(folder + "/" + NameOf(typeid(Id), int(id)));
}
// The unit of a level, with its gun.
inline Ref<Sprite> UnitPicture(int level) { return Picture(Join("shop/Item_", level)); }

}  // namespace cardefender
