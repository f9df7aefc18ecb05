// Games as a player meets them.
#include "engine/draw/screen.h"
#include "games/shoot_merge/coins.h"
#include "games/shoot_merge/items.h"
#include "games/shoot_merge/skins.h"
#include "games/shoot_merge/tests/player.h"

namespace merge2048 {
namespace {

TEST(ShootMerge, TheFirstShotIsTaughtAndThenValuesAreDrawn) {
  Player player({.isTaught = false});
  Play& play = player.play;
  play.Shot("shoot-merge/home");
  player.Start();
  play.Shot("shoot-merge/finger");
  play.Tap("Game/Pause");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Continue");
  play.Run(0.5s);
  play.TapAt(player.Place(0));
  play.Run(0.5s);
  EXPECT_TRUE(Game()->Values()[0].empty()) << "only the column under the finger counts";
  player.Shoot(2);
  EXPECT_THAT(Game()->Values()[2], ElementsAre(2));
  std::set<int> drawn;
  for (int shot = 0; shot < 8; ++shot) {
    player.Shoot(shot % kColumns);
    drawn.insert(Game()->m_Next->Value());
  }
  EXPECT_FALSE(drawn.contains(0));
  EXPECT_GT(drawn.size(), 2u);
}

TEST(ShootMerge, TheHardGameSinksFasterAndSaysSoOnce) {
  Player player({.isTaught = false});
  Play& play = player.play;
  play.Tap("Menu/Hard");
  play.Run(1s);
  play.Shot("shoot-merge/hard");
  play.Run(2.5s);
  player.Shoot(0);
  EXPECT_GT(Saved()->DownSpeed(), kDownSpeed);
  play.Shot("shoot-merge/hard-faster");
  EXPECT_TRUE(play.IsVisible("Game/SpeedUp"));
  std::set<int> drawn;
  for (int shot = 1; shot < 8; ++shot) {
    player.Shoot(shot % kColumns);
    drawn.insert(Game()->m_Next->Value());
  }
  EXPECT_GT(drawn.size(), 2u) << "all values come, also when this is the first game of all";
  play.Pause();
  play.Resume();
  EXPECT_EQ(Game()->State(), GameState::StartWait) << "the mode was introduced already";
  player.Kill();
  player.Enter();
  EXPECT_EQ(Game()->State(), GameState::StartWait);
}

TEST(ShootMerge, AHardGameThatWasLeftAtItsStartSpeedsUpNoLevel) {
  Player player;
  player.play.Tap("Menu/Hard");
  player.play.Run(1s);
  hub->onReturnBegins();
  player.Kill();
  player.Enter();
  player.StartLevel(1);
  EXPECT_EQ(Saved()->DownSpeed(), kDownSpeed);
}

TEST(ShootMerge, AMergeScoresAndPushesTheBoardUp) {
  Player player({.board = {{{4}, {8}, {}, {}, {64}}}, .depth = 200});
  player.Shoot(0, 4);
  EXPECT_EQ(Game()->Values(), (Board{{{16}, {}, {}, {}, {64}}})) << "the new 8 meets the old one";
  EXPECT_EQ(Game()->Score(), 8 + 16);
  const float lifts = Round::HitValue + Round::CombineValue * (3 + 4);
  EXPECT_LT(Game()->DownValue(), 200 - lifts + 60);
  EXPECT_GT(Game()->DownValue(), 200 - lifts);
}

TEST(ShootMerge, EachPointOfALargeScoreIsSeen) {
  Player player({.board = {{{4}}}, .best = 2345678, .score = 1234567});
  player.Shoot(0, 4);
  EXPECT_EQ(player.play.TextOf("Score/Number"), "1\u2009234\u2009575");
  EXPECT_EQ(player.play.TextOf("Score/Row/Best"), "2\u2009345\u2009678");
}

TEST(ShootMerge, AShotCanBeChosenWhileBricksStillMove) {
  for (const GameState moment : {GameState::Tween, GameState::Check}) {
    Player player({.board = {{{2, 8}}}});
    Game()->m_Next->Init(2, 8);
    player.play.TapAt(player.Place(0));
    player.play.RunUntil([&] { return Game()->State() == moment; });
    const int next = Game()->m_Next->Value();
    player.play.TapAt(player.Place(4));
    EXPECT_TRUE(Game()->Values()[4].empty());
    player.Rest();
    player.Rest();
    EXPECT_EQ(Game()->Values(), (Board{{{2, 16}, {}, {}, {}, {next}}}));
  }
}

TEST(ShootMerge, WhatTakesTheTouchAwayEndsTheAim) {
  for (const bool isTaught : {false, true}) {
    Player player({.isTaught = isTaught});
    player.Start();
    player.play.PressAt(player.Place(2));
    player.play.Run(0.1s);
    EXPECT_TRUE(player.play.IsVisible("Light/Lane"));
    Touches().Cancel();
    player.play.Run(0.5s);
    EXPECT_FALSE(player.play.IsVisible("Light/Lane"));
    EXPECT_EQ(Game()->Values(), Board());
    player.play.Release();
    player.Shoot(2);
    EXPECT_EQ(Game()->Values()[2].size(), 1u);
  }
}

TEST(ShootMerge, WhatIsBeyondTheHighestValueClearsTheBoard) {
  Player player({.board = {{{8192}, {2, 4}, {}, {}, {64}}}});
  player.Shoot(0, 8192);
  player.play.RunUntil([] { return Game()->State() == GameState::Handle; });
  EXPECT_EQ(Game()->Values(), (Board{{{-1}}}));
  EXPECT_EQ(Game()->Score(), Round::MaxValueScore);
}

TEST(ShootMerge, AGameThatIsLeftBeforeTheBoardClearsGoesOn) {
  Player player({.board = {{{8192}, {2, 4}, {}, {}, {64}}}});
  Game()->m_Next->Init(2, 8192);
  player.play.TapAt(player.Place(0));
  player.play.RunUntil([] { return Game()->Score() > 0; });
  hub->onReturnBegins();
  player.Kill();
  player.Enter();
  EXPECT_EQ(Game()->Score(), Round::MaxValueScore);
  player.Shoot(1, 8);
  player.play.RunUntil([] { return Game()->State() == GameState::Handle; });
  EXPECT_EQ(Game()->Values(), (Board{{{-1}}}));
}

TEST(ShootMerge, TheGameGoesOnAfterPraise) {
  Player player({.board = {{{1024}}}});
  player.Shoot(0, 1024);
  player.play.Run(1.5s);
  player.play.Tap("Achievement/Sheet/Continue");
  player.play.Run(0.5s);
  EXPECT_EQ(Game()->State(), GameState::StartWait);
  player.Kill();
  player.Enter();
  player.Shoot(4, 2);
  player.play.Run(1.5s);
  EXPECT_EQ(Game()->State(), GameState::Handle) << "it was praised already";
}

TEST(ShootMerge, TheGameThatWasLeftGoesOn) {
  Player player({.board = {{{2, 32}, {4}, {}, {}, {64}}}, .score = 70, .depth = 90});
  Play& play = player.play;
  player.Shoot(3, 8);
  const Board board = Game()->Values();
  player.Kill();
  play.Run(0.2s);
  play.TapAt({20, 20});
  play.Run(1s);
  play.Shot("shoot-merge/saved");
  play.Tap("Saved/Sheet/Continue");
  play.Run(0.5s);
  EXPECT_EQ(Game()->Values(), board);
  EXPECT_EQ(Game()->Score(), 70);

  // In the middle of a merge, and for the hub this time: nothing is lost, nothing counts twice.
  Game()->m_Next->Init(2, 8);
  play.TapAt(player.Place(3));
  play.Run(0.4s);
  hub->onReturnBegins();
  player.Kill();
  player.Enter();
  player.Shoot(0, 64);
  EXPECT_THAT(Game()->Values()[3], ElementsAre(16));
  EXPECT_EQ(Game()->Score(), 70 + 16);
}

TEST(ShootMerge, AFullColumnThatIsAboutToMergeIsNotLostByLeaving) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}});
  Game()->m_Next->Init(2, 2);
  player.play.TapAt(player.Place(0));
  player.play.Run(0.1s);
  ASSERT_TRUE(Game()->GetRound().IsLost());
  hub->onReturnBegins();
  player.Kill();
  player.Enter();
  EXPECT_EQ(Game()->State(), GameState::StartWait);
  player.Shoot(4, 64);
  EXPECT_EQ(Game()->Values(), (Board{{{2, 4, 2, 4, 2, 8}, {}, {}, {}, {64}}}));
}

