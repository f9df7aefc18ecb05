// What counts as a dunk, and what it brings.
#include <gmock/gmock.h>

#include "games/basketball/tests/player.h"
#include "hub_services/tests/logged_events.h"

namespace Dunk {
namespace {

using testing::ElementsAre;

TEST_F(Player, ScoresOnlyFromAboveAndPerfectlyOnlyAtOnce) {
  StartGame();
  int perfect = 0, dunks = 0;
  Game()->onDunk.Add([&](bool isPerfect) {
    ++dunks;
    perfect += isPerfect;
  });
  struct Try {
    const char* what;
    Vec2 from, velocity;
    int dunks, perfect;
  };
  for (const Try& one :
       {Try{"a clean fall", {0, 0.6f}, {}, 1, 1}, Try{"off the board", {-0.1f, 0.9f}, {1.5f, 0}, 1, 1},
        Try{"up from below and down again, not out of the net", {0, -1.3f}, {0, 3.8f}, 0, 0},
        Try{"past the ring", {-1.2f, 0.6f}, {}, 0, 0},
        Try{"off the board on the other side", {0, 0.6f}, {}, 1, 1}}) {
    SCOPED_TRACE(one.what);
    dunks = perfect = 0;
    const float side = Game()->isBasketRight() ? 1 : -1;
    HoldOver({one.from.x * side, one.from.y}, {one.velocity.x * side, one.velocity.y});
    play.Run(1.5s);
    EXPECT_EQ(dunks, one.dunks);
    EXPECT_EQ(perfect, one.perfect);
  }

  // It dances on the rim first.
  dunks = perfect = 0;
  for (int dance = 0; dance < 3; ++dance) {
    HoldOver({0, 0.45f});
    play.Run(0.18s);
    HoldOver({0, 0.7f});
    play.Run(0.1s);
  }
  play.Run(1s);
  EXPECT_EQ(dunks, 1);
  EXPECT_EQ(perfect, 0);
  EXPECT_EQ(Game()->comboCurrent(), 1);

  // A miss long ago does not spoil a clean one.
  dunks = perfect = 0;
  HoldOver({0, 0.5f});
  play.Run(0.1s);
  HoldOver({0, 2});
  TheBall()->object->SetPosition({0, -3});
  play.Run(2.2s);
  HoldOver({0, 0.6f});
  play.Run(1s);
  EXPECT_EQ(perfect, 1);
}

TEST_F(Player, LosesNoDunkToAPause) {
  StartGame();
  bool hasLeftNet = false;
  Ring()->_colliders.back()->onTriggerExit.Add([&](const Contact&) { hasLeftNet = true; });
  HoldOver({0, 0.5f});
  play.RunUntil([&] { return hasLeftNet; }, 2s);
  ASSERT_EQ(Game()->currentScore(), 0) << "not yet";
  play.app().SetAway(true);
  play.Run(0.3s);
  EXPECT_EQ(Game()->state(), PAUSE);
  EXPECT_EQ(Game()->currentScore(), 1);
}

TEST_F(Player, SeesTheBallFallThroughTheNet) {
  StartGame();
  const Vec3 ring = Ring()->object->Child("High")->Position();
  HoldOver({0, 0.5f}, {-0.8f, 0});
  play.RunUntil([&] { return TheBall()->object->Position().y < ring.y - 0.9f; }, 2s);
  EXPECT_NEAR(TheBall()->object->Position().x, ring.x, 0.25f) << "and not out at its side";
}

TEST_F(Player, EarnsMoreWithEachPerfectDunk) {
  StartGame();
  std::vector<int> points;
  Game()->onPointsAdded.Add([&](int added) { points.push_back(added); });
  for (int i = 0; i < 17; ++i) Game()->Dunk(true);
  Game()->Dunk(false);
  Game()->Dunk(true);
  EXPECT_THAT(points, ElementsAre(1, 2, 2, 2, 2, 2, 3, 3, 3, 4, 4, 4, 4, 4, 5, 5, 5, 1, 1));
  EXPECT_EQ(play.TextOf("Game/Combo"), "Perfect x1.25");
  // Rounded to tens, each once.
  EXPECT_THAT(kivora::LoggedEvents(), ElementsAre("level_complete item_id=0 game_id=undefined amount=10",
                                                  "level_complete item_id=0 game_id=undefined amount=20",
                                                  "level_complete item_id=0 game_id=undefined amount=30",
                                                  "level_complete item_id=0 game_id=undefined amount=40",
                                                  "level_complete item_id=0 game_id=undefined amount=50",
                                                  "level_complete item_id=0 game_id=undefined amount=60"));
}

TEST_F(Player, MeetsBasketsOnBothSides) {
  StartGame();
  for (int dunk = 0; dunk < 6; ++dunk) {
    SCOPED_TRACE(dunk);
    const bool wasRight = Game()->isBasketRight();
    EXPECT_EQ(Ring()->object->Position().x > 0, wasRight);
    const float direction = wasRight ? 1 : -1;
    TheBall()->object->SetPosition({0, -1});
    TapCourt();
    play.Frames(3);
    EXPECT_GT(TheBall()->Get<Body>()->Velocity().x * direction, 1) << "a tap leads towards the basket";
    EXPECT_GT(TheBall()->Get<Body>()->Velocity().y, 5);

    Score();
    EXPECT_NE(Game()->isBasketRight(), wasRight);
    EXPECT_TRUE(play.IsVisible(wasRight ? "BasketLeft" : "BasketRight"));
    EXPECT_FALSE(play.IsVisible(wasRight ? "BasketRight" : "BasketLeft"));
    EXPECT_GE(Ring()->object->Position().y, -1.2f);
    EXPECT_LE(Ring()->object->Position().y, 1.3f);
  }
  for (const Ref<BasketEnabler>& basket : Stage().FindAll<BasketEnabler>(true)) basket->_hideTime = 0;
  Score();
  EXPECT_TRUE(play.IsVisible("BasketLeft")) << "it is there at once";
}

TEST_F(Player, SeesTheBallComeBackOnTheOtherSide) {
  StartGame();
  const float edge = Camera::Main()->VisibleWorld().Max().x, radius = TheBall()->Radius();
  auto place = [] { return TheBall()->object->Position(); };
  TheBall()->Get<Body>()->gravityScale = 0;
  for (float side : {1.0f, -1.0f}) {
    SCOPED_TRACE(side);
    TheBall()->object->SetPosition({side * (edge - 0.2f), 2.4f});
    TheBall()->Get<Body>()->SetVelocity({side * 3, 0});
    play.RunUntil([&] { return place().x * side < 0; }, 2s);
    EXPECT_GT(-place().x * side, edge + radius - 0.01f) << "unseen";
    EXPECT_NEAR(place().y, 2.4f, 0.01f);
    play.Run(0.1s);
    // It turns round before it is back on the court.
    TheBall()->Get<Body>()->SetVelocity({-side * 3, 0});
    play.RunUntil([&] { return place().x * side > 0; }, 2s);
    play.RunUntil([&] { return std::abs(place().x) < edge; }, 2s);
  }
}

TEST_F(Player, GetsFarWithTapsAlone) {
  StartGame();
  for (int frame = 0; frame < 60 * 60 && Game()->currentScore() < 20; ++frame) PlayOn();
  EXPECT_GE(Game()->currentScore(), 20);
}

}  // namespace
}  // namespace Dunk
