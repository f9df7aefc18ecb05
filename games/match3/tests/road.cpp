// The road around the board as it is played: first steps, results, boosters, coins, lives and rewards.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "engine/scene/builder.h"
#include "engine/scene/data.h"
#include "engine/store/files.h"
#include "engine/ui/scrim.h"
#include "games/match3/board/run.h"
#include "games/match3/configure.h"
#include "games/match3/saved.h"
#include "games/match3/screens/level_popup.h"
#include "games/match3/screens/map.h"
#include "games/match3/screens/rewards.h"
#include "games/match3/screens/tutorial.h"
#include "games/match3/screens/wheel.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/scripted_ads.h"

namespace duvovorarevuvuvi {
namespace {

using testing::StartsWith;

class Road : public testing::Test {
 protected:
  // Opens the map, and from there a level.
  void Open(int level) {
    saved().SaveOpendedLevel(level);
    Configure::instance->life = 5;
    Configure::instance->autoPopup = level;
    Stage().Load("Map");
    play.Run(1.5s);
  }
  Ref<Board> Start(int level) {
    Open(level);
    if (Help::instance) Help::instance->SelfDisactive();
    play.Run(0.1s);
    play.Tap("Sheet/Play");
    play.Run(3.5s);
    return play.Get<Board>();
  }
  GameData& saved() { return *GameData::instance; }
  bool IsOpen(const char* popup) { return bool(Popup::Opened(Join(popup, "(Clone)"))); }
  void Restart() {
    play.Restart();
    scope.emplace(play.app());
  }

