// Runs as a player meets them.
#include <filesystem>

#include "engine/audio/audio.h"
#include "engine/device/desktop.h"
#include "engine/store/files.h"
#include "framework/hub.h"
#include "games/make_ten/grid.h"
#include "games/make_ten/run.h"
#include "games/make_ten/tutorial.h"
#include "kits/arcade/tests/block_game.h"
#include "kits/arcade/tests/playing.h"

namespace ten {
namespace {

using kivora::ScriptedAds;

// Full, but for single gaps: only a single number fits, and no line has ten.
const Drawing kAlmostFull{"4.444", "44.44", "4444.", ".4444", "444.4"};

class MakeTen : public BlockGame {
 protected:
  MakeTen()
      : BlockGame("make_ten", "Play", [] { PlayerPrefsManager::SetInt("has_tutorial_ever_been_shown", 1); }) {
  }
  static Tray Pieces(const std::string& left, const std::string& middle, const std::string& right) {
    return {PieceOf(left), PieceOf(middle), PieceOf(right)};
  }
  void Lose() {
    Continue(kAlmostFull, Pieces("4", "22", "2 2"));
    Lay(0, {0, 1});
  }
  static bool IsShown(Cell cell) { return Grid::instance->At(cell)->IsFilled(); }
  static std::string Sum(GridCounter::Type type, int index) {
    for (const Ref<GridCounter>& counter : Stage().FindAll<GridCounter>()) {
      if (counter->pieceSetType == type && counter->pieceSetToCheckIndex == index) {
        return counter->text->text + (counter->highlightedGraphic->IsEnabled() ? " lit" : "");
      }
    }
    return "none";
  }
};

TEST_F(MakeTen, LinesOfTenClearAndMayMakeFurtherOnes) {
  // A row and a column reach ten; the column takes the 3 out of a row that has 13.
  Start({"..3..", "4.36.", "..2..", ".5.52", "2...6"}, Pieces("2", "12", "3 4"));
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 1), "13");
  game.Shot("ten/board");
  Carry(0, {4, 2});
  game.Shot("ten/carried");
  game.Release();
  game.Run(0.2s);
  EXPECT_EQ(Sum(GridCounter::Type::kColumn, 2), "10 lit");
  game.Run(0.2s);
  game.Shot("ten/clearing");
  Carry(1, {0, 0});
  game.Release();
  game.Shot("ten/hovering");
  EXPECT_FALSE(IsShown({0, 0})) << "nothing else lands until all of it was seen";
  Carry(2, {4, 4});
  EXPECT_TRUE(InputHandler::instance->IsDragging()) << "but nobody has to wait for it";
  game.RunUntil([] { return Grid::instance->IsQuiet(); });
  game.Shot("ten/cleared");
  EXPECT_TRUE(IsShown({0, 0}));
  EXPECT_EQ(Sum(GridCounter::Type::kColumn, 2), "0");
  EXPECT_EQ(TheRound().board, BoardFrom({"12", "", "", ".5.52", ""}));
  EXPECT_EQ(Score(), 6 + 2 + 5) << "each number once, and five more for several lines";
  EXPECT_EQ(game.app().audio->PlayedCount("sounds/pop"), 6 + 2) << "also the one where two lines cross";
  EXPECT_EQ(PendryGameManager::TotalMidGameReward(), 2) << "once for each time";
  game.Run(2s);
  EXPECT_EQ(Stage().FindAll<Particles>().size(), 0u) << "what was seen of it is gone";
}

TEST_F(MakeTen, WhereClearingsOverlapAPieceThatIsLaidMeanwhileIsSeen) {
  Start({"..3..", "4.36.", "..2..", ".5.52", "2...6"}, Pieces("2", "12", "3 4"));
  Grid::instance->clearsAlone = false;
  Lay(0, {4, 2});
  Lay(1, {1, 0});  // this row clears last
  game.Run(5s);
  EXPECT_TRUE(IsShown({1, 0}));
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 1), "3");
}