TEST(ShootMerge, ARecordIsCelebratedOnceInAGame) {
  Player player({.board = {{{4}, {32}}}, .best = 6});
  Play& play = player.play;
  player.Shoot(0, 4);
  EXPECT_TRUE(play.IsVisible("Fireworks/Left"));
  player.Kill();
  player.Enter();
  EXPECT_TRUE(play.IsVisible("Score/NewBest"));
  player.Shoot(1, 32);
  EXPECT_FALSE(play.IsVisible("Fireworks/Left"));
  EXPECT_EQ(Saved()->MaxScore(), 8 + 64);
}

TEST(ShootMerge, NothingSinksBehindAnotherWindow) {
  Player player;
  player.Start();
  player.Shoot(2);
  player.Shoot(2);
  const float height = Game()->GetRound().height;
  player.play.app().SetAway(true);
  player.play.Run(60s);
  player.play.app().SetAway(false);
  player.play.Run(2s);
  EXPECT_EQ(Game()->GetRound().height, height) << "nor before the next shot";
}

TEST(ShootMerge, AWindowThatIsMinimisedAtTheOfferChangesNothing) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .coins = 100});
  Play& play = player.play;
  Saved()->SetDownSpeed(3);
  const float speed = Saved()->DownSpeed();
  player.Shoot(0, 64);
  play.Run(1.2s);
  play.Pause();
  play.Resume();
  play.Tap("Sheet/Coins/Pay");
  play.Run(5s);
  EXPECT_EQ(Saved()->DownSpeed(), speed);
  player.Kill();
  player.Enter();
  EXPECT_EQ(Saved()->DownSpeed(), speed) << "nobody slows it down by closing the program";
}

