// What the tests of block puzzles do alike: set a board and a tray, and carry pieces.
#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/play.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/input_handler.h"
#include "kits/arcade/blocks/run.h"
#include "kits/arcade/score_handler.h"

namespace arcade {

// A text for each row: a digit is a content, '#' any one, anything else is free; rows that are left out are
// free.
using Drawing = std::vector<std::string>;

class BlockGame : public testing::Test {
 protected:
  using GameState = PendryGameManager::GameState;

  // `prepare` runs before the first scene of each start.
  BlockGame(const std::string& room, const std::string& scene, std::function<void()> prepare)
      : game(room, scene, {.beforeScene = [prepare](App& app) {
               kivora::ScriptedAds::Start(app);
               prepare();
             }}) {}

  static Round& TheRound() { return Grid::instance->round; }
  static Board BoardFrom(const Drawing& drawing) {
    Board board(TheRound().board.Rows(), TheRound().board.Columns());
    for (int row = 0; row < int(drawing.size()); ++row) {
      for (int column = 0; column < int(drawing[size_t(row)].size()); ++column) {
        const char mark = drawing[size_t(row)][size_t(column)];
        if (mark == '#') board.Set({row, column}, 1 + (row * 3 + column / 2) % 19);
        if (mark >= '1' && mark <= '9') board.Set({row, column}, mark - '0');
      }
    }
    return board;
  }
  void Start(const Drawing& drawing, const Tray& tray) {
    game.Tap("Menu/Play");
    Continue(drawing, tray);
  }
  void Continue(const Drawing& drawing, const Tray& tray) {
    game.Run(std::chrono::seconds(1));
    TheRound().board = BoardFrom(drawing);
    TheRound().tray = tray;
    Grid::instance->ShowBoard();
    TetrimoSpawner::instance->ShowTray();
  }

  static Ref<Tetrimo> Waiting(int slot) {
    return TetrimoSpawner::instance->TetrimoSpawnPoints()[size_t(slot)]->assignedTetrimo;
  }
  static Vec2 OnScreen(Vec2 world) { return Camera::Main()->ToScreen(Vec3(world)); }
  // Until its first block hangs near a cell.
  void Carry(int slot, Cell first, Vec2 beside = {0.2f, -0.2f}) {
    Ref<Tetrimo> piece = Waiting(slot);
    ASSERT_TRUE(piece);
    const Vec2 home = piece->object->Position().xy();
    game.PressAt(OnScreen(home));
    game.Run(std::chrono::milliseconds(200));
    game.MoveTo(OnScreen(home + Grid::instance->layout.CenterOf(first) + beside - piece->Centers()[0]),
                std::chrono::milliseconds(200));
  }
  void Lay(int slot, Cell first, Vec2 beside = {0.2f, -0.2f}) {
    Carry(slot, first, beside);
    game.Release();
    game.Run(std::chrono::milliseconds(250));
  }
  // At random, and quicker than what is to be seen of each move. The board then shows what lies on it.
  void PlayToTheEnd(uint64_t seed) {
    engine::Random player(seed);
    while (!TheRound().IsOver()) {
      const std::vector<Move> moves = TheRound().Moves();
      const Move move = player.Pick(moves);
      Round expected = TheRound();
      const int score = Score() + expected.Play(move).points;
      game.RunUntil([&] { return bool(Waiting(move.slot)); });
      game.PressAt(OnScreen(Waiting(move.slot)->assignedSpawnPoint->object->Position().xy()));
      game.Run(std::chrono::milliseconds(130));
      const Vec2 way = Grid::instance->layout.CenterOf(move.first) - Waiting(move.slot)->Centers()[0];
      game.MoveTo(App::Current().input->Pointer().position + OnScreen(way) - OnScreen({}),
                  std::chrono::milliseconds(50));
      game.Release();
      ASSERT_EQ(TheRound().board, expected.board);
      ASSERT_EQ(Score(), score);
    }
    game.RunUntil([] { return Grid::instance->IsQuiet(); });
    game.Run(std::chrono::milliseconds(1500));
    EXPECT_EQ(Grid::instance->object->Child("Passing")->ChildCount(), 0)
        << "what was seen of the moves is gone";
    const Layout& layout = Grid::instance->layout;
    for (int row = 0; row < layout.rows; ++row) {
      for (int column = 0; column < layout.columns; ++column) {
        const bool isShown = Grid::instance->At({row, column})->IsFilled();
        EXPECT_NE(isShown, TheRound().board.IsFree({row, column})) << row << ", " << column;
      }
    }
  }
  void KillAndRestart() {
    Stored().Save();
    game.Kill();
    game.Restart();
    game.RunUntil([] { return bool(BlockRun::instance); });
    game.Frames(5);
  }
  static int Score() { return ScoreHandler::instance->Score(); }
  static GameState State() { return BlockRun::instance->gameState; }

  engine::Play game;
};

// From the menu into the shop and back, and through a run that is lost; `shot` is that of OnBothScreens.
template <class Shot>
void VisitShopAndLoseARun(engine::Play& game, const Shot& shot) {
  using namespace std::chrono_literals;
  game.Tap("Keys/Shop");
  game.Run(1s);
  shot("shop");
  game.Tap("Shop/Back");
  game.Tap("Menu/Play");
  game.Run(1s);
  ScoreHandler::instance->IncreaseScore(50);
  PendryGameManager::instance->GameOver();
  game.Run(0.7s);
  shot("no-more-moves");
  game.Run(3s);
  shot("revive");
  game.Tap("Panel/Sheet/No");
  game.Run(4s);
  shot("game-over");
}

}  // namespace arcade
