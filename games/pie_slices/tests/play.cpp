// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "games/pie_slices/run.h"
#include "games/pie_slices/skins.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"
#include "hub_services/tests/logged_events.h"
#include "kits/arcade/one_more_chance.h"

namespace slices {
namespace {

using arcade::OneMoreChanceController;
using kivora::ScriptedAds;
using testing::ElementsAre;

Turn One(int angle) { return {Slice::Slice1, angle}; }

class PieSlices : public testing::Test {
 protected:
  static PlayOptions Options() {
    PlayOptions options;
    options.beforeScene = [](App& app) {
      ScriptedAds::Start(app);
      Prefs::SetTutorialShowed();
    };
    return options;
  }
  MainController& Game() { return *MainController::instance; }
  slices::Board& Board() { return *Game().board; }
  Slot& Plate(int index) { return *Board().slots[size_t(index)]; }
  const Ref<Sprite>& Skin(int index) { return Game().skins->sliceCollection[size_t(index)]; }
  void Begin() {
    play.Tap("Home/Play");
    play.Run(0.7s);
  }
  // Lays single sixths on a plate, as if they had been played.
  void Fill(int plate, std::initializer_list<int> places) {
    std::vector<SliceData> pieces;
    for (int place : places) pieces.push_back(One(place));
    Plate(plate).SetData(pieces, [&](const Turn& piece) {
      Ref<Slice> slice = Board().slicePrefabs[size_t(piece.type)]->Copy(Plate(plate).Inside())->Get<Slice>();
      slice->ApplyAngle(piece.angle);
      slice->SetSprite(Skin(plate));
      return slice;
    });
  }
  // In place of the present piece.
  void Hold(Turn turn) {
    Board().currentSlice->object->Destroy();
    Board().nextSlice->object->Destroy();
    Board().currentTurn = turn;
    Board().ShowTurn();
    play.Run(0.4s);
  }
  void TapPlate(int index) {
    play.Tap(Board().slots[size_t(index)]->object);
    play.Run(0.3s);
  }
  void Lose() {
    Game().OutofMove();
    play.Run(1.5s);
  }
  std::vector<size_t> Pieces() {
    std::vector<size_t> counts;
    for (const Ref<Slot>& slot : Board().slots) counts.push_back(slot->slices.size());
    return counts;
  }

