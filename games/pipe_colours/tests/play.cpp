// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "framework/hub.h"
#include "games/pipe_colours/run.h"
#include "games/pipe_colours/saved.h"
#include "games/pipe_colours/screens.h"
#include "hub_services/ads/scripted_ads.h"

namespace harvask {
namespace {

class PipeColours : public testing::Test {
 protected:
  PipeColours() {
    framework::hub->onUnlockCurrency.Add([this](int amount) { paid += amount; });
  }
  void Open(int pack, int level) {
    GameManager::SetCurrentLevelGroupIndex(pack);
    GameManager::SetCurrentLevelNo(level);
    CUtils::LoadScene(SceneNumber::kGame);
    play.Run(0.5s);
  }
  static GamePlayManager& Game() { return *GamePlayManager::Current(); }
  void TapCell(int index) {
    const int columns = Game().TheBoard().Columns();
    play.Tap(Join("Board/", index / columns, " ", index % columns));
  }
  void Solve() {
    for (int i = 0; i < Game().TheBoard().Count() && !Game().isGameOver; ++i) {
      if (Game().TheBoard().At(i).Kind().type == CellType::Blank) continue;
      while (!Game().isGameOver && !Game().TheBoard().At(i).IsInRightRotation()) TapCell(i);
    }
  }

  Play play{"pipe_colours", {}, {.beforeScene = kivora::ScriptedAds::Start}};
  int paid = 0;  // to the hub
};

TEST_F(PipeColours, EveryLevelIsSolvedAsItsRecordSaysAndNotBefore) {
  for (const LevelGroup& pack : LevelGroups()) {
    for (int number = 1; number <= pack.TotalLevel; ++number) {
      SCOPED_TRACE(Join(pack.LevelGroupName, " ", number));
      Board board(pack.Load(number));
      EXPECT_FALSE(board.IsSolved());
      for (int i = 0; i < board.Count(); ++i) board.Turn(i, board.At(i).rightRotation);
      EXPECT_TRUE(board.IsSolved());
    }
  }
}

TEST_F(PipeColours, LeadFromTheHomeScreenToASolvedLevelAndOn) {
  play.Run(1s);
  play.Shot("pipes-home");
  play.Tap("Packs/Easy");
  play.Run(1s);
  play.Shot("pipes-levels");
  play.Tap("Level 1");
  play.Run(1s);
  play.Run(0.5s);
  play.Shot("pipes-first");
  Solve();
  EXPECT_TRUE(Game().isGameOver);
  EXPECT_EQ(LevelGroups()[0].CompletedLevel(), 1);
  EXPECT_EQ(GameManager::CurrentStar(), 1);
  EXPECT_EQ(paid, 5);
  play.Run(0.3s);
  play.Shot("pipes-solved");
  play.Run(4s);
  play.Shot("pipes-end");
  play.Tap("Sheet/Next");
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Screen/Title"), "Level: 2");

  Open(0, 1);  // once more
  Solve();
  play.Run(0.5s);
  EXPECT_EQ(GameManager::CurrentStar(), 1) << "a level pays once";
  EXPECT_EQ(paid, 5);
}

TEST_F(PipeColours, ANewRankPaysCoinsAlsoToWhoLeavesAtOnce) {
  GameManager::AddStar(2);
  Open(0, 1);
  Solve();
  play.Restart();
  EXPECT_EQ(GameManager::StarLevel(), 2);
  EXPECT_EQ(GameManager::TotalStar(), 9);
  EXPECT_GE(CurrencyController::GetBalance(), 80);

  GameManager::AddStar(8);
  Open(0, 2);
  Solve();
  play.Run(3.4s);
  play.Shot("pipes-rank");
  play.Tap("Sheet/Close");
  play.Run(0.5s);
  play.Shot("pipes-closed");
  play.Tap("Tools/Again");
  play.Run(0.5s);
  EXPECT_FALSE(Game().isGameOver) << "the solved board stays until the player has seen enough";
}

TEST_F(PipeColours, QuickTapsAllCountAndCanBeTakenBack) {
  Open(1, 20);
  play.Shot("pipes-play");
  const Board& board = Game().TheBoard();
  int cell = 0;
  while (board.At(cell).Kind().type != CellType::Middle) ++cell;
  const int before = board.At(cell).rotation;
  for (int i = 0; i < 3; ++i) TapCell(cell);
  EXPECT_EQ(board.At(cell).rotation, (before + 3) % 4);
  for (int i = 0; i < 4; ++i) play.Tap("Tools/Undo");
  EXPECT_EQ(board.At(cell).rotation, before);
  Solve();
  play.Run(0.45s);
  play.Shot("pipes-mixed");
}

TEST_F(PipeColours, HintsAndSkippingCostCoins) {
  Open(3, 50);
  play.Shot("pipes-largest");
  CurrencyController::SetBalance(45);
  const size_t wrong = Game().TheBoard().HintCandidates().size();
  play.Tap("Tools/Hint");
  play.Run(0.3s);
  play.Shot("pipes-hint");
  EXPECT_EQ(CurrencyController::GetBalance(), 35);
  EXPECT_EQ(Game().TheBoard().HintCandidates().size(), wrong - 5);

  Open(0, 1);
  play.Tap("Tools/Skip");
  play.Run(0.5s);
  play.Tap("Sheet/Yes");
  play.Run(1s);
  EXPECT_EQ(CurrencyController::GetBalance(), 5);
  EXPECT_EQ(LevelGroups()[0].CompletedLevel(), 1);
  EXPECT_EQ(GameManager::CurrentStar(), 0);
  EXPECT_EQ(play.TextOf("Screen/Title"), "Level: 2");
  play.Tap("Tools/Skip");
  play.Run(0.5s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing()) << "too poor";

  Open(0, 1);
  EXPECT_EQ(play.TextOf("Tools/Skip/Face/Row/Label"), "Next") << "it is solved: that costs nothing";
  play.Tap("Tools/Skip");
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Screen/Title"), "Level: 2");
}

TEST_F(PipeColours, TheWheelTurnsOnceADayAndOnceForAVideo) {
  play.Run(1s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing()) << "the first turn comes tomorrow";
  play.wallClock().Advance(86500);
  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(1.5s);
  play.Shot("pipes-wheel");
  const int before = CurrencyController::GetBalance();
  play.Tap("Sheet/Spin");
  play.Run(5s);
  play.Shot("pipes-prize");
  const int after = CurrencyController::GetBalance();
  EXPECT_GE(after, before + 10);
  EXPECT_FALSE(GameManager::CanSpin());
  play.Tap("Sheet/Again");
  play.Run(1s);
  play.Restart();  // in the middle of the turn
  EXPECT_GE(CurrencyController::GetBalance(), after + 10);
}

}  // namespace
}  // namespace harvask
