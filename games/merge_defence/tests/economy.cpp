// Shops, boosts, wheel, missions: what they cost and what they pay.
#include "games/merge_defence/tests/player.h"

namespace cardefender {
namespace {

PlayOptions WithAds() {
  return {.beforeScene = [](App& app) {
    kivora::ScriptedAds::Start(app);
    Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
  }};
}

class Economy : public testing::Test {
 protected:
  Economy() { me.SetLevel(5); }
  void Open(const std::string& key) {
    me.ClosePanels();
    play.Tap("Keys/" + key + "/Key");
    play.Run(0.4s);
  }
  Player me{true, WithAds()};
  Play& play = me.play;
};

TEST_F(Economy, TheBestTwoUnitsCostDiamondsTheOthersCoins) {
  player->LastLevelUnlocked = player->UnitRewarded = 10;
  player->Coins = {1, 3};
  player->Diamonds = 100;
  Open("Units");
  auto shop = ShopManager::InstanceAwake();
  EXPECT_FALSE(shop->back->interactable) << "it is the first page";
  for (int level = 1; level < 11; ++level) {
    SCOPED_TRACE(level);
    EXPECT_EQ(shop->priceIcon->sprite, Icon("currency", level < 9 ? CurrencyId::Cash : CurrencyId::Diamonds));
    play.Tap("Window/Sheet/Next");
  }
  EXPECT_EQ(shop->unitName->text, "????");
  EXPECT_FALSE(shop->buy->interactable);
  play.Tap("Window/Sheet/Back");
  for (int i = 0; i < 2; ++i) play.Tap("Window/Sheet/Buy");
  EXPECT_EQ(player->Diamonds, 100 - GameData::Instance().GetDiamondPrice(10)) << "a double click buys one";
  for (int i = 0; i < 2; ++i) play.Tap("Window/Sheet/Back");
  const Amount price = Prices::OfUnit(8), coins = player->Coins;
  play.Tap("Window/Sheet/Buy");
  EXPECT_EQ(player->Coins.MinusValue({}), coins.MinusValue(price));
  EXPECT_GT(Prices::OfUnit(8), price);
  play.Tap("Window/Sheet/Close");
  play.Run(0.5s);
  // The quick buy goes on with what was bought for coins.
  EXPECT_EQ(UIGameManager::InstanceAwake()->item_icon->sprite, UnitPicture(8));
}

TEST_F(Economy, AUnitForDiamondsMakesTheQuickBuyDearerToo) {
  player->Diamonds = 100;
  Open("Units");
  play.Tap("Window/Sheet/Buy");
  play.Tap("Window/Sheet/Close");
  EXPECT_EQ(player->GetNumberBuyItemProfitCoefficient(1), 1);
  EXPECT_EQ(UIGameManager::InstanceAwake()->item_price_buy->text, AppendFromCashUnit(Prices::OfUnit(1)));
}

TEST_F(Economy, UnitsMayCostSomethingElseThanCoins) {
  player->LastLevelUnlocked = player->UnitRewarded = 10;
  player->Coins = Amount();
  player->Coca = {1, 3};
  auto shop = ShopManager::InstanceAwake();
  shop->currency_id = CurrencyId::Coca;
  Open("Units");
  const Amount price = Prices::OfUnit(1), upgrade = Prices::OfUpgrade(1), coca = player->Coca;
  play.Tap("Window/Sheet/Buy");
  play.Tap("Window/Sheet/Upgrade");
  EXPECT_EQ(player->Coca, coca.MinusValue(price).MinusValue(upgrade));
  EXPECT_EQ(shop->upgradeIcon->sprite, Icon("currency", CurrencyId::Coca));

  shop->currency_id = CurrencyId::Ads;
  play.Get<kivora::ScriptedAds>()->shows = {{.isRewarded = false}};
  for (int bought : {1, 2}) {
    play.Tap("Window/Sheet/Buy");
    play.Run(1s);
    EXPECT_EQ(player->GetNumberBuyItemProfitCoefficient(1), bought) << "for a video";
  }
}

TEST_F(Economy, AShopsDotIsNotLeftBehindByAVisit) {
  player->Coins = Amount();
  for (int coins : {0, 1000}) {
    Open("Units");
    player->Coins = {double(coins)};
    PostActionEvent(ActionID::RefreshUICoins);
    player->Coins = Amount();  // spent
    play.Tap("Units/Window/Sheet/Close");
    play.Run(0.4s);
    EXPECT_FALSE(play.IsVisible("Keys/Units/Dot"));
  }
}

TEST_F(Economy, AVisitToOneShopRemindsOfTheOther) {
  player->Coins = {1, 4};
  auto earn = [] { PostActionEvent(ActionID::RefreshUICoins); };
  earn();
  EquipmentManager::InstanceAwake()->notice->Hide();
  earn();
  EXPECT_FALSE(play.IsVisible("Keys/Equipment/Dot")) << "once is enough";
  for (int visits = 0; visits < 20; ++visits) {
    Open("Units");
    me.ClosePanels();
    earn();
  }
  EXPECT_TRUE(play.IsVisible("Keys/Equipment/Dot"));
}

TEST_F(Economy, BalancesAreReadWholeHoweverMuchItIs) {
  const Ref<UIGameManager> hud = UIGameManager::InstanceAwake();
  for (Vec2 window : {Vec2{540, 960}, {1280, 720}}) {
    play.Resize(window);
    for (Amount amount : {Amount{888'888}, {888.8, 2}, {88.88, 5}, {888.8, 5}, {8888, 6}}) {
      player->Coins = player->Coca = amount;
      player->Diamonds = int(std::min(amount.In(0), 2e9));
      for (ActionID told : {ActionID::RefreshUICoins, ActionID::RefreshUICoca, ActionID::RefreshUIDiamonds})
        PostActionEvent(told);
      play.Frames(2);
      for (const Ref<Text>& balance : {hud->_TextCoins, hud->_TextCoca, hud->_TextDiamonds})
        EXPECT_FALSE(balance->IsCut()) << balance->object->Path() << " " << balance->text;
    }
  }
}

TEST_F(Economy, TheWayToTheLastLevelIsReadWhole) {
  const Ref<UIGameManager> hud = UIGameManager::InstanceAwake();
  me.SetLevel(GameData::Instance().GetMaxLevel() - 1);
  ApplicationManager::InstanceAwake()->LoadLevelParameter();
  player->Exp = contains->ExpNeedReach - 1;
  hud->UpdateTextExp();
  for (Vec2 window : {Vec2{540, 960}, {1280, 720}}) {
    play.Resize(window);
    play.Frames(2);
    EXPECT_FALSE(hud->_TextExp->IsCut()) << hud->_TextExp->text;
  }
}

TEST_F(Economy, EquipmentHelpsEveryUnit) {
  me.Fill({{{0, 0}, 5}, {{0, 1}, 5}});
  player->Coins = {2000};
  const Amount profit = EarningManager::ProfitPerSec();
  EXPECT_EQ(EarningManager::ProfitPerSecNow(), profit.Times(0.5)) << "the other one shoots";
  Open("Equipment");
  play.Shot("merge_defence/equipment");
  Ref<UIEquipmentView> row =
      EquipmentManager::InstanceAwake()->grid_upgrade->Child(0)->Get<UIEquipmentView>();
  EXPECT_EQ(row->description->text, "Earnings +10%") << "what one gets";
  row->button->Click();
  EXPECT_EQ(player->GetEquipmentUpgrade(AbilityId::IncreaseEarnCoins), 1);
  EXPECT_LT(player->Coins.value, 500) << "a little may have been earned meanwhile";
  EXPECT_EQ(EarningManager::ProfitPerSec(), profit.Times(1.1));
  const_cast<EquipmentData&>(GameData::Instance().EquipmentGroupData[0]).CurrencyId = CurrencyId::Ads;
  play.Get<kivora::ScriptedAds>()->shows = {{.isRewarded = false}};
  for (int upgraded : {1, 2}) {
    row->InteractUpgrade();
    play.Run(1s);
    EXPECT_EQ(player->GetEquipmentUpgrade(AbilityId::IncreaseEarnCoins), upgraded) << "for a video";
  }
}

TEST_F(Economy, TheWheelPaysAlsoAfterAKill) {
  player->Diamonds = 20;
  Open("Wheel");
  play.Tap("Wheel/Window/Sheet/Diamonds");
  play.Run(0.5s);
  play.Shot("merge_defence/wheel-turning");
  EXPECT_EQ(player->Diamonds, 18);
  EXPECT_EQ(player->_LastNumberTurnSpin, 2);
  EXPECT_FALSE(play.CanTap("Wheel/Window/Sheet/Close"));
  play.Key(Key::kEscape);
  EXPECT_TRUE(IsDialogOpen()) << "not while it turns";
  WheelLuckyManager::InstanceAwake()->TapToGetReward();
  EXPECT_GT(player->WheelPrize, 0) << "nor is it paid by then";
  play.RunUntil([this] { return play.CanTap("Sheet/Prize"); }, 10s);
  play.Shot("merge_defence/wheel-prize");
  const RewardId won = GameData::Instance().WheelLuckyData[size_t(player->WheelPrize - 1)].Id;
  auto owned = [won]() -> double {
    if (won == RewardId::Diamonds) return player->Diamonds;
    if (won == RewardId::Box) return double(Player::Game()->Nodes().size());
    return (won == RewardId::SpeedUp ? player->TotalTimeSpeedUp : player->TotalTimeMultiRewardCoins).Left();
  };
  const double before = owned();
  Stored().Save();
  play.Kill();
  play.Restart();
  me.WaitForBattle();
  play.Run(0.1s);
  EXPECT_GT(owned(), before) << "the prize was not claimed, but paid";
}

TEST_F(Economy, WheelTurnsComeBack) {
  player->_LastNumberTurnSpin = 0;
  player->_LastTimeSpinLucky.SetNow();
  play.wallClock().Advance(1750);
  play.Run(1.1s);
  EXPECT_EQ(player->_LastNumberTurnSpin, 2);
  EXPECT_LT(player->_LastTimeSpinLucky.SecondsSince(), 2);
  Open("Wheel");
  for (int turns : {2, 1}) {  // a video, then the turn that it pays for
    play.Tap("Wheel/Window/Sheet/Video");
    play.Run(0.3s);
    EXPECT_EQ(player->_LastNumberTurnSpin, turns);
  }
  play.RunUntil([this] { return play.CanTap("Sheet/Prize"); }, 10s);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(play.CanTap("Wheel/Window/Sheet/Close")) << "the key takes the prize, not the page";
}

TEST_F(Economy, MissionsFillAreClaimedAndBeginAnewEachDay) {
  auto missions = MissionManager::InstanceAwake();
  const int target = missions->GetTier(MissionId::TapOnBox).QuantityTarget;
  for (int i = 0; i < target + 3; ++i) PostMissionEvent(MissionId::TapOnBox);
  EXPECT_EQ(missions->GetQuantity(MissionId::TapOnBox), target);
  Open("Missions");
  play.Shot("merge_defence/missions");
  PostMissionEvent(MissionId::Merge);
  EXPECT_TRUE(missions->list->Child(1)->Get<MissionItems>()->quantity->text.starts_with("1/"));
  play.Tap(missions->list->Child(1));
  EXPECT_TRUE(play.IsVisible("Messages/Toast")) << "it is not finished";
  play.Tap("Claim");
  EXPECT_EQ(missions->GetQuantity(MissionId::TapOnBox), 0);
  EXPECT_EQ(missions->GetTier(MissionId::TapOnBox).Level, 1);
  play.Restart();
  me.WaitForBattle();
  EXPECT_EQ(player->MissionLevel.Get(int(MissionId::TapOnBox)), 1);
  for (int i = 0; i < 100; ++i) PostMissionEvent(MissionId::TapOnBox);
  EXPECT_TRUE(play.IsVisible("Keys/Missions/Dot"));
  play.wallClock().Advance(86400);
  play.Run(1.1s);
  EXPECT_EQ(player->MissionLevel.Get(int(MissionId::TapOnBox)), 0);
  EXPECT_FALSE(play.IsVisible("Keys/Missions/Dot"));
}

TEST_F(Economy, AMissionMayStayOverTheDays) {
  auto missions = MissionManager::InstanceAwake();
  Missions& all = const_cast<Missions&>(GameData::Instance().MissionData);
  all.MissionData = {all.DailyQuest.back()};
  all.DailyQuest.pop_back();
  const MissionId kind = all.MissionData[0]._MissionId;
  PostMissionEvent(kind);
  play.wallClock().Advance(86400);
  play.Run(1.1s);
  EXPECT_EQ(missions->GetQuantity(kind), 1);
  for (int i = 0; i < 100; ++i) PostMissionEvent(kind);
  EXPECT_FALSE(play.IsVisible("Keys/Missions/Dot")) << "the panel doesn't show it";
  missions->OnGetReward(kind);
  EXPECT_EQ(missions->GetTier(kind).Level, 1);
}

TEST_F(Economy, ATimeJumpPaysADay) {
  me.Fill({{{0, 1}, 10}});
  player->Diamonds = 400;
  player->TotalTimeMoreCash.Add(2);
  play.Run(1s);
  const Amount coins = player->Coins, day = EarningManager::ProfitIn(86400);
  Open("TimeJump");
  play.Run(2s);  // "Earn x3" runs out, but stands in what is written
  for (int i = 0; i < 2; ++i) play.Tap(Find<BoostProperty>()->object->Child("Buy"));
  play.Run(1.5s);
  EXPECT_EQ(player->Diamonds, 200) << "a double click buys one";
  EXPECT_GE(player->Coins, coins);
  EXPECT_NEAR(player->Coins.In(0) / day.In(0), 1, 0.01);
}

TEST_F(Economy, TheExchangeFollowsThePurse) {
  player->Coins = {9000};
  Open("Exchange");
  play.Tap("Sheet/Keys/More");
  auto exchange = CocaManager::InstanceAwake()->exchange;
  for (double coins : {9000, 11000, 9000}) {
    player->Coins = {coins};
    play.Frames(1);
    EXPECT_EQ(exchange->interactable, coins > 10000);
  }
  play.Tap("Sheet/Keys/Most");
  play.Tap("Sheet/Exchange");
  play.Restart();
  me.WaitForBattle();
  EXPECT_NEAR(player->Coca.value, 0.9, 1e-6) << "it has been paid for";
}

TEST_F(Economy, AVideoPaysOnlyWhenItWasWatched) {
  auto network = play.Get<kivora::ScriptedAds>();
  network->shows.push_back({.isRewarded = false});
  for (int paid : {0, GameConfig::TimeSpeedUp}) {
    Open("SpeedUp");
    play.Tap("SpeedUp/Window/Sheet/Free");
    play.Run(1s);
    EXPECT_NEAR(player->TotalTimeSpeedUp.Left(), paid, 1);
  }
}

TEST_F(Economy, TheTimeAwayIsWorthMoreForDiamondsOrAVideo) {
  me.Fill({{{0, 1}, 6}});
  player->Diamonds = 5;
  play.Get<kivora::ScriptedAds>()->usualShow.seconds = 2;
  const double anHour = 0.12 * 3600 * EarningManager::ProfitPerSec().In(0);
  auto leaveForAnHour = [&] {
    play.Pause();
    play.wallClock().Advance(3600);
    play.Resume();
    play.Run(0.3s);
  };
  for (const std::string key : {"Diamonds", "Video"}) {
    const bool isVideo = key == "Video";
    leaveForAnHour();
    const double coins = player->Coins.In(0);
    play.Tap("Offline/Window/Sheet/" + key);
    play.Run(0.5s);
    if (isVideo) leaveForAnHour();  // while it is shown
    play.Run(3s);
    EXPECT_NEAR((player->Coins.In(0) - coins) / anHour, isVideo ? 2 * 7 : 3, 0.5);
  }
  leaveForAnHour();
  const double coins = player->Coins.In(0);
  play.Tap("Offline/Window/Sheet/Video");
  play.Run(0.5s);
  leaveForAnHour();
  play.Restart();  // before its end
  me.WaitForBattle();
  me.ClosePanels();
  EXPECT_NEAR((player->Coins.In(0) - coins) / anHour, 2, 0.1);
}

TEST_F(Economy, AFullSpeedUpIsNotSold) {
  player->Diamonds = 10;
  player->TotalTimeSpeedUp.Add(475);
  Open("SpeedUp");
  play.Shot("merge_defence/speed-up-full");
  play.Tap("SpeedUp/Window/Sheet/Free");
  play.Tap("SpeedUp/Window/Sheet/Diamonds");
  EXPECT_TRUE(play.IsVisible("Messages/Toast"));
  play.Run(3s);
  EXPECT_FALSE(play.IsVisible("Messages/Toast"));
  EXPECT_LT(player->TotalTimeSpeedUp.Left(), 475);
  EXPECT_EQ(player->Diamonds, 10);
  play.Run(7s);
  play.Tap("SpeedUp/Window/Sheet/Diamonds");
  EXPECT_EQ(player->Diamonds, 7);
}

TEST_F(Economy, BoxesThatWereWonWaitForFreeCells) {
  std::vector<std::pair<Cell, int>> units;
  for (int i = 0; i < 20; ++i) units.push_back({{i % 4, i / 4}, 10});
  me.Fill(units);
  PayReward(RewardId::Box, 2);
  play.Run(0.3s);
  play.Restart();
  me.WaitForBattle();
  for (int x : {0, 2}) me.Drag({x, 1}, {x + 1, 1});
  play.Run(1s);
  EXPECT_FALSE(Player::Game()->IsFreeIndexGrid()) << "both have come";
  EXPECT_EQ(player->BoxesWon, 0);
}

TEST_F(Economy, TheFreeBoxBeginsItsTimeAnewAfterAFullGrid) {
  std::vector<std::pair<Cell, int>> units;
  for (int i = 0; i < 20; ++i) units.push_back({{i % 4, i / 4}, 10});
  me.Fill(units);
  play.Run(15s);
  EXPECT_EQ(UIGameManager::InstanceAwake()->boxProgress->fill, 0) << "none is promised";
  me.Drag({0, 1}, {1, 1});
  play.Run(10s);
  EXPECT_TRUE(Player::Game()->IsFreeIndexGrid());
  play.RunUntil([] { return !Player::Game()->IsFreeIndexGrid(); }, 3s);
}

TEST_F(Economy, SettingsHoldAndLeadOn) {
  auto settings = SettingManager::InstanceAwake();
  play.Tap("Corners/Settings");
  play.Run(0.4s);
  for (const char* line : {"Sound", "Battery"})
    play.Tap(Join("Settings panel/Window/Sheet/", line, "/Switch"));
  EXPECT_FALSE(Contains::IsSoundOn);
  EXPECT_TRUE(Contains::IsBatteryOn);
  EXPECT_EQ(Time().framesPerSecond, 30);
  play.Shot("merge_defence/settings");
  for (const char* key : {"News", "Friends"}) play.Tap(Join("Sheet/Follow/", key));
  EXPECT_THAT(play.device().openedLinks,
              testing::ElementsAre(settings->_TwitterFanpage, settings->_FacebookFanpage));
  play.Tap("Sheet/Language/Choice");
  play.Run(0.4s);
  play.Shot("merge_defence/languages");
  EXPECT_FALSE(settings->IsEnable());
  EXPECT_FALSE(Find<LanguageChoice>()->Get<Button>()->interactable) << "it is in use";
}

// Each is paid once, whatever opens or closes meanwhile.
TEST_F(Economy, RewardsWaitForTheirTurn) {
  const int diamonds = player->Diamonds, each = GameData::Instance().GetLevelReward(6).diamond_reward;
  Open("SpeedUp");
  player->Level = 8;
  player->LastLevelUnlocked = 2;
  play.Run(0.5s);
  auto levels = LevelPlayerManager::InstanceAwake();
  auto units = UnlockManager::InstanceAwake();
  EXPECT_FALSE(levels->IsEnable() || units->IsEnable()) << "another panel is open";
  play.PressAt(me.Middle({0, 0}));
  me.ClosePanels();
  play.Run(0.5s);
  EXPECT_FALSE(units->IsEnable()) << "nothing is taken out of the player's hand";
  play.Release();
  play.RunUntil([this] { return play.CanTap("Unlock/Window/Sheet/Take"); }, 3s);
  play.Tap("Unlock/Window/Sheet/Take");
  play.Run(2s);
  EXPECT_TRUE(levels->IsEnable());
  play.Shot("merge_defence/level-up");
  Stored().Save();
  play.Kill();
  play.Restart();
  me.WaitForBattle();
  play.Run(2s);
  play.Close();  // pays the first one
  play.Restart();
  me.WaitForBattle();
  EXPECT_EQ(player->Diamonds, diamonds + each);
  for (const std::string key : {"Take", "Double"}) {
    play.RunUntil([&] { return play.CanTap("LevelUp/Window/Sheet/" + key); }, 3s);
    play.Tap("LevelUp/Window/Sheet/" + key);
    play.Run(0.3s);
  }
  EXPECT_EQ(player->Diamonds, diamonds + 4 * each) << "a key that is seen answers";
  EXPECT_EQ(player->LevelRewarded, 8);
}

TEST_F(Economy, TheBalloonPaysAndComesBack) {
  auto bonus = BonusManager::InstanceAwake();
  play.RunUntil([&] { return bonus->IsPresent(); }, 2s);
  play.TapWorld(bonus->transform_bonus_coins->Position().xy());
  play.Run(1s);
  me.ClosePanels();
  EXPECT_FALSE(bonus->IsPresent());
  play.Run(8s);
  play.Pause();
  play.wallClock().Advance(20);  // behind a minimised window
  play.Resume();
  me.ClosePanels();
  EXPECT_FALSE(bonus->IsPresent());
  play.RunUntil([&] { return bonus->IsPresent(); }, 4s);
}

TEST_F(Economy, ABalloonMayCarryBoxes) {
  for (BonusRow& row : const_cast<GameData&>(GameData::Instance()).BonusData)
    row = {BonusId::RandomBox, 2, 1};
  auto bonus = BonusManager::InstanceAwake();
  play.RunUntil([&] { return bonus->IsPresent(); }, 2s);
  const size_t before = Player::Game()->Nodes().size();
  play.TapWorld(bonus->transform_bonus_coins->Position().xy());
  play.Run(0.4s);
  EXPECT_EQ(bonus->label_value_get->text, "2");
  play.Tap("Bonus/Window/Sheet/Free");
  play.Run(0.5s);
  EXPECT_EQ(Player::Game()->Nodes().size() + size_t(player->BoxesWon), before + 2);
}

TEST_F(Economy, ABalloonThatIsLeftForLaterFloatsOnForAWhile) {
  auto bonus = BonusManager::InstanceAwake();
  auto touch = [&] {
    play.RunUntil([&] { return bonus->IsPresent() && !IsDialogOpen(); }, 40s);
    play.TapWorld(bonus->transform_bonus_coins->Position().xy());
    play.Run(0.4s);
  };
  while (!bonus->IsEnable()) touch();  // most carry coins, and are paid at once
  play.Tap("Bonus/Window/Sheet/Close");
  play.Run(20s);
  ASSERT_TRUE(bonus->IsPresent());
  touch();
  ASSERT_TRUE(bonus->IsEnable());
  play.Run(15s);
  EXPECT_TRUE(bonus->IsPresent()) << "the player still looks at it";
  play.Tap("Bonus/Window/Sheet/Close");
  play.RunUntil([&] { return !bonus->IsPresent(); }, 31s);
  while (!bonus->IsEnable()) touch();
  play.Tap("Bonus/Window/Sheet/Free");
  play.Run(0.5s);
  EXPECT_FALSE(bonus->IsPresent()) << "it has paid";
  play.Run(28s);
  EXPECT_FALSE(bonus->IsPresent());
}

}  // namespace
}  // namespace cardefender
