// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/device/http.h"
#include "framework/hub.h"
#include "games/sliding_tiles/screens.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/scripted_ads.h"

namespace roll {
namespace {

class SlidingTiles : public testing::Test {
 protected:
  SlidingTiles() {
    framework::hub->onUnlockCurrency.Add([this](int amount) { paid += amount; });
  }
  // Opens a level without the way there.
  void Open(const Place& place) {
    Prefs::SetCurrent(place);
    CUtils::LoadScene(SceneNumber::kPlay);
    play.Frames(3);
    play.Run(0.3s);
  }
  Board& TheBoard() { return *play.Get<Board>(); }
  void Slide(AMove move) {
    const Ref<Object> tile = TheBoard().GetTile(move.fromPosition)->object;
    const Vec2 from = play.ScreenPlace(tile);
    play.DragAt(from, from + Units(move.toPosition - move.fromPosition) * 60, 0.1s);
    play.Run(0.1s);
  }
  void Solve() {
    const Place place = Prefs::Current();
    const std::vector<AMove> way = *roll::Solve(LoadLevelAt(place), place.mode == "Star" ? 3 : 0);
    for (AMove move : way) Slide(move);
  }
  void WaitForDialog(int type) {
    play.RunUntil([=] { return DialogController::instance->IsDialogShowing(type); }, 15s);
    play.Run(1.6s);
  }
  std::string Scene() { return Stage().Active()->Name(); }

