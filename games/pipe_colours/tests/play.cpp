// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/device/desktop.h"
#include "framework/hub.h"
#include "games/pipe_colours/run.h"
#include "games/pipe_colours/saved.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"
#include "hub_services/tests/logged_events.h"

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
      while (!Game().isGameOver && !Game().TheBoard().At(i).IsInRightRotation()) TapCell(i), play.Run(0.1s);
    }
  }

  Play play{"pipe_colours", {}, {.beforeScene = kivora::ScriptedAds::Start}};
  int paid = 0;  // to the hub
};

TEST_F(PipeColours, EveryLevelIsSolvedAsItsRecordSaysAndNotBefore) {
  std::set<int> praises;
  for (const LevelGroup& pack : LevelGroups()) {
    for (int number = 1; number <= pack.TotalLevel; ++number) {
      SCOPED_TRACE(Join(pack.LevelGroupName, " ", number));
      const Level level = pack.Load(number);
      praises.insert(level.complimentType);
      Board board(level);
      EXPECT_FALSE(board.IsSolved());
      for (int i = 0; i < board.Count(); ++i) board.Turn(i, board.At(i).rightRotation);
      EXPECT_TRUE(board.IsSolved());
    }
  }
  EXPECT_THAT(praises, testing::ElementsAre(0, 1, 2, 3)) << "each is heard somewhere";
}

TEST_F(PipeColours, LeadFromTheHomeScreenToASolvedLevelAndOn) {
  play.Run(1s);
  play.Shot("pipes-home");
  play.Tap("Packs/Easy");
  play.Run(1s);
  play.Shot("pipes-levels");
  play.Tap("Level 1");
  play.Run(1.5s);
  play.Shot("pipes-first");
  const Ref<Object> hand = play.Find("Screen/Hand");
  EXPECT_TRUE(hand->IsActive());
  const Vec3 place = hand->Position();
  play.Run(0.5s);
  EXPECT_LT(Distance(hand->Position(), place), 0.01f) << "pipes are tapped, not pulled";
  Solve();
  EXPECT_TRUE(Game().isGameOver);
  EXPECT_EQ(LevelGroups()[0].CompletedLevel(), 1);
  EXPECT_EQ(GameManager::CurrentStar(), 1);
  EXPECT_EQ(Saved::GetInt("completed_levels"), 1) << "for the hub's tile";
  EXPECT_EQ(paid, 0) << "the way to other games is paid elsewhere";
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

TEST_F(PipeColours, ATapEndsTheViewOfASolvedBoard) {
  Open(0, 1);
  Solve();
  play.Run(0.6s);
  play.Press("Screen/Pause");
  play.Frames(2);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing()) << "no key is taken from under the finger";
  play.Release();
  play.Frames(2);
  EXPECT_TRUE(DialogController::instance->IsDialogShowing(DialogType::Win));
}

TEST_F(PipeColours, ALevelsTimeIsThatInWhichThePlayerIsThere) {
  Open(0, 1);
  play.app().SetAway(true);
  play.Run(60s);
  play.app().SetAway(false);
  Solve();
  EXPECT_LT(LevelGroups()[0].AverageCompletedTime(), 5);

  const LevelGroup& pack = LevelGroups()[1];
  for (int level = 1; level <= 3; ++level) pack.SetLevelCompleted(level, 30.0f * float(level));
  EXPECT_EQ(pack.AverageCompletedTimeString(), "01 : 00");
}

TEST_F(PipeColours, TheBoardStaysOnItsSheetWhenTheWindowChanges) {
  Open(3, 50);
  const Object& sheet = *play.Find("Field/Panel");
  for (Vec2 size : {Vec2{1280, 720}, Vec2{540, 960}}) {
    play.Resize(size);
    play.Run(0.1s);
    const Ref<Object> corner = play.Find("Board/0 0");
    const Vec3 place = sheet.ToLocal(corner->ToWorld({-BoardView::kCell / 2, BoardView::kCell / 2}));
    EXPECT_GT(place.x, -sheet.Size().x / 2);
    EXPECT_LT(place.y, sheet.Size().y / 2);
  }
}

TEST_F(PipeColours, PipesTurnOneAfterTheOtherAndCanBeTurnedBack) {
  Open(1, 20);
  play.Shot("pipes-play");
  const Board& board = Game().TheBoard();
  int cell = 0;
  while (board.At(cell).Kind().type != CellType::Middle) ++cell;
  const int before = board.At(cell).rotation;
  TapCell(cell);
  TapCell(cell);
  EXPECT_EQ(board.At(cell).rotation, (before + 1) % 4) << "it is still turning";
  TapCell(cell);
  play.Run(0.2s);
  EXPECT_EQ(board.At(cell).rotation, (before + 3) % 4) << "no tap is lost";
  for (int i = 0; i < 4; ++i) play.Tap("Tools/Undo");
  play.Run(0.2s);
  EXPECT_EQ(board.At(cell).rotation, before);

  int last = cell + 1;
  while (board.At(last).Kind().type != CellType::Middle) ++last;
  const int lastBefore = board.At(last).rotation;
  for (int frames = 0; frames < 6; ++frames) {
    for (int turned : {cell, cell, cell, last}) TapCell(turned);
    play.Frames(frames);
    play.Tap("Tools/Undo");
    play.Run(0.5s);
    EXPECT_EQ(board.At(last).rotation, lastBefore) << "the last turn is taken back, after " << frames;
  }
  Solve();
  play.Run(0.45s);
  play.Shot("pipes-mixed");
}