TEST(ShootMerge, AKillTakesNoShotBack) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .coins = 100});
  Play& play = player.play;
  player.Shoot(0, 64);
  play.Run(1.2s);
  play.Tap("Sheet/Coins/Pay");
  play.Run(1s);
  player.Kill();
  player.Enter();
  play.Run(1.2s);
  EXPECT_EQ(Saved()->Money(), 100) << "it was not paid yet";
  play.Tap("Sheet/Coins/Pay");
  play.RunUntil([] { return !Windows()->UIState(); });
  play.Close();  // while the offer fades
  play.Restart();
  player.Enter();
  play.Run(1.2s);
  EXPECT_EQ(Saved()->Money(), 100);
  play.Tap("Sheet/Coins/Pay");
  play.Run(5s);
  player.Kill();
  player.Enter();
  EXPECT_EQ(Saved()->Money(), 0);
  EXPECT_EQ(Game()->Values()[0].size(), 3u) << "what was paid for stays";
  EXPECT_EQ(Game()->ContinueGameTime(), 1);
  for (int value : {16, 32, 64, 16, 32, 64}) player.Shoot(0, value);
  play.Run(1.2s);
  player.Kill();
  player.Enter();
  EXPECT_TRUE(play.IsVisible("Menu/Play")) << "who leaves at the offer has lost";
}

TEST(ShootMerge, ALostGameHasTwoMoreChances) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .coins = 260, .best = 50});
  Play& play = player.play;
  player.Shoot(0, 64);
  play.Run(0.4s);
  EXPECT_FALSE(Game()->pauseKey->interactable);
  play.Shot("shoot-merge/line-reached");
  play.Run(0.8s);
  play.Shot("shoot-merge/continue");
  EXPECT_EQ(play.TextOf("Continue/Sheet/Words"), "The three upper rows stay.");
  play.Tap("Sheet/Coins/Pay");
  play.Run(5s);
  EXPECT_EQ(Game()->Values(), (Board{{{2, 4, 2}}}));
  EXPECT_EQ(Game()->State(), GameState::StartWait) << "touching nothing loses nothing";
  EXPECT_EQ(Saved()->Money(), 160);

  player.Shoot(0, 2);  // 2, 4, 4: 2, 8
  for (int value : {16, 32, 64, 16, 32, 64}) player.Shoot(0, value);
  play.Run(1.2s);
  EXPECT_EQ(play.TextOf("Sheet/Coins/Pay/Face/Row/Label"), "150");
  play.Tap("Sheet/Coins/Pay");
  play.Run(5s);
  EXPECT_EQ(Saved()->Money(), 10);
  for (int value : {32, 16, 64, 32, 16}) player.Shoot(0, value);
  play.Run(2s);
  play.Shot("shoot-merge/over");
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/Again")) << "there is no third chance";
  EXPECT_EQ(Saved()->MaxScore(), std::max(50, Game()->Score()));
  play.Tap("GameOver/Sheet/Again");
  play.Run(0.6s);
  EXPECT_EQ(Game()->Values(), Board());
  EXPECT_EQ(Game()->ContinueGameTime(), 0);
}