  Play play{"sliding_tiles"};
  int paid = 0;  // to the hub
};

TEST_F(SlidingTiles, LeadFromTheHomeScreenToASolvedLevelAndOn) {
  play.Run(1s);
  play.Shot("tiles-home");
  play.Tap("Go/Classic");
  play.Run(1.2s);
  play.Shot("tiles-worlds");
  play.Tap("Worlds/2");
  play.Run(0.5s);
  EXPECT_EQ(Scene(), "Worlds") << "it is locked";
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Solve World 1 to open World 2");
  play.Run(1.5s);
  play.Tap("Worlds/1");
  play.Run(1.2s);
  play.Shot("tiles-levels");
  play.Tap("Level 0");
  play.Run(1.2s);
  play.Shot("tiles-first");
  Solve();
  EXPECT_EQ(Prefs::CurrentRoad().Solved(), 1);
  play.Run(0.3s);
  play.Shot("tiles-run");
  WaitForDialog(DialogType::Win);
  play.Shot("tiles-win");
  EXPECT_EQ(Prefs::CurrentRoad().Stars(0), 3);
  EXPECT_EQ(paid, 5);
  EXPECT_EQ(Prefs::BestMove({"Classic", 0, 0}), LoadLevelAt({"Classic", 0, 0}).targetMove);
  play.Tap("Sheet/Again");
  play.Run(1.5s);
  EXPECT_EQ(play.TextOf("Screen/Level"), "LEVEL 1");
  EXPECT_TRUE(play.IsVisible("Screen/Hand"));
  const Ref<TutorialHand> hand = play.Get<TutorialHand>();
  const Ref<Drawable> shown = hand->Get<Drawable>();
  play.RunUntil([&] { return shown->color.a == 0; });
  play.RunUntil([&] { return shown->color.a > 0; });
  EXPECT_LT(Distance(hand->object->Position(), hand->from->Position()), 0.01f)
      << "not where a pull has ended";
  Slide({{2, 1}, {3, 1}});
  EXPECT_FALSE(play.IsVisible("Screen/Hand")) << "another tile has taken the place to which it leads";
  play.Tap("Tools/Undo");
  play.Run(0.1s);
  Solve();
  WaitForDialog(DialogType::Win);
  play.Tap("Sheet/Next");
  play.Run(1.5s);
  EXPECT_EQ(play.TextOf("Screen/Level"), "LEVEL 2");
  EXPECT_EQ(Prefs::Continue().level, 1);
}

TEST_F(SlidingTiles, CollectTheStarsOnTheirTrack) {
  Open({"Star", 1, 20});
  play.Resize({1600, 900});
  play.Run(0.1s);
  play.Shot("tiles-wide");
  play.Resize({540, 960});
  play.Run(0.1s);
  Solve();
  play.Run(1.5s);
  play.Shot("tiles-star-run");
  WaitForDialog(DialogType::Win);
  EXPECT_TRUE(play.IsVisible("Stars/3/On"));
  EXPECT_EQ(Prefs::CurrentRoad().Stars(20), 3);
}

TEST_F(SlidingTiles, LetATapHurryTheBall) {
  double seconds[2];
  for (bool isHurried : {false, true}) {
    Open({"Classic", 1, 5});
    Solve();
    if (isHurried) play.TapAt({270, 20}), play.Tap("Screen/Pause");
    EXPECT_FALSE(DialogController::instance->IsDialogShowing()) << "the result would replace it at once";
    const double begin = Time().realNow;
    play.RunUntil([] { return DialogController::instance->IsDialogShowing(DialogType::Win); }, 15s);
    seconds[isHurried] = Time().realNow - begin;
  }
  EXPECT_LT(seconds[true], seconds[false] * 0.6);
  EXPECT_EQ(Time().scale, 1);
}

TEST_F(SlidingTiles, HaveTwoTracksThatTakeTurns) {
  auto played = [this](const char* track) { return play.app().audio->PlayedCount(track); };
  play.Run(10s);
  Open({"Classic", 0, 0});
  EXPECT_EQ(played("sounds/calm") + played("sounds/evening"), 1);
  play.Run(25s);
  Open({"Classic", 0, 0});
  play.Run(2s);  // one fades, then the other begins
  EXPECT_EQ(played("sounds/calm"), 1);
  EXPECT_EQ(played("sounds/evening"), 1);
}

TEST_F(SlidingTiles, AreTakenBackAndMadeAgain) {
  Open({"Classic", 1, 0});
  const Level level = LoadLevelAt(Prefs::Current());
  const std::vector<AMove> way = *roll::Solve(level);
  Slide(way[0]);
  Slide(way[1]);
  EXPECT_EQ(play.TextOf("Moves/Value"), "2");
  play.Tap("Tools/Undo");
  play.Tap("Tools/Undo");
  play.Tap("Tools/Undo");
  play.Run(0.2s);
  EXPECT_EQ(play.TextOf("Moves/Value"), "0");
  play.Tap("Tools/Redo");
  play.Run(0.2s);
  Slide(way[1]);
  EXPECT_FALSE(TheBoard().redoButton->interactable) << "what was undone is forgotten";
  for (size_t i = 2; i < way.size(); ++i) Slide(way[i]);
  EXPECT_TRUE(play.Get<MainController>()->isComplete);
}

TEST_F(SlidingTiles, FollowASlowFingerInTheSmallestWindow) {
  play.Resize({270, 270});
  Open({"Classic", 1, 5});
  const AMove move = roll::Solve(LoadLevelAt(Prefs::Current()))->front();
  const Vec2 from = play.ScreenPlace(TheBoard().GetTile(move.fromPosition)->object);
  play.DragAt(from, from + Units(move.toPosition - move.fromPosition) * 20, 0.5s);
  EXPECT_EQ(TheBoard().CurrentMove(), 1);
}

TEST_F(SlidingTiles, SlideWhenAFingerFlicksThemAlsoAfterARest) {
  Open({"Classic", 1, 5});
  const AMove move = roll::Solve(LoadLevelAt(Prefs::Current()))->front();
  const Vec2 from = play.ScreenPlace(TheBoard().GetTile(move.fromPosition)->object);
  play.PressAt(from);
  play.Run(1s);
  play.MoveTo(from + Units(move.toPosition - move.fromPosition) * 14, 0.03s);
  play.Release();
  EXPECT_EQ(TheBoard().CurrentMove(), 1);
}

TEST_F(SlidingTiles, StayWhereTheyCannotGo) {
  Open({"Classic", 0, 30});
  for (const Ref<Tile>& tile : std::vector<Ref<Tile>>(TheBoard().tiles)) {
    for (Path side : {Path::Up, Path::Down, Path::Left, Path::Right}) {
      const Cell step = GetPathVector(side);
      if (TheBoard().GetGrid().CanMove(tile->position, step)) continue;
      const Cell before = tile->position;
      Slide({before, before + step});
      ASSERT_EQ(tile->position, before);
    }
  }
  EXPECT_EQ(TheBoard().CurrentMove(), 0);
}

TEST_F(SlidingTiles, LieOnTheirCellsWhenADialogTakesThemOutOfTheHandOnTheirWay) {
  Open({"Classic", 1, 0});
  const AMove move = roll::Solve(LoadLevelAt(Prefs::Current()))->front();
  Slide(move);
  play.Tap("Tools/Undo");
  const Ref<Tile> tile = TheBoard().GetTile(move.fromPosition);
  play.PressAt(play.ScreenPlace(tile->object));
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_EQ(tile->object->AnchoredPosition(), CellCentre(tile->position, tile->width));
  EXPECT_EQ(TheBoard().CurrentMove(), 0);
}

TEST_F(SlidingTiles, TellTheHubHowManyLevelsAreSolved) {
  Saved::SetInt("unlocked_level_Classic_0", 7);
  Saved::SetInt("unlocked_level_Star_0", 2);
  play.Restart();
  EXPECT_EQ(Saved::GetInt("completed_levels"), 9) << "also for who comes with an older save";
  Open({"Classic", 0, 7});
  Solve();
  EXPECT_EQ(Saved::GetInt("completed_levels"), 10);
}

TEST_F(SlidingTiles, ShowTheirTrackForRubiesOnce) {
  Open({"Classic", 0, 5});
  const int before = CurrencyController::GetBalance();
  play.Tap("Tools/Hint");
  play.Run(1.5s);
  play.Shot("tiles-hint");
  EXPECT_TRUE(TheBoard().hintRegion->Child(0)->IsActive());
  play.Tap("Tools/Hint");
  EXPECT_FALSE(TheBoard().hintRegion->Child(0)->IsActive());
  play.Tap("Tools/Hint");
  play.Run(1.5s);
  EXPECT_EQ(CurrencyController::GetBalance(), before - 5);
  play.PressAt(play.ScreenPlace(TheBoard().tiles[0]->object));
  EXPECT_FALSE(TheBoard().hintRegion->Child(0)->IsActive()) << "a touched tile hides it";
  play.Release();
  Slide(roll::Solve(LoadLevelAt(Prefs::Current()))->front());
  play.Tap("Tools/Hint");
  play.Tap("Tools/Undo");
  EXPECT_TRUE(TheBoard().hintRegion->Child(0)->IsActive()) << "moves are taken back below it";
}

TEST_F(SlidingTiles, GoOnNearAPlaceThatDoesntExist) {
  Saved::SetString("continue_play_mode", "?");
  Saved::SetInt("continue_play_world", 4);
  Saved::SetInt("continue_play_level", -1);
  play.Run(1s);
  play.Tap("Go/Play");
  play.Run(1.2s);
  EXPECT_EQ(play.TextOf("Under/World"), "WORLD 4");
  EXPECT_EQ(play.TextOf("Screen/Level"), "LEVEL 1");
}

TEST_F(SlidingTiles, AreSkippedForRubies) {
  Open({"Classic", 0, 0});
  play.Tap("Tools/Skip");
  play.Run(0.6s);
  play.Shot("tiles-skip");
  EXPECT_EQ(play.TextOf("Sheet/Message"), "Go on to the next level for 20 rubies?");
  play.Tap("Sheet/Yes");
  play.Run(0.5s);
  EXPECT_EQ(Prefs::CurrentRoad().Solved(), 0) << "10 rubies are not enough";
  CurrencyController::SetBalance(50);
  play.Tap("Sheet/Yes");
  WaitForDialog(DialogType::Win);
  EXPECT_EQ(CurrencyController::GetBalance(), 30);
  EXPECT_EQ(Prefs::CurrentRoad().Solved(), 1);
  EXPECT_EQ(Prefs::CurrentRoad().Stars(0), 0);
  EXPECT_EQ(paid, 5);
}

TEST_F(SlidingTiles, PresentOtherGamesWhereverTheirListIsKept) {
  const auto network = std::dynamic_pointer_cast<FakeNetwork>(play.app().network);
  const std::string picture = Picture{8, 4, std::vector<uint8_t>(8 * 4 * 4, 180)}.ToPng();
  network->answers["https://makers.example/v1/promote.txt"] = {
      R"({"promotes": [
        {"type": 1, "package": "boats", "featureUrl": "https://makers.example/boats.png",
         "message": "Fold a boat out of paper and send it down the river."},
        {"type": 0, "package": "kites", "featureUrl": "https://makers.example/kites.png",
         "message": "Fly a kite over the roofs of the town."}]})"};
  network->answers["https://makers.example/boats.png"] = {picture};
  network->answers["https://makers.example/kites.png"] = {picture};
  play.Run(2s);
  EXPECT_TRUE(network->requests.empty()) << "there is no address yet";

