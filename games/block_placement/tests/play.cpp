// Runs as a player meets them.
#include "engine/device/desktop.h"
#include "framework/hub.h"
#include "games/block_placement/run.h"
#include "games/block_placement/saved.h"
#include "games/block_placement/tray.h"
#include "games/block_placement/tutorial.h"
#include "kits/arcade/tests/block_game.h"
#include "kits/arcade/tests/playing.h"

namespace blocks {
namespace {

// No free cell has a free neighbour: only the dot fits.
const Drawing kChequered{"#.#.#.#.#.", ".#.#.#.#.#", "#.#.#.#.#.", ".#.#.#.#.#", "#.#.#.#.#.",
                         ".#.#.#.#.#", "#.#.#.#.#.", ".#.#.#.#.#", "#.#.#.#.#.", ".#.#.#.#.#"};

class BlockPlacement : public BlockGame {
 protected:
  BlockPlacement()
      : BlockGame("block_placement", "Play", [] { PlayerPrefsManager::SetInt("TUTORIALCOMPLETED", 1); }) {}
  void Start(const Drawing& drawing, const std::string& tray) {
    BlockGame::Start(drawing, LoadSpawnerConfiguration(tray));
  }
  void Continue(const Drawing& drawing, const std::string& tray) {
    BlockGame::Continue(drawing, LoadSpawnerConfiguration(tray));
  }
  // Leaves a board on which nothing but the dot has fitted.
  void Lose() {
    Continue(kChequered, "dot,square2,bar3_flat");
    Lay(0, {0, 1});
  }
};

TEST_F(BlockPlacement, TheHelpKeyExplainsTheGameInTheMiddleOfARun) {
  Start({"......#..."}, "square2,dot,bar4_tall");
  ScoreHandler::instance->IncreaseScore(12340);
  game.Run(1s);
  game.Shot("blocks/help");
  const Round before = TheRound();
  game.Tap("Hud/Help");
  game.Run(0.5s);
  game.Shot("blocks/helped");
  game.Tap("Screen/Skip");
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
}

TEST_F(BlockPlacement, OnePieceClearsARowAndAColumn) {
  Start({"......#...", "......#...", "......#...", "......#...", "......#...", "######.###", "......#...",
         "......#...", "......#...", "#.....#..#"},
        "square2,dot,bar4_tall");
  game.Shot("blocks/board");
  Carry(1, {5, 6});
  game.Shot("blocks/carried");
  game.Release();
  game.Run(0.2s);
  game.Shot("blocks/cleared");
  EXPECT_EQ(TheRound().board, BoardFrom({"", "", "", "", "", "", "", "", "", "#........#"}));
  EXPECT_EQ(PendryGameManager::TotalClearLines(), 2);
  EXPECT_EQ(Score(), 1) << "only placing scores";
  EXPECT_EQ(SharedPrefs::GetInt("SPECIALPOINTS"), 2) << "lines pay for skins, here and elsewhere";
  game.Run(2s);
  EXPECT_EQ(Stage().FindAll<Particles>().size(), 0u) << "what was seen of it is gone";
}

TEST_F(BlockPlacement, APieceThatDoesNotFitGoesBack) {
  Start({"..........", "....#....."}, "square2,dot,dot");
  const Vec2 home = Waiting(0)->object->Position().xy();
  Lay(0, {0, 3});
  game.Run(0.2s);
  EXPECT_EQ(Waiting(0)->object->Position().xy(), home);
  EXPECT_EQ(Score(), 0);
  Lay(0, {0, 2});
  EXPECT_EQ(Score(), 4);
  EXPECT_FALSE(Waiting(0));
}

TEST_F(BlockPlacement, OnlyACarriedPieceNearTheBoardIsAMove) {
  Start({}, "bar3_flat,dot,bar4_flat");
  for (int slot = 0; slot < 3; ++slot) {
    game.TapAt(OnScreen(Waiting(slot)->object->Position().xy()));
    game.Run(0.3s);
    EXPECT_TRUE(Waiting(slot)) << "a tap";
  }
  Lay(1, {9, 0}, {0, -1.4f});
  EXPECT_TRUE(Waiting(1)) << "far below the board";
  Lay(1, {9, 0}, {-0.4f, -0.4f});
  EXPECT_FALSE(Waiting(1));
}

TEST_F(BlockPlacement, NewPiecesComeWhenAllArePlaced) {
  Start({}, "dot,dot,dot");
  for (int slot = 0; slot < 2; ++slot) Lay(slot, {slot, 0});
  Carry(2, {2, 0});
  game.Release();
  game.Frames(2);
  for (int slot = 0; slot < 3; ++slot) {
    ASSERT_TRUE(Waiting(slot));
    EXPECT_GT(OnScreen(Waiting(slot)->object->Position().xy()).x, 540) << "none stands where it has no place";
  }
  game.Run(1s);
  for (int slot = 0; slot < 3; ++slot) {
    EXPECT_EQ(Waiting(slot)->object->Position().xy(),
              Waiting(slot)->assignedSpawnPoint->object->Position().xy());
  }
  EXPECT_EQ(Saved::GetString("LAST_SPAWNER_STATE"), SerializeSpawnerState(TheRound().tray));
}

TEST_F(BlockPlacement, EveryShapeHasItsPieceAndFitsBelowTheBoard) {
  Start({}, "dot,dot,dot");
  const Rect seen = Camera::Main()->VisibleWorld();
  for (const Shape& shape : Shapes()) {
    const std::string name(shape.name);
    Continue({}, Join(name, ",", name, ",", name));
    for (int slot = 0; slot < 3; ++slot) {
      for (Vec2 center : Waiting(slot)->Centers()) {
        EXPECT_TRUE(seen.Contains(center)) << name;
        EXPECT_TRUE(Waiting(slot)->assignedSpawnPoint->Covers(center)) << name;
      }
    }
  }
}

TEST_F(BlockPlacement, AWholeRunFollowsTheRulesToItsEnd) {
  game.Tap("Menu/Play");
  game.Run(1s);
  PlayToTheEnd(3);
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/No");
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Again"));
}

TEST_F(BlockPlacement, ARunGoesOnInAWiderWindow) {
  Start({"###......."}, "bar3_tall,dot,bar4_flat");
  game.Resize({1600, 900});
  game.Run(0.1s);
  Lay(2, {9, 6});
  EXPECT_FALSE(Waiting(2)) << "also in the lowest row";
  PlayToTheEnd(2);
  game.Shot("blocks/wide-lost");
}

TEST_F(BlockPlacement, ARunGoesOnAfterTheProgramWasKilled) {
  Start({"###......."}, "bar3_tall,dot,step_up_flat");
  Lay(1, {4, 4});
  const Round before = TheRound();
  KillAndRestart();
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
  EXPECT_FALSE(Waiting(1));
  EXPECT_EQ(Score(), 1);
  EXPECT_EQ(State(), GameState::kGame);
  Lay(0, {7, 7});
  EXPECT_EQ(Score(), 4);
}

TEST_F(BlockPlacement, ASavedRunWithAnUnknownPieceIsForgotten) {
  Start({}, "dot,dot,dot");
  Saved::SetString("LAST_GRID_STATE", "1,gone;0,null");
  game.ExpectError("ERROR IN THE SAVED CONFIGURATION, RELOADING");
  KillAndRestart();
  game.Frames(5);
  game.Tap("Menu/Play");
  EXPECT_EQ(TheRound().board, BoardFrom({}));
  EXPECT_EQ(State(), GameState::kGame);
}

TEST_F(BlockPlacement, ARefusedReviveEndsTheRun) {
  std::vector<int> paid;
  int over = 0;
  framework::hub->onUnlockCurrency.Add([&](int amount) { paid.push_back(amount); });
  framework::hub->onGameOver.Add([&] { ++over; });
  Start({}, "dot,dot,dot");
  ScoreHandler::instance->IncreaseScore(41);
  Lose();
  EXPECT_THAT(paid, testing::ElementsAre(42 / 4)) << "a new best pays a quarter";
  game.Run(0.5s);
  game.Shot("blocks/no-more-moves");
  game.Run(3s);
  EXPECT_EQ(over, 1);
  game.Shot("blocks/revive");
  EXPECT_FALSE(game.IsVisible("Hud/Score"));
  game.Tap("Revive/Panel/Sheet/No");
  game.Run(1s);
  game.Shot("blocks/game-over");
  game.Tap("GameOver/Sheet/Board/Shop");
  game.Run(0.5s);
  game.Tap("Shop/Back");
  EXPECT_TRUE(game.IsVisible("Menu/Play"));
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu) << "a lost run is not resumed";

