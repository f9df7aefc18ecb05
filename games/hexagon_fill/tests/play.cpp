// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "framework/hub.h"
#include "games/hexagon_fill/screens.h"
#include "hub_services/ads/scripted_ads.h"

namespace hexa {
namespace {

class HexagonFill : public testing::Test {
 protected:
  HexagonFill() {
    framework::hub->onUnlockCurrency.Add([this](int amount) { earned += amount; });
  }
  void Open(int world, int level) {
    GameState::chosenWorld = world;
    GameState::chosenLevel = level;
    CUtils::LoadScene(SceneNumber::kPlay);
    play.Run(0.3s);
  }
  TileRegion& Region() { return *TileRegion::instance; }
  // Drags a piece by its first cell until that one lies over a cell of the board, a little beside its middle.
  void Put(int piece, Cell target) {
    const Ref<Piece>& moved = Region().pieces[size_t(piece)];
    play.PressAt(play.ScreenPlace(moved->tiles.front()->object));
    play.Run(0.1s);
    const Vec2 way = play.ScreenPlace(Region().slots.at(target)->object) -
                     play.ScreenPlace(moved->tiles.front()->object) + Vec2{8, -8};
    play.MoveTo(Touches().Pointer().position + way, 0.1s);
    play.Frames(1);
  }
  void PutRight(int piece) {
    Put(piece, Region().pieces[size_t(piece)]->record.defaultPositions.front());
    play.Release();
    play.Run(0.25s);
  }
  void Solve() {
    for (const Ref<Piece>& piece : Region().pieces)
      if (!piece->record.isExtra) PutRight(piece->id);
  }
  bool IsShowing(int dialog) { return DialogController::instance->IsDialogShowing(dialog); }
  std::string Scene() { return Stage().Active()->Name(); }

