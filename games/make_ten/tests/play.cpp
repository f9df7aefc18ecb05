// Runs as a player meets them.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/store/files.h"
#include "framework/hub.h"
#include "games/make_ten/framework.h"
#include "games/make_ten/run.h"
#include "games/make_ten/grid.h"
#include "games/make_ten/tray.h"
#include "games/make_ten/tutorial.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/arcade/tests/playing.h"

namespace ten {
namespace {

using kivora::ScriptedAds;
using GameState = PendryGameManager::GameState;
using Drawing = std::vector<std::string>;  // a number is filled with it; rows that are left out are free

// Full, but for single gaps: only a single number fits, and no line has ten.
const Drawing kAlmostFull{"4.444", "44.44", "4444.", ".4444", "444.4"};

class MakeTen : public testing::Test {
 protected:
  static PlayOptions Options(Vec2 screen = {540, 960}, bool knowsTheGame = true) {
    PlayOptions options;
    options.screenSize = screen;
    options.beforeScene = [knowsTheGame](App& app) {
      ScriptedAds::Start(app);
      if (knowsTheGame) PlayerPrefsManager::SetInt("has_tutorial_ever_been_shown", 1);
    };
    return options;
  }

  static Board BoardFrom(const Drawing& drawing) {
    Board board(kRules.rows, kRules.columns);
    for (size_t row = 0; row < drawing.size(); ++row) {
      for (size_t column = 0; column < drawing[row].size(); ++column) {
        if (drawing[row][column] != '.') board.Set({int(row), int(column)}, drawing[row][column] - '0');
      }
    }
    return board;
  }
  void Start(const Drawing& drawing, const std::array<std::string, 3>& tray) {
    game.Tap("Menu/Play");
    Continue(drawing, tray);
  }
  void Continue(const Drawing& drawing, const std::array<std::string, 3>& tray) {
    game.Run(1s);
    Round& round = Grid::instance->round;
    round.board = BoardFrom(drawing);
    for (size_t slot = 0; slot < tray.size(); ++slot) round.tray[slot] = PieceOf(tray[slot]);
    Grid::instance->ShowBoard();
    Grid::instance->RefreshGridCounters();
    TetrimoSpawner::instance->ShowTray();
  }

  Ref<arcade::Tetrimo> Waiting(int slot) {
    return TetrimoSpawner::instance->TetrimoSpawnPoints()[size_t(slot)]->assignedTetrimo;
  }
  Vec2 OnScreen(Vec2 world) { return Camera::Main()->ToScreen(Vec3(world)); }
  void Carry(int slot, Cell first, Vec2 beside = {0.2f, -0.2f}) {
    arcade::Carry<Grid, TetrimoSpawner>(game, slot, first, beside);
  }
  void Lay(int slot, Cell first, Vec2 beside = {0.2f, -0.2f}) {
    Carry(slot, first, beside);
    game.Release();
    game.Run(0.2s);
  }
  void FinishMove() {
    game.RunUntil([] { return !InputHandler::instance->IsBusy(); });
  }
  void KillAndRestart() {
    Stored().Save();
    game.Kill();
    game.Restart();
    game.RunUntil([] { return bool(PendryGameManager::instance); });
    game.Frames(5);
  }
  void Lose() {
    Continue(kAlmostFull, {"4", "22", "2 2"});
    Lay(0, {0, 1});
  }
  std::string Sum(GridCounter::Type type, int index) {
    for (const Ref<GridCounter>& counter : Stage().FindAll<GridCounter>()) {
      if (counter->pieceSetType == type && counter->pieceSetToCheckIndex == index) {
        return counter->text->text + (counter->highlightedGraphic->IsEnabled() ? " lit" : "");
      }
    }
    return "none";
  }
  int Score() { return ScoreHandler::instance->Score(); }
  GameState State() { return PendryGameManager::instance->gameState; }