TEST(ShootMerge, OnlyTheLastPictureOfTheBoardStaysInMemory) {
  Player player;
  std::vector<Ref<Shared>> kept;  // by the hub, until the player returns
  hub->onCached.Add([&](const Ref<Shared>& thing) { kept.push_back(thing); });
  const auto texturesAfterAnother = [&] {
    ConfigeManager::instance->CaptureScreenshot({});
    player.play.Frames(2);
    return Texture::Count();
  };
  EXPECT_EQ(texturesAfterAnother(), texturesAfterAnother());
}

TEST(ShootMerge, ACoinFollowsAColumnThatLosesBricks) {
  const auto row = [] { return MoneyManager::instance->Index(); };
  Player lost({.board = {{{2, 4, 2, 4, 2, 4, 2}, {4, 8, 4, 8, 4}}}, .coins = 100});
  MoneyManager::instance->Show(1, 5);
  lost.Shoot(0, 64);
  lost.play.Run(1.2s);
  lost.play.Tap("Sheet/Coins/Pay");
  lost.play.Run(5s);
  EXPECT_EQ(row(), 3) << "a second chance leaves three rows";

  Player cleared({.board = {{{8192}, {2, 4}}}});
  MoneyManager::instance->Show(1, 2);
  cleared.Shoot(0, 8192);
  cleared.play.RunUntil([] { return Game()->State() == GameState::Handle; });
  EXPECT_EQ(row(), 0);
}

TEST(ShootMerge, WhoeverCantPayASecondChanceSeesIt) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .coins = 99});
  Play& play = player.play;
  player.Shoot(0, 64);
  play.Run(0.95s);
  play.Tap("Sheet/Coins/Pay");  // before anybody has read it
  play.Run(0.3s);
  EXPECT_EQ(Game()->State(), GameState::ContinueWait);
  play.Shot("shoot-merge/too-dear");
  EXPECT_FALSE(Windows()->m_Continue->pay->interactable);
  const Ref<Text> price = Windows()->m_Continue->m_ContinueCoinText;
  const Color pale = price->color;
  Windows()->UseSkin(SkinType::NIGHT);
  EXPECT_EQ(price->color, pale) << "no look paints it";
  play.Tap("Sheet/Coins/Pay");
  play.Run(0.2s);
  EXPECT_TRUE(play.IsVisible("Prompt/Frame"));
  EXPECT_EQ(Game()->State(), GameState::GameOver);
  EXPECT_EQ(Saved()->Money(), 99);
}

TEST(ShootMerge, TheFirstLevelTeachesAndLeadsToTheNext) {
  Player player({.coins = 5, .best = 30});
  Play& play = player.play;
  play.Tap("Menu/Levels");
  play.Run(0.6s);
  play.Shot("shoot-merge/levels");
  play.Tap(play.Get<CellObject>()->m_UnLock);
  play.Run(0.6s);
  play.Shot("shoot-merge/missions");
  play.Tap("Frame/Box/Close");
  play.Run(1.2s);
  play.Shot("shoot-merge/mission");
  play.Run(2s);
  player.Shoot(2);
  play.Tap("Game/Pause");  // also in the middle of a lesson
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Continue");
  play.RunUntil([] { return Game()->IsPlaying(); });
  EXPECT_FALSE(play.Get<AddTimeItem>()->IsUseful()) << "its key would flash up";
  play.Run(1s);
  player.Shoot(2);
  player.Shoot(2);
  for (const char* arrows : {"TargetArrows", "TimeArrows", "HelpArrows"}) {
    play.RunUntil([&] { return play.IsVisible(Join("Course/", arrows)); });
    play.Run(0.8s);
    play.Shot(Join("shoot-merge/lesson-", arrows));
  }
  play.RunUntil([&] { return play.IsVisible("Course/Know"); });
  play.Shot("shoot-merge/lesson");
  play.Tap("Course/Know");
  play.Run(0.5s);
  EXPECT_FALSE(Game()->GameWin);
  player.LetBotPlay(SetupOf(tool::getLevelFromJson(0)), 60);
  ASSERT_TRUE(Game()->GameWin);
  play.Run(0.6s);
  play.Shot("shoot-merge/won");
  play.Run(5s);
  play.Shot("shoot-merge/won-over");
  EXPECT_EQ(Saved()->Money(), 5 + 10);
  EXPECT_EQ(Saved()->MaxScore(), 30) << "it belongs to the endless games";
  play.Tap("GameOver/Sheet/Next");
  play.Run(4s);
  EXPECT_EQ(Saved()->GameLevel(), 2);
  EXPECT_EQ(Game()->State(), GameState::StartWait);
  EXPECT_THAT(Game()->Values()[0], ElementsAre(2));
}

