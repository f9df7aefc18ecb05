// What holds without a battle: amounts, cells, waves, what is stored, and the tables.
#include "games/merge_defence/tests/player.h"

namespace cardefender {
namespace {

TEST(Amounts, CompareAndSubtractInAnyForm) {
  struct Case {
    Amount one, other;
    int order;
    double rest;  // of one minus other, in unit 0
  } cases[] = {
      {{3'800'000, 0}, {1'200, 1}, +1, 2'600'000}, {{1.5, 2}, {2000, 1}, -1, 0}, {{3800, 1}, {3.8, 2}, 0, 0},
      {{500, 1}, {400, 1}, +1, 100'000},           {{5, 1}, {3, 7}, -1, 0},      {{3.5, 0}, {}, +1, 3.5},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(testing::Message() << c.one.value << "^" << c.one.unit << " and " << c.other.value << "^"
                                    << c.other.unit);
    EXPECT_EQ(c.one <=> c.other, c.order <=> 0);
    EXPECT_EQ(c.other <=> c.one, 0 <=> c.order);
    EXPECT_NEAR(c.one.MinusValue(c.other).In(0), c.rest, c.rest * 1e-12);
  }
  EXPECT_EQ((Amount{5, 7}.MinusValue({1, 0}).In(7)), 5) << "far too little to be seen";
}

TEST(Amounts, GrowIntoHigherUnits) {
  Amount coins{1'000'000, 0};
  EXPECT_EQ(coins.FixUnit().unit, 0) << "a million stays";
  coins.AddValue({1'000'000, 0});
  EXPECT_EQ(coins.unit, 1);
  EXPECT_DOUBLE_EQ(coins.value, 2000);
  coins.AddValue({0, 9});
  EXPECT_EQ(coins.unit, 1) << "nothing makes nobody rich";
  coins.AddPercents({10, 0});
  EXPECT_DOUBLE_EQ(coins.In(0), 2'200'000);
  EXPECT_DOUBLE_EQ((Amount{25'000}.GetTimesValue({10'000}).value), 2.5);
}

TEST(Texts, OfNumbersAndTimes) {
  const std::pair<std::pair<double, int>, const char*> numbers[] = {{{2.5, 0}, "2"},
                                                                    {{3.5, 0}, "4"},
                                                                    {{12.5, 2}, "12.5"},
                                                                    {{12, 2}, "12"},
                                                                    {{0.5, 2}, "0.5"},
                                                                    {{0.05, 2}, "0.05"},
                                                                    {{0, 2}, "0"},
                                                                    {{-7.25, 1}, "-7.2"},
                                                                    {{999999.5, 2}, "999999.5"},
                                                                    {{1234567.891, 2}, "1234568"}};
  for (const auto& [number, text] : numbers) {
    EXPECT_EQ(StringFast().Append(number.first, number.second).ToString(), text);
  }
  EXPECT_EQ(ConvertToTime(3725.0), "01:02:05");
  EXPECT_EQ(ConvertToTime(9000), "150:00");
  EXPECT_EQ(Filled("{0} of {1}", {"2", "3"}), "2 of 3");
}

TEST(Cells, OpenRowByRowAndKeepTheirMiddle) {
  Cells cells;
  cells.center = {0, -3};
  for (auto [count, rows] : {std::pair{1, 2}, {8, 2}, {9, 3}, {12, 3}, {13, 4}, {20, 5}, {99, 5}}) {
    cells.Open(count);
    EXPECT_EQ(cells.Rows(), rows) << count;
    EXPECT_EQ(int(cells.All().size()), std::clamp(count, 4, 20)) << count;
    EXPECT_FLOAT_EQ(cells.GetPositionWithIndex({0, 0}).y + cells.GetPositionWithIndex({0, rows - 1}).y, -6)
        << count;
  }
}

TEST(Cells, WhatIsDroppedLandsWhereMostOfItLies) {
  Cells cells;
  cells.Open(20);
  Random chance(3);
  for (int i = 0; i < 1000; ++i) {
    const Cell cell{chance.Below(4), chance.Below(5)};
    const Vec2 off{chance.Float(-0.6f, 0.6f), chance.Float(-0.6f, 0.6f)};
    EXPECT_EQ(cells.Below(cells.GetPositionWithIndex(cell) + off), cell) << off.x << " " << off.y;
    const Vec2 touch{chance.Float(-0.57f, 0.57f), chance.Float(-0.14f, 1.14f)};
    EXPECT_EQ(cells.At(cells.GetPositionWithIndex(cell) + touch), cell) << touch.x << " " << touch.y;
  }
}

class WithTables : public testing::Test {
 protected:
  Play play{"merge_defence", "Scene-Empty"};
  const GameData& data = GameData::Instance();
};

// Enemies die in any order, some drift away and come again.
TEST_F(WithTables, EveryRoundOfWavesEnds) {
  Random chance(5);
  for (int round : {1, 2, 3, 10, 60, 500}) {
    Waves waves;
    waves.Begin(data, round);
    std::vector<EnemyId> field;
    int gone = 0, most = 0;
    for (auto then = Waves::Then::kGoesOn; then != Waves::Then::kRoundWon;) {
      ASSERT_LT(++gone, 100'000) << "round " << round << " never ends";
      if (waves.Next() != EnemyId::None && int(field.size()) < waves.MostOnScreen()) {
        field.push_back(waves.Next());
        waves.CountSent();
      }
      most = std::max(most, int(field.size()));
      if (field.empty() || chance.Chance(0.4)) continue;
      std::swap(chance.Pick(field), field.back());
      const EnemyId leaves = field.back();
      field.pop_back();
      if (leaves == EnemyId::Virus && chance.Chance(0.2)) waves.SendAgain(leaves);
      else then = waves.CountGone();
    }
    EXPECT_TRUE(field.empty());
    EXPECT_LE(most, 10);
  }
}

TEST_F(WithTables, AWaveThatNamesNobodySendsBugs) {
  GameData nameless = data;
  nameless.WaveEnemyDataGroup[0].wave_properties[0].EnemyId = EnemyId::None;
  Waves waves;
  waves.Begin(nameless, 1);
  EXPECT_EQ(waves.Next(), EnemyId::Virus);
}

TEST_F(WithTables, LookupsFallBack) {
  EXPECT_EQ(data.GetWeapon(99).Level, 30);
  EXPECT_EQ(data.GetWeapon(0).Level, 1);
  EXPECT_EQ(data.GetMaxItemWithLevel(1000), 20);
  EXPECT_EQ(data.GetExpWithLevel(1000), -1);
  EXPECT_EQ(data.GetDiamondPrice(31), -1);
  EXPECT_EQ(data.GetExtensionWithIndex(9999), data.Unit.back().Extension);
  EXPECT_EQ(data.GetMaxSeconds(1e9), 12 * 3600);
  EXPECT_EQ(data.MissionData.DailyQuest[0].GetMissionProperty(99).Level, -1);
  Random chance;
  for (int i = 0; i < 100; ++i) {
    EXPECT_LE(GameData::GetRandomItemLevel(data.RandomReward._RandomTouchBox, 9, chance), 9);
  }
}

TEST_F(WithTables, AmountsAreShortToRead) {
  const std::pair<Amount, const char*> amounts[] = {{{7, 0}, "$7"},
                                                    {{1234.5, 0}, "$1234.5"},
                                                    {{345'678, 0}, "$345\u2009678"},
                                                    {{1'000'001, 0}, "$1000K"},
                                                    {{1234.5, 2}, "$1234.5M"},
                                                    {{12'347, 1}, "$12.35M"},
                                                    {{465'769, 1}, "$465.8M"},
                                                    {{0.5, 3}, "$500M"}};
  for (const auto& [amount, text] : amounts) EXPECT_EQ(AppendFromCashUnit(amount, 2), text);
}

TEST_F(WithTables, HoldWhatTheGameCountsOn) {
  ASSERT_EQ(data.ItemNodeGroupData.size(), 30u);
  for (int level = 1; level <= 30; ++level) {
    SCOPED_TRACE(level);
    const ItemNodeData& unit = data.GetDataItemWithLevel(level);
    EXPECT_EQ(unit.Level, level);
    EXPECT_EQ(unit.ItemPoolId, Nth(PoolId::Item_1, level - 1));
    EXPECT_EQ(data.GetWeapon(level).Level, level);
    EXPECT_EQ(data.GetBullets(level).Level, level);
    EXPECT_GT(data.GetDiamondPrice(level), 0);
    EXPECT_GT(data.GetUnlockReward(level).value, 0);
    EXPECT_TRUE(UnitPicture(level));
    if (level == 30) break;
    const ItemNodeData& next = data.GetDataItemWithLevel(level + 1);
    EXPECT_GT(next.Profit(0), unit.Profit(0).Times(2)) << "two merged ones earn more than both";
    EXPECT_GT((Amount{next.Prices, next.PricesUnit}), (Amount{unit.Prices, unit.PricesUnit}));
  }
  const ItemNodeData& first = data.GetDataItemWithLevel(1);
  EXPECT_LE(first.Prices * (1 + first.PricesCoefficient), 1000) << "the lessons buy two of them";
  EXPECT_GT(data.GetMaxItemWithLevel(1), 4) << "more than the front row";
  for (int level = 1; level <= data.GetMaxLevel(); ++level) {
    EXPECT_EQ(data.GetLevelReward(level).Level, level);
    EXPECT_GT(data.GetExpWithLevel(level), 0);
  }

  for (const WaveEnemyData& wave : data.WaveEnemyDataGroup) {
    for (const WaveProperty& entry : wave.wave_properties) EXPECT_GT(entry.EnemyAmount, 0);
  }
  EXPECT_EQ(data.EnemyData.size(), 27u);

  float surest = 0;
  for (const BulletsData& bullet : data.BulletDataGroup) surest = std::max(surest, bullet.CritChange);
  const EquipmentData& rate = *data.GetEquipment(AbilityId::IncreaseCritRate);
  EXPECT_LT(surest * (1 + rate.UpgradeValue * float(rate.MaxLevel) / 100), 1)
      << "no hit is certain to be critical";
  for (AbilityId discount : {AbilityId::DiscountBuy, AbilityId::DiscountUpgradeItems}) {
    const EquipmentData& equipment = *data.GetEquipment(discount);
    EXPECT_GT(equipment.MaxLevel, 0);
    EXPECT_LT(equipment.UpgradeValue * float(equipment.MaxLevel), 100) << "nothing is free";
  }
  EXPECT_EQ(360 % data.WheelLuckyData.size(), 0u);
  for (const WheelRow& prize : data.WheelLuckyData) EXPECT_NE(prize.Id, RewardId::Cash);
}

TEST_F(WithTables, DamagedValuesReadAsSomethingSound) {
  PlayerPrefsManager::SetString("PlayerCoins", "nan");
  PlayerPrefsManager::SetInt("PlayerCoinsUnit", -4);
  PlayerPrefsManager::SetInt("PlayerLevelUnlocked", 77);
  PlayerPrefsManager::SetInt("PlayerDiamonds", -5);
  PlayerPrefsManager::SetInt("ItemStatic-1-0", 31);
  PlayerPrefsManager::SetInt("ItemStatic-2-0", 5);
  PlayerPrefsManager::SetString("PlayerTimeOnline", "yesterday");
  player->Load();
  EXPECT_EQ(player->Coins.value, 0);
  EXPECT_EQ(player->LastLevelUnlocked, 1);
  EXPECT_EQ(player->Diamonds, 0);
  EXPECT_EQ(PlayerData::LoadLevelItemStatic(1, 0), -1);
  EXPECT_EQ(PlayerData::LoadLevelItemStatic(2, 0), 5);
  EXPECT_EQ(player->_LastTimeOnline.SecondsSince(), 0) << "no absence";
}

TEST_F(WithTables, BoughtTimeRunsOnceAndAddsUp) {
  player->Load();
  auto pass = [this](double seconds) { play.wallClock().Advance(seconds); };
  player->TotalTimeSpeedUp.Add(150);
  pass(50);
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 100);
  player->Load();
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 100) << "a restart takes nothing";
  player->TotalTimeSpeedUp.Add(150);
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 250);
  player->TotalTimeSpeedUp.Add(400);
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 480) << "no more than it can hold";
  pass(-86400);
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 480) << "a clock that is set back gives no day of it";
  pass(481);
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 0);
}

}  // namespace
}  // namespace cardefender