  play.Get<PromoteController>()->rootUrl = "https://makers.example/";
  play.Get<PromoteController>()->OnStart();
  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(2s);
  play.Shot("tiles-other-game");
  EXPECT_EQ(play.TextOf("Sheet/Message"), "Fold a boat out of paper and send it down the river.");
  play.Tap("Sheet/Install");
  EXPECT_THAT(play.device().openedLinks, testing::ElementsAre("https://store.example/apps/details?id=boats"));

  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(2s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing()) << "once is enough";
  play.Key(Key::kEscape);
  play.Run(0.5s);
  play.Shot("tiles-other-game-quit");
  EXPECT_EQ(play.TextOf("Sheet/Message"), "Fly a kite over the roofs of the town.");
}

TEST(SlidingTilesWithAds, ShowABannerWhileALevelIsPlayed) {
  Play play("sliding_tiles", "Play", {.beforeScene = kivora::ScriptedAds::Start});
  const auto isShown = [] { return kivora::AdNetworksManager::instance->IsBannerWanted(); };
  EXPECT_TRUE(isShown());
  CUtils::LoadScene(SceneNumber::kPlay);
  play.Frames(3);
  EXPECT_TRUE(isShown()) << "on the next level, too";
  CUtils::LoadScene(SceneNumber::kLevels);
  play.Frames(3);
  EXPECT_FALSE(isShown());
}

TEST_F(SlidingTiles, KeepTheStarsWhenTheProgramEndsBeforeTheBallArrives) {
  Open({"Classic", 0, 59});
  Saved::SetInt("unlocked_level_Classic_0", 59);
  Solve();
  EXPECT_EQ(paid, 5);
  play.Kill();
  play.Restart();
  EXPECT_EQ(Prefs::Road("Classic", 0).Stars(59), 3);
  EXPECT_TRUE(Prefs::IsWorldUnlocked("Classic", 1));
  EXPECT_EQ(Prefs::Continue().world, 1);

  Open({"Classic", 0, 59});
  play.Tap("Tools/Skip");
  WaitForDialog(DialogType::Win);
  EXPECT_EQ(play.TextOf("Sheet/Next/Face/Label"), "Worlds");
  play.Tap("Sheet/Next");
  play.Run(1.5s);
  EXPECT_EQ(Scene(), "Worlds");
}

}  // namespace
}  // namespace roll