TEST(ShootMerge, ALevelIsLostWhenNoChanceIsLeft) {
  Player player({.coins = 260});
  Play& play = player.play;
  player.StartLevel(2);
  for (const int coins : {160, 10, 10}) {
    Game()->AddGameTime(-int(Game()->GameTime()));
    player.Shoot(4, 2);
    play.RunUntil([] { return Game()->IsTimeUp(); });
    play.Run(1.2s);
    if (Game()->State() == GameState::ContinueWait) {
      EXPECT_EQ(play.TextOf("Continue/Sheet/Words"), "The three upper rows stay.\nYou get another minute.");
      play.Tap("Sheet/Coins/Pay");
    } else EXPECT_TRUE(play.IsVisible("WinLose/Band/Lost"));
    play.Run(5s);
    EXPECT_EQ(Saved()->Money(), coins);
  }
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/failure"), 1);
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/Lost"));
  play.Tap("GameOver/Sheet/Again");
  play.Run(4s);
  EXPECT_EQ(Game()->GameTime(), 60);
  play.Tap("Game/Pause");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Levels");
  play.Run(0.8s);
  EXPECT_TRUE(Windows()->IsUIState(EUIWindow::LevelSelect));
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Menu/Play"));
}

TEST(ShootMerge, WhatMergesGoesOnAfterALookAtTheMissions) {
  Player player;
  Play& play = player.play;
  player.StartLevel(2);
  Game()->m_Next->Init(2, 4);
  play.TapAt(player.Place(1));
  play.Run(0.4s);
  ASSERT_FALSE(Game()->GetRound().IsAtRest());
  play.Tap("Level/Mission");
  play.Run(0.6s);
  play.Tap("Frame/Box/Close");
  player.Rest();
  EXPECT_EQ(Game()->State(), GameState::Handle);
  EXPECT_THAT(Game()->Values()[1], ElementsAre(64));
}

TEST(ShootMerge, ATaughtColumnIsTheOneUnderThePointer) {
  Player player({}, {.screenSize = {1400, 800}});
  Play& play = player.play;
  player.StartLevel(5);
  const auto expectPointerAt = [&](int column) {
    EXPECT_NEAR(play.ScreenPlace("Steps/Finger").x, player.Place(column).x, 10);
  };
  for (const bool beginsAnew : {true, false}) {
    expectPointerAt(2);
    player.Shoot(2);
    player.Shoot(2);
    play.RunUntil([] { return Game()->State() == GameState::LevelCourse; });
    expectPointerAt(3);
    if (!beginsAnew) break;
    play.Tap("Game/Pause");
    play.Run(0.5s);
    play.Tap("Pause/Sheet/Restart");
    play.Run(3.5s);
  }
  const Board before = Game()->Values();
  play.TapAt(player.Place(2));
  play.Run(0.5s);
  EXPECT_EQ(Game()->Values(), before);
  play.TapAt(player.Place(3));
  play.Run(0.5s);
  EXPECT_THAT(Game()->Values()[3], ElementsAre(64));
}

TEST(ShootMerge, ALessonPointsAtTheSameThingsInAWindowOfAnotherShape) {
  Player player;
  Play& play = player.play;
  player.StartLevel(1);
  for (int shot = 0; shot < 3; ++shot) player.Shoot(2);
  const auto expectInPlace = [&](const char* name) {
    const Vec2 shown = play.ScreenPlace(Join("Dark/", name, "(Clone)"));
    EXPECT_LT((shown - play.ScreenPlace(Join("Level/", name))).Length(), 2) << name;
  };
  play.RunUntil([&] { return play.IsVisible("Course/TimeArrows"); });
  expectInPlace("Time");  // from the first frame on
  for (const Vec2 size : {Vec2{1280, 720}, Vec2{420, 960}, Vec2{540, 960}}) {
    SCOPED_TRACE(size.x);
    play.Resize(size);
    expectInPlace("Mission");
    expectInPlace("Time");
    const Vec2 way = play.ScreenPlace("Course/TimeArrows") - play.ScreenPlace("Level/Time");
    EXPECT_LT(std::abs(way.y), 0.01f * size.y);
    EXPECT_LT(way.x, 0.2f * size.x);
  }
}