TEST_F(MakeTen, ATouchHurriesTheLinesThatClear) {
  Start({}, Pieces("1", "1", "1"));
  double seconds[2];
  for (const bool touches : {false, true}) {
    Continue({"..43."}, Pieces("44", "3", "12"));
    Carry(2, {0, 0});
    game.Release();
    game.Run(0.3s);
    const double begin = Time().realNow;
    if (touches) game.TapAt({270, 30});
    game.RunUntil([] { return Grid::instance->IsQuiet(); });
    seconds[touches] = Time().realNow - begin;
    game.Frames(1);
    EXPECT_EQ(Time().scale, 1);
  }
  EXPECT_LT(seconds[true], seconds[false] / 2);

  Continue({"..43."}, Pieces("44", "3", "12"));
  Lay(2, {0, 0});
  Time().scale = 0;  // as on the way back to the catalogue
  game.TapAt({270, 30});
  EXPECT_EQ(Time().scale, 0);
}

TEST_F(MakeTen, APieceLandsWhereItLiesOverFreeCells) {
  Start({".....", "..1.."}, Pieces("12 34", "1", "1"));
  const Vec2 home = Waiting(0)->object->Position().xy();
  Lay(0, {0, 1});
  EXPECT_EQ(Waiting(0)->object->Position().xy(), home) << "one of its cells is taken";
  Lay(0, {2, 2}, {0, 1.4f});
  EXPECT_EQ(Waiting(0)->object->Position().xy(), home) << "it lies over the taken one for the most part";
  Lay(0, {3, 2}, {0.8f, -0.8f});
  EXPECT_FALSE(Waiting(0)) << "almost between four cells";
  EXPECT_EQ(TheRound().board, BoardFrom({"", "..1..", "", "..12.", "..34."}));
}

TEST_F(MakeTen, QuickHandsPlayByTheSameRules) {
  game.Tap("Menu/Play");
  game.Run(1s);
  PlayToTheEnd(5);
}

TEST_F(MakeTen, ATapOnAPieceIsNoMove) {
  Start({}, Pieces("1", "1 2 3", "1"));
  for (int slot = 0; slot < 3; ++slot) {
    const Rect area =
        Rect::Around(Waiting(slot)->object->Position().xy(), Waiting(slot)->assignedSpawnPoint->area);
    game.TapAt(OnScreen(Vec2{area.Center().x, area.Max().y - 0.05f}));  // the place nearest to the board
    game.Run(0.3s);
    EXPECT_TRUE(Waiting(slot));
  }
}

TEST_F(MakeTen, ARunGoesOnAfterTheProgramWasKilled) {
  game.Tap("Menu/Play");
  game.Run(1s);
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu) << "nothing was placed yet";

  Start({"..3..", "4.361"}, Pieces("2", "12 3", "3 4"));
  ScoreHandler::instance->IncreaseScore(7);
  Lay(0, {4, 4});
  const Round before = TheRound();
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 1), "14");
  EXPECT_EQ(Score(), 7);
  EXPECT_TRUE(ScoreHandler::instance->HighscoreScoredInThisSession()) << "a record is celebrated once";

  std::filesystem::rename(PendryGameManager::SavePath(),
                          App::Current().options.dataFolder + "/gamedata.json");
  KillAndRestart();
  EXPECT_EQ(Score(), 7) << "its file once had another name";

  WriteFile(PendryGameManager::SavePath(), "{\"gridData\": {\"gridPiecesData\": []}}");
  game.ExpectError("Serializer error. Aborting game resume and reloading scene.");
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu);
  game.Tap("Menu/Play");
  EXPECT_EQ(TheRound().board, BoardFrom({}));
}

TEST_F(MakeTen, UndoBringsTheLatestMoveBack) {
  auto canUndo = [&] {
    game.Frames(2);
    return game.Get<UndoButton>()->Get<Button>()->interactable;
  };
  Start({"2..6."}, Pieces("11", "1", "3"));
  EXPECT_FALSE(canUndo()) << "nothing was placed yet";
  Lay(1, {1, 4});
  const Round before = TheRound();
  Lay(0, {0, 1});
  EXPECT_EQ(Score(), 4);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 1);

  game.Get<ScriptedAds>()->shows.push_back({.isRewarded = false});
  game.Tap("Hud/Undo");
  game.Run(1s);
  EXPECT_EQ(Score(), 4) << "the video was not watched";
  game.Tap("Hud/Undo");
  game.Run(1s);
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
  EXPECT_EQ(Score(), 0);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 0) << "its star, too";
  EXPECT_FALSE(canUndo()) << "only the latest move";

  Lay(2, {4, 4});
  EXPECT_TRUE(canUndo());
  PendryGameManager::instance->RestartGame();
  EXPECT_FALSE(canUndo()) << "a move of another run";
}