  Play play{"match3", "Map", {.beforeScene = kivora::ScriptedAds::Start}};
  std::optional<App::Scope> scope{play.app()};
};

// --- First steps ---

TEST_F(Road, FirstStepsLeadThroughTheirLevels) {
  const auto help = [] { return Ref<Help>(Help::instance); };
  const auto stepNow = [&] {
    for (const HelpStep& one : help()->steps) {
      if (one.level == LevelLoader::instance->level && one.step == help()->step) return one;
    }
    return HelpStep();
  };
  std::map<int, int> seen;  // steps by level
  for (const HelpStep& last : std::vector(help()->steps)) {
    if (seen.contains(last.level)) continue;
    Open(last.level);
    if (help()->current) {
      play.Shot(Join("match3/step-", last.level));
      play.Tap("Boosters/" + stepNow().target);
      ++seen[last.level];
    }
    play.Run(0.2s);
    play.Tap("Sheet/Play");
    play.Run(3.2s);
    const Ref<Board> board = play.Get<Board>();
    const int moves = board->moveLeft;
    int swaps = 0;
    while (help()->current) {
      const HelpStep step = stepNow();
      play.Run(0.3s);
      play.Shot(Join("match3/step-", last.level, "-", step.step));
      ++seen[last.level];
      const auto place = [&](const std::array<int, 2>& cell) {
        return Camera::Main()->ToScreen(board->NodeLocalPosition(cell[0], cell[1]));
      };
      if (!step.swap.empty()) {
        play.DragAt(place(step.swap[1]), place(step.swap[1]) + Vec2{60, 0}, 0.1s);  // not what was asked for
        play.DragAt(place(step.swap[0]), place(step.swap[1]), 0.1s);
        ++swaps;
      } else if (play.IsVisible("Row/Next")) {
        play.Tap("Row/Next");
      } else if (!step.target.empty()) {
        play.Tap("Boosters/" + step.target);
      } else if (!step.cells.empty()) {
        play.TapAt(place(step.cells.front()));
        play.TapAt(place((step.then.empty() ? step.cells : step.then).back()));
      } else {
        play.Tap("Row/Skip");
      }
      play.Run(0.3s);
      play.RunUntil([&] { return board->IsSettled(); });
      play.Run(0.3s);
    }
    EXPECT_FALSE(help()->help) << last.level;
    EXPECT_EQ(board->moveLeft, moves - swaps) << last.level;
  }
  for (const HelpStep& step : help()->steps) EXPECT_GE(seen[step.level], step.step) << step.level;
}

TEST_F(Road, TheNextStepOfALessonDarkensNoBannerAndBeginsItsPull) {
  Open(1);
  play.Tap("Sheet/Play");
  play.Run(3.5s);
  ASSERT_TRUE(Help::instance->ShowNext(HelpCue::kNext));
  EXPECT_EQ(Scrim::AllShown().size(), 1);
  const Vec3 hand = play.Find("Level 1 Step 2/Hand")->Position();
  EXPECT_LT(Distance(hand.xy(), play.Get<Board>()->NodeLocalPosition(0, 5).xy()), 0.01f);
}

TEST_F(Road, TheLessonOfTheMapWaitsForTheLatestLevel) {
  saved().SaveOpendedLevel(10);
  Configure::instance->autoPopup = 5;
  Stage().Load("Map");
  play.Run(1.5s);
  ASSERT_TRUE(IsOpen("LevelPopup"));
  EXPECT_FALSE(Help::instance->current);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  play.Get<MapScene>()->OpenLevel(10);
  play.Run(1s);
  EXPECT_TRUE(Help::instance->current);
  play.Key(Key::kEscape);
  EXPECT_FALSE(IsOpen("LevelPopup")) << "one press closes both";
}

TEST_F(Road, TheLessonOfTheBasketsStaysWhileOnePlays) {
  Open(13);
  play.Tap("Sheet/Play");
  play.Run(3.5s);
  play.Tap("Row/Next");
  Help::instance->Hide();  // as a swap does
  play.Run(0.5s);
  EXPECT_TRUE(play.CanTap("Row/Skip"));
  play.Tap("Row/Skip");
  play.Run(0.5s);
  EXPECT_FALSE(Help::instance->current);
}

TEST_F(Road, TheLessonOfTheOvenBringsALemonToItsBasket) {
  const Ref<Board> board = Start(25);
  play.Tap("Boosters/Oven");
  play.Run(0.3s);
  const auto tap = [&](int row) {
    play.TapAt(Camera::Main()->ToScreen(board->NodeLocalPosition(row, 1)));
    play.Run(0.2s);
  };
  tap(2);  // not what was asked for
  tap(0);
  play.Resize({1280, 720});
  play.Frames(2);
  play.Shot("match3/lesson-oven");
  EXPECT_FALSE(play.IsVisible("Level 25 Step 2/Hand"));
  EXPECT_TRUE(play.IsVisible("Level 25 Step 2/SecondHand"));
  tap(7);
  play.RunUntil([&] { return board->IsSettled(); });
  EXPECT_EQ(board->targetLeft[0], 1);
}

// --- Results ---

TEST_F(Road, AWinLeadsToTheNextLevelAndGivesTheLifeBack) {
  saved().SaveLevelStatistics(8, 400, 0);
  const Ref<Board> board = Start(8);
  EXPECT_EQ(Configure::instance->life, 4);
  const int coins = saved().GetPlayerCoin();
  board->score = 500;
  board->targetLeft = {};
  board->moveLeft = 1;
  board->FindMatches();
  play.RunUntil([&] { return IsOpen("WinPopup"); });
  play.Run(1s);
  EXPECT_FALSE(play.IsVisible("Sheet/Next"));
  EXPECT_TRUE(play.IsVisible("Sheet/NewBest"));
  const int score = board->score;
  play.RunUntil([&] { return play.IsVisible("Sheet/Next"); }, 5s);
  EXPECT_EQ(Configure::instance->life, 5);
  EXPECT_EQ(play.TextOf("Bonus/Amount"), Join(saved().GetPlayerCoin() - coins));
  play.Tap("Sheet/Next");
  play.Run(2s);
  EXPECT_EQ(play.TextOf("LevelPopup(Clone)/Sheet/Title"), "Level 9");
  EXPECT_EQ(saved().GetOpendedLevel(), 9);
  EXPECT_FALSE(play.IsVisible("Sheet/Best")) << "it has never been won";
  Open(8);
  EXPECT_EQ(play.TextOf("Best/Label"), Grouped(score));
  const char* const kOnTheTile = "duvovorarevuvuvi_opened_level";
  EXPECT_EQ(Stored().GetInt(kOnTheTile), 8);
  Stored().Delete(kOnTheTile);
  Restart();
  EXPECT_EQ(Stored().GetInt(kOnTheTile), 8) << "also for who played before it was kept";
}

TEST_F(Road, AStarOfTheFireworkIsKeptAtOnce) {
  const Ref<Board> board = Start(8);
  const int coins = saved().GetPlayerCoin(), first = LevelLoader::instance->scoreStar[0];
  board->score = first - 1;
  board->targetLeft = {};
  board->FindMatches();
  play.RunUntil([&] { return board->score >= first; });
  EXPECT_EQ(board->state, GAME_STATE::PRE_WIN_AUTO_PLAYING);
  play.Kill();
  Restart();
  EXPECT_EQ(saved().GetLevelStar(8), 1);
  EXPECT_EQ(saved().GetPlayerCoin(), coins + 5);
}

TEST_F(Road, ALossOffersMoreMovesOrTheNextLevel) {
  const Ref<Board> board = Start(8);
  const auto lose = [&] {
    board->moveLeft = 0;
    board->FindMatches();
    play.RunUntil([&] { return IsOpen("LosePopup"); });
    play.Run(0.3s);
    play.TapAt(play.ScreenPlace("Sheet/Keep"));  // meant for the board
    play.Run(0.5s);
  };
  saved().SavePlayerCoin(160);
  lose();
  const Vec2 keep = play.ScreenPlace("Sheet/Keep");
  for (int i = 0; i < 3; ++i) play.TapAt(keep);  // an impatient finger pays once
  play.Run(0.5s);
  EXPECT_EQ(saved().GetPlayerCoin(), 110);
  EXPECT_EQ(board->moveLeft, 5);
  EXPECT_EQ(play.TextOf("Top/Moves"), "5");
  EXPECT_TRUE(board->IsSettled());

  lose();
  const Vec2 skip = play.ScreenPlace("Sheet/Skip");
  for (int i = 0; i < 3; ++i) play.TapAt(skip);
  play.Run(2s);
  EXPECT_EQ(saved().GetPlayerCoin(), 10);
  EXPECT_EQ(play.TextOf("LevelPopup(Clone)/Sheet/Title"), "Level 9");
  EXPECT_EQ(Configure::instance->life, 4);
}

TEST_F(Road, ALevelThatOpensNoOtherCanBeSkippedOnlyForStars) {
  const int last = Configure::instance->maxLevel;
  for (const int level : {last, 8}) {
    const Ref<Board> board = Start(level);
    saved().SaveOpendedLevel(last);
    saved().SavePlayerCoin(100);
    for (const int stars : {0, 1}) {
      board->score = stars * LevelLoader::instance->scoreStar[0];
      board->moveLeft = 0;
      board->FindMatches();
      play.RunUntil([&] { return IsOpen("LosePopup"); });
      play.Run(0.7s);
      EXPECT_EQ(play.IsVisible("Sheet/Skip"), stars > 0) << level;
      play.Tap("Sheet/Keep");
      play.Run(0.5s);
    }
  }
}

TEST_F(Road, TooFewCoinsLeadToTheShopWhoseVideoPaysAlsoWhenItHasClosed) {
  const Ref<Board> board = Start(8);
  saved().SavePlayerCoin(45);
  board->moveLeft = 0;
  board->FindMatches();
  play.Run(1s);
  play.Tap("Sheet/Keep");
  play.Run(0.5s);
  ASSERT_TRUE(IsOpen("LosePopup"));
  play.Get<kivora::ScriptedAds>()->usualShow.seconds = 2;
  play.Tap("Sheet/Watch");
  play.Run(0.2s);
  Popup::Close("LosePopup(Clone)");
  play.Run(3s);
  EXPECT_EQ(saved().GetPlayerCoin(), 55);
}

TEST_F(Road, IsAsLongAsThereAreLevels) {
  Configure::instance->maxLevel = 230;
  saved().SaveOpendedLevel(230);
  Stage().Load("Map");
  play.Run(0.5s);
  play.Tap(play.Get<MapScene>()->levels->Child(230));
}

TEST_F(Road, TheBackKeyClosesWhatIsOpenAndHaltsALevel) {
  Open(12);
  ASSERT_TRUE(IsOpen("LevelPopup"));
  const Ref<Object> person = play.Find("Person");
  const Vec3 waiting = person->Position();
  play.Run(0.5s);
  EXPECT_EQ(person->Position(), waiting) << "what a window hides rests";
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_FALSE(IsOpen("LevelPopup"));
  EXPECT_NE(person->Position(), waiting);
  const Ref<Board> board = Start(14);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_EQ(board->state, GAME_STATE::OPENING_POPUP);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(board->IsSettled());
  Open(14);
  play.Tap("Sheet/Play");
  for (int i = 0; i < 2; ++i) {
    play.Key(Key::kEscape);
    play.Run(0.15s);
  }
  ASSERT_FALSE(play.app().HasQuit()) << "the level is paid for, and on its way";
  play.Run(1s);
  Stage().Load("Map");
  play.Run(1s);
  play.Key(Key::kEscape);
  EXPECT_TRUE(play.app().HasQuit());
}

// --- Boosters ---

TEST_F(Road, ABoosterCostsOneChargeAndNoMove) {
  using Cell = std::array<int, 2>;
  struct Case {
    const char* key;
    int GameData::*count;
    std::vector<Cell> taps, gone;
  };
  const Case cases[] = {
      {"Single", &GameData::singleBreaker, {{3, 3}}, {{3, 3}}},
      {"Row", &GameData::rowBreaker, {{3, 3}}, {{3, 0}, {3, 3}, {3, 7}}},
      {"Column", &GameData::columnBreaker, {{3, 3}}, {{0, 3}, {3, 3}, {6, 3}}},
      {"Rainbow", &GameData::rainbowBreaker, {{3, 3}}, {{3, 3}}},
      {"Oven", &GameData::ovenBreaker, {{3, 3}, {5, 5}}, {}},
  };
  const Ref<Board> board = Start(26);
  const int moves = board->moveLeft;
  for (const Case& c : cases) {
    SCOPED_TRACE(c.key);
    const auto at = [&](const Cell& cell) { return board->GetNode(cell[0], cell[1])->item; };
    const auto press = [&] {
      play.Tap(Join("Boosters/", c.key));
      play.Run(0.4s);
    };
    press();
    press();
    EXPECT_EQ(board->booster, BOOSTER_TYPE::NONE) << "pressed again it is put away";
    play.Tap(Join("Boosters/", c.key));
    press();
    EXPECT_NE(board->booster, BOOSTER_TYPE::NONE) << "a double click takes it once";
    Items gone;
    for (const Cell& cell : c.gone) gone.push_back(at(cell));
    const Ref<Item> first = at(c.taps.front()), last = at(c.taps.back());
    for (const Cell& cell : c.taps) {
      const Vec2 place = Camera::Main()->ToScreen(board->NodeLocalPosition(cell[0], cell[1]));
      for (int click = 0; click < 2; ++click) play.TapAt(place);
    }
    play.Run(0.25s);
    play.Shot(Join("match3/booster-", c.key));
    if (c.taps.size() > 1) {
      EXPECT_TRUE(!first || first->node == board->GetNode(5, 5));
      EXPECT_TRUE(!last || last->node == board->GetNode(3, 3));
    }
    play.RunUntil([&] { return board->IsSettled(); });
    for (const Ref<Item>& item : gone) EXPECT_FALSE(item);
    EXPECT_EQ(saved().*c.count, 2);
    EXPECT_EQ(board->moveLeft, moves);
    EXPECT_EQ(board->booster, BOOSTER_TYPE::NONE);
  }
}

TEST_F(Road, AKeyThatIsPressedWhileTheBoardIsBusyWaitsForIt) {
  const Ref<Board> board = Start(26);
  board->FindMatches();
  play.Tap("Boosters/Row");
  EXPECT_FALSE(board->IsSettled());
  play.Run(1s);
  EXPECT_EQ(board->booster, BOOSTER_TYPE::ROW_BREAKER);
}

TEST_F(Road, ABoosterThatIsBoughtIsArmedAtOnce) {
  const Ref<Board> board = Start(26);
  saved().SaveSingleBreaker(0);
  saved().SavePlayerCoin(45);
  play.Tap("Boosters/Single");
  play.Run(0.5s);
  const Vec2 large = play.ScreenPlace("Sheet/Large");
  for (int i = 0; i < 3; ++i) play.TapAt(large);
  play.Run(0.5s);
  EXPECT_EQ(saved().GetPlayerCoin(), 0);
  EXPECT_EQ(saved().GetSingleBreaker(), 8);
  EXPECT_EQ(board->booster, BOOSTER_TYPE::SINGLE_BREAKER);
  EXPECT_EQ(board->state, GAME_STATE::WAITING_USER_SWAP);
}

TEST_F(Road, ABoosterThatIsBoughtInItsLessonEndsIt) {
  saved().SaveSingleBreaker(0);
  saved().SavePlayerCoin(45);
  Open(7);
  play.Tap("Sheet/Play");
  play.Run(3.5s);
  ASSERT_TRUE(Help::instance->current);
  play.Tap("Boosters/Single");
  play.Run(0.5s);
  play.Shot("match3/lesson-buys");
  play.Tap("Sheet/Close");
  play.Run(0.5s);
  play.Tap("Boosters/Single");  // as the lesson still says
  play.Run(0.5s);
  play.Tap("Sheet/Large");
  play.Run(0.5s);
  play.Shot("match3/lesson-bought");
  const Ref<Board> board = play.Get<Board>();
  EXPECT_EQ(board->booster, BOOSTER_TYPE::SINGLE_BREAKER);
  play.TapAt(Camera::Main()->ToScreen(board->NodeLocalPosition(0, 0)));
  play.RunUntil([&] { return board->IsSettled(); });
  EXPECT_FALSE(Help::instance->help);
  EXPECT_EQ(saved().GetSingleBreaker(), 7);
}

TEST_F(Road, WhatIsTakenAlongIsUsedUpByTheLevel) {
  Open(24);
  saved().SaveBeginRainbow(0);
  play.Tap("Boosters/FiveMoves");
  play.Tap("Boosters/Bomb");
  play.Run(0.4s);
  play.Tap("Boosters/Bomb");  // better not
  play.Tap("Boosters/Rainbow");
  play.Run(0.5s);
  play.Tap("Sheet/Small");
  play.Run(0.5s);
  EXPECT_TRUE(Configure::instance->beginRainbow) << "what was bought is chosen";
  play.Tap("Sheet/Play");
  play.Run(3s);
  const Ref<Board> board = play.Get<Board>();
  EXPECT_EQ(play.TextOf("Top/Moves"), Join(board->moveLeft));
  EXPECT_EQ(board->moveLeft, LevelLoader::instance->moves + 5);
  const Pieces pieces = board->GetListItems();
  EXPECT_EQ(std::count_if(pieces.begin(), pieces.end(), [](Item* item) { return item->IsRainbow(); }), 1);
  EXPECT_EQ(saved().GetBeginFiveMoves(), 2);
  EXPECT_EQ(saved().GetBeginRainbow(), 2);
  EXPECT_EQ(saved().GetBeginBombBreaker(), 3);

  Open(24);
  play.Tap("Boosters/Bomb");
  play.Tap("Sheet/Play");
  play.Run(3s);
  EXPECT_EQ(saved().GetBeginRainbow(), 2);
  EXPECT_EQ(saved().GetBeginBombBreaker(), 2);
}

TEST_F(Road, ABoosterThatDoesNotExistDoesNothing) {
  Open(24);
  for (const int booster : {0, 4}) play.Get<UILevelPopup>()->BeginBoosterClick(booster);
  const Ref<PopupOpener> shop = Object::Create("Shop")->Add<PopupOpener>();
  shop->popupPrefab = Stage().Home()->Load<Object>("popups/booster");
  shop->OpenPopup();
  play.Run(0.5s);
  play.Tap("Sheet/Large");
  EXPECT_EQ(saved().GetPlayerCoin(), 100);
}

TEST_F(Road, AVideoBringsCoinsWhereTheyAreMissing) {
  const Ref<Board> board = Start(8);
  board->moveLeft = 0;
  board->FindMatches();
  play.RunUntil([&] { return play.IsVisible("Coins/Coins"); });
  EXPECT_TRUE(play.IsVisible("Coins/Video")) << "the row would move when it comes";
  play.Run(1s);
  play.Shot("match3/lost");
  play.Tap("Coins/Video");
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Coins/Coins/Label"), "110");
}

// As the hub does it: the videos are its own and go on.
TEST_F(Road, AVideoMayEndAfterTheGameWasLeft) {
  const Ref<kivora::ScriptedAds> ads = play.Get<kivora::ScriptedAds>();
  ads->usualShow.seconds = 2;
  const auto leave = [&] {
    for (const Ref<Scene>& scene : {Stage().Active(), Stage().Kept()}) {
      for (const Ref<Object>& root : scene->Roots()) {
        if (root != ads->object) root->Destroy();
      }
    }
    play.Run(3s);
    EXPECT_FALSE(GameData::instance);
    Stage().Load("Map");
    play.Run(1s);
    EXPECT_EQ(saved().GetPlayerCoin(), 100);
  };
  play.Tap("Head/Coins");
  play.Run(0.5s);
  play.Tap("Sheet/Watch");
  leave();
  const Ref<Board> board = Start(8);
  board->moveLeft = 0;
  board->FindMatches();
  play.RunUntil([&] { return play.CanTap("Coins/Video"); });  // an ad may come first
  play.Tap("Coins/Video");
  leave();
}

// --- Lives ---

TEST_F(Road, LivesComeBackAlsoWhileNobodyPlays) {
  struct Case {
    int life;
    float timer;
    double away;  // seconds
    int lifeAfter;
    float timerAfter;
  };
  const Case cases[] = {{4, 1000, 500, 4, 500},  {3, 10, 100, 4, 1710},      {3, 1800, 4000, 5, 0},
                        {0, 600, 6100, 4, 1700}, {2, 600, 30 * 86400, 5, 0}, {1, 0, 1000, 1, 800},
                        {2, 9000, 100, 2, 1700}, {4, 100, -3600, 4, 100}};
  for (const Case& c : cases) {
    Configure::instance->life = c.life;
    Configure::instance->timer = c.timer;
    play.Pause();
    play.wallClock().Advance(c.away);
    play.Resume();
    play.Frames(1);
    EXPECT_EQ(Configure::instance->life, c.lifeAfter) << c.away;
    EXPECT_NEAR(Configure::instance->timer, c.timerAfter, 1) << c.away;
  }
  EXPECT_EQ(play.TextOf("LifeBar/Timer"), "01:40");

  play.Get<kivora::ScriptedAds>()->shows = {{.seconds = 20}};
  kivora::ads::ShowRewardedVideo([](bool) {});  // they come back behind it, too
  play.Run(30s);
  play.wallClock().Advance(20);
  play.app().WakeUp();
  play.Frames(1);
  EXPECT_NEAR(Configure::instance->timer, 50, 2) << "while the computer slept, too, each second counts once";
  play.Pause();
  play.wallClock().Advance(20);
  Restart();
  play.Frames(1);
  EXPECT_NEAR(Configure::instance->timer, 30, 2) << "a minimised window was closed";

  Configure::instance->lifeRecoveryMinute = 0;
  Configure::instance->life = 1;
  Stage().Load("Map");
  play.Run(0.1s);
  EXPECT_EQ(play.TextOf("LifeBar/Timer"), "5/5") << "where they take no time";
}

TEST_F(Road, ALevelThatIsLeftHasCostItsLife) {
  Start(8);
  play.Kill();
  Restart();
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Heart/Count"), "4");
  EXPECT_THAT(play.TextOf("LifeBar/Timer"), StartsWith("29:"));
  play.wallClock().Advance(1800);
  Start(8);
  Configure::instance->life = 0;
  Open(8);
  Configure::instance->life = 0;
  play.Tap("Sheet/Play");
  play.Run(0.5s);
  ASSERT_TRUE(IsOpen("LifePopup"));
  play.Tap("Sheet/Refill");
  play.Run(0.2s);
  EXPECT_EQ(Configure::instance->life, 5);
  EXPECT_EQ(saved().GetPlayerCoin(), 50);
  Configure::instance->recoveryCostPerLife = 0;
  Configure::instance->life = 3;
  play.Run(0.2s);
  play.Tap("Sheet/Refill");
  EXPECT_EQ(Configure::instance->life, 5) << "also for nothing";
}

TEST_F(Road, TheSettingsCloseAlsoWhereNoBoardStands) {
  const Ref<PopupOpener> settings = Object::Create("Settings")->Add<PopupOpener>();
  settings->popupPrefab = Stage().Home()->Load<Object>("popups/settings");
  settings->OpenPopup();
  play.Run(0.5s);
  play.Tap("Sheet/Continue");
  play.Run(0.5s);
  EXPECT_FALSE(settings->IsOpen());
}

// --- Rewards ---

TEST_F(Road, DailyRewardsClimbWithDaysInARow) {
  struct Visit {
    double hours;  // since the last one
    int day;       // that can be claimed; 0: none
  };
  const Visit visits[] = {{0, 1},  {23, 0}, {2, 2},  {30, 3}, {50, 1}, {25, 2},
                          {25, 3}, {25, 4}, {25, 5}, {25, 6}, {25, 7}, {25, 1}};
  const std::vector<int> rewards = DailyRewards::instance->rewards;
  for (const Visit& visit : visits) {
    play.Pause();
    play.wallClock().Advance(visit.hours * 3600);
    play.Resume();
    play.Tap("Keys/Daily");
    play.Run(0.5s);
    EXPECT_EQ(DailyRewards::instance->availableReward, visit.day);
    const int coins = saved().GetPlayerCoin();
    if (visit.day > 0) {
      const Vec2 claim = play.ScreenPlace("Sheet/Claim");
      for (int i = 0; i < 2; ++i) play.TapAt(claim);
      play.Run(0.5s);
      EXPECT_EQ(saved().GetPlayerCoin(), coins + rewards.at(size_t(visit.day) - 1));
      play.Key(Key::kEscape);
      play.Run(0.3s);
    } else {
      EXPECT_THAT(play.TextOf("Sheet/Due"), StartsWith("Return in 00:59:5"));
      DailyRewards::instance->ClaimPrize(0);
      EXPECT_EQ(saved().GetPlayerCoin(), coins);
    }
    play.Key(Key::kEscape);
    play.Run(0.5s);
  }
}

TEST_F(Road, WhatALaterSceneCallsReachesTheManagersOfTheFirstOne) {
  const Data scene = Data::parse(R"([
    {"name": "Managers", "components": [{"type": "duvovorarevuvuvi.DailyRewards"}]},
    {"name": "Day", "components": [
      {"type": "Button", "values": {"onClick": "/Managers DailyRewards.ClaimPrize 1"}}]}])");
  SceneBuilder builder(Stage().Home());
  const std::vector<Ref<Object>> roots = builder.Build(scene);
  builder.ReadValues(roots);
  DailyRewards::instance->CheckRewards();
  roots[1]->Get<Button>()->onClick();
  EXPECT_EQ(saved().GetPlayerCoin(), 105);
}

TEST_F(Road, AClockThatWasWrongMakesNobodyWaitForLongerThanADay) {
  const auto at = [&](const char* key, const std::function<void()>& look) {
    play.Tap(key);
    play.Run(0.5s);
    look();
    play.Key(Key::kEscape);
    play.Run(0.5s);
  };
  at("Keys/Wheel", [&] { play.Tap("Sheet/Free"); });
  DailyRewards::instance->CheckRewards();
  DailyRewards::instance->ClaimPrize(1);
  play.Pause();
  play.wallClock().Advance(-20 * 3600);
  play.Resume();
  at("Keys/Wheel", [&] { EXPECT_THAT(play.TextOf("Timer/Label"), StartsWith("  23:59:5")); });
  at("Keys/Daily", [&] { EXPECT_THAT(play.TextOf("Sheet/Due"), StartsWith("Return in 23:59:5")); });
  play.Pause();
  play.wallClock().Advance(24 * 3600);
  play.Resume();
  at("Keys/Wheel", [&] { EXPECT_TRUE(play.IsVisible("Sheet/Free")); });
  at("Keys/Daily", [&] { EXPECT_TRUE(play.IsVisible("Sheet/Claim")); });
}

TEST_F(Road, TheWheelStopsAtWhatItPays) {
  saved().SavePlayerCoin(500);
  Configure::instance->autoPopup = 1;
  Stage().Load("Map");
  play.Run(0.3s);
  play.Tap("Keys/Wheel");
  play.Run(0.5s);
  EXPECT_FALSE(IsOpen("LevelPopup")) << "its key would lie over that of the wheel, and cost a life";
  const auto wheel = play.Get<FortuneWheelManager>();
  std::set<std::string> won;
  for (int turn = 0; turn < 12; ++turn) {
    const GameData& data = saved();
    const auto worth = [&] {
      return data.playerCoin +
             1000 * (data.singleBreaker + data.rowBreaker + data.columnBreaker + data.rainbowBreaker +
                     data.ovenBreaker + data.beginFiveMoves + data.beginRainbow + data.beginBombBreaker);
    };
    const int before = worth(), cost = turn == 0 ? 0 : 25;
    const Vec2 button = play.ScreenPlace(turn == 0 ? "Sheet/Free" : "Sheet/Paid");
    play.TapAt(button);
    play.Run(0.1s);
    play.TapAt(button);
    play.Run(4.2s);
    Ref<Object> top;
    for (const Ref<Object>& prize : wheel->Circle->Children()) {
      if (std::cos(prize->Angle() * kPi / 180) > 0.99f) top = prize;
    }
    const std::string coins = top->Child("Amount")->Get<Text>()->text;
    EXPECT_EQ(worth() - before + cost, coins.empty() ? 2000 : std::stoi(coins));
    EXPECT_EQ(top->Child("Picture")->Get<Image>()->sprite, wheel->CoinsDeltaImage->sprite);
    EXPECT_EQ(play.TextOf("Delta/Label"), "+" + (coins.empty() ? "2" : coins));
    EXPECT_THAT(play.TextOf("Timer/Label"), StartsWith(turn == 0 ? "  23:59" : "  23:5"));
    won.insert(wheel->CoinsDeltaImage->sprite->Name() + coins);
    if (turn == 0) play.Shot("match3/wheel-won");
  }
  EXPECT_GT(won.size(), 3u);
  EXPECT_TRUE(play.IsVisible("Sheet/Paid"));
  saved().SavePlayerCoin(24);
  play.Frames(2);
  EXPECT_FALSE(play.IsVisible("Sheet/Paid")) << "too dear";
  wheel->_timerMaxHours = 0;
  play.Frames(2);
  EXPECT_TRUE(play.IsVisible("Sheet/Free"));
}

// --- What is kept ---

TEST_F(Road, AFullDiskKeepsNobodyFromWinning) {
  const Ref<Board> board = Start(8);
  const std::string path = play.app().options.dataFolder + "/cookie.dat";
  std::filesystem::remove(path);
  std::filesystem::create_directories(path + "/in the way");
  play.ExpectError("not saved");
  board->targetLeft = {};
  board->moveLeft = 1;
  board->FindMatches();
  play.RunUntil([&] { return IsOpen("WinPopup"); });
  std::filesystem::remove_all(path);
  Restart();
  EXPECT_EQ(saved().GetOpendedLevel(), 9) << "what had to wait follows";
}

TEST_F(Road, ADamagedFileBeginsAnew) {
  const std::string path = play.app().options.dataFolder + "/cookie.dat";
  const std::string fresh = ReadFile(path);
  EXPECT_EQ(fresh.substr(0, 24),
            std::string("\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0\6\1\0\0\0", 22) + "\xD3\1");
  EXPECT_EQ(
      fresh.substr(24),
      "{\"player_coin\":100,\"opened_level\":1,\"single_breaker\":3,\"row_breaker\":3,\"column_breaker\":3,"
      "\"rainbow_breaker\":3,\"oven_breaker\":3,\"begin_five_moves\":3,\"begin_rainbow\":3,"
      "\"begin_bomb_breaker\":3,\"level_statistics\":[]}\x0B");
  saved().SavePlayerCoin(7);
  saved().SaveLevelStatistics(5, 1200, 1);
  saved().SaveLevelStatistics(5, 900, 3);
  Restart();
  EXPECT_EQ(saved().GetPlayerCoin(), 7);
  EXPECT_EQ(saved().GetLevelScore(5), 1200);
  EXPECT_EQ(saved().GetLevelStar(5), 3);
  const std::string good = ReadFile(path);
  for (const std::string& damaged :
       {std::string(), std::string("?"), good.substr(0, 100), good.substr(0, 30) + "?" + good.substr(31)}) {
    play.Close();
    WriteFile(path, damaged);
    play.ExpectError("begins anew");
    Restart();
    EXPECT_EQ(saved().GetPlayerCoin(), 100);
    EXPECT_EQ(ReadFile(path), fresh);
    EXPECT_EQ(ReadFile(path + ".damaged"), damaged);
  }
}

}  // namespace
}  // namespace duvovorarevuvuvi