  Play game{"make_ten", "Play", Options()};
};

TEST_F(MakeTen, LinesOfTenClearAndMayMakeFurtherOnes) {
  // A row and a column reach ten; the column takes the 3 out of a row that has 13.
  Start({"..3..", "4.36.", "..2..", ".5.52", "2...6"}, {"2", "12", "3 4"});
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 1), "13");
  game.Shot("ten/board");
  Carry(0, {4, 2});
  game.Shot("ten/carried");
  game.Release();
  game.Run(0.2s);
  EXPECT_EQ(Sum(GridCounter::Type::kColumn, 2), "10 lit");
  game.Run(0.4s);
  game.Shot("ten/clearing");
  EXPECT_TRUE(InputHandler::instance->IsBusy());
  FinishMove();
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({"", "", "", ".5.52", ""}));
  EXPECT_EQ(Sum(GridCounter::Type::kColumn, 2), "0");
  EXPECT_EQ(Score(), 6 + 2 + 5) << "each number once, and five more for several lines";
  EXPECT_EQ(Grid::TotalMidGameReward(), 2) << "once for each time";
  game.Run(2s);
  EXPECT_EQ(Stage().FindAll<Particles>(true).size(), 0u) << "what was seen of it is gone";
}

TEST_F(MakeTen, APieceLandsOnlyNearFreeCells) {
  Start({".....", "..1.."}, {"12 34", "1", "1"});
  const Vec2 home = Waiting(0)->object->Position().xy();
  Lay(0, {0, 1});
  EXPECT_EQ(Waiting(0)->object->Position().xy(), home) << "one of its cells is taken";
  Lay(0, {3, 2}, {0.62f, -0.62f});
  EXPECT_EQ(Waiting(0)->object->Position().xy(), home) << "too far from its cells";
  Lay(0, {3, 2}, {0.5f, -0.5f});
  EXPECT_FALSE(Waiting(0));
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({"", "..1..", "", "..12.", "..34."}));
}

TEST_F(MakeTen, ARunGoesOnAfterTheProgramWasKilled) {
  game.Tap("Menu/Play");
  game.Run(1s);
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu) << "nothing was placed yet";

  Start({"..3..", "4.361"}, {"2", "12 3", "3 4"});
  ScoreHandler::instance->IncreaseScore(7);
  Lay(0, {4, 4});
  const Round before = Grid::instance->round;
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_EQ(Grid::instance->round.board, before.board);
  EXPECT_EQ(Grid::instance->round.tray, before.tray);
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 1), "14");
  EXPECT_EQ(Score(), 7);

  WriteFile(GameSerializer::SavePath(), "{\"gridData\": {\"gridPiecesData\": []}}");
  game.ExpectError("Serializer error. Aborting game resume and reloading scene.");
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu);
  game.Tap("Menu/Play");
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({}));
}

TEST_F(MakeTen, UndoBringsTheLatestMoveBack) {
  auto canUndo = [&] {
    game.Frames(2);
    return game.Get<UndoButton>()->Get<Button>()->interactable;
  };
  Start({"2..6."}, {"11", "1", "3"});
  EXPECT_FALSE(canUndo()) << "nothing was placed yet";
  Lay(1, {1, 4});
  const Round before = Grid::instance->round;
  Lay(0, {0, 1});
  EXPECT_FALSE(canUndo()) << "the line is still clearing";
  FinishMove();
  EXPECT_EQ(Score(), 4);

  game.Get<ScriptedAds>()->shows.push_back({.isRewarded = false});
  game.Tap("Hud/Undo");
  game.Run(1s);
  EXPECT_EQ(Score(), 4) << "the video was not watched";
  game.Tap("Hud/Undo");
  game.Run(1s);
  EXPECT_EQ(Grid::instance->round.board, before.board);
  EXPECT_EQ(Grid::instance->round.tray, before.tray);
  EXPECT_EQ(Score(), 0);
  EXPECT_FALSE(canUndo()) << "only the latest move";

  Lay(2, {4, 4});
  EXPECT_TRUE(canUndo());
  PendryGameManager::instance->RestartGame();
  EXPECT_FALSE(canUndo()) << "a move of another run";
}

TEST_F(MakeTen, AMoveThatIsStillShownBelongsToItsRun) {
  Start({"..43."}, {"44", "3", "12"});
  Lay(2, {0, 0});
  ASSERT_TRUE(InputHandler::instance->IsBusy());
  TutorialManager::instance->ShowTutorial();
  EXPECT_FALSE(TutorialManager::instance->IsShowingTutorial()) << "the line clears first";
  FinishMove();
  game.Frames(2);
  EXPECT_TRUE(TutorialManager::instance->IsShowingTutorial());
  KillAndRestart();
  EXPECT_EQ(Score(), 4);

  Continue({"..43."}, {"44", "3", "12"});
  Lay(2, {0, 0});
  PendryGameManager::instance->RestartGame();
  game.Run(3s);
  EXPECT_EQ(Score(), 0);
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({}));
  for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(Waiting(slot));
}

