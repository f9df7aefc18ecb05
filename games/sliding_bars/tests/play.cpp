// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/draw/camera.h"
#include "games/sliding_bars/bar_region.h"
#include "games/sliding_bars/end_level_dialog.h"
#include "games/sliding_bars/screens.h"
#include "games/sliding_bars/solver.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"
#include "hub_services/tests/logged_events.h"

namespace unblockbar {
namespace {

using testing::ElementsAre;

class SlidingBars : public testing::Test {
 protected:
  // Opens a level without the way there.
  void Open(int world, int level) {
    LevelController::SetCurrentWorld(world);
    LevelController::SetCurrentLevel(world, level);
    CUtils::LoadLevel(SceneNumber::kPlay);
    play.Frames(3);
  }
  BarRegion& Region() { return *BarRegion::instance; }
  // In pixels.
  float Cell() {
    auto at = [this](float x) { return Camera::Main()->ToScreen(Region().object->ToWorld(Vec3{x, 0, 0})); };
    return Distance(at(float(Region().barSize)), at(0));
  }
  // With the finger, by a few pixels less than whole cells.
  void Pull(Drag drag) {
    const Ref<Bar>& bar = Region().listBars[size_t(drag.bar)];
    const float pixels = Cell() * (float(drag.cells) + (drag.cells > 0 ? -0.2f : 0.2f));
    const Vec2 from = play.ScreenPlace(bar->object);
    play.DragAt(from, from + (bar->isHorizontal ? Vec2{pixels, 0} : Vec2{0, pixels}), 0.1s);
    play.Run(0.15s);
  }
  void Solve() {
    for (Drag drag : unblockbar::Solve(
             Utils::LoadLevelJson(LevelController::GetCurrentWorld(),
                                  LevelController::GetCurrentLevel(LevelController::GetCurrentWorld()))))
      Pull(drag);
  }
  std::string Scene() { return Stage().Active()->Name(); }
  void GiveStars(int world, int count) {
    LevelController::SetUnlockLevel(world, 64);
    for (int level = 1; count > 0; ++level, count -= 3)
      LevelController::SetNumStarInWorld(world, level, std::min(count, 3));
  }