TEST_F(PipeColours, AnEndThatIsTurnedOnWhileItPopsKeepsItsSize) {
  Open(0, 4);
  for (int cell : {2, 1, 0}) {
    while (!Game().TheBoard().At(cell).IsInRightRotation()) TapCell(cell), play.Run(0.1s);
  }
  const Ref<Object> face = play.Find("Board/0 0/Face");
  play.RunUntil([&] { return face->LocalScale().x > 1.05f; });
  TapCell(0);
  play.Run(0.5s);
  EXPECT_EQ(face->LocalScale().x, 1);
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
  play.Kill();
  play.Restart();
  Open(3, 50);
  play.Shot("pipes-hint-again");
  EXPECT_EQ(Game().TheBoard().HintCandidates().size(), wrong - 5) << "what was paid for is still there";

  Open(0, 1);
  Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
  play.Tap("Tools/Skip");
  play.Run(0.5s);
  play.Tap("Sheet/Yes");
  play.Run(1s);
  EXPECT_TRUE(kivora::LoggedEvents().empty()) << "nothing was solved";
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

TEST_F(PipeColours, TurnsThatStillWaitDoNotSolveTheNextLevel) {
  LevelGroups()[0].SetLevelCompleted(2, 1);
  Open(0, 2);
  const Board board = Game().TheBoard();
  for (int i = 0; i < board.Count(); ++i) {
    const int turns = (board.At(i).rightRotation - board.At(i).rotation + 4) % 4;
    for (int turn = 0; turn < turns; ++turn) TapCell(i);
  }
  play.Tap("Tools/Skip");
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Screen/Title"), "Level: 3");
  EXPECT_EQ(LevelGroups()[0].CompletedLevel(), 2);
}

TEST_F(PipeColours, TheStoreOpensOnce) {
  play.Run(1s);
  for (int i = 0; i < 2; ++i) play.Tap("More/Rate");
  EXPECT_TRUE(play.device().openedLinks.empty()) << "its key is seen to sink first";
  play.Run(1s);
  EXPECT_EQ(play.device().openedLinks.size(), 1u);
}

TEST_F(PipeColours, TheWheelTurnsOnceADayAndOnceForAVideo) {
  play.Run(1s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing()) << "the first turn comes tomorrow";
  play.wallClock().Advance(86500);
  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(0.3s);
  play.Tap("Packs/Easy");  // before the wheel opens: it waits for the next time
  play.Run(1s);
  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(1.5s);
  play.Shot("pipes-wheel");
  const int before = CurrencyController::GetBalance();
  play.Tap("Sheet/Spin");
  play.Run(1s);
  play.Kill();  // nothing was won: the wheel opens once more
  play.Restart();
  play.Run(1.5s);
  play.Tap("Sheet/Spin");
  play.Run(1s);
  EXPECT_FALSE(play.CanTap("Sheet/Close")) << "while it turns";
  play.Key(Key::kEscape);
  EXPECT_TRUE(DialogController::instance->current->IsShowing());
  play.TapAt({270, 480});
  play.Run(2.5s);
  EXPECT_EQ(Time().scale, 1) << "only the wheel is hurried";
  play.Shot("pipes-prize");
  const int after = CurrencyController::GetBalance();
  EXPECT_GE(after, before + 10);
  EXPECT_FALSE(GameManager::CanSpin());
  play.Tap("Sheet/Again");
  play.Run(1s);
  play.Pause();
  play.Kill();  // in the middle of the turn
  play.Restart();
  EXPECT_GE(CurrencyController::GetBalance(), after + 10);

  play.wallClock().Advance(60);  // the rest between two videos
  for (bool isVideoLeft : {true, false}) {
    play.Run(0.5s);
    play.Tap("More/Wheel");
    play.Run(0.5s);
    EXPECT_EQ(play.IsVisible("Sheet/Again"), isVideoLeft) << "nor does it help to open the wheel anew";
    if (isVideoLeft) play.Tap("Sheet/Again");
    play.Run(70s);
    play.Tap("Sheet/Close");
  }

  play.wallClock().Advance(60);
  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(0.5s);
  play.Tap("More/Wheel");
  play.Run(0.5s);
  play.Tap("Sheet/Again");
  play.Run(1s);
  play.Kill();
  play.Restart();
  EXPECT_TRUE(GameManager::CanSpin()) << "nobody watches a video for nothing";
  GameManager::SetLastSpin();

  play.wallClock().Advance(-30 * 86400);  // the clock was wrong
  EXPECT_FALSE(GameManager::CanSpin());
  play.wallClock().Advance(86401);
  EXPECT_TRUE(GameManager::CanSpin());
}

}  // namespace
}  // namespace harvask
