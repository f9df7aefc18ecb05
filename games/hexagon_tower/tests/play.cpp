// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/draw/screen.h"
#include "games/hexagon_tower/screens.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"
#include "hub_services/tests/logged_events.h"
#include "kits/arcade/tests/playing.h"

namespace hexagon {
namespace {

using enum BrickManager::GameStatus;

class HexagonTower : public testing::Test {
 protected:
  static PlayOptions Options() {
    PlayOptions options;
    options.beforeScene = [](App& app) {
      kivora::ScriptedAds::Start(app);
      Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
    };
    return options;
  }
  static BrickManager& Game() { return *BrickManager::instance; }
  static std::vector<Ref<Brick>>& Bricks() { return Game().tower->listBricks; }
  static Vec3 Place() { return Game().player->object->Position(); }
  kivora::ScriptedAds& Ads() { return *play.Get<kivora::ScriptedAds>(); }
  void Begin() {
    play.Tap("Start/Sheet/Play");
    play.Run(1s);
  }
  void PushOff(float x = 4.6f) {
    Game().player->object->SetPosition({x, Place().y});
    play.Run(1s);
  }
  // All bricks of the uppermost pattern at once, so that the hexagon falls straight down.
  static void BreakTop() {
    const int top = Bricks()[0]->row;
    const std::vector<Ref<Brick>> bricks = Bricks();
    for (const Ref<Brick>& brick : bricks) {
      if (brick->row == top) brick->listCells[0]->OnClick();
    }
  }