TEST(ShootMerge, AWideWindowShowsALargeBoard) {
  for (const Vec2 size : {Vec2{1280, 720}, Vec2{1200, 800}}) {
    const std::string folder = Join("shoot-merge/wide-", int(size.x), "/");
    Player player({.board = {{{64, 8}, {4, 2}, {32}, {128}, {2, 4, 16}}}, .best = 12345},
                  {.screenSize = size});
    Play& play = player.play;
    const auto onScreen = [&](const char* name) { return play.ScreenPlace(name); };
    const Vec2 top = {player.Place(3).x, onScreen("Root/Press").y};
    play.PressAt(top);
    play.Run(0.1s);
    play.Shot(folder + "aim");
    play.Release();
    player.Rest();
    EXPECT_EQ(Game()->Values()[3].size(), 2u) << "all of the board can be touched";
    const Board board = Game()->Values();
    play.TapAt({0.2f * size.x, 0.2f * size.y});
    player.Rest();
    EXPECT_EQ(Game()->Values(), board) << "and nothing beside it";
    for (const char* name : {"Score/Row", "Game/Stop", "Game/Pause"}) {
      EXPECT_GT(std::abs(onScreen(name).x - size.x / 2), 0.3f * size.y) << name << " stands beside the board";
    }
    constexpr float kBanner = 156.0f / 1920;  // of the window's height
    const Vec2 corner = Camera::Main()->ToScreen(play.Find("Sheet/Panel")->Corners()[0]);
    EXPECT_GT(corner.y, kBanner * size.y) << "the hub's banner covers no brick";
  }
}

// Taps, drags, pauses and new windows at random: no error, no debt, no dead end.
TEST(ShootMerge, SurvivesRestlessHands) {
  for (const uint64_t seed : {1, 2}) {
    Player player({.coins = 400, .hasAds = seed == 2}, {.seed = seed});
    Play& play = player.play;
    engine::Random random(seed);
    std::set<GameState> seen;
    for (int step = 0; step < 500; ++step) {
      const Vec2 size = play.app().screen->Size();
      const auto anywhere = [&] { return Vec2{random.Float(5, size.x - 5), random.Float(5, size.y - 5)}; };
      const int what = random.Below(50);
      if (what == 0) play.Pause(), play.Frames(2), play.Resume();
      else if (what == 1) play.Resize(random.Chance(0.5) ? Vec2{540, 960} : Vec2{1200, 700});
      else if (what < 6) play.DragAt(anywhere(), anywhere());
      else play.TapAt(anywhere());
      play.Frames(random.Below(20));
      seen.insert(Game()->State());
      ASSERT_GE(Saved()->Money(), 0);
    }
    EXPECT_GT(seen.size(), 6u);
  }
}

// For the eye: a shot, and the run of merges that it sets off.
TEST(ShootMerge, AChainRollsUp) {
  Player player({.board = {{{2}, {4, 64, 32, 16, 8}, {}, {}, {8}}}});
  Game()->m_Next->Init(2, 8);
  const Vec2 place = player.Place(1);
  player.play.TapAt(place);
  for (int picture = 10; picture < 70; ++picture) {
    player.play.Shot(Join("shoot-merge/chain/", picture));
    player.play.Frames(2);
  }
  player.Rest();
  EXPECT_EQ(Game()->Values()[1], (std::vector{4, 128}));
  EXPECT_EQ(player.play.app().audio->PlayedCount("sounds/range-merge-4"), 1)
      << "each link sounds a step higher";
}

// A long game by the real scene: the board is always at rest between two shots, and coins come to it.
TEST(ShootMerge, ABotPlaysForMinutes) {
  Player player;
  player.Start();
  bool sawCoin = false;
  for (int shot = 0; shot < 150 && Game()->IsPlaying(); ++shot) {
    if (shot == 70) player.play.Resize({1200, 800});
    player.LetBotPlay({}, 1);
    if (Windows()->IsUIState(EUIWindow::Achievement)) break;
    ASSERT_FALSE(FindMerges(Game()->Values(), 0));
    sawCoin |= player.play.IsVisible("Root/Coin");
  }
  EXPECT_TRUE(sawCoin);
  EXPECT_GT(Game()->Score(), 500);
  player.play.Run(0.5s);
  player.play.Shot("shoot-merge/long");
}

}  // namespace
}  // namespace merge2048
