// Runs as a player meets them.
#include "engine/audio/audio.h"
#include "engine/device/desktop.h"
#include "engine/store/files.h"
#include "framework/hub.h"
#include "games/colour_merge/grid.h"
#include "games/colour_merge/run.h"
#include "games/colour_merge/tray.h"
#include "games/colour_merge/tutorial.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "kits/arcade/spare/scene_parts.h"
#include "kits/arcade/tests/block_game.h"
#include "kits/arcade/tests/playing.h"

namespace merge {
namespace {

// Full, but for single gaps, and no colour has a neighbour of its own: only a single block fits.
const Drawing kAlmostFull{"1.1212", "212121", "12.212", "212121", "1212.2", ".12121"};

class ColourMerge : public BlockGame {
 protected:
  ColourMerge()
      : BlockGame("colour_merge", "Play",
                  [] { PlayerPrefsManager::SetInt("has_tutorial_ever_been_shown", 1); }) {}
  static Tray Pieces(const std::string& left, const std::string& middle, const std::string& right) {
    return {PieceOf(left), PieceOf(middle), PieceOf(right)};
  }
  void Lose() {
    Continue(kAlmostFull, Pieces("3", "33", "3 3"));
    Lay(0, {0, 1});
  }
  Match& TheMatch() { return PendryGameManager::instance->currentMatch; }
};

TEST_F(ColourMerge, ALargeGroupMergesAndIsCountedOnce) {
  Start({"44..11", "4..3.1", ".222.3", "12.223", "1..224", ".1.444"}, Pieces("44 4.", "2", "3 3"));
  game.Shot("merge/board");
  Carry(1, {3, 2});
  game.Shot("merge/carried");
  game.Release();
  EXPECT_EQ(Score(), 9);
  for (int picture = 0; picture < 12; ++picture) {
    game.Run(0.17s);
    game.Shot(Join("merge/merging-", picture));
  }
  EXPECT_EQ(TheRound().board, BoardFrom({"44..11", "4..3.1", ".....3", "1....3", "1....4", ".1.444"}));
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 1);
  game.Run(2s);
  EXPECT_EQ(Stage().FindAll<Particles>().size(), 0u) << "what was seen of it is gone";
}

TEST_F(ColourMerge, TheHelpKeyExplainsTheGameInTheMiddleOfARun) {
  Start({"111...", "222"}, Pieces("1 2", "3", "3"));
  ScoreHandler::instance->IncreaseScore(12340);
  game.Run(1s);
  game.Shot("merge/help");
  game.Tap("Hud/Help");
  game.Run(0.5s);
  game.Shot("merge/helped");
  game.Tap("HowTo/Sheet/Play");
  EXPECT_EQ(TheRound().board, BoardFrom({"111...", "222"}));
}

TEST_F(ColourMerge, ALostRunWaitsBehindTheHelp) {
  Start(kAlmostFull, Pieces("3", "33", "3 3"));
  Carry(0, {0, 1});
  game.Release();
  game.Tap("Hud/Help");
  game.Run(4s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  game.Tap("HowTo/Sheet/Play");
  game.Run(4s);
  EXPECT_TRUE(OneMoreChanceController::instance->IsOpen());
}

TEST_F(ColourMerge, OnePieceMergesTwoGroupsAndTheThirdBringsNewOnes) {
  Start({"111...", "222"}, Pieces("1 2", "3", "3"));
  Lay(0, {0, 3});
  EXPECT_EQ(Score(), 8);
  game.Shot("merge/two-groups");
  EXPECT_EQ(App::Current().audio->PlayedCount("sounds/colours-1"), 2);
  Lay(1, {5, 0});
  Lay(2, {5, 5});
  game.Run(1s);
  for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(Waiting(slot));

  Grid::instance->mergeSounds.clear();  // a scene may leave them out
  Continue({"111..."}, Pieces("1", "3", "3"));
  Lay(0, {0, 3});
}

TEST_F(ColourMerge, QuickHandsPlayByTheSameRules) {
  game.Tap("Menu/Play");
  game.Run(1s);
  for (uint64_t seed = 1; seed <= 3; ++seed) {
    PlayToTheEnd(seed);
    game.Run(1s);
    game.Tap("Revive/Panel/Sheet/No");
    game.Run(4s);
    game.Shot("merge/new-best");
    game.Tap("GameOver/Sheet/Again");
  }
}

TEST_F(ColourMerge, AnAdComesOnTheWayOutOfARunWhereTheSceneWantsIt) {
  Start({"1"}, Pieces("2", "3", "3"));
  auto shown = [&] { return game.Get<kivora::ScriptedAds>()->Count("show interstitial"); };
  game.Run(300s);  // long enough after the last one
  const int before = shown();
  PendryGameManager::instance->RestartGame();
  game.Run(1s);
  EXPECT_EQ(shown(), before);
  PendryGameManager::instance->showInterstitialOnRestart = true;
  PendryGameManager::instance->RestartGame();
  game.Run(1s);
  EXPECT_EQ(shown(), before + 1);
}

TEST_F(ColourMerge, WhatIsHeldGoesBackWhenAWindowOpens) {
  Start({"1"}, Pieces("2", "3", "3"));
  Carry(0, {2, 2});
  TutorialManager::instance->ShowPopupTutorial();
  game.Run(0.3s);
  game.Release();
  game.Tap("HowTo/Sheet/Play");
  game.Run(0.3s);
  ASSERT_TRUE(Waiting(0));
  EXPECT_EQ(Waiting(0)->object->Position(), Waiting(0)->assignedSpawnPoint->object->Position());
}

TEST_F(ColourMerge, ARunWithoutAMoveIsLeftWithoutAQuestion) {
  game.Tap("Menu/Play");
  game.Run(1s);
  game.Key(Key::kEscape);
  EXPECT_FALSE(game.Get<LeaveQuestion>());
}

TEST_F(ColourMerge, ARunGoesOnAfterTheProgramWasKilled) {
  Start({"123"}, Pieces("1", "45 6.", "2"));
  Lay(0, {3, 3});
  const Round before = TheRound();
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
  EXPECT_EQ(TheRound().deals, before.deals);

  WriteFile(PendryGameManager::SavePath(), "{}");
  game.ExpectError("Serializer error");
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu);
}

TEST_F(ColourMerge, ABombBlowsWholeGroupsAwayAndAnUndoBringsThemBack) {
  const Drawing drawing{"11....", ".1.3..", ".11...", "", "", "..2..."};
  Start(drawing, Pieces("2", "4", "4"));
  Lay(0, {5, 5});
  const Round before = TheRound();
  game.Tap("Tools/Bomb");
  game.Run(0.2s);
  EXPECT_EQ(game.TextOf("Bomb/Left/Label"), "x2");
  const Vec2 home = OnScreen(TetrimoSpawner::instance->Places()[1]);
  game.TapAt(home);
  game.DragAt(home, home + Vec2{30, 10});
  game.Run(2.5s);
  EXPECT_TRUE(game.Get<Bomb>()) << "it was not carried to the board";

  KillAndRestart();
  EXPECT_EQ(TheMatch().bombsCount, 3) << "it has not exploded yet";
  game.Tap("Tools/Bomb");
  game.Resize({1600, 900});
  game.Run(0.2s);
  game.Shot("merge/bomb-wide");
  EXPECT_EQ(game.Get<Bomb>()->object->Position().xy(), TetrimoSpawner::instance->Places()[1]);
  game.Resize({540, 960});
  game.Run(0.2s);
  auto aim = [&] {
    game.PressAt(home);
    game.MoveTo(OnScreen(Grid::instance->layout.CenterOf({2, 0}) - Vec2{0, 1}), 0.3s);
    game.Frames(2);
  };
  aim();
  GUIManager::instance->ShowPauseGUI();
  game.Run(0.4s);
  game.Release();
  game.Tap("Pause/Sheet/GoOn");
  game.Run(2.5s);
  ASSERT_TRUE(game.Get<Bomb>()) << "a window has taken it out of the hand";
  aim();
  game.Shot("merge/bomb-aims");
  game.Release();
  game.Run(1.6s);
  game.Shot("merge/bomb-blast");
  game.Run(1s);
  EXPECT_EQ(TheRound().board, BoardFrom({"", "...3", "", "", "", "..2..2"}));
  EXPECT_TRUE(Waiting(1)->object->IsActive());
  EXPECT_FALSE(game.Get<Bomb>());
  KillAndRestart();
  EXPECT_EQ(TheMatch().bombsCount, 2);

  game.Tap("Tools/Undo");
  game.Run(1s);
  EXPECT_EQ(TheRound().board, BoardFrom(drawing)) << "as it was before the latest piece";
  EXPECT_EQ(TheMatch().bombsCount, 3);
  EXPECT_TRUE(Waiting(0));
}

TEST_F(ColourMerge, ABombMayBeTakenBeforeTheNewPiecesAreThere) {
  for (const char* last : {"3", "13"}) {  // the second one merges
    Start({"111..."}, Tray{Piece{}, Piece{}, PieceOf(last)});
    Carry(2, {0, 3});
    game.Release();
    game.Run(0.2s);
    game.Tap("Tools/Bomb");
    game.Run(1s);
    game.DragAt(OnScreen(TetrimoSpawner::instance->Places()[1]),
                OnScreen(Grid::instance->layout.CenterOf({1, 4})));
    game.TapAt({270, 30});
    game.Run(0.6s);
    EXPECT_FALSE(game.Get<Bomb>()) << "who touches the screen need not wait for it";
    for (int slot = 0; slot < 3; ++slot) {
      ASSERT_TRUE(Waiting(slot));
      EXPECT_EQ(Waiting(slot)->object->Position(), Waiting(slot)->assignedSpawnPoint->object->Position());
    }
    PendryGameManager::instance->GoHome();
    game.Run(1s);
  }
}

TEST_F(ColourMerge, ARevivedRunGoesOnAndItsEndPaysForTheBestScore) {
  std::vector<int> paid;
  framework::hub->onUnlockCurrency.Add([&](int amount) { paid.push_back(amount); });
  Start({}, Pieces("1", "1", "1"));
  ScoreHandler::instance->IncreaseScore(37);
  Lose();
  EXPECT_FALSE(PendryGameManager::instance->CanSpawnBomb()) << "it would come too late";
  game.Run(1.5s);
  game.Shot("merge/revive");
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(0.3s);
  game.Shot("merge/revived");
  game.Run(1s);
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_EQ(TheRound().board, BoardFrom({"131212", "2....1", "1....2", "2....1", "1....2", ".12121"}));
  Lay(1, {2, 2});
  EXPECT_FALSE(Waiting(1));
  ScoreHandler::instance->IncreaseScore(7);
  Lose();
  game.Run(4s);
  game.Shot("merge/game-over");
  EXPECT_THAT(paid, testing::ElementsAre(37 / 4, 44 / 4));
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Again")) << "one chance in a run";
  game.Tap("GameOver/Sheet/Again");
  Lose();
  game.Run(1.5s);
  EXPECT_TRUE(OneMoreChanceController::instance->IsOpen()) << "a new run has its own";
}

TEST_F(ColourMerge, AWindowWithoutAClockGivesASecondChanceToo) {
  OneMoreChanceController::instance->policy.chancesPerRun = 0;
  Start(kAlmostFull, Pieces("3", "33", "3 3"));
  const Ref<OneMoreChanceGUI> window = Object::Create("Choice")->Add<OneMoreChanceGUI>();
  game.Get<kivora::ScriptedAds>()->shows.push_back({.isRewarded = false});
  window->OnOneMoreChanceButtonClick();
  game.Run(20s);
  EXPECT_TRUE(window->object->IsActive()) << "it can be watched again";
  window->OnOneMoreChanceButtonClick();
  game.Run(1s);
  EXPECT_FALSE(window->object->IsActive());
  EXPECT_EQ(TheRound().board, BoardFrom({"1.1212", "2....1", "1....2", "2....1", "1....2", ".12121"}));
  Lay(1, {2, 2});
  EXPECT_FALSE(Waiting(1)) << "the run goes on";
  window->Activate();
  window->OnGameOverButtonClick();
  game.Run(1s);
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Again")) << "who has chosen need not be told";
}

TEST_F(ColourMerge, AnUndoAlsoTakesTheOfferOfASecondChanceBack) {
  Start({}, Pieces("1", "1", "1"));
  for (int time = 0; time < 2; ++time) {
    Lose();
    game.Run(1.5s);
    ASSERT_TRUE(OneMoreChanceController::instance->IsOpen());
    PendryGameManager::instance->TakeMoveBack();  // its video began before the offer came
    game.Run(10s);
    EXPECT_EQ(State(), GameState::kGame);
    EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  }
}

TEST_F(ColourMerge, ABestThatIsTakenBackAndReachedAgainIsStillNew) {
  Start({}, Pieces("1", "1", "1"));
  ScoreHandler::instance->IncreaseScore(10);
  PendryGameManager::instance->RestartGame();
  ScoreHandler::instance->IncreaseScore(8);
  Continue({"111..."}, Pieces("1", "2", "3"));
  Lay(0, {0, 3});
  EXPECT_TRUE(game.IsVisible("Screen/NewBest"));
  game.Tap("Tools/Undo");
  game.Run(0.3s);
  EXPECT_FALSE(game.IsVisible("Screen/NewBest"));
  Lay(0, {0, 3});
  EXPECT_EQ(Score(), 12);
  EXPECT_TRUE(ScoreHandler::instance->HasBeatenABest());
}

TEST_F(ColourMerge, NobodyWatchesAVideoForAnUndoThatComesTooLate) {
  OneMoreChanceController::instance->policy.chancesPerRun = 0;
  auto videos = [&] { return game.Get<kivora::ScriptedAds>()->Count("show rewarded"); };
  Start({}, Pieces("1", "1", "1"));
  for (int frames = 0; State() == GameState::kGame; ++frames) {  // after the move that ends the run
    Continue(kAlmostFull, Pieces("3", "33", "3 3"));
    Carry(0, {0, 1});
    game.Release();
    game.Frames(frames);
    const int before = videos();
    if (game.CanTap("Tools/Undo")) game.Tap("Tools/Undo");
    game.Run(1s);
    EXPECT_EQ(videos() > before, bool(Waiting(0))) << frames;
  }
  EXPECT_GT(videos(), 10);
}

TEST_F(ColourMerge, TheLessonLeadsToTwoMerges) {
  Start({"1"}, Pieces("2", "3", "4"));
  Lay(0, {5, 5});
  const Round before = TheRound();
  game.Tap("Hud/Pause");
  game.Run(0.4s);
  game.Shot("merge/pause");
  game.Tap("Rows/Help");
  game.Run(0.4s);
  const Ref<Object> sketch = Object::Create("Sketch");
  TutorialManager::instance->tutorialPictures = {nullptr, sketch};
  game.Tap("HowTo/Sheet/ShowMe");
  game.Run(1.5s);
  game.Shot("merge/lesson");
  EXPECT_FALSE(game.IsVisible("Hud/Help")) << "this is the help";
  EXPECT_FALSE(sketch->IsActive());
  Lay(0, {2, 2});
  EXPECT_TRUE(sketch->IsActive()) << "a picture for the second message";
  game.Tap("Message/GoOn");
  EXPECT_FALSE(sketch->IsActive());
  Lay(1, {0, 2});
  game.Shot("merge/lesson-merge");
  game.Tap("Message/GoOn");
  game.Run(2s);
  Lay(2, {4, 2});
  game.Tap("Message/GoOn");
  game.Run(2s);
  EXPECT_EQ(TheRound().board, BoardFrom({})) << "both groups have merged";
  game.Shot("merge/lesson-end");
  game.Tap("Message/GoOn");
  game.Run(0.2s);
  EXPECT_EQ(TheRound().board, before.board) << "the run goes on";
  EXPECT_EQ(Score(), 0) << "practice does not score";
  EXPECT_EQ(PlayerPrefsManager::GetInt("midgame_rew"), 2) << "but counts among all merges";
}

TEST_F(ColourMerge, ALessonBeforeTheFirstMoveIsNoGameOfItsOwn) {
  for (int games : {1, 2}) {
    game.Tap("Menu/Play");
    game.Run(0.5s);
    TutorialManager::instance->ShowTutorial();
    game.Run(0.5s);
    game.Tap("Screen/Skip");
    game.Run(0.5s);
    EXPECT_EQ(ScoreHandler::instance->NumberOfGames(), games);
    PendryGameManager::instance->GoHome();
    game.Run(1s);
  }
}

TEST_F(ColourMerge, ALessonMayLetThePlayerGoBackToASavedRun) {
  Start({"1"}, Pieces("2", "3", "4"));
  Lay(0, {5, 5});
  const Round before = TheRound();
  const Ref<TutorialManager> lesson = TutorialManager::instance;
  lesson->ShowTutorial();
  lesson->serializedState = ReadFile(PendryGameManager::SavePath());
  for (bool isAsked : {false, true}) {
    lesson->canClickUndo = isAsked;
    lesson->Undo();
    EXPECT_EQ(TheRound().board == before.board, isAsked);
  }
  EXPECT_TRUE(Waiting(2));
}

TEST_F(ColourMerge, BlocksWearTheChosenLook) {
  ScoreHandler::instance->IncreaseSpecialPoints(300);
  game.Tap("Menu/Keys/Shop");
  game.Run(1s);
  game.Shot("merge/shop");
  std::set<std::vector<uint8_t>> seen;
  for (const char* look : {"Jelly", "Felt", "Sprinkle", "Night", "Pals"}) {
    ShopItem& item = *game.Find(Join("Items/", look))->Get<ShopItem>();
    ShopHandler::SetShopItemToUse(item);
    if (game.IsVisible("Shop/Back")) game.Tap("Shop/Back"), game.Tap("Menu/Play");
    Continue({"123456", "1.3456", "..2.4."}, Pieces("11 2.", "3", "456"));
    game.Shot(Join("merge/look-", look));
    EXPECT_TRUE(seen.insert(game.Look().pixels).second) << look << " looks like another one";
  }
}

TEST(ColourMergeSplash, WaitsForTheAdThatASecondVisitBeginsWith) {
  Play game("colour_merge", "", {.beforeScene = [](App&) {
              PlayerPrefsManager::SetInt("PERSISTENT_MATCHES_COUNT", 1);
              Ref<kivora::AdNetworksManager> ads = kivora::ScriptedAds::Create();
              ads->Get<kivora::ScriptedAds>()->usualLoad.seconds = 0.5f;
            }});
  game.Run(0.5s);
  EXPECT_EQ(Stage().Active()->Name(), "Play");
  EXPECT_FALSE(game.CanTap("Menu/Play"));
  game.RunUntil([&] { return game.CanTap("Menu/Play"); }, 1.5s);
  game.Tap("Menu/Play");
  game.Frames(2);
  EXPECT_EQ(game.Get<kivora::ScriptedAds>()->Count("show interstitial"), 1);
}

TEST(ColourMergeScreens, AreReachedFromEachOther) {
  OnBothScreens("colour_merge", [](Play& game, Vec2, const auto& shot) {
    game.RunUntil([&] { return game.CanTap("Menu/Play"); });
    shot("menu");
    game.Tap("Keys/Settings");
    game.Run(0.4s);
    shot("settings");
    game.Tap("Links/Write");
    EXPECT_EQ(game.device().openedLinks.back(), "mailto:help@kivora.example");
    game.Tap("Settings/Sheet/Done");
    game.Run(0.4s);
    game.Tap("Keys/Shop");
    game.Run(1s);
    shot("shop");
    game.Tap("Shop/Back");
    game.Tap("Menu/Play");
    game.Run(1s);
    shot("how-to");  // by itself in the first run
    game.Tap("HowTo/Sheet/Play");
    game.Run(0.5s);
    shot("play");

    game.Tap("Hud/Pause");
    game.Run(0.5s);
    shot("pause");
    ScoreHandler::instance->IncreaseScore(50);
    game.Tap("Pause/Sheet/Home");
    game.Run(0.5s);
    shot("start-again");
    game.Tap("Restart/Sheet/No");
    game.Run(0.5s);
    EXPECT_EQ(ScoreHandler::instance->Score(), 50) << "it asked before it threw them away";

    PendryGameManager::instance->GameOver();
    game.Run(1.5s);
    shot("revive");
    game.Tap("Panel/Sheet/No");
    game.Run(4s);
    shot("game-over");
    game.Tap("Board/Share");
    game.Frames(2);
    EXPECT_EQ(game.device().sharedPictures.back().text, "https://play.kivora.example/redirect?score=50");
    game.Tap("GameOver/Sheet/Menu");
    game.Run(0.5s);
    EXPECT_TRUE(game.CanTap("Menu/Play"));
  });
}

}  // namespace
}  // namespace merge
