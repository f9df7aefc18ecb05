#include "games/merge_defence/tables.h"

#include <memory>

#include "engine/scene/data.h"

namespace cardefender {

namespace {

template <class Row, class Key>
const Row* Find(const std::vector<Row>& rows, Key Row::*key, Key wanted) {
  for (const Row& row : rows) {
    if (row.*key == wanted) return &row;
  }
  return nullptr;
}
template <class Row>
const Row& Nearest(const std::vector<Row>& rows, int Row::*key, int wanted) {
  if (const Row* found = Find(rows, key, wanted)) return *found;
  return rows.back().*key < wanted ? rows.back() : rows.at(0);
}

// Not Random::Weighted: here the first row is a little likelier than its weight says, the last one less.
template <class Row>
int WeightedRow(const std::vector<Row>& rows, int Row::*weight, Random& chance) {
  int total = 0;
  for (const Row& row : rows) total += row.*weight;
  const int roll = chance.Below(total);
  int sum = 0;
  for (size_t i = 0; i < rows.size(); ++i) {
    sum += rows[i].*weight;
    if (total > 0 && sum >= roll) return int(i);
  }
  return chance.Below(int(rows.size()));
}

}  // namespace

const GameData& GameData::Instance() {
  static const PerApp<std::shared_ptr<GameData>> tables;
  if (!*tables) tables = std::make_shared<GameData>(ReadFrom(*Stage().Home()));
  return **tables;
}

GameData GameData::ReadFrom(Package& package) {
  GameData data;
  for (const Field& table : Types::Find(typeid(GameData))->fields) {
    Ref<TextAsset> text = package.Load<TextAsset>("tables/" + table.name);
    if (!text) throw DataError("expected the table " + table.name + " in " + package.Name());
    table.Read(&data, ParseData(text->text), nullptr);
  }
  return data;
}

// --- Rows ---

Amount ItemNodeData::Profit(int upgrades) const {
  return Amount{ProfitPerSec * std::pow(double(ProfitPerUpgradeCoefficient), upgrades), ProfitPerSecUnit}
      .FixUnit();
}

int WaveProperty::AmountIn(int levelRound) const {
  if (!IsIncreaseEachLevelRound) return EnemyAmount;
  return int(std::clamp<int64_t>(int64_t(EnemyAmount) * levelRound, EnemyAmount,
                                 std::max(GameConfig::MaxEnemyIncreased, EnemyAmount)));
}

const WaveProperty& WaveEnemyData::GetWave(int waveIndex) const {
  return Nearest(wave_properties, &WaveProperty::WaveIndex, waveIndex);
}
bool WaveEnemyData::IsLastWave(int waveIndex) const { return wave_properties.back().WaveIndex < waveIndex; }
int WaveEnemyData::GetTotalEnemy(int levelRound) const {
  int total = 0;
  for (const WaveProperty& entry : wave_properties) total += entry.AmountIn(levelRound);
  return total;
}

MissionProperty MissionData::GetMissionProperty(int level) const {
  const MissionProperty* tier = Find(_MissionProperties, &MissionProperty::Level, level);
  return tier ? *tier : MissionProperty();
}
bool MissionData::IsMaxLevel(int level) const { return _MissionProperties.back().Level < level; }

// --- Lookups ---

const WeaponProperty& GameData::GetWeapon(int level) const {
  return Nearest(WeaponData, &WeaponProperty::Level, level);
}
const BulletsData& GameData::GetBullets(int level) const {
  return Nearest(BulletDataGroup, &BulletsData::Level, level);
}
const WaveEnemyData& GameData::GetWaveLevel(int waveLevel) const {
  return Nearest(WaveEnemyDataGroup, &WaveEnemyData::WaveLevel, waveLevel);
}
bool GameData::IsLastedLevel(int waveLevel) const { return WaveEnemyDataGroup.back().WaveLevel < waveLevel; }
const ItemShopProperty& GameData::GetShopItem(int level) const {
  return Nearest(ItemShopDetail, &ItemShopProperty::Level, level);
}
const ItemNodeData& GameData::GetDataItemWithLevel(int level) const {
  const ItemNodeData* row = Find(ItemNodeGroupData, &ItemNodeData::Level, level);
  return row ? *row : ItemNodeGroupData.at(0);
}
int GameData::GetMaxItemWithLevel(int playerLevel) const {
  const LevelProperty* row = Find(LevelData, &LevelProperty::Level, playerLevel);
  return (row ? *row : LevelData.back()).MaxItem;
}
const RewardLevelUpProperty& GameData::GetLevelReward(int playerLevel) const {
  const RewardLevelUpProperty* row = Find(RewardLevelup, &RewardLevelUpProperty::Level, playerLevel);
  return row ? *row : RewardLevelup.back();
}
int GameData::GetExpWithLevel(int playerLevel) const {
  const LevelProperty* row = Find(LevelData, &LevelProperty::Level, playerLevel);
  return row ? row->LevelUpExp : -1;
}
int GameData::GetMaxLevel() const {
  int most = 0;
  for (const LevelProperty& row : LevelData) most = std::max(most, row.Level);
  return most;
}
int GameData::GetDiamondPrice(int unitLevel) const {
  const ItemDiamondPrice* row = Find(ItemDiamondPrices, &ItemDiamondPrice::Level, unitLevel);
  return row ? row->Price : -1;
}
Amount GameData::GetUnlockReward(int unitLevel) const {
  const ShareProperty* row = Find(ShareData, &ShareProperty::ItemLevel, unitLevel);
  return row ? Amount{row->ValueReward, row->UnitReward} : Amount();
}
const EquipmentData* GameData::GetEquipment(AbilityId ability) const {
  return Find(EquipmentGroupData, &EquipmentData::AbilityId, ability);
}
const std::string& GameData::GetExtensionWithIndex(int index) const {
  return Unit.at(size_t(std::clamp(index, 0, int(Unit.size()) - 1))).Extension;
}

double GameData::GetPercentProfit(int hours) const {
  const OfflineRow* share = &OfflineData.at(0);
  for (const OfflineRow& row : OfflineData) {
    if (row.Min_Time <= hours) share = &row;
    if (row.Max_time >= hours) break;
  }
  return share->PercentProfit / 100.0;
}
double GameData::GetMaxSeconds(double away) const {
  int most = 0;
  for (const OfflineRow& row : OfflineData) most = std::max(most, row.Max_time);
  return std::min(away, most * 3600.0);
}

// --- Chance ---

const BonusRow& GameData::GetRandomBonus(Random& chance) const {
  return BonusData.at(size_t(WeightedRow(BonusData, &BonusRow::Percents, chance)));
}
int GameData::GetRandomReward(Random& chance) const {
  return WeightedRow(WheelLuckyData, &WheelRow::Percent, chance);
}

int GameData::GetRandomItemLevel(const std::vector<RandomRewardProperty>& table, int level, Random& chance) {
  auto pick = [&](const RandomRewardProperty& row) {
    std::vector<float> weights;
    for (const RandomRewardDetail& detail : row.Details) weights.push_back(float(detail.Percent));
    const int index = chance.Weighted(weights);
    return index < 0 ? 0 : row.Details[size_t(index)].ItemLevel;
  };
  for (const RandomRewardProperty& row : table) {
    if (row.Level != level) continue;
    if (const int found = pick(row)) return found;
  }
  return !table.empty() && table.back().Level < level ? std::max(1, pick(table.back())) : 1;
}

// --- Pictures ---

Ref<Sprite> Picture(const std::string& name) { return Stage().Home()->Load<Sprite>(name); }

std::string NameOf(const std::type_info& type, int value) {
  for (const auto& [name, number] : Types::Entry(type).values) {
    if (number == value) return name;
  }
  return {};
}

REGISTER_RECORD(ItemNodeData, ItemPoolId, Level, PerCircleTime, ProfitPerSec, ProfitPerSecUnit, Exp, Prices,
                PricesUnit, PricesUpgrade, PricesUnitUpgrade, PricesCoefficient, PriceUpgradeCoefficient,
                ProfitPerUpgradeCoefficient, BuyFromLevel);
REGISTER_RECORD(WeaponProperty, Level, FireRate, NumberBullets);
REGISTER_RECORD(BulletsData, BulletId, Level, Damage, DamageUnit, SpeedMoving, CritChange, CritAmount,
                DamageMissRange, DamageCoefficient);
REGISTER_RECORD(ItemShopProperty, Level, Speed, Earning, Damage);
REGISTER_RECORD(ItemDiamondPrice, Level, Price);
REGISTER_RECORD(EnemyData, EnemyId, GoldDrop, GoldDropUnit, Hp, HpUnit, SpeedMoving, HpCoefficient,
                GoldCoefficient);
REGISTER_RECORD(WaveProperty, WaveIndex, EnemyId, EnemyAmount, IsIncreaseEachLevelRound);
REGISTER_RECORD(WaveEnemyData, WaveLevel, wave_properties, MaxEnemyOnScreen);
REGISTER_RECORD(LevelProperty, Level, LevelUpExp, MaxItem);
REGISTER_RECORD(RewardLevelUpProperty, Level, diamond_reward, coins_reward, coins_unit_reward);
REGISTER_RECORD(ShareProperty, ItemLevel, ValueReward, UnitReward);
REGISTER_RECORD(EquipmentData, AbilityId, CurrencyId, UpgradeValue, Price, PriceUnit, PriceCoefficient,
                UpgradeFromLevel, MaxLevel);
REGISTER_RECORD(BoostRow, time_jump_id, price_diamonds);
REGISTER_RECORD(BonusRow, BonusId, quantity, Percents);
REGISTER_RECORD(WheelRow, Id, Quantity, Percent);
REGISTER_RECORD(RandomRewardDetail, ItemLevel, Percent);
REGISTER_RECORD(RandomRewardProperty, Level, Details);
REGISTER_RECORD(RandomRewards, _RandomReward, _RandomTouchBox);
REGISTER_RECORD(MissionReward, RewardId, Value, Unit);
REGISTER_RECORD(MissionProperty, Level, PlayerLevelUnlock, QuantityTarget, LevelTarget, _MissionReward);
REGISTER_RECORD(MissionData, _MissionId, _MissionProperties);
REGISTER_RECORD(Missions, DailyQuest, MissionData);
REGISTER_RECORD(OfflineRow, Min_Time, Max_time, PercentProfit);
REGISTER_RECORD(UnitRow, Id, Extension);
REGISTER_RECORD(GameData, ItemNodeGroupData, WeaponData, BulletDataGroup, ItemShopDetail, ItemDiamondPrices,
                EnemyData, WaveEnemyDataGroup, LevelData, RewardLevelup, ShareData, EquipmentGroupData,
                MultiRewardData, BoostData, BonusData, WheelLuckyData, RandomReward, MissionData, OfflineData,
                Unit);

}  // namespace cardefender