  Play play{"sliding_bars"};
};

TEST_F(SlidingBars, AreSolvedByTheFingerInEveryWorld) {
  for (int world = 1; world <= 4; ++world) {
    SCOPED_TRACE(Join("world ", world));
    Open(world, 1);
    const int design = Region().designMove;
    EXPECT_EQ(play.TextOf("Head/Score"), Join("0/", design));
    play.Run(0.2s);
    play.Shot(Join("bars-play-", world));
    Solve();
    play.Shot(Join("bars-out-", world));
    EXPECT_EQ(Region().MoveCount(), design);
    play.RunUntil([] { return DialogController::instance->IsDialogShowing(DialogType::EndGame); }, 1s);
    play.Run(0.9s);
    play.Shot(Join("bars-stars-", world));
    play.Run(1.1s);
    play.Shot(Join("bars-solved-", world));
    EXPECT_EQ(play.TextOf("Sheet/Title"), "Level 1");
    EXPECT_EQ(play.TextOf("Sheet/Moves"), Join("Moves: ", design));
    EXPECT_TRUE(play.IsVisible("Right/On"));
    EXPECT_EQ(LevelController::GetNumStarInWorld(world, 1), 3);
    EXPECT_EQ(LevelController::GetUnlockLevel(world), 2);

    play.Tap("Sheet/Next");
    play.Run(0.4s);
    EXPECT_EQ(play.TextOf("Head/Best/Label"), Join(Const::WORLD_NAMES[size_t(world - 1)], " 02"));
  }
  EXPECT_EQ(LevelController::GetBestMove(1, 0), Utils::LoadLevelJson(1, 1).move) << "the worlds share it";
}

TEST_F(SlidingBars, AnAdComesOnceTheStarsHaveBeenSeen) {
  kivora::ScriptedAds::Start(play.app());
  const Ref<kivora::ScriptedAds> ads = play.Get<kivora::ScriptedAds>();
  Open(1, 1);
  Solve();
  play.Run(3s);
  EXPECT_EQ(ads->Count("show interstitial"), 0);
  play.Tap("Sheet/Next");
  play.Run(0.4s);
  EXPECT_EQ(ads->Count("show interstitial"), 1);
}

TEST_F(SlidingBars, FollowTheFingerAndStopAtTheirNeighbours) {
  Open(1, 1);  // a 4 x 4 board: a stands at the right of the target bar, two high from the top
  const Ref<Bar> bar = Region().redBar;
  const Vec2 home = play.ScreenPlace(bar->object);
  const float cell = Cell();

  play.PressAt(home);
  play.MoveTo(home + Vec2{3, 40}, 0.3s);
  EXPECT_NEAR(play.ScreenPlace(bar->object).x, home.x, 0.5f)
      << "a blocked bar stays, and none leaves its row";
  EXPECT_NEAR(play.ScreenPlace(bar->object).y, home.y, 0.5f);
  play.Release();
  EXPECT_EQ(Region().MoveCount(), 0);

  const Ref<Bar> other = Region().listBars[0];
  const Vec2 begin = play.ScreenPlace(other->object);
  play.PressAt(begin);
  play.MoveTo(begin - Vec2{0, 5}, 0s);
  play.Frames(1);
  EXPECT_NEAR(play.ScreenPlace(other->object).y, begin.y - 5, 0.5f) << "without waiting for a longer way";
  play.MoveTo(begin - Vec2{0, 400}, 0s);
  play.Frames(1);
  EXPECT_GT(play.ScreenPlace(other->object).y, begin.y - 2.1f * cell);
  play.MoveTo(begin - Vec2{0, 0.3f * cell}, 0s);
  play.Release();
  play.Run(0.2s);
  EXPECT_NEAR(play.ScreenPlace(other->object).y, begin.y, 0.5f) << "back in its cell: no move";
  EXPECT_EQ(play.TextOf("Head/Score"), "0/3");
}

TEST_F(SlidingBars, LeaveAWideWindowToo) {
  play.Resize({1600, 900});
  Open(1, 1);
  play.Run(0.3s);
  play.Tap(Region().redBar->object);
  EXPECT_TRUE(play.IsVisible("Screen/Hand")) << "the first level shows the first pull until it is made";
  play.Shot("bars-wide-first");
  Solve();
  EXPECT_FALSE(play.IsVisible("Screen/Hand"));
  play.Run(0.15s);
  play.Shot("bars-wide-out");
  play.RunUntil([] { return DialogController::instance->IsDialogShowing(DialogType::EndGame); }, 1s);
  play.Run(1.5s);
  play.Shot("bars-wide-solved");
  EXPECT_EQ(Region().redBar->Get<Group>()->alpha, 0);

  play.Tap("Sheet/Menu");
  play.Run(0.6s);
  play.Tap("Page/Next");
  play.Run(0.6s);
  play.Shot("bars-wide-levels");
  EXPECT_EQ(play.TextOf("Page/Label"), "2/4");
  EXPECT_TRUE(play.CanTap("Level 32"));
}

TEST_F(SlidingBars, AreTakenBackMoveByMove) {
  Open(1, 1);
  play.Tap("Tools/Undo");
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/key"), 1) << "grey, and heard all the same";
  EXPECT_FALSE(Region().undoButton->interactable);
  const std::vector<BarInfo> before = Region().GetBoard().Bars();
  const std::vector<Drag> way = unblockbar::Solve(Utils::LoadLevelJson(1, 1));
  Pull(way[0]);
  Pull(way[1]);
  EXPECT_EQ(play.TextOf("Head/Score"), "2/3");
  EXPECT_TRUE(Region().undoButton->interactable);
  play.Tap("Tools/Undo");
  play.Tap("Tools/Undo");
  play.Tap("Tools/Undo");
  play.Run(0.2s);
  EXPECT_EQ(play.TextOf("Head/Score"), "0/3");
  EXPECT_EQ(Region().GetBoard().Bars(), before);
  Solve();  // the bars on the screen are back, too
  EXPECT_TRUE(Region().GetBoard().IsSolved());
}

TEST_F(SlidingBars, CountASolvedLevelOnceWhateverThePlayerDoes) {
  Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
  Open(1, 1);
  Solve();
  const Vec2 out = play.ScreenPlace("Board");
  play.DragAt(out, out + Vec2{0, 100}, 0.1s);
  play.Tap("Tools/Undo");
  EXPECT_EQ(Region().MoveCount(), 3) << "nothing moves any more";
  EXPECT_EQ(LevelController::GetUnlockLevel(1), 2) << "counted before the dialog tells it";
  play.Tap("Tools/Replay");  // before the dialog
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Head/Score"), "0/3");
  EXPECT_TRUE(play.IsVisible("Stars/3/On")) << "the stars are kept";
  EXPECT_EQ(LevelController::GetUnlockLevel(1), 2);
  play.Run(1s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing());
  EXPECT_THAT(kivora::LoggedEvents(), ElementsAre("level_complete item_id=0 game_id=undefined score=2"));
}

TEST_F(SlidingBars, RateByTheDesignedMoves) {
  struct Case {
    int design, moves, stars;
  };
  for (Case c : {Case{10, 12, 3},
                 {10, 13, 2},
                 {10, 15, 2},
                 {10, 16, 1},
                 {7, 8, 3},
                 {7, 9, 2},
                 {7, 10, 2},
                 {7, 11, 1},
                 {15, 18, 3}})
    EXPECT_EQ(StarsFor(c.moves, c.design), c.stars) << c.moves << " of " << c.design;

  Open(1, 5);
  RecordSolved(9, 9);
  RecordSolved(20, 9);
  EXPECT_EQ(LevelController::GetNumStarInWorld(1, 5), 3);
  EXPECT_EQ(LevelController::GetUnlockLevel(1), 6);
  Ref<EndLevelDialog> dialog = DialogController::instance->GetDialog<EndLevelDialog>(DialogType::EndGame);
  dialog->SetInfo(20, 9);
  EXPECT_EQ(dialog->bestMoveText->text, "Best Move: 9");
}

TEST_F(SlidingBars, OpenWorldsWithStars) {
  play.Tap("Screen/Play");
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Beginner/Face/Open/Progress"), "1/64");
  GiveStars(1, 79);
  Stage().Reload();
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Total/Label"), "79");
  play.Run(0.2s);
  play.Shot("bars-worlds");
  play.Tap("Worlds/Advanced");
  play.Run(0.3s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Collect 80 stars to unlock Advanced");
  play.Shot("bars-locked");
  EXPECT_EQ(Scene(), "Worlds");

  LevelController::SetNumStarInWorld(1, 60, 1);
  Stage().Reload();
  play.Frames(3);
  play.Tap("Worlds/Advanced");
  play.Frames(3);
  EXPECT_EQ(Scene(), "Levels");
  EXPECT_EQ(play.TextOf("Screen/Title"), "Advanced");
}

TEST_F(SlidingBars, ShowTheNewestLevelAmongItsNeighbours) {
  LevelController::SetUnlockLevel(1, 19);
  LevelController::SetNumStarInWorld(1, 17, 3);
  CUtils::LoadLevel(SceneNumber::kLevels);
  play.Frames(3);
  play.Run(0.2s);
  play.Shot("bars-levels");
  EXPECT_EQ(play.TextOf("Page/Label"), "2/4");
  EXPECT_EQ(play.TextOf("Screen/Stars/Label"), "3/192");
  EXPECT_TRUE(play.IsVisible("Level 17/Face/Stars/3/On"));
  EXPECT_TRUE(play.IsVisible("Level 18/Face/Stars/1/On")) << "solved without a record: one star";
  EXPECT_FALSE(play.IsVisible("Level 18/Face/Stars/2/On"));
  const Vec2 finger = play.ScreenPlace("Level 18");
  for (auto [way, time] : {std::pair{-300.0f, 0.3s}, {300.0f, 0.3s}, {-120.0f, 0.1s}, {120.0f, 0.1s}}) {
    play.DragAt(finger, finger + Vec2{way, 0}, time);
    play.Run(0.6s);
    EXPECT_EQ(play.TextOf("Page/Label"), way < 0 ? "3/4" : "2/4")
        << "a swipe turns the page and chooses nothing";
  }
  play.Tap("Page/Next");
  play.Tap("Page/Next");
  play.Run(0.6s);
  EXPECT_EQ(play.TextOf("Page/Label"), "4/4");
  EXPECT_FALSE(play.Get<SnapScrollRect>()->next->interactable);
  play.Tap("Page/Previous");
  play.Tap("Page/Previous");
  play.Run(0.6s);
  play.DragAt(finger, finger + Vec2{-40, 0}, 0.3s);
  play.Run(0.6s);
  EXPECT_EQ(Scene(), "Levels");
  play.Tap("Level 20");
  play.Frames(3);
  EXPECT_EQ(Scene(), "Levels") << "it is locked";
  play.Tap("Level 19");
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Head/Best/Label"), "Beginner 19");

  // The last one leads back to the choice.
  Open(1, 64);
  Solve();
  play.Run(2s);
  EXPECT_EQ(LevelController::GetUnlockLevel(1), 65);
  EXPECT_EQ(play.TextOf("Sheet/Next/Face/Label"), "Back");
  play.Tap("Sheet/Next");
  play.Run(0.4s);
  EXPECT_EQ(Scene(), "Levels");
  EXPECT_EQ(play.TextOf("Page/Label"), "4/4");
}

TEST_F(SlidingBars, SurviveABrokenLevel) {
  EXPECT_EQ(Utils::LoadLevelJson(1, 99).bars, Utils::LoadLevelJson(1, 1).bars)
      << "missing: the first stands in";
  Ref<TextAsset> record = LoadedResources()->Load<TextAsset>("Levels/world1/level_3");
  record->text = "{\"move\": 3}";
  play.ExpectError("\"matrix\" is missing");
  Open(1, 3);
  play.Frames(3);
  EXPECT_EQ(Scene(), "Levels");
  EXPECT_TRUE(play.CanTap("Level 1"));
}

TEST_F(SlidingBars, GoBackWithTheBackKey) {
  Open(1, 1);
  play.Key(Key::kEscape);
  play.Run(0.3s);
  play.Shot("bars-pause");
  play.Tap("Sheet/Menu");
  play.Run(0.4s);
  std::vector<std::string> scenes{Scene()};
  for (int i = 0; i < 2; ++i) {
    play.Key(Key::kEscape);
    play.Frames(2);
    scenes.push_back(Scene());
  }
  EXPECT_THAT(scenes, ElementsAre("Levels", "Worlds", "Home"));
  play.Tap("Sound/On");
  play.Tap("Music/On");
  EXPECT_FALSE(Sound::IsEnabled());
  EXPECT_FALSE(Music::IsEnabled());
  play.Run(0.2s);
  play.Shot("bars-home");
}

}  // namespace
}  // namespace unblockbar