  Play play{"hexagon_tower", {}, Options()};
};

TEST_F(HexagonTower, FeelsATouchWhereverItIsTouched) {
  Begin();
  const Vec2 low = Camera::Main()->ToScreen({-2.4f, -3, 0}),
             high = Camera::Main()->ToScreen({2.4f, -0.2f, 0});
  int missed = 0;
  for (float x = low.x; x < high.x; x += 1)
    for (float y = low.y; y < high.y; y += 7) missed += play.app().screen->HitsAt({x, y}).empty();
  EXPECT_EQ(missed, 0) << "also between two cells of a brick";
}

TEST_F(HexagonTower, StandsUntilABrickIsTappedAndSinksThen) {
  Begin();
  const Vec3 rest = Place();
  play.Run(3s);
  EXPECT_LT((Place() - rest).Length(), 0.05f);
  EXPECT_NEAR(rest.y, 0.87f, 0.1f);

  const float depth = Bricks().back()->object->Position().y;
  play.TapWorld(Bricks()[0]->listCells[0]->object->Position().xy());
  EXPECT_EQ(play.TextOf("Screen/Score/Score"), "1");
  play.Frames(3);
  play.Shot("hexagon-tap");
  for (int i = 0; i < 6; ++i) {
    BreakTop();
    play.Run(1s);
    ASSERT_TRUE(Game().IsPlaying());
    const int top = Bricks()[0]->row;
    EXPECT_NEAR(Place().y, float(top) + 0.87f, 0.15f) << "it stands on what is left";
    const float view = Game().moveCamera->object->Position().y;
    EXPECT_NEAR(view, Place().y - 2, 0.6f) << "and is followed";
    EXPECT_LT(Bricks().back()->object->Position().y, view - 6.5f) << "the tower never ends";
  }
  play.Shot("hexagon-deep");
  EXPECT_LT(Bricks().back()->object->Position().y, depth);
}

TEST_F(HexagonTower, CountsTapsAndReportsTens) {
  Begin();
  const float depth = Place().y;
  // From below, where nothing moves.
  for (int i = 0; i < 11; ++i) Bricks().back()->listCells[0]->OnClick();
  play.Frames(1);
  EXPECT_EQ(Game().Score(), 11);
  EXPECT_EQ(MyUtils::GetBestScore(), 11);
  EXPECT_NEAR(Place().y, depth, 0.05f);
  EXPECT_THAT(kivora::LoggedEvents(), testing::Contains(testing::HasSubstr("amount=10")));

  // What falls far below scores nothing.
  Ref<Brick> lost = Bricks()[0];
  lost->object->SetPosition({8, Place().y - 21});
  play.Frames(2);
  EXPECT_FALSE(lost);
  EXPECT_EQ(Game().Score(), 11);

  // A new run begins at nothing, and the best score stays.
  play.Tap("Game/PauseKey");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Home");
  play.Run(0.3s);
  Begin();
  EXPECT_EQ(play.TextOf("Screen/Score/Score"), "0");
  EXPECT_EQ(play.TextOf("Screen/Score/Best/Label"), "11");

  // A better one is celebrated.
  for (const int score : {12, 0}) {
    SCOPED_TRACE(score);
    if (score == 0) Begin();
    EXPECT_NEAR(Bricks()[0]->object->Position().x, -2.5f, 0.03f) << "the lost tower shook it";
    Game().SetScore(score);
    PushOff();
    play.Tap("Revive/Panel/Sheet/No");
    play.Run(0.8s);
    EXPECT_TRUE(play.IsVisible("Start/Sheet/Play"));
    EXPECT_EQ(play.IsVisible("Start/Sheet/NewBest"), score == 12);
    if (score == 12) play.Shot("hexagon-best");
  }
}

TEST_F(HexagonTower, GivesOneMoreChanceInEachRun) {
  for (int run = 0; run < 2; ++run) {
    SCOPED_TRACE(run);
    Begin();
    PushOff();
    EXPECT_EQ(Game().currStatus, PauseGame);
    // Something stands where the hexagon comes back.
    Bricks()[0]->object->SetPosition({-0.5f, Game().moveCamera->object->Position().y + 5});
    play.Shot("hexagon-revive");
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(0.3s);
    EXPECT_TRUE(Game().IsPlaying());
    play.Run(3s);
    EXPECT_TRUE(play.IsVisible("Hexagon"));
    EXPECT_GT(Place().y, 0.8f) << "back on the tower";
    EXPECT_NEAR(Place().x, 0, 0.3f) << "not thrown off by what stood there";
    EXPECT_EQ(Game().player->object->LocalScale().x, 1);
    play.Run(5s);
    EXPECT_TRUE(Game().IsPlaying()) << "and stands there without being helped";

    Game().player->object->SetPosition({-4.6f, Place().y});
    play.Run(0.3s);
    play.Tap("Start/Sheet/Play");
    play.Run(0.7s);
    EXPECT_EQ(Game().currStatus, StartGame) << "no second offer, and a tap so soon was for a brick";
    const Ref<Brick> fallen = Bricks()[0];
    fallen->object->SetPosition({8, Place().y - 21});
    play.Frames(2);
    EXPECT_FALSE(fallen) << "it would fall for ever";
    EXPECT_FALSE(Bricks().empty()) << "the pale tower stays";
    play.Shot("hexagon-over");
  }
}

TEST_F(HexagonTower, EndsTheRunWithoutAVideoAndBesideTheTower) {
  Ads().usualShow.isRewarded = false;
  Begin();
  PushOff(3.8f);  // too near to the tower to get off the side
  play.RunUntil([] { return !Game().IsPlaying(); }, 4s);
  play.Run(1s);
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(0.5s);
  EXPECT_EQ(Game().currStatus, StartGame);
  EXPECT_THAT(kivora::LoggedEvents(), testing::Contains(testing::HasSubstr("score=0")));
}

TEST_F(HexagonTower, StandsStillInAPause) {
  Begin();
  Game().player->object->SetPosition({0, 4});
  play.Frames(5);
  play.Tap("Game/PauseKey");
  const Vec3 place = Place();
  play.Run(1s);
  EXPECT_EQ(Place(), place);
  play.Tap("Pause/Sheet/Sound/Switch");
  EXPECT_FALSE(Sound::IsEnabled());
  EXPECT_FALSE(play.Get<Screens>()->sound1->isOn);
  play.Key(Key::kEscape);
  play.Run(1s);
  EXPECT_TRUE(Game().IsPlaying());
  EXPECT_LT(Place().y, 1);

  // Home in the middle of a revival: nothing comes back afterwards.
  PushOff();
  play.Tap("Revive/Panel/Sheet/Watch");
  play.RunUntil([] { return Game().IsPlaying(); });
  play.Frames(10);
  play.Tap("Game/PauseKey");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Home");
  play.Run(2s);
  EXPECT_FALSE(play.IsVisible("Hexagon"));
  EXPECT_FALSE(Time().IsHalted());
}

TEST(Screens, AreShown) {
  arcade::OnBothScreens("hexagon_tower", [](Play& play, Vec2, const auto& shot) {
    play.Run(0.5s);
    shot("start");
    play.Tap("Start/Sheet/Play");
    play.Run(1s);
    shot("play");
    play.Tap("Game/PauseKey");
    play.Run(0.5s);
    shot("pause");
  });
}

TEST_F(HexagonTower, LeavesOnTheSecondBackKey) {
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(play.Get<Toast>()->IsShowing());
  play.Run(5s);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_FALSE(play.app().HasQuit()) << "the first press was too long ago";
  play.Key(Key::kEscape);
  play.Frames(2);
  EXPECT_TRUE(play.app().HasQuit());
}

}  // namespace
}  // namespace hexagon