  Play play{"hexagon_fill", "", {.beforeScene = kivora::ScriptedAds::Start}};
  int earned = 0;
};

TEST_F(HexagonFill, LeadsFromTheFirstScreenThroughALevelToTheNext) {
  play.Shot("hexa-home");
  play.Tap("Screen/Play");
  play.Run(0.5s);
  CUtils::LoadScene(SceneNumber::kWorlds);  // left before the present of the day has come
  play.Run(1.5s);
  EXPECT_TRUE(IsShowing(DialogType::DailyGift));
  play.Shot("hexa-gift");
  play.Tap("Box/Open");
  play.Run(1.3s);
  play.Shot("hexa-gift-open");
  const int hints = GameState::hint->GetValue();
  EXPECT_GT(hints, 5);
  EXPECT_EQ(play.TextOf("Present/Message"),
            hints == 6 ? "Congratulations! You got 1 hint" : "Congratulations! You got 2 hints");
  play.Tap("Present/Take");
  play.Run(0.5s);
  play.Shot("hexa-worlds");
  EXPECT_EQ(play.TextOf("Beginner/Face/Progress"), "0/60");
  play.Tap("Worlds/Beginner");
  play.Run(1s);
  play.Shot("hexa-levels");
  play.Tap("Level 1");
  play.Run(1.6s);
  EXPECT_TRUE(play.IsVisible("Hand"));
  play.Shot("hexa-first");
  const Ref<Piece> first = Region().pieces.front();
  const Ref<Object> hand = play.Find("Screen/Hand");
  const auto onScreen = [&](const Ref<Object>& one) {
    return play.app().screen->CameraOf(*one)->ToScreen(one->Position());
  };
  const Vec2 start = onScreen(first->object);
  Vec2 end = start;
  play.RunUntil([&] {  // it rests at its end
    const Vec2 before = std::exchange(end, onScreen(hand));
    return end == before && Distance(end, start) > 1;
  });
  play.DragAt(start, end);
  play.Run(0.3s);
  EXPECT_EQ(first->boardPositions, first->record.defaultPositions) << "a finger did what the hand shows";
  Solve();
  EXPECT_FALSE(play.IsVisible("Hand"));
  EXPECT_EQ(RoadOf(1).Newest(), 2) << "at once, whatever the player does next";
  EXPECT_EQ(earned, 5);
  play.Run(0.1s);
  play.Shot("hexa-fade");
  play.RunUntil([&] { return IsShowing(DialogType::Complete); }, 2s);
  play.Run(0.6s);
  play.Shot("hexa-solved");
  play.Tap("Sheet/Next");
  play.Run(1.2s);
  EXPECT_EQ(play.TextOf("Screen/Title"), "Level 2");
}

TEST_F(HexagonFill, WhatIsNotSolvedYetMayBeKept) {
  Open(1, 40);
  PutRight(0);
  const Cells covered = Region().pieces[0]->boardPositions;
  Stage().Find<MainController>()->SavePrefs();
  PutRight(1);
  Open(1, 40);
  EXPECT_EQ(Region().pieces[0]->boardPositions, covered);
  EXPECT_EQ(Region().pieces[1]->status, Piece::OnBottom);
  EXPECT_EQ(RoadOf(1).Newest(), 1);
  Solve();
  EXPECT_FALSE(*GameState::canPlay) << "it is solved now";
}

TEST_F(HexagonFill, TakesAPieceOnlyWhereAllOfItFits) {
  Open(1, 40);
  play.Shot("hexa-play");
  const Ref<Piece> first = Region().pieces[0], second = Region().pieces[1];
  const Cell home = first->record.defaultPositions.front();
  play.PressAt(play.ScreenPlace(first->tiles.front()->object) - Vec2{22, 0});
  EXPECT_EQ(first->status, Piece::Dragging) << "a finger that is a little beside it takes it, too";
  play.Release();
  play.Run(0.5s);
  Put(0, home);
  play.Shot("hexa-held");
  EXPECT_EQ(first->matches, first->record.defaultPositions);
  play.Release();
  play.Run(0.3s);
  EXPECT_EQ(first->status, Piece::OnBoard);

  // A place whose cells are partly covered.
  std::optional<Cell> partly;
  for (const auto& [cell, slot] : Region().slots) {
    int covered = 0;
    for (Cell one : GetMatchPositions(second->record.defaultPositions, cell))
      covered += int(Region().slots.contains(one) && Region().slots.at(one)->hasCover);
    if (!slot->hasCover && covered > 0) partly = cell;
  }
  ASSERT_TRUE(partly);
  Put(1, *partly);
  EXPECT_TRUE(second->matches.empty());
  play.Release();
  play.Run(1s);
  EXPECT_EQ(second->status, Piece::OnBottom);

  Put(0, home);  // taken up again, it does not stand in its own way
  EXPECT_EQ(first->matches, first->record.defaultPositions);
  play.MoveTo({270, 60});
  play.Release();
  play.Run(1s);
  EXPECT_EQ(first->status, Piece::OnBottom);
  for (const auto& [cell, slot] : Region().slots) EXPECT_FALSE(slot->hasCover);

  Put(0, home);
  play.Key(Key::kEscape);
  play.Run(1s);
  EXPECT_EQ(first->status, Piece::OnBottom) << "a pause makes no move";
}

TEST_F(HexagonFill, MovesNothingThatIsOnlyTouched) {
  Open(1, 40);
  PutRight(0);
  const Ref<Piece> piece = Region().pieces[0];
  const auto liesAsBefore = [&] {
    return piece->status == Piece::OnBoard && piece->boardPositions == piece->record.defaultPositions;
  };
  for (const Ref<Tile>& tile : piece->tiles) {
    play.PressAt(play.ScreenPlace(tile->object));
    play.Run(0.1s);
    play.Release();
    play.Run(0.4s);
    EXPECT_TRUE(liesAsBefore()) << "a tap";
  }
  Put(0, Region().pieces[1]->record.defaultPositions.front());
  play.Key(Key::kEscape);
  play.Run(0.6s);
  EXPECT_TRUE(liesAsBefore()) << "a pause";
}

TEST_F(HexagonFill, LeavesAPieceWhereItRoseOverALitPlace) {
  Open(3, 56);
  int risen = 0;
  for (const Ref<Piece>& piece : Region().pieces) {
    play.PressAt(play.ScreenPlace(piece->tiles.front()->object));
    play.Run(0.4s);
    const Cells lit = piece->matches;
    play.Release();
    play.Run(1s);
    EXPECT_EQ(piece->boardPositions, lit) << "the finger stood still";
    risen += !lit.empty();
  }
  EXPECT_GT(risen, 0);
}

TEST_F(HexagonFill, TakesAndPlacesPiecesThatFly) {
  Open(1, 40);
  const Ref<Piece> piece = Region().pieces[0];
  const Vec2 home = piece->object->AnchoredPosition();
  Put(0, piece->record.defaultPositions.front());
  play.MoveTo({270, 700});
  play.Release();
  play.Run(0.1s);
  EXPECT_EQ(piece->status, Piece::OnTween);
  PutRight(0);
  EXPECT_EQ(piece->status, Piece::OnBoard) << "caught on its way back";

  Put(0, piece->record.defaultPositions.front());
  play.MoveTo({270, 700});
  play.Release();
  play.Run(0.1s);
  play.Resize({1600, 900});
  play.Run(1s);
  EXPECT_EQ(piece->object->AnchoredPosition(), home) << "the tray stands elsewhere now";
}

TEST_F(HexagonFill, KeepsASolvedBoardAndBeginsItAnew) {
  Open(2, 1);
  Solve();
  play.Run(3s);
  for (const auto& [cell, slot] : Region().slots) EXPECT_EQ(slot->color, Region().highlightColor);
  play.Tap("Sheet/Replay");
  play.Run(1.5s);
  for (const auto& [cell, slot] : Region().slots) EXPECT_EQ(slot->color, Region().cellColor);
  for (const Ref<Piece>& piece : Region().pieces) {
    EXPECT_EQ(piece->status, Piece::OnBottom);
    EXPECT_EQ(piece->tiles.front()->color.a, 1);
  }
  Solve();
  EXPECT_EQ(earned, 5) << "only the first time";
  EXPECT_EQ(LevelController::LevelCompletions(), 2);

  // Before the dialog has come: it must not come over the new attempt.
  play.Tap("Screen/Pause");
  play.Run(0.3s);
  play.Shot("hexa-pause");
  play.Tap("Sheet/Replay");
  play.Run(3s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing());
  EXPECT_TRUE(*GameState::canPlay);

  Open(2, 1);
  for (const Ref<Piece>& piece : Region().pieces) EXPECT_EQ(piece->status, Piece::OnBoard);
  EXPECT_FALSE(*GameState::canPlay) << "it is solved until the player begins it anew";

  Utils::SetLevelData(2, 2, R"({"piecesPrefs":[{"id":0,"boardPosition":"90,2"}]})");
  Open(2, 2);
  for (const Ref<Piece>& piece : Region().pieces) EXPECT_EQ(piece->status, Piece::OnBottom);
}

TEST_F(HexagonFill, TellsTheHubHowManyLevelsAreSolved) {
  LevelController::SetUnlockLevel(1, 8);
  play.Restart();
  EXPECT_EQ(Saved::GetInt("completed_levels"), 7) << "also for who comes with an older save";
  Open(1, 8);
  for (int i = 0; i < 2; ++i) {
    Solve();
    play.Run(3s);
    EXPECT_EQ(Saved::GetInt("completed_levels"), 8) << "each counts once";
    play.Tap("Sheet/Replay");
    play.Run(1.5s);
  }
}

TEST_F(HexagonFill, HelpsWithHints) {
  GameState::hint->SetValue(2);
  Open(1, 2);
  for (int i = 0; i < 2; ++i) play.Tap("Tools/Hint");
  play.Run(0.6s);
  play.Shot("hexa-hint");
  EXPECT_EQ(play.TextOf("Count/Label"), "1") << "a double click buys one";
  EXPECT_EQ(Region().hintPieces.size(), 1u);
  play.Kill();
  play.Restart();
  Open(1, 2);
  EXPECT_EQ(play.TextOf("Count/Label"), "1");
  EXPECT_EQ(Region().hintPieces.size(), 1u) << "what was paid for is still there";
  play.Tap("Tools/Hint");
  play.Run(0.6s);
  play.Tap("Tools/Hint");
  EXPECT_EQ(Region().hintPieces.size(), 2u);
  EXPECT_EQ(play.TextOf("Count/Label"), "0");
  play.Run(1.1s);
  play.Tap("Tools/Watch");
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Count/Label"), "2");
  play.Tap("Tools/Hint");
  EXPECT_EQ(play.TextOf("Count/Label"), "2") << "all is shown already: nothing to pay for";
  Solve();
  EXPECT_TRUE(Region().hintPieces.empty());
  EXPECT_FALSE(*GameState::canPlay) << "hints are not in the way";

  GameState::hint->SetValue(248);
  play.Frames(1);
  EXPECT_FALSE(play.Find("Count/Label")->Get<Text>()->IsCut()) << "however many were saved up";
}

TEST_F(HexagonFill, OutlinesNoPlaceTwice) {
  Open(3, 52);  // its first two pieces are alike
  play.Tap("Tools/Hint");
  play.Run(0.6s);
  Put(0, Region().pieces[1]->record.defaultPositions.front());
  play.Release();
  play.Run(0.3s);
  play.Tap("Tools/Hint");
  ASSERT_EQ(Region().hintPieces.size(), 2u);
  const auto outlined = [&](size_t hint) { return Region().hintPieces[hint]->record.defaultPositions; };
  EXPECT_NE(outlined(1), outlined(0));
}

TEST_F(HexagonFill, ShowsPaidHintsAgainWhenALevelIsBegunAnew) {
  Open(1, 5);
  Solve();
  play.Run(3s);
  play.Tap("Sheet/Replay");
  play.Run(0.3s);
  EXPECT_TRUE(Region().hintPieces.empty());
  play.Tap("Tools/Hint");  // while the pieces fly home
  ASSERT_EQ(Region().hintPieces.size(), 1u);
  const int hinted = Region().hintPieces[0]->id;
  play.Run(1s);
  PutRight(hinted);
  EXPECT_FALSE(Region().hintPieces[0]->object->IsActive()) << "the piece lies in it";
  Put(hinted, Region().pieces[size_t(hinted)]->record.defaultPositions.front());
  EXPECT_TRUE(Region().hintPieces[0]->object->IsActive()) << "and was taken up again";
  play.Release();
  play.Run(0.25s);

  Open(1, 5);  // it is shown as it was solved
  play.Run(1.2s);
  for (int i = 0; i < 2; ++i) {
    play.Tap("Sheet/Replay");
    play.Run(0.4s);
    ASSERT_EQ(Region().hintPieces.size(), 1u);
    EXPECT_EQ(Region().hintPieces[0]->id, hinted);
    play.Key(Key::kEscape);
    play.Run(0.4s);
  }
}

TEST_F(HexagonFill, GivesAPresentOnceInEveryFourthLevel) {
  Open(1, 3);
  play.Run(0.6s);
  ASSERT_TRUE(IsShowing(DialogType::LevelGift));
  play.Tap("Box/Open");
  play.Run(1.2s);
  const int hints = GameState::hint->GetValue();
  EXPECT_GT(hints, 5);
  play.Tap("Present/Take");
  play.Run(0.5s);
  Open(1, 3);
  play.Run(1s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing());
}

TEST_F(HexagonFill, EndsAWorldWithItsLastLevel) {
  LevelController::SetUnlockLevel(4, 60);
  GameState::chosenWorld = 4;
  CUtils::LoadScene(SceneNumber::kLevels);
  play.Run(0.5s);
  play.Shot("hexa-last-page");
  EXPECT_EQ(play.TextOf("Page/Label"), "3/3");
  play.Tap("Level 60");
  play.Run(1.2s);
  play.Shot("hexa-last");
  Solve();
  EXPECT_EQ(MainController::LevelsCountToSubmit(), 60);
  play.Run(3s);
  EXPECT_EQ(play.TextOf("Sheet/Next/Face/Label"), "Worlds");
  play.Tap("Sheet/Next");
  play.Run(1.2s);
  EXPECT_EQ(Scene(), "Worlds");
  EXPECT_EQ(play.TextOf("Expert/Face/Progress"), "60/60");
}

TEST_F(HexagonFill, FitsIntoAWideWindow) {
  play.Resize({1600, 900});
  for (auto [world, level] : {std::pair{1, 2}, {3, 30}, {4, 60}}) {
    Open(world, level);
    play.Shot(Join("hexa-wide-", world));
    Solve();
    EXPECT_FALSE(*GameState::canPlay) << world;
  }
}

}  // namespace
}  // namespace hexa