  Play play{"pie_slices", {}, Options()};
};

TEST_F(PieSlices, ScoreForEachSixthAndBurstWithBothNeighbours) {
  Begin();
  const Ref<Object> board = play.Find("Screen/Board");
  const int parts = board->ChildCount();
  Fill(0, {0, 1, 2, 3, 4});
  Fill(1, {0, 2, 3});
  Fill(2, {1, 2, 5});
  Fill(3, {4, 5, 0});
  Fill(5, {0, 1, 2});
  Hold({Slice::Slice2, 3});
  play.Shot("pie-play");
  TapPlate(4);
  EXPECT_EQ(play.TextOf("Screen/Score"), "2");

  Hold(One(5));
  TapPlate(0);
  play.Shot("pie-burst");
  EXPECT_EQ(play.TextOf("Screen/Score"), "3") << "a burst gives nothing more";
  EXPECT_THAT(Pieces(), ElementsAre(0, 0, 3, 3, 1, 0));
  EXPECT_TRUE(Plate(1).HasMove({Slice::Slice3, 3}));
  play.Run(3s);
  EXPECT_EQ(Plate(0).Inside()->ChildCount(), kSixths) << "no picture stays behind";
  EXPECT_EQ(board->ChildCount(), parts) << "nor a label";
}

TEST_F(PieSlices, ComeBackFromAPlateWithoutRoom) {
  Begin();
  Fill(2, {1, 5});
  Hold(One(5));
  const Turn next = Board().nextTurn;
  const Vec2 home = play.ScreenPlace("Board/Center");
  play.Tap(Board().slots[2]->object);
  play.Run(0.7s);
  EXPECT_THAT(Pieces(), ElementsAre(0, 0, 2, 0, 0, 0));
  EXPECT_EQ(Board().currentTurn, One(5));
  EXPECT_EQ(Board().nextTurn, next);
  EXPECT_NEAR((play.ScreenPlace(Board().currentSlice->object) - home).Length(), 0, 0.5f);
  EXPECT_EQ(play.TextOf("Screen/Score"), "0");
  int laid = 0;
  for (const auto wait : {0.05s, 0.3s, 0.45s}) {  // on its way there, and back
    Hold(One(5));
    play.Tap(Board().slots[2]->object);
    play.Run(wait);
    const Ref<Object> piece = Board().currentSlice->object;
    TapPlate(3 + laid);
    EXPECT_EQ(play.TextOf("Screen/Score"), Join(++laid)) << "elsewhere it is laid at once";
    EXPECT_NEAR(piece->LocalAngle(), 0, 0.1f);
  }
}

TEST_F(PieSlices, CompleteALevelOnceEvenIfThePlayerLeavesAtThatMoment) {
  std::vector<int> paid;
  framework::hub->onUnlockCurrency.Add([&](int amount) { paid.push_back(amount); });
  Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
  Prefs::SetCurrentLevel(2);
  Game().SetupNewGame();
  Begin();
  Game().SetScore(Game().fullScore - 1);
  TapPlate(0);
  play.Run(0.3s);
  play.Shot("pie-complete");
  EXPECT_FALSE(play.CanTap("PauseKey"));
  EXPECT_THAT(paid, ElementsAre(10));
  EXPECT_THAT(kivora::LoggedEvents(), ElementsAre("level_complete item_id=0 game_id=undefined score=3"));

  play.Restart();
  play.Run(2s);
  EXPECT_EQ(Prefs::CurrentLevel(), 3);
  EXPECT_EQ(Prefs::TotalLevelComplete(), 1);
  EXPECT_EQ(play.TextOf("Screen/Score"), "0");
  EXPECT_TRUE(Prefs::IsSliceUnlocked(1)) << "earned by the second level";
  EXPECT_FALSE(Prefs::IsSliceUnlocked(2));

  Prefs::SetCurrentScore(40);  // enough from the start, at level 3
  play.Restart();
  play.Run(2s);
  EXPECT_EQ(Prefs::CurrentLevel(), 4);
}

TEST_F(PieSlices, BringNewSkinsEverySecondLevel) {
  Prefs::SetCurrentLevel(2);
  Game().SetupNewGame();
  Begin();
  Game().SetScore(100);
  play.Run(1.5s);
  play.Shot("pie-unlocked");
  play.Tap("Sheet/Use");
  play.Run(0.4s);
  EXPECT_EQ(Prefs::CurrentSliceItem(), 1);
  EXPECT_EQ(Board().currentSlice->faces[0]->sprite, Skin(1));
  EXPECT_EQ(play.TextOf("Level/Current/Label"), "3");

  for (int skin = 0; skin < int(Game().skins->sliceCollection.size()); ++skin) Prefs::UnlockSlice(skin);
  Prefs::SetCurrentLevel(6);
  Game().SetScore(100);
  play.Run(1.5s);
  EXPECT_FALSE(play.IsVisible("Screen/Unlocked")) << "there are no more";
}

TEST_F(PieSlices, GoOnAfterALossForTwoVideosARun) {
  const struct {
    std::string button;
    bool goesOn;
  } cases[] = {{"Watch", true}, {"No", false}, {"", false}};  // the last one thinks too long
  Begin();
  for (const auto& one : cases) {
    SCOPED_TRACE(one.button);
    Game().SetupNewGame();
    for (int plate = 0; plate < 6; ++plate) Fill(plate, {0, 1, 2, 5});
    Game().SetScore(7);
    Board().nextTurn = One(1);
    Hold(One(4));
    TapPlate(5);  // there is no room for the next one
    EXPECT_TRUE(Game().hasNoMove);
    play.Run(0.4s);
    play.Shot("pie-lost");
    const auto edge = [&] { return play.Look().At(20, 200).r; };
    const float dark = edge();
    for (int frame = 0; frame < 90; ++frame, play.Frames(1)) {
      EXPECT_NEAR(edge(), dark, 0.02) << "the screen flickers before the offer, frame " << frame;
    }
    play.Shot("pie-offer");
    if (!one.button.empty()) play.Tap("Revive/Panel/Sheet/" + one.button);
    play.Run(one.button.empty() ? 5s : 1s);
    EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
    EXPECT_FALSE(Game().hasNoMove);
    EXPECT_THAT(Pieces(), testing::Each(0));
    EXPECT_EQ(play.TextOf("Screen/Score"), one.goesOn ? "8" : "0");
    EXPECT_EQ(Prefs::CurrentScore(), one.goesOn ? 8 : 0);
    if (!one.goesOn) continue;
    EXPECT_EQ(Board().currentTurn, One(1));
    Lose();
    play.Run(1s);
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(1s);
    EXPECT_EQ(play.TextOf("Screen/Score"), "8");
    Lose();
    EXPECT_FALSE(Game().hasNoMove) << "the third loss ends the run";
    EXPECT_EQ(play.TextOf("Screen/Score"), "0");
  }
}

TEST_F(PieSlices, AreAsTheyWereLeft) {
  const struct {
    std::string how;
    std::function<void(Play&)> leave;
  } ways[] = {
      {"the window is closed", [](Play& play) { play.Close(); }},
      {"killed in mid-run",
       [](Play& play) {
         Stored().Save();
         play.Kill();
       }},
      {"killed in the background",
       [](Play& play) {
         play.Pause();
         Stored().Save();
         play.Kill();
       }},
      {"back to all games",
       [](Play& play) {
         framework::hub->onReturnBegins();
         Stored().Save();
         play.Kill();
       }},
  };
  for (const auto& way : ways) {
    SCOPED_TRACE(way.how);
    Begin();
    Game().SetupNewGame();
    play.Run(0.3s);
    Fill(3, {0, 5});
    Hold({Slice::Slice2, 1});
    TapPlate(3);
    const Turn current = Board().currentTurn, next = Board().nextTurn;
    play.Tap(Board().slots[0]->object);
    play.Run(0.1s);  // one more is on its way
    way.leave(play);
    play.Restart();
    play.Run(0.5s);
    EXPECT_THAT(Pieces(), ElementsAre(0, 0, 0, 3, 0, 0));
    EXPECT_EQ(Plate(3).slices[2]->angle, 1);
    EXPECT_FALSE(Plate(3).HasMove(One(2)));
    EXPECT_EQ(Board().currentTurn, current);
    EXPECT_EQ(Board().nextTurn, next);
    EXPECT_EQ(play.TextOf("Screen/Score"), "2");
  }

  for (const auto& way : ways) {
    SCOPED_TRACE("during the offer to go on: " + way.how);
    Begin();
    TapPlate(1);
    Lose();
    way.leave(play);
    play.Restart();
    play.Run(0.5s);
    EXPECT_THAT(Pieces(), testing::Each(0));
    EXPECT_EQ(play.TextOf("Screen/Score"), "0");
  }
}

TEST_F(PieSlices, WearTheSkinThatThePlayerChooses) {
  Begin();
  Fill(0, {0, 1});
  play.Tap("Screen/Skins");
  play.Run(0.4s);
  play.Shot("pie-collection");
  play.Get<ScriptedAds>()->shows = {{.isRewarded = false}};
  play.Tap("Item_4");
  play.Run(1s);
  EXPECT_FALSE(play.IsVisible("Item_4/Face/Slice")) << "the video was left early";
  EXPECT_EQ(play.TextOf("Item_4/Face/WatchAdRemainder"), "1");
  play.Tap("Item_4");
  play.Run(1s);
  EXPECT_TRUE(play.IsVisible("Item_4/Face/Slice"));
  EXPECT_FALSE(play.IsVisible("Item_4/Face/AdIcon"));
  play.Tap("Item_4");
  play.Run(0.4s);
  EXPECT_FALSE(play.IsVisible("Screen/Collection"));
  for (const Ref<Slice>& slice : {Plate(0).slices[1], Board().currentSlice, Board().nextSlice})
    EXPECT_EQ(slice->faces[0]->sprite, Skin(4));

  play.Get<ScriptedAds>()->usualLoad.succeeds = false;
  play.Tap("Screen/Skins");
  play.Run(0.4s);
  play.Tap("Item_5");  // uses up the last one
  play.Run(1s);
  play.Tap("Item_6");
  play.Run(0.3s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Ad is not available at the moment");
  EXPECT_FALSE(Prefs::IsSliceUnlocked(6));
}

TEST_F(PieSlices, GoBackWithTheBackKeyAndRememberTheSwitches) {
  play.Shot("pie-home");
  play.Tap("Home/Sound/On");
  play.Tap("Home/Slices");
  play.Run(0.4s);
  play.Key(Key::kEscape);
  play.Run(0.4s);
  EXPECT_TRUE(play.CanTap("Home/Play"));
  Begin();
  play.Key(Key::kEscape);
  play.Run(0.4s);
  play.Shot("pie-pause");
  EXPECT_FALSE(play.IsVisible("Rows/Sound/Switch/On"));
  play.Tap("Rows/Vibration/Switch");
  EXPECT_FALSE(Prefs::IsVibrateEnabled());
  play.Key(Key::kEscape);
  play.Run(0.4s);
  EXPECT_FALSE(play.IsVisible("Screen/Pause"));

  play.Tap(Plate(0).object);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Screen/Score"), "0") << "nothing goes on behind the pause";
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Screen/Score"), "1");
  play.Tap("PauseKey");
  play.Run(0.4s);
  play.Tap("Sheet/Again");
  play.Run(0.4s);
  EXPECT_EQ(play.TextOf("Screen/Score"), "0");
  play.Tap("PauseKey");
  play.Run(0.4s);
  play.Tap("Sheet/Home");
  play.Run(0.4s);
  EXPECT_TRUE(play.IsVisible("Home/Vibration/Off"));
  EXPECT_TRUE(play.IsVisible("Home/Sound/Off"));
}

TEST(PieSlicesForTheFirstTime, AreShownByAHand) {
  Play play("pie_slices");
  const MainController& game = *MainController::instance;
  auto laid = [&](int plate) {
    play.Tap(game.board->slots[size_t(plate)]->object);
    play.Run(0.4s);
    return game.board->slots[size_t(plate)]->slices.size();
  };
  play.Tap("Home/Play");
  play.Run(0.6s);
  play.Shot("pie-hand");
  EXPECT_EQ(Prefs::Keys::GetInt("current_level"), 1) << "for the catalogue";
  EXPECT_EQ(laid(1), 0u) << "the hand points elsewhere";
  play.Tap("PauseKey");
  play.Run(0.4s);
  play.Tap("Sheet/Home");
  play.Run(0.4s);
  play.Tap("Home/Play");  // and is not a step further
  play.Run(0.4s);
  EXPECT_EQ(laid(0), 1u);
  EXPECT_EQ(laid(0), 1u);
  EXPECT_EQ(laid(2), 1u);
  EXPECT_FALSE(play.IsVisible("Board/Hand"));
  EXPECT_EQ(laid(4), 1u);
  EXPECT_TRUE(Prefs::IsTutorialShowed());
}

TEST(PieSlicesWithoutAds, BeginAnewAfterALoss) {
  Play play("pie_slices", {}, {.screenSize = {1600, 900}});
  play.Run(0.5s);
  play.Shot("pie-home-wide");
  play.Tap("Home/Play");
  play.Run(0.5s);
  play.Shot("pie-play-wide");
  MainController& game = *MainController::instance;
  game.SetScore(5);
  game.OutofMove();
  play.Run(1s);
  EXPECT_FALSE(game.hasNoMove);
  EXPECT_EQ(play.TextOf("Screen/Score"), "0");
}

}  // namespace
}  // namespace slices