TEST_F(MakeTen, ARunEndsAndPaysForABestScore) {
  std::vector<int> paid;
  framework::hub->onUnlockCurrency.Add([&](int amount) { paid.push_back(amount); });
  Start({}, {"1", "1", "1"});
  ScoreHandler::instance->IncreaseScore(42);
  Lose();
  game.Run(3.8s);
  game.Shot("ten/revive");
  EXPECT_THAT(paid, testing::ElementsAre());
  game.Tap("Revive/Panel/Sheet/No");
  game.Run(1s);
  game.Shot("ten/game-over");
  EXPECT_THAT(paid, testing::ElementsAre(42 / 4));
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu) << "a lost run is not resumed";
  game.Shot("ten/menu");
}

TEST_F(MakeTen, AReviveFreesTheInsideOnce) {
  Start({}, {"1", "1", "1"});
  Continue({"44444", "45.54", "45554", "45554", "44424"}, {"5", "22", "2 2"});
  Lay(0, {1, 2});
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(0.3s);
  game.Shot("ten/revived");
  game.Run(2s);
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({"44444", "4...4", "4...4", "4...4", "44424"}));
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kGame);
  Lose();
  game.Run(4s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Again"));
}

// Answers everything that the tutorial asks for.
TEST_F(MakeTen, TheTutorialLeadsThroughTwoLinesAndAnUndo) {
  Start({"..3.."}, {"2", "12 3", "3 4"});
  Lay(0, {4, 4});
  const Round before = Grid::instance->round;
  const int best = ScoreHandler::instance->HighScore();
  game.Tap("Hud/Pause");
  game.Run(0.4s);
  game.Shot("ten/pause");
  game.Tap("Rows/Help");
  game.Run(1.2s);
  game.Shot("ten/tutorial");
  game.PressAt(OnScreen(Waiting(1)->object->Position().xy()));
  EXPECT_FALSE(InputHandler::instance->IsDragging()) << "the other piece comes first";
  game.Release();
  Lay(0, {3, 2});
  EXPECT_TRUE(Waiting(0)) << "not where it is asked for";
  Lay(0, {1, 2});
  game.Shot("ten/tutorial-sums");
  game.Tap("Message/GoOn");
  Lay(1, {2, 0});
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 2), "10 lit");
  game.Tap("Message/GoOn");
  game.Run(3s);
  Lay(2, {3, 4});
  game.Run(1s);
  game.Shot("ten/tutorial-undo");
  game.Tap("Hud/Undo");
  game.Run(0.2s);
  EXPECT_EQ(Grid::instance->round.board, BoardFrom({"", "..4.."}));
  Lay(2, {2, 2});
  game.Tap("Message/GoOn");
  game.Run(4s);
  game.Shot("ten/tutorial-end");
  game.Tap("Message/GoOn");
  game.Run(0.2s);
  EXPECT_EQ(Grid::instance->round.board, before.board) << "the run goes on";
  EXPECT_EQ(Grid::instance->round.tray, before.tray);
  EXPECT_EQ(Score(), 0);
  EXPECT_EQ(ScoreHandler::instance->HighScore(), best) << "practice does not score";
}

TEST_F(MakeTen, BlocksWearTheChosenSkin) {
  ScoreHandler::instance->IncreaseSpecialPoints(30);
  game.Tap("Menu/Keys/Shop");
  game.Run(1s);
  game.DragAt({400, 500}, {240, 500});
  game.Run(1s);
  game.Shot("ten/shop");
  game.Tap("Shop/Unlock");
  game.Frames(2);
  game.Tap("Shop/Use");
  Start({"12345", "6....", ".1..."}, {"12 34", "5 6 1", "213"});
  game.Shot("ten/skin");
  EXPECT_EQ(Skins::InUse()->Name(), "Frames");
}

TEST(MakeTenFirstVisit, BeginsWithTheTutorial) {
  PlayOptions options;
  options.beforeScene = ScriptedAds::Start;
  options.screenSize = {1600, 900};
  Play game("make_ten", "", options);
  game.Shot("ten/splash");
  game.RunUntil([] { return TutorialManager::instance && TutorialManager::instance->IsShowingTutorial(); });
  game.Run(1.5s);
  game.Shot("ten/wide-tutorial");
  EXPECT_EQ(ScoreHandler::instance->NumberOfGames(), 0) << "it is no game yet";
}

}  // namespace
}  // namespace ten
