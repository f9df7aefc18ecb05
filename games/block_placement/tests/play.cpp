// Runs as a player meets them.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "framework/hub.h"
#include "games/block_placement/framework.h"
#include "games/block_placement/run.h"
#include "games/block_placement/saved.h"
#include "games/block_placement/tray.h"
#include "games/block_placement/tutorial.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/arcade/tests/playing.h"

namespace blocks {
namespace {

using kivora::ScriptedAds;
using GameState = PendryGameManager::GameState;
using Drawing = std::vector<std::string>;  // '#' is filled; rows that are left out are free

// No free cell has a free neighbour: only the dot fits.
const Drawing kChequered{"#.#.#.#.#.", ".#.#.#.#.#", "#.#.#.#.#.", ".#.#.#.#.#", "#.#.#.#.#.",
                         ".#.#.#.#.#", "#.#.#.#.#.", ".#.#.#.#.#", "#.#.#.#.#.", ".#.#.#.#.#"};

class BlockPlacement : public testing::Test {
 protected:
  static PlayOptions Options() {
    PlayOptions options;
    options.beforeScene = [](App& app) {
      ScriptedAds::Start(app);
      PlayerPrefsManager::SetInt("TUTORIALCOMPLETED", 1);
    };
    return options;
  }

  static Board BoardFrom(const Drawing& drawing) {
    Board board(kRules.rows, kRules.columns);
    for (size_t row = 0; row < drawing.size(); ++row) {
      for (size_t column = 0; column < drawing[row].size(); ++column) {
        if (drawing[row][column] == '#')
          board.Set({int(row), int(column)}, 1 + int(row * 3 + column / 2) % 19);
      }
    }
    return board;
  }
  void Start(const Drawing& drawing, const std::string& tray) {
    game.Tap("Menu/Play");
    Continue(drawing, tray);
  }
  void Continue(const Drawing& drawing, const std::string& tray) {
    game.Run(1s);
    Round& round = Grid::instance->round;
    round.board = BoardFrom(drawing);
    round.tray = ReadTray(tray);
    Grid::instance->ShowBoard();
    TetrimoSpawner::instance->ShowTray();
  }

  Ref<arcade::Tetrimo> Waiting(int slot) {
    return TetrimoSpawner::instance->TetrimoSpawnPoints()[size_t(slot)]->assignedTetrimo;
  }
  Vec2 OnScreen(Vec2 world) { return Camera::Main()->ToScreen(Vec3(world)); }
  void Carry(int slot, Cell first, Vec2 beside = {0.2f, -0.2f}) {
    arcade::Carry<Grid, TetrimoSpawner>(game, slot, first, beside);
  }
  void Lay(int slot, Cell first) {
    Carry(slot, first);
    game.Release();
  }
  // The preferences are written beside the game; a test is faster than the disk.
  void KillAndRestart() {
    Stored().Save();
    game.Kill();
    game.Restart();
  }
  // Leaves a board on which nothing but the dot has fitted.
  void Lose() {
    Continue(kChequered, "dot,square2,bar3_flat");
    Lay(0, {0, 1});
  }
  int Score() { return ScoreHandler::instance->Score(); }
  GameState State() { return PendryGameManager::instance->gameState; }

  Play game{"block_placement", {}, Options()};
};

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
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({"", "", "", "", "", "", "", "", "", "#........#"}));
  EXPECT_EQ(Grid::TotalClearLines(), 2);
  EXPECT_EQ(Score(), 1) << "only placing scores";
  game.Run(2s);
  EXPECT_EQ(Stage().FindAll<Particles>(true).size(), 0u) << "what was seen of it is gone";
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

TEST_F(BlockPlacement, NewPiecesComeWhenAllArePlaced) {
  Start({}, "dot,dot,dot");
  for (int slot = 0; slot < 3; ++slot) Lay(slot, {slot, 0});
  game.Run(1s);
  for (int slot = 0; slot < 3; ++slot) {
    ASSERT_TRUE(Waiting(slot));
    EXPECT_EQ(Waiting(slot)->object->Position().xy(),
              Waiting(slot)->assignedSpawnPoint->object->Position().xy());
  }
  EXPECT_EQ(SavedText("LAST_SPAWNER_STATE"), TextOf(Grid::instance->round.tray));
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
  engine::Random player(3);
  Ref<Grid> grid = Grid::instance;
  for (int score = 0; State() == GameState::kGame;) {
    std::vector<Move> moves = grid->round.Moves();
    ASSERT_FALSE(moves.empty()) << "the run should have ended";
    auto [slot, first] = player.Pick(moves);
    Round expected = grid->round;
    score += expected.Play(slot, first);
    Lay(slot, first);
    ASSERT_EQ(grid->round.board, expected.board);
    ASSERT_EQ(Score(), score);
    if (expected.IsTrayEmpty()) game.Run(0.6s);
  }
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/No");
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Again"));
}

TEST_F(BlockPlacement, ARunGoesOnAfterTheProgramWasKilled) {
  Start({"###......."}, "bar3_tall,dot,step_up_flat");
  Lay(1, {4, 4});
  const Round before = Grid::instance->round;
  KillAndRestart();
  EXPECT_EQ(Grid::instance->round.board, before.board);
  EXPECT_EQ(Grid::instance->round.tray, before.tray);
  EXPECT_FALSE(Waiting(1));
  EXPECT_EQ(Score(), 1);
  EXPECT_EQ(State(), GameState::kGame);
  Lay(0, {7, 7});
  EXPECT_EQ(Score(), 4);
}

TEST_F(BlockPlacement, ASavedRunWithAnUnknownPieceIsForgotten) {
  Start({}, "dot,dot,dot");
  SaveText("LAST_GRID_STATE", "1,gone;0,null");
  game.ExpectError("ERROR IN THE SAVED CONFIGURATION, RELOADING");
  KillAndRestart();
  game.Frames(5);
  game.Tap("Menu/Play");
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({}));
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

TEST_F(BlockPlacement, ARevivedRunGoesOnAndIsNotRevivedAgain) {
  Start({}, "dot,dot,dot");
  Lose();
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(1s);
  EXPECT_EQ(State(), GameState::kGame);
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
    Round trial = Grid::instance->round;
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
  const Round before = Grid::instance->round;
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
  EXPECT_EQ(Grid::instance->round.board, before.board);
  EXPECT_EQ(Grid::instance->round.tray, before.tray);
  EXPECT_EQ(Score(), 0);
  EXPECT_TRUE(game.IsVisible("Hud/Pause"));
  Lay(2, {4, 4});
  EXPECT_EQ(Score(), 4);
}

TEST_F(BlockPlacement, TheTutorialComesByItselfOnce) {
  SaveInt("TUTORIALCOMPLETED", 0);
  game.Tap("Menu/Play");
  EXPECT_TRUE(TutorialManager::instance->IsShowingTutorial());
  game.Tap("Tutorial/Shown/Screen/Skip");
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
  game.Frames(2);
  game.Tap("Shop/Use");
  Start(kChequered, "dot,dot,dot");
  game.Shot("blocks/skin");
  EXPECT_EQ(Skins::InUse()->Name(), "Studs");
}

}  // namespace
}  // namespace blocks