TEST_F(MakeTen, ABestThatWasTakenBackIsNotCelebrated) {
  Start({}, Pieces("1", "1", "1"));
  ScoreHandler::instance->IncreaseScore(10);
  PendryGameManager::instance->RestartGame();
  ScoreHandler::instance->IncreaseScore(8);
  Continue({"..43."}, Pieces("44", "3", "12"));
  Lay(2, {0, 0});
  game.Tap("Hud/Undo");
  game.Run(1s);
  Lose();
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/No");
  game.Run(1s);
  EXPECT_EQ(Score(), 8);
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Best/Label"));
  EXPECT_FALSE(game.IsVisible("GameOver/Sheet/Best/New"));
}

TEST_F(MakeTen, AMoveThatIsStillShownBelongsToItsRun) {
  Start({"..43."}, Pieces("44", "3", "12"));
  Lay(2, {0, 0});
  KillAndRestart();
  EXPECT_EQ(Score(), 4) << "it was made when the piece was let go";
  EXPECT_EQ(TheRound().board, BoardFrom({}));

  Continue({"..43."}, Pieces("44", "3", "12"));
  Lay(2, {0, 0});
  PendryGameManager::instance->RestartGame();
  game.Run(3s);
  EXPECT_EQ(Score(), 0);
  EXPECT_EQ(TheRound().board, BoardFrom({}));
  for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(Waiting(slot));
}

TEST_F(MakeTen, NewPiecesComeWhenTheLinesAreGone) {
  const Tray last{Piece{}, Piece{}, PieceOf("12")};
  Start({"..43."}, last);
  Lay(2, {0, 0});
  const Tray dealt = TheRound().tray;
  for (int slot = 0; slot < 3; ++slot) EXPECT_FALSE(Waiting(slot));
  KillAndRestart();
  EXPECT_EQ(TheRound().tray, dealt) << "nobody gets others by closing the program";
  for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(Waiting(slot));

  Continue({"..43."}, last);
  Lay(2, {0, 0});
  game.Tap("Hud/Undo");
  game.Run(4s);
  EXPECT_EQ(TheRound().tray, last);
  for (int slot = 0; slot < 3; ++slot) EXPECT_EQ(bool(Waiting(slot)), slot == 2) << "only the latest move's";
  Lay(2, {0, 0});
  game.Run(3s);
  for (int slot = 0; slot < 3; ++slot) EXPECT_TRUE(Waiting(slot));
}

TEST_F(MakeTen, ARunEndsAndPaysForABestScore) {
  std::vector<int> paid;
  framework::hub->onUnlockCurrency.Add([&](int amount) { paid.push_back(amount); });
  Start({}, Pieces("1", "1", "1"));
  ScoreHandler::instance->IncreaseScore(42);
  Lose();
  game.Run(3.8s);
  game.Shot("ten/revive");
  EXPECT_THAT(paid, testing::ElementsAre());
  KillAndRestart();
  framework::hub->onUnlockCurrency.Add([&](int amount) { paid.push_back(amount); });
  game.Run(4s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen()) << "it was offered already";
  game.Shot("ten/game-over");
  EXPECT_THAT(paid, testing::ElementsAre(42 / 4)) << "nothing is lost at the offer";
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kMenu) << "a lost run is not resumed";
  game.Shot("ten/menu");
}

