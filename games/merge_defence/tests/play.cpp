// The game as it is played.
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/unit.h"
#include "games/merge_defence/tests/player.h"

namespace cardefender {
namespace {

// From the first start: what the hand shows is done, and the bugs come.
TEST(MergeDefence, TeachesANewPlayer) {
  Player me(false);
  Play& play = me.play;
  EXPECT_EQ(player->Coins.value, 1000);
  EXPECT_FALSE(Player::Enemies()->isReady);
  EXPECT_FALSE(BonusManager::InstanceAwake()->IsPresent()) << "nothing else to look at";
  me.Listen(2);
  me.WaitForHand();
  play.Shot("merge_defence/lesson-box");
  play.Run(180s);
  EXPECT_TRUE(Player::Game()->Nodes().empty()) << "whoever takes his time still needs the cells";
  EXPECT_TRUE(play.CanTap("Screen/Buy"));
  for (const char* key : {"Keys/SpeedUp/Key", "Screen/Diamonds", "Corners/Settings"}) {
    play.Tap(key);
    EXPECT_FALSE(IsDialogOpen()) << "the other keys wait";
    EXPECT_FALSE(play.Find(key)->Get<Button>()->IsInteractable()) << "and don't click";
  }
  for (int i = 0; i < 2; ++i) {
    me.WaitForHand();
    play.Tap("Screen/Buy");
    play.Run(1s);
  }
  me.WaitForHand();
  play.Shot("merge_defence/lesson-merge");
  const std::vector<Ref<NodeComponent>> twins = Player::Game()->Nodes();
  ASSERT_GE(twins.size(), 2u);
  me.Drag(twins[0]->cell, twins[1]->cell);
  play.RunUntil([] { return player->LastLevelUnlocked == 2; }, 2s);
  play.Run(1.5s);
  play.Tap("Unlock/Window/Sheet/Take");
  me.Listen(2);
  me.WaitForHand();
  const double coins = player->Coins.value;
  play.Tap("Keys/Units/Key");
  play.Run(0.6s);
  EXPECT_GE(player->Coins.value, coins + 1000) << "the upgrade is a present";
  play.Shot("merge_defence/lesson-upgrade");
  play.Tap("Window/Sheet/Upgrade");
  play.Run(0.3s);
  EXPECT_EQ(player->GetNumberUpgradeItemProfitCoefficient(1), 1);
  play.Tap("Units/Window/Sheet/Close");
  me.Listen(1);
  me.WaitForHand();
  play.Tap("Keys/SpeedUp/Key");
  play.Run(0.6s);
  play.Tap("SpeedUp/Window/Sheet/Diamonds");
  EXPECT_EQ(player->TotalTimeSpeedUp.Left(), 150);
  play.Run(0.3s);
  play.Tap("SpeedUp/Window/Sheet/Close");
  me.Listen(1);
  me.WaitForHand();
  play.Tap("Screen/Buy");
  play.RunUntil([] { return Player::Enemies()->isReady; }, 3s);
  play.Restart();
  me.WaitForBattle();
  EXPECT_TRUE(Player::Enemies()->isReady) << "lessons are taken once";
}

// Who turns the window, moves and merges machines as he likes, and presses slowly.
TEST(MergeDefence, LessonsBearWithTheirPlayer) {
  Player me(false);
  Play& play = me.play;
  auto hand = [&] { return play.Find("Lessons/Hand")->Position().xy(); };
  me.Listen(2);
  me.WaitForHand();
  play.Resize({1280, 720});
  play.Run(0.1s);
  EXPECT_LT(Distance(hand(), UIGameManager::InstanceAwake()->GetPositionTouchBox()), 0.1f);
  play.Resize({540, 960});
  for (int i = 0; i < 2; ++i) {
    me.WaitForHand();
    play.Tap("Screen/Buy");
    play.Run(1s);
  }
  me.WaitForHand();
  std::vector<Ref<NodeComponent>> twins = Player::Game()->Nodes();
  ASSERT_EQ(twins.size(), 2u);
  me.Drag(twins[0]->cell, {3, 0});
  for (const Ref<NodeComponent>& twin : twins)
    play.RunUntil([&] { return Distance(hand(), twin->Middle()) < 0.2f; }, 2s);
  me.Drag({3, 0}, twins[1]->cell);
  play.PressAt(me.Middle(twins[1]->cell));
  play.Run(2s);
  play.Release();
  EXPECT_FALSE(IsDialogOpen()) << "the helper speaks already";
  me.Listen(1);
  play.Run(2s);
  play.Tap("Unlock/Window/Sheet/Take");
  me.Listen(1);
  me.WaitForHand();
  player->LastLevelUnlocked = 3;  // merged meanwhile
  play.Run(2s);
  EXPECT_FALSE(play.IsVisible("Lessons/Hand")) << "it would point over the window";
  play.Tap("Unlock/Window/Sheet/Take");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Lessons/Hand"));
  play.Press("Keys/Units/Key");
  play.Run(0.6s);
  play.Release();
  play.Run(0.5s);
  EXPECT_TRUE(ShopManager::InstanceAwake()->IsEnable());
}

TEST(MergeDefence, AFullGridIsSoonHelped) {
  for (uint64_t seed = 1; seed <= 6; ++seed) {
    Player me(true, {.seed = seed});
    std::vector<std::pair<Cell, int>> units;
    for (int i = 0; i < 8; ++i) units.push_back({{i % 4, i / 4}, 5});
    me.Fill(units);
    me.play.RunUntil([&] { return me.play.IsVisible("Lessons/Hand"); }, 65s);
  }
}

TEST(MergeDefence, GivesEachHintThatIsAskedFor) {
  Player me;
  for (TutorialId id : {TutorialId::HowToTouchBox, TutorialId::HowToMerge, TutorialId::HowToSpeedUp}) {
    ExecuteTutorial(id);
    me.WaitForHand();
    me.play.TapAt({270, 20});
    me.play.RunUntil([] { return !TutorialManager::InstanceAwake()->IsRunning(); }, 1s);
  }
}

TEST(MergeDefence, ASceneMayGiveALessonOfItsOwn) {
  Player me;
  const Ref<TutorialManager> lessons = TutorialManager::InstanceAwake();
  lessons->ExecuteTutorial(TutorialId::HowToTouchBox);
  me.WaitForHand();
  lessons->ExecuteTutorial(TutorialId::HowToTouchItemBack);
  me.play.Run(40s);
  EXPECT_FALSE(me.play.IsVisible("Lessons/Hand")) << "no hint comes between";
  lessons->OnCompletedTutorial();
  EXPECT_TRUE(player->IsTutorialCompleted(TutorialId::HowToTouchItemBack));
  me.play.RunUntil([&] { return me.play.IsVisible("Lessons/Hand"); }, 90s);
}

TEST(MergeDefence, TheHelperSaysWhatASceneWants) {
  Player me;
  Play& play = me.play;
  const Ref<TutorialManager> helper = TutorialManager::InstanceAwake();
  for (int i = 0; i < 2; ++i) helper->ExecuteMessage("Text_description_go_go Text_description_tap_to_open");
  me.Listen(1);
  EXPECT_EQ(helper->_TextMessageDisplay->text, Say("Text_description_tap_to_open"));
  me.Listen(1);
  EXPECT_FALSE(play.IsVisible("Lessons/Board")) << "he says it once";
  play.Tap("Keys/Units/Key");
  EXPECT_TRUE(IsDialogOpen());
  me.ClosePanels();

  Player::Game()->EnableGameOver();
  helper->ExecuteMessage("Text_description_go_go");
  me.SkipLessons();
  EXPECT_FALSE(Player::Enemies()->isReady) << "the next round begins in its own time";
}

TEST(MergeDefence, ABoxThatAHintOpensInTheHandIsOneUnit) {
  Player me;
  me.play.Run(0.5s);
  const std::vector<Ref<NodeComponent>> boxes = Player::Game()->Nodes();
  me.play.PressAt(me.Middle(boxes.at(0)->cell));
  Player::Game()->ForceUnlockAllBoxes();
  me.play.Release();
  EXPECT_EQ(Stage().FindAll<BasePlaneComponent>().size(), boxes.size());
}

TEST(MergeDefence, UnitsMergeMoveAndSwap) {
  Player me;
  Play& play = me.play;
  me.Fill({{{0, 0}, 3}, {{1, 0}, 3}, {{2, 0}, 5}, {{3, 1}, 1}});
  me.Drag({0, 0}, {1, 0});
  EXPECT_EQ(PlayerData::LoadLevelItemStatic(1, 0), 4) << "what comes of it is safe at once";
  const Amount profit = EarningManager::ProfitPerSec();  // whoever goes away now is paid by it
  // Meanwhile the others can be taken.
  me.Drag({2, 0}, {3, 0});
  EXPECT_EQ(me.LevelAt({3, 0}), 5);
  play.Run(0.6s);
  EXPECT_EQ(me.LevelAt({1, 0}), 4);
  EXPECT_EQ(me.LevelAt({0, 0}), 0);
  EXPECT_EQ(EarningManager::ProfitPerSec(), profit);
  me.ClosePanels();
  me.Drag({3, 0}, {3, 1});
  play.Run(0.3s);
  EXPECT_EQ(me.LevelAt({3, 0}), 1);
  EXPECT_EQ(me.LevelAt({3, 1}), 5);

  for (const float roll : {0.0f, 15.0f}) {
    const Amount coins = player->Coins;
    play.DragAt(me.Middle({3, 1}), me.Middle({3, 1}) + Vec2{roll, 0}, 0.05s);
    EXPECT_GT(player->Coins, coins) << "a tap pays, also when the finger rolls by " << roll;
  }

  // Dropped beside the grid it goes home; over the bin it goes away.
  play.DragAt(me.Middle({3, 1}), me.OnScreen({0, 3}));
  play.Run(0.3s);
  EXPECT_EQ(me.LevelAt({3, 1}), 5);
  play.DragAt(me.Middle({3, 1}), play.ScreenPlace("Screen/Buy"));
  play.Run(0.3s);
  EXPECT_EQ(me.LevelAt({3, 1}), 0);

  Stored().Save();
  play.Kill();
  play.Restart();
  me.WaitForBattle();
  EXPECT_EQ(me.LevelAt({1, 0}), 4);
  EXPECT_EQ(me.LevelAt({3, 0}), 1);
  EXPECT_EQ(Player::Game()->Nodes().size(), 2u);
}

// A new level brings another row, and all move along.
TEST(MergeDefence, AUnitThatIsTappedMeanwhileMovesAlong) {
  Player me;
  me.Fill({{{0, 0}, 3}});
  me.play.PressAt(me.Middle({0, 0}));
  player->Exp = contains->ExpNeedReach;
  GameActionManager::InstanceAwake()->RefreshExp();
  me.play.Release();
  const Ref<NodeComponent> unit = Player::Game()->NodeAt({0, 0});
  EXPECT_LT(Distance(unit->GetPosition(), Player::Game()->cells.GetPositionWithIndex({0, 0})), 0.01f);
}

TEST(MergeDefence, AQuickHandDropsWhereItLetsGo) {
  Player me;
  me.Fill({{{0, 0}, 3}});
  // Parts of the way: in the frame of the press, and before the last one.
  for (auto [first, second] : {std::pair{0.0f, 0.0f}, {0.0f, 0.6f}, {0.4f, 0.4f}}) {
    const Vec2 from = me.Middle({0, 0}), to = me.Middle({3, 0});
    Touches().PointerPressed(from);
    Touches().PointerMoved(Mix(from, to, first));
    me.play.Frames(1);
    if (second > first) me.play.MoveTo(Mix(from, to, second));
    Touches().PointerMoved(to);
    Touches().PointerReleased(to);
    me.play.Frames(1);
    EXPECT_EQ(me.LevelAt({3, 0}), 3);
    me.Drag({3, 0}, {0, 0});
  }
}

TEST(MergeDefence, ANewUnitIsShownOnceTheHandHasDroppedItsOwn) {
  Player me;
  me.Fill({{{0, 0}, 3}, {{1, 0}, 3}, {{2, 0}, 5}});
  player->LastLevelUnlocked = player->UnitRewarded = 3;
  me.Drag({0, 0}, {1, 0});
  me.play.PressAt(me.Middle({2, 0}));
  me.play.MoveTo(me.Middle({3, 0}), 1s);
  EXPECT_FALSE(IsDialogOpen());
  me.play.Release();
  me.play.Frames(1);
  EXPECT_TRUE(IsDialogOpen());
  EXPECT_EQ(me.LevelAt({3, 0}), 5);
}

TEST(MergeDefence, TheBestUnitsOnlySwap) {
  Player me;
  me.Fill({{{0, 0}, 30}, {{1, 0}, 30}});
  me.Drag({0, 0}, {1, 0});
  me.play.Run(0.6s);
  EXPECT_EQ(Player::Game()->Nodes().size(), 2u);
}

TEST(MergeDefence, ARoundIsWonByShooting) {
  Player me;
  me.Fill({{{0, 0}, 9}, {{1, 0}, 9}, {{2, 0}, 9}, {{3, 0}, 9}});
  me.play.RunUntil([] { return player->LevelRound == 2; }, 120s);
  EXPECT_GT(me.play.app().audio->PlayedCount("sounds/defence-shot-1"), 0) << "it is mute";
  EXPECT_EQ(player->HighLevelRound, 2);
  me.play.RunUntil([&] { return me.play.IsVisible("NewWave"); }, 2s);
  me.play.Shot("merge_defence/round-2");
  me.play.Restart();
  me.WaitForBattle();
  EXPECT_EQ(player->LevelRound, 2);
}

TEST(MergeDefence, WhoeverGetsThroughCostsCoinsAndARound) {
  Player me;
  player->LevelRound = player->HighLevelRound = 7;
  Player::Enemies()->ReloadLevel(7);
  player->Coins = {2, 3};
  me.play.RunUntil([] { return Player::Game()->IsBetweenRounds(); }, 60s);
  EXPECT_NEAR(player->Coins.In(3), 1.96, 1e-9);
  EXPECT_EQ(player->LevelRound, 6);
  EXPECT_EQ(player->HighLevelRound, 7);
  me.play.Run(1.8s);
  me.play.Shot("merge_defence/round-lost");
  me.play.RunUntil([] { return !Player::Game()->IsBetweenRounds(); }, 10s);
  EXPECT_EQ(Player::Enemies()->GetWaves().LevelRound(), 6);

  auto lose = [&] {
    const Amount before = player->Coins;
    Player::Game()->EnableGameOver();
    me.play.Run(12s);
    return player->Coins < before;
  };
  EXPECT_FALSE(lose()) << "nobody has touched the game since";
  me.play.TapAt({270, 700});
  EXPECT_TRUE(lose());
}

// The last one that gets through has not been beaten.
TEST(MergeDefence, TheLastEnemyCanStillWin) {
  Player me;
  player->LevelRound = 1;
  me.play.RunUntil([] { return Player::Game()->IsBetweenRounds(); }, 60s);
  me.play.RunUntil([] { return !Player::Game()->IsBetweenRounds(); }, 12s);
  EXPECT_EQ(player->LevelRound, 1);
}

// Scenes may leave out enemies, and what flies to the purse.
TEST(MergeDefence, AFieldWithoutEnemiesAndFlightsPaysAndGoesOn) {
  Player me;
  auto remove = [](auto manager) {
    manager->isPersistent = true;  // else its object would go with it
    manager->Component::DestroyNow();
  };
  remove(Player::Enemies());
  remove(GameActionManager::InstanceAwake());
  const int diamonds = player->Diamonds;
  PayReward(RewardId::Diamonds, 3);
  PayReward(RewardId::Cash, 5);
  EXPECT_EQ(me.play.TextOf("Diamonds/Face/Label"), std::to_string(diamonds + 3));
  EXPECT_EQ(me.play.TextOf("Purse/Coins"), AppendFromCashUnit(player->Coins));
  Player::Game()->EnableGameOver();
  me.play.RunUntil([] { return !Player::Game()->IsBetweenRounds(); }, 12s);
  EXPECT_FALSE(Player::Game()->IsBetweenRounds());
}

TEST(MergeDefence, CoinsOnTheirWayAreNotLost) {
  Player me;
  player->Coins = {1000};
  Player::Game()->FxEarnCoin({600}, {});
  me.play.Run(0.1s);
  EXPECT_EQ(me.play.TextOf("Purse/Coins"), "$1000");
  Stored().Save();
  me.play.Kill();
  me.play.Restart();
  me.WaitForBattle();
  EXPECT_EQ(player->Coins.value, 1600);

  Player::Game()->FxDisplayEarnCoin({500}, {});  // what units earn, too, but for the last moments
  me.play.Run(4s);
  me.play.Kill();
  me.play.Restart();
  me.WaitForBattle();
  EXPECT_GE(player->Coins.value, 2100);
}

TEST(MergeDefence, CoinsScatterInSight) {
  Player me;
  const Vec2 balloon{3.9f, 5}, lowestUnit{-1.95f, -5.7f};
  for (int i = 0; i < 20; ++i) Player::Game()->FxEarnCoin({6}, i % 2 ? balloon : lowestUnit);
  me.play.Frames(1);
  int coins = 0;
  for (const Ref<PoolComponent>& one : Stage().FindAll<PoolComponent>()) {
    if (one->poolID != PoolId::FxItem_Coins) continue;
    ++coins;
    const Vec2 place = one->object->Position().xy();
    EXPECT_LT(place.x, 5) << "the window ends at 5.4";
    EXPECT_FALSE(me.play.Find("Screen/Buy")->WorldBounds().Contains(place));
  }
  EXPECT_EQ(coins, 120);
}

TEST(MergeDefence, HoursAwayArePaidOnce) {
  Player me;
  Play& play = me.play;
  me.Fill({{{0, 0}, 6}, {{1, 1}, 6}});
  play.Pause();
  const Amount profit = EarningManager::ProfitPerSec(), before = player->Coins;
  play.wallClock().Advance(2 * 3600);  // the minimised window is closed without another look
  play.Close();
  play.wallClock().Advance(3600);
  // Whoever loses the program with the panel open gets it the next time.
  play.Restart();
  me.WaitForBattle();
  EXPECT_TRUE(OfflineManager::InstanceAwake()->IsEnable());
  play.Kill();
  play.Restart();
  me.WaitForBattle();
  play.Run(0.5s);
  play.Shot("merge_defence/welcome-back");
  ASSERT_TRUE(OfflineManager::InstanceAwake()->IsEnable());
  play.Tap("Offline/Window/Sheet/Take");
  play.Run(1.5s);
  EXPECT_GT(player->Coins.In(0), before.In(0) + profit.In(0) * 3 * 3600 * 0.119);
  play.Close();
  play.wallClock().Advance(50);
  play.Restart();
  me.WaitForBattle();
  EXPECT_FALSE(OfflineManager::InstanceAwake()->IsEnable()) << "a look at the catalogue is no absence";
}

TEST(MergeDefence, HoursBehindAMinimisedWindowArePaid) {
  Player me;
  Play& play = me.play;
  me.Fill({{{0, 1}, 6}});
  auto offline = OfflineManager::InstanceAwake();
  auto minimiseFor = [&](double seconds) {
    play.Pause();
    play.wallClock().Advance(seconds);
    play.Resume();
    play.Run(0.3s);
  };
  minimiseFor(50);
  EXPECT_FALSE(offline->IsEnable()) << "that was no absence";
  play.Tap("Keys/Units/Key");
  minimiseFor(3600);
  EXPECT_FALSE(offline->IsEnable()) << "the player is busy";
  play.Run(61s);  // long enough for the time to be noted
  play.Tap("Units/Window/Sheet/Close");
  play.Run(0.3s);
  ASSERT_TRUE(offline->IsEnable());
  const Amount perSecond = EarningManager::ProfitPerSec();
  player->TotalTimeMoreCash.Add(60);  // it runs out meanwhile
  play.Run(1.1s);
  minimiseFor(3600);
  const Amount before = player->Coins;
  play.Tap("Offline/Window/Sheet/Take");
  EXPECT_NEAR((player->Coins.In(0) - before.In(0)) / perSecond.In(0), 2 * 3600 * 0.12, 10);
  minimiseFor(0);
  EXPECT_FALSE(offline->IsEnable());

  play.RunUntil([&] { return play.IsVisible("Lessons/Hand"); }, 60s);  // a hint for who does nothing
  minimiseFor(3600);
  EXPECT_TRUE(offline->IsEnable());
  EXPECT_FALSE(play.IsVisible("Lessons/Hand")) << "it would point over the window";
}

TEST(MergeDefence, RemindsWhoeverIsAway) {
  Player me;
  Play& play = me.play;
  play.wallClock().Set(Date{2025, 3, 1, 20, 0, 0}.Seconds());
  play.Pause();
  const std::vector<Notice>& notices = play.device().Notices();
  ASSERT_EQ(notices.size(), 2u);
  EXPECT_EQ(notices[0].at - GetUtcTime(), 4 * 3600 - 1 + 36000);
  EXPECT_EQ(notices[1].at - notices[0].at, 2 * 86400);
  play.Resume();
  EXPECT_TRUE(notices.empty());
  play.Restart();
  me.WaitForBattle();
  EXPECT_TRUE(notices.empty()) << "what was planned at the end goes at the next start";
  Contains::IsNotificationOn.Set(false);
  play.Pause();
  EXPECT_TRUE(notices.empty());
}

TEST(MergeDefence, OffersAnUpdateUntilItIsDeclined) {
  const char* maySkip = "false";
  Player me(false, {.beforeScene = [&](App&) {
              kivora::Remote().fetched = {{"update_version", "3000000000"}, {"update_skip", maySkip}};
              kivora::Remote().isUpdated = true;
            }});
  auto waitForIt = [&] {
    me.play.RunUntil([&] { return me.play.IsVisible("Messages/Question"); }, 2s);
    me.play.Run(0.3s);
  };
  waitForIt();
  me.play.Key(Key::kEscape);
  me.play.Run(0.5s);
  EXPECT_TRUE(me.play.IsVisible("Messages/Question")) << "it can't be declined";
  maySkip = "true";
  me.play.Restart();
  me.WaitForBattle();
  waitForIt();
  me.play.Shot("merge_defence/update");
  me.play.Tap("Question/Sheet/Close");
  me.play.Restart();
  me.WaitForBattle();
  me.play.Run(0.5s);
  EXPECT_FALSE(me.play.IsVisible("Messages/Question"));
}

TEST(MergeDefence, SpeaksEnglishWhereALanguageIsMissing) {
  Player me;
  player->SaveDefaultLanguage("xx");
  me.play.ExpectError("no texts in the language xx");
  me.play.Restart();
  me.WaitForBattle();
  me.play.Tap("Corners/Settings");
  me.play.Run(0.3s);
  EXPECT_EQ(me.play.TextOf("Sheet/Language/Label"), "Language");
  EXPECT_EQ(SettingManager::InstanceAwake()->language->text, "English");
}

TEST(MergeDefence, CoversNoCatalogueWhenItIsLeftWhileItLoads) {
  Play play("merge_defence");
  play.Run(0.4s);
  EXPECT_TRUE(play.IsVisible("Loading/Cover"));
  hub->onReturnBegins();
  play.Run(0.1s);
  EXPECT_FALSE(play.IsVisible("Loading/Cover"));
}

TEST(MergeDefence, FindsItsPlaceInAnyWindow) {
  Player me;
  me.Fill({{{0, 0}, 4}, {{1, 0}, 4}, {{3, 1}, 12}});
  for (Vec2 size : {Vec2{1280, 720}, {540, 1170}, {540, 960}}) {
    me.play.Resize(size);
    me.play.Run(2s);
    MessageManager::InstanceAwake()->ShowNotice("Mission done!", Icon("missions", MissionId::Merge));
    me.play.Run(0.3s);
    const Ref<Object> lanes = me.play.Find("Field/Lanes");
    const Rect field = Rect::Around(lanes->Position().xy(), lanes->Get<SpriteView>()->Bounds().Size());
    EXPECT_FALSE(me.play.Find("Messages/Notice")->WorldBounds().Overlaps(field)) << "enemies are seen";
    me.play.Shot(Join("merge_defence/window-", int(size.x), "x", int(size.y)));
    me.Drag({3, 1}, {2, 1});
    me.play.Run(0.3s);
    EXPECT_EQ(me.LevelAt({2, 1}), 12);
    me.Drag({2, 1}, {3, 1});
    me.play.Run(0.3s);
  }
}

}  // namespace
}  // namespace cardefender
