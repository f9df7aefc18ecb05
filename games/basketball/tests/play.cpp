// Runs from the menu to their end, and what stays of them.
#include <gmock/gmock.h>

#include "engine/draw/screen.h"
#include "games/basketball/sounds.h"
#include "games/basketball/tests/player.h"
#include "hub_services/tests/logged_events.h"

namespace Dunk {
namespace {

using testing::Contains;
using testing::ElementsAre;

class Loser : public Player {
 protected:
  void WaitForTheEnd() {
    play.RunUntil([] { return Game()->state() == LOSE; });
    play.Run(1.6s);
  }
  kivora::ScriptedAds& Ads() { return *play.Get<kivora::ScriptedAds>(); }
};

TEST_F(Loser, CanGoOnForAVideoAsOftenAsThereIsOne) {
  StartGame();
  play.Run(20s);
  EXPECT_EQ(Game()->state(), PLAY) << "nothing hurries a player who has not scored yet";
  Score();
  EXPECT_GT(Game()->timer(), 10);
  Game()->Dunk(true);

  for (int video = 0; video < 2; ++video) {
    SCOPED_TRACE(video);
    play.RunUntil([] { return Game()->IsTimeUp(); });
    EXPECT_EQ(play.TextOf("Time/Seconds"), "0.00") << "as many digits as ever";
    const Vec3 ball = TheBall()->object->Position();
    TapCourt();
    play.Frames(3);
    EXPECT_EQ(TheBall()->object->Position().y, ball.y) << "too late to jump";
    WaitForTheEnd();
    EXPECT_EQ(play.TextOf("Lose/Sheet/Ring/Score"), "SCORE \n3");
    const bool wasRight = Game()->isBasketRight();
    play.Tap("Lose/Sheet/Continue");
    play.Run(0.5s);
    EXPECT_EQ(Game()->state(), PLAY);
    EXPECT_EQ(play.TextOf("Game/Points"), "3");
    EXPECT_NE(Game()->isBasketRight(), wasRight);
    EXPECT_GT(Game()->timer(), 10);
  }
}

TEST_F(Loser, EndsARunInFourWays) {
  enum Way { kMenu, kWaits, kSkipsVideo, kVideoFails };
  int dunks = 3;
  for (Way way : {kMenu, kWaits, kSkipsVideo, kVideoFails}) {
    SCOPED_TRACE(way);
    StartGame();
    for (int dunk = 0; dunk < dunks; ++dunk) Game()->Dunk(false);
    WaitForTheEnd();
    if (way == kSkipsVideo) Ads().shows.push_back({.isRewarded = false});
    if (way == kVideoFails) Ads().shows.push_back({.succeeds = false});
    if (way == kMenu) play.Tap("Lose/Sheet/Menu");
    else if (way != kWaits) play.Tap("Lose/Sheet/Continue");
    play.Run(way == kWaits ? 5.1s : 0.5s);
    ASSERT_EQ(Game()->state(), MENU);
    EXPECT_EQ(play.TextOf("Menu/Best"), "HIGHSCORE\n3") << "the best of all runs";
    EXPECT_EQ(Game()->currentScore(), 0);
    EXPECT_THAT(kivora::LoggedEvents(),
                Contains(Join("level_complete item_id=0 game_id=undefined score=", dunks)));
    dunks = std::max(1, dunks - 1);
  }
  StartGame();
  for (int dunk = 0; dunk < 4; ++dunk) Game()->Dunk(false);
  play.Kill();  // in the middle of a run
  play.Restart();
  play.Run(0.2s);
  EXPECT_EQ(play.TextOf("Menu/Best"), "HIGHSCORE\n4");
  EXPECT_EQ(Saved::GetInt("highScore"), 4) << "for the catalogue";
  Saved::DeleteKey("highScore");  // of a player who reached it before the catalogue showed it
  play.Restart();
  EXPECT_EQ(Saved::GetInt("highScore"), 4);
}

TEST_F(Loser, SeesANewBestButNotInTheFirstRun) {
  for (const int dunks : {2, 1, 3}) {
    SCOPED_TRACE(dunks);
    StartGame();
    for (int dunk = 0; dunk < dunks; ++dunk) Game()->Dunk(false);
    WaitForTheEnd();
    play.Run(0.6s);
    EXPECT_EQ(play.IsVisible("Lose/Sheet/NewBest"), dunks == 3);
    if (dunks == 3) play.Shot("basketball/new-best");
    play.Tap("Lose/Sheet/Menu");
    play.Run(0.5s);
  }
}

TEST_F(Loser, SeesNoTimeLeft) {
  StartGame();
  while (Game()->currentScore() < 5) Game()->Dunk(false);
  play.RunUntil([] { return Game()->state() == LOSE; });
  EXPECT_EQ(play.TextOf("Time/Seconds"), "0.00");
}

TEST_F(Loser, IsNotOfferedAVideoThatIsNotThere) {
  Ads().usualLoad.succeeds = false;
  StartGame();
  Game()->Dunk(false);
  WaitForTheEnd();
  play.Tap("Lose/Sheet/Continue");  // uses the one that was loaded
  play.Run(0.5s);
  WaitForTheEnd();
  EXPECT_FALSE(play.IsVisible("Lose/Sheet/Continue"));
  play.Run(5s);
  EXPECT_EQ(Game()->state(), MENU);
}

TEST_F(Loser, MayLeaveForTheHubDuringTheVideo) {
  StartGame();
  Game()->Dunk(false);
  WaitForTheEnd();
  Ads().shows.push_back({.seconds = 2});
  play.Tap("Lose/Sheet/Continue");
  Game()->object->Destroy();
  Stage().Unload();
  play.Run(3s);
  EXPECT_FALSE(play.Get<GameplayController>()) << "the late answer wakes no game";
}

TEST_F(Loser, MayScoreWhileTheBallIsStillInTheAir) {
  StartGame();
  Game()->Dunk(false);
  play.RunUntil([] { return Game()->timer() < 0.3f; });
  HoldOver({0, 0.9f});
  TheBall()->Get<Body>()->SetVelocity({0, 2});
  play.RunUntil([] { return Game()->IsTimeUp(); });
  play.Run(1.2s);
  EXPECT_EQ(Game()->currentScore(), 2);
  EXPECT_EQ(Game()->state(), PLAY);

  // And a ball that never comes down ends the run all the same.
  play.RunUntil([] { return Game()->timer() < 0.3f; });
  TheBall()->Get<Body>()->gravityScale = 0;
  TheBall()->object->SetPosition({0, 0});
  TheBall()->Get<Body>()->SetVelocity({});
  play.Run(2s);
  EXPECT_EQ(Game()->state(), LOSE);
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/failure"), 1);
}

TEST_F(Player, PausesOnlyWhilePlaying) {
  auto turnAway = [this](std::chrono::duration<double> time = 0.5s) {  // another window has the keyboard
    play.app().SetAway(true);
    play.Run(time);
    play.app().SetAway(false);
  };
  Game()->ChangeState(PAUSE);
  turnAway();
  EXPECT_FALSE(Time().IsHalted()) << "in the menu it would stand still for ever";
  StartGame();
  Game()->Dunk(false);
  turnAway();
  const float timer = Game()->timer();
  const Vec3 ball = TheBall()->object->Position();
  play.Run(20s);
  EXPECT_EQ(Game()->timer(), timer);
  EXPECT_EQ(TheBall()->object->Position(), ball);
  play.Tap("Pause/Sheet/GoOn");
  play.Run(0.3s);
  EXPECT_LT(Game()->timer(), timer);

  play.RunUntil([] { return Game()->state() == LOSE; });
  turnAway(20s);  // the window of the lost run is yet to come, and waits
  EXPECT_TRUE(play.IsVisible("Lose/Sheet/Continue"));
  play.Tap("Lose/Sheet/Continue");
  play.Run(0.5s);

  play.Key(Key::kEscape);
  play.Run(0.3s);
  play.Shot("leave");
  play.Tap("leave(Clone)/Dialog/Sheet/Stay");
  play.Run(0.3s);
  EXPECT_EQ(Game()->state(), PLAY) << "who leaves a run is asked first";
  play.Tap("Game/Pause");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Home");
  play.Run(0.3s);
  EXPECT_EQ(play.TextOf("Menu/Best"), "HIGHSCORE\n1") << "what was reached counts";
  StartGame();
  EXPECT_EQ(play.TextOf("Game/Points"), "0");
}

TEST_F(Player, SeesNothingOfTheCourtBelowIt) {
  StartGame();
  for (const Vec2 size : {Vec2{1280, 720}, {1281, 720}, {1366, 768}, {540, 960}}) {
    play.Resize(size);
    play.Run(0.1s);
    const Picture seen = play.app().screen->Capture();
    const int low = int(size.y) - 20;
    for (int x = 0; x < int(size.x); ++x) ASSERT_EQ(seen.At(x, low), seen.At(0, low)) << size.x << ": " << x;
  }
}

TEST_F(Player, SwitchesSoundAndVibration) {
  auto jumps = [&] { return play.app().audio->PlayedCount("sounds/bounce"); };
  auto tapOnce = [&] {
    const int before = jumps();
    TapCourt();
    play.Frames(2);
    return jumps() - before;
  };
  StartGame();
  EXPECT_EQ(tapOnce(), 1);
  Game()->Dunk(false);
  play.RunUntil([] { return Game()->state() == LOSE; });
  EXPECT_THAT(play.device().vibrations, ElementsAre(Haptic::kMedium, Haptic::kFailure));
  play.Run(1.6s);
  play.Tap("Lose/Sheet/Menu");
  play.Run(0.3s);
  play.Tap("Menu/Sound/Switch");
  play.Tap("Menu/Vibration/Switch");

  play.Restart();
  EXPECT_FALSE(play.app().audio->effectsOn);
  StartGame();
  EXPECT_EQ(tapOnce(), 0);
  play.Tap("Game/Pause");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Sound/Switch");
  play.Tap("Pause/Sheet/GoOn");
  play.Run(0.3s);
  EXPECT_EQ(tapOnce(), 1);
  AudioController::instance->SetSoundOn(false);
  EXPECT_FALSE(AudioController::instance->_sources[0]->IsPlaying()) << "it doesn't come back with the switch";
  play.device().vibrations.clear();
  Game()->Dunk(false);
  play.RunUntil([] { return Game()->state() == LOSE; });
  EXPECT_TRUE(play.device().vibrations.empty());
}

TEST_F(Player, LeavesTheWorldAsItWas) {
  EXPECT_EQ(Space().settings.positionIterations, 8 * Physics::Settings().positionIterations);
  EXPECT_EQ(Space().settings.velocityIterations, 4 * Physics::Settings().velocityIterations);
  Stage().Unload();
  play.Frames(3);
  EXPECT_EQ(Space().settings, Physics::Settings());
}

}  // namespace
}  // namespace Dunk