TEST_F(MakeTen, AReviveFreesTheInsideOnce) {
  Start({}, Pieces("1", "1", "1"));
  Continue({"44444", "45.56", "45554", "45554", "44424"}, Pieces("5", "22", "2 2"));
  Lay(0, {1, 2});
  game.Run(4s);
  game.Tap("Revive/Panel/Sheet/Watch");
  game.Run(0.3s);
  game.Shot("ten/revived");
  EXPECT_TRUE(IsShown({1, 0})) << "a line that has ten now clears when the inside is gone";
  game.Run(2s);
  EXPECT_FALSE(IsShown({1, 0}));
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_EQ(TheRound().board, BoardFrom({"44444", "", "4...4", "4...4", "44424"}));
  KillAndRestart();
  EXPECT_EQ(State(), GameState::kGame);
  Lose();
  game.Run(4s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  EXPECT_TRUE(game.IsVisible("GameOver/Sheet/Again"));
}

TEST_F(MakeTen, TheBoardIsSeenWhileItsKeyIsHeld) {
  Start({}, Pieces("1", "1", "1"));
  Lose();
  const Ref<OneMoreChanceController> offer = OneMoreChanceController::instance;
  auto isSeen = [&](const char* window) { return Group::AlphaOf(*game.Find(window)) == 1; };
  game.RunUntil([&] { return offer->IsOpen(); });
  game.Run(0.8s);
  game.Press("Panel/Sheet/Review");
  game.Run(10s);
  game.Shot("ten/revive-held");
  EXPECT_FALSE(isSeen("Panel/Sheet"));
  EXPECT_TRUE(isSeen("Panel/Sheet/Review"));
  game.Key(Key::kEscape);
  game.Release();
  game.Run(1s);
  EXPECT_TRUE(isSeen("Panel/Sheet")) << "the offer has waited";
  game.Press("Panel/Sheet/Review");
  game.Frames(2);
  Touches().Cancel();
  game.Frames(2);
  EXPECT_TRUE(isSeen("Panel/Sheet"));

  game.Tap("Panel/Sheet/No");
  game.RunUntil([&] { return game.CanTap("GameOver/Sheet/Again"); });
  game.Press("GameOver/Sheet/Review");
  game.Run(0.5s);
  game.Shot("ten/game-over-held");
  EXPECT_FALSE(isSeen("GameOver/Sheet"));
  game.Release();
  game.Tap("GameOver/Sheet/Again");
  EXPECT_EQ(State(), GameState::kGame);
  EXPECT_FALSE(Time().IsHalted());
}

TEST_F(MakeTen, ALessonThatIsSkippedCostsNothing) {
  game.Tap("Menu/Play");
  game.Run(1s);
  game.Tap("Hud/Help");
  game.Run(0.5s);
  game.Tap("Screen/Skip");
  EXPECT_EQ(ScoreHandler::instance->NumberOfGames(), 1) << "nothing was placed yet: it is the same run";

  Continue({"..3.."}, Pieces("2", "12 3", "3 4"));
  Lay(0, {4, 4});
  const Round before = TheRound();
  TutorialManager::instance->ShowTutorial();
  game.Run(0.5s);
  Lay(0, {1, 2});
  game.Tap("Screen/Skip");
  EXPECT_EQ(TheRound().board, before.board);
  EXPECT_EQ(TheRound().tray, before.tray);
  game.Run(2s);
  EXPECT_FALSE(game.IsVisible("Tutorial/Shown"));
}

TEST_F(MakeTen, TheHelpKeyExplainsTheGameInTheMiddleOfARun) {
  Start({"..3.."}, Pieces("2", "12 3", "3 4"));
  ScoreHandler::instance->IncreaseScore(12340);
  game.Run(1s);
  game.Shot("ten/help");
  Lay(0, {4, 4});
  const Round before = TheRound();
  game.Tap("Hud/Help");
  game.Run(0.5s);
  EXPECT_TRUE(game.IsVisible("Tutorial/Shown"));
  game.Tap("Screen/Skip");
  EXPECT_EQ(TheRound().board, before.board);
}

TEST_F(MakeTen, ARunGoesOnInAWiderWindow) {
  Start({"..3..", "4.36."}, Pieces("2", "12 34", "3 4 5"));
  Carry(1, {0, 1});
  game.Release();
  game.Frames(2);
  game.Resize({1600, 900});  // while a piece is on its way back
  game.Run(0.3s);
  for (int slot = 0; slot < 3; ++slot) {
    ASSERT_TRUE(Waiting(slot));
    EXPECT_EQ(Waiting(slot)->object->Position(), Waiting(slot)->assignedSpawnPoint->object->Position());
  }
  Lay(2, {2, 0});
  EXPECT_EQ(TheRound().board, BoardFrom({"..3..", "4.36.", "3....", "4....", "5...."}));
  PlayToTheEnd(2);
  game.Shot("ten/wide-lost");
}

// Answers everything that the tutorial asks for.
TEST_F(MakeTen, TheTutorialLeadsThroughTwoLinesAndAnUndo) {
  Start({"..3.."}, Pieces("2", "12 3", "3 4"));
  Lay(0, {4, 4});
  const Round before = TheRound();
  const int best = ScoreHandler::instance->HighScore();
  game.Tap("Hud/Pause");
  game.Run(0.4s);
  game.Shot("ten/pause");
  game.Tap("Rows/Help");
  game.Run(1.2s);
  game.Shot("ten/tutorial");
  game.Resize({1600, 900});
  game.Run(0.1s);
  game.PressAt(OnScreen(Waiting(1)->object->Position().xy()));
  EXPECT_FALSE(InputHandler::instance->IsDragging()) << "the other piece comes first";
  game.Release();
  Lay(0, {3, 2});
  EXPECT_TRUE(Waiting(0)) << "not where it is asked for";
  const Vec2 start = Waiting(0)->object->Position().xy();
  Vec2 hand = start;
  game.RunUntil([&] {  // it rests at its end
    const Vec2 last = std::exchange(hand, MoveGuide::instance->tutorialHand->object->Position().xy());
    return hand == last && Distance(hand, start) > 1;
  });
  game.DragAt(OnScreen(start), OnScreen(hand));
  game.Run(0.25s);
  EXPECT_FALSE(Waiting(0)) << "a finger did what the hand shows";
  game.Resize({540, 960});
  game.Run(0.1s);
  game.Shot("ten/tutorial-sums");
  game.Tap("Message/GoOn");
  Lay(1, {2, 0});
  EXPECT_EQ(Sum(GridCounter::Type::kRow, 2), "10 lit");
  game.Tap("Message/GoOn");
  game.Run(3s);
  EXPECT_EQ(Score(), 3) << "each number is a point, as in a run";
  Lay(2, {3, 4});
  game.Run(0.5s);
  game.Shot("ten/tutorial-undo");
  game.TapAt(OnScreen(MoveGuide::instance->tutorialHand->object->Position().xy()));
  game.Run(0.2s);
  EXPECT_EQ(TheRound().board, BoardFrom({"", "..4.."}));
  Lay(2, {2, 2});
  game.Tap("Message/GoOn");
  game.Run(4s);
  game.Shot("ten/tutorial-end");
  game.Tap("Message/GoOn");
  game.Run(0.2s);
  EXPECT_EQ(TheRound().board, before.board) << "the run goes on";
  EXPECT_EQ(TheRound().tray, before.tray);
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
  game.Run(0.3s);
  game.Tap("Shop/Use");
  game.Run(0.3s);  // or the next tap counts as the second one of a double click
  Start({"12345", "6....", ".1..."}, Pieces("12 34", "5 6 1", "213"));
  game.Shot("ten/skin");
  EXPECT_EQ(ShopHandler::GetShopItemToUseFromPlayerPrefs()->Name(), "Frames");
  const Picture worn = game.Look();
  TetrimoPiece::UseMarkOf(nullptr);
  EXPECT_NE(game.Look().pixels, worn.pixels) << "the blocks wear its mark";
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

TEST(MakeTenScreens, AreReachedFromEachOther) {
  OnBothScreens("make_ten", [](Play& game, Vec2, const auto& shot) {
    game.RunUntil([&] { return game.CanTap("Screen/Skip"); });
    game.Run(1.5s);
    shot("first-visit");
    game.Key(Key::kEscape);
    EXPECT_FALSE(TutorialManager::instance->IsShowingTutorial()) << "nothing could be lost, so nothing asks";
    game.Run(1s);
    shot("play");
    game.Tap("Hud/Pause");
    game.Run(0.5s);
    shot("pause");
    game.Tap("Pause/Sheet/End");
    game.RunUntil([&] { return game.CanTap("Menu/Play"); });
    game.Run(0.5s);
    shot("menu");
    game.Tap("Keys/Settings");
    game.Run(0.4s);
    shot("settings");
    for (const char* link : {"Links/Page", "Links/Write"}) game.Tap(link);
    EXPECT_THAT(game.device().openedLinks,
                testing::ElementsAre("https://play.kivora.example/make-ten", "mailto:help@kivora.example"));
    game.Tap("Settings/Sheet/Done");
    game.Run(0.4s);
    arcade::VisitShopAndLoseARun(game, shot);
  });
}

}  // namespace
}  // namespace ten