  game.Tap("Menu/Play");
  paid.clear();
  Lose();
  EXPECT_THAT(paid, testing::ElementsAre()) << "far from the best";
}

TEST_F(BlockPlacement, ALostRunWaitsForTheAnswerWhetherToStartAgain) {
  Start(kChequered, "dot,square2,bar3_flat");
  Carry(0, {0, 1});
  game.Release();
  game.Tap("Hud/Pause");
  game.Run(0.5s);
  game.Tap("Pause/Sheet/Home");
  game.Run(4s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  game.Tap("Restart/Sheet/No");
  game.Run(4s);
  EXPECT_TRUE(OneMoreChanceController::instance->IsOpen());
}

TEST_F(BlockPlacement, ARevivedRunGoesOnAndIsNotRevivedAgain) {
  Start({}, "dot,dot,dot");
  Lose();
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(1s);
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_TRUE(game.CanTap("Hud/Pause"));
  EXPECT_EQ(Score(), 1);
  Lay(1, {4, 4});
  EXPECT_EQ(Score(), 5);

  KillAndRestart();
  EXPECT_EQ(Score(), 5) << "it is resumed like any other";
  Lose();
  game.Run(4s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  game.Tap("GameOver/Sheet/Again");
  EXPECT_EQ(Score(), 0);
  Lose();
  game.Run(4s);
  EXPECT_TRUE(OneMoreChanceController::instance->IsOpen()) << "a new run has a new chance";
}

TEST_F(BlockPlacement, NewPiecesThatDoNotFitEndTheRunWithoutPayment) {
  int paid = 0;
  framework::hub->onUnlockCurrency.Add([&](int) { ++paid; });
  // Single gaps: a dot would fit, so the dice are those of a deal without one.
  Drawing gaps(10, "##########");
  for (size_t i = 0; i < 10; ++i) gaps[i][i] = '.';
  gaps[9][0] = '.';
  Start(gaps, "dot,,");
  for (uint64_t seed = 1;; ++seed) {
    Round trial = TheRound();
    trial.tray = {};
    trial.board.Set({9, 0}, 1);
    engine::Random dice(seed);
    trial.Deal(dice);
    if (trial.HasMove()) continue;
    Dice() = engine::Random(seed);
    break;
  }
  Lay(0, {9, 0});
  EXPECT_EQ(State(), GameState::kGame);
  game.Run(1s);
  EXPECT_EQ(State(), GameState::kGameover);
  EXPECT_EQ(paid, 0);
}

TEST_F(BlockPlacement, TheTutorialLeavesTheRunAsItWas) {
  Start({"###......."}, "dot,,square2");
  const Round before = TheRound();
  game.Tap("Hud/Pause");
  game.Run(0.4s);
  game.Shot("blocks/pause");
  game.Tap("Rows/Help");
  game.Run(1.3s);
  game.Shot("blocks/tutorial");
  Lay(1, {0, 0});
  EXPECT_TRUE(Waiting(1)) << "not where it is asked for";
  game.Run(0.2s);
  Lay(1, {6, 4});
  game.Run(1.5s);
  game.Shot("blocks/tutorial-done");
  EXPECT_TRUE(game.CanTap("Screen/Skip")) << "who has seen enough need not begin the next one";
  game.Tap("Completed/Sheet/Next");
  game.Run(0.2s);

  game.PressAt(OnScreen(Waiting(2)->object->Position().xy()));
  game.MoveTo(OnScreen({0, 0}));
  EXPECT_EQ(Waiting(2)->object->Position(), Waiting(2)->assignedSpawnPoint->object->Position())
      << "the other piece comes first";
  game.Release();
  Lay(0, {2, 6});
  game.Run(0.2s);
  game.Shot("blocks/tutorial-2");
  Lay(2, {5, 6});
  game.Run(1.5s);
  game.Tap("Completed/Sheet/Next");
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
  EXPECT_EQ(Score(), 0);
  EXPECT_TRUE(game.IsVisible("Hud/Pause"));
  Lay(2, {4, 4});
  EXPECT_EQ(Score(), 4);
}

TEST_F(BlockPlacement, TheTutorialMayBeginInItsMidst) {
  Start({}, "dot,dot,dot");
  const Ref<Object> graphic = Object::Create("Own", game.Find("Shown/Screen/Completed"));
  TutorialManager::instance->tutorialsSettings[1].onCompletedGraphic = graphic;
  TutorialManager::instance->Show(1, 1);
  game.Run(1.3s);
  Lay(0, {2, 6});
  EXPECT_TRUE(Waiting(0)) << "this was the first step";
  Lay(2, {5, 6});
  EXPECT_FALSE(Waiting(2));
  game.Run(1.5s);
  EXPECT_TRUE(graphic->IsActive());
  EXPECT_FALSE(game.Find("Completed/Sheet")->IsActive()) << "that of the other one";
}

TEST_F(BlockPlacement, ATutorialMayUseTheRoomThatItHasMade) {
  Start({}, "dot,dot,dot");
  TutorialSettings& tutorial = TutorialManager::instance->tutorialsSettings[0];
  tutorial.tetrimoToSpawn[0] = "dot";
  std::vector<std::string> cells(10, "..........");
  cells[6][0] = '#';  // which is filled at first
  tutorial.steps.push_back({0, cells});
  TutorialManager::instance->Show();
  game.Run(1.3s);
  Lay(1, {6, 4});
  game.Run(0.5s);
  Lay(0, {6, 1});
  EXPECT_TRUE(Waiting(0)) << "free, but not asked for";
  game.Run(0.2s);
  Lay(0, {6, 0});
  EXPECT_FALSE(Waiting(0));
}

TEST_F(BlockPlacement, TheTutorialComesByItselfOnce) {
  Saved::SetInt("TUTORIALCOMPLETED", 0);
  game.Tap("Menu/Play");
  EXPECT_TRUE(TutorialManager::instance->IsShowingTutorial());
  game.Key(Key::kEscape);
  EXPECT_FALSE(TutorialManager::instance->IsShowingTutorial());
  for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(Waiting(slot));
  PendryGameManager::instance->RestartGame();
  EXPECT_FALSE(TutorialManager::instance->IsShowingTutorial());
}

TEST_F(BlockPlacement, BlocksWearTheChosenSkin) {
  ScoreHandler::instance->IncreaseSpecialPoints(50);
  game.Tap("Menu/Keys/Shop");
  game.Run(1s);
  game.DragAt({400, 500}, {240, 500});
  game.Run(1s);
  game.Shot("blocks/shop");
  game.Tap("Shop/Unlock");
  game.Run(0.3s);
  game.Tap("Shop/Use");
  game.Run(0.3s);  // or the next tap counts as the second one of a double click
  Start(kChequered, "dot,dot,dot");
  game.Shot("blocks/skin");
  EXPECT_EQ(ShopHandler::GetShopItemToUseFromPlayerPrefs()->Name(), "Studs");
  const Picture worn = game.Look();
  TetrimoPiece::UseMarkOf(nullptr);
  EXPECT_NE(game.Look().pixels, worn.pixels) << "the blocks wear its mark";
}

TEST(BlockPlacementScreens, AreReachedFromEachOther) {
  OnBothScreens("block_placement", [](Play& game, Vec2, const auto& shot) {
    game.RunUntil([&] { return game.CanTap("Menu/Play"); });
    shot("menu");
    game.Tap("Menu/Play");
    game.Run(1.5s);
    shot("first-visit");
    game.Tap("Screen/Skip");
    game.Run(1s);
    shot("play");
    game.Tap("Hud/Pause");
    game.Run(0.5s);
    shot("pause");
    game.Tap("Pause/Sheet/End");
    game.RunUntil([&] { return game.CanTap("Menu/Play"); });
    game.Tap("Keys/Settings");
    game.Run(0.4s);
    shot("settings");
    for (const char* link : {"Links/Facebook", "Links/Twitter", "Links/Write"}) game.Tap(link);
    EXPECT_THAT(game.device().openedLinks,
                testing::ElementsAre("https://facebook.example/kivora", "https://twitter.example/kivora",
                                     "mailto:help@kivora.example"));
    game.Tap("Settings/Sheet/Done");
    game.Run(0.4s);
    arcade::VisitShopAndLoseARun(game, shot);
  });
}

}  // namespace
}  // namespace blocks
