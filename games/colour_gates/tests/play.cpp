// Runs as a player meets them.
#include "framework/hub.h"
#include "games/colour_gates/movers.h"
#include "games/colour_gates/parts.h"
#include "games/colour_gates/tests/player.h"

namespace zorvane {
namespace {

// --- The ball ---

TEST_F(Player, JumpsWithEachTap) {
  Open("Qelt_Game");
  const Vec2 start = Place();
  play.Run(1s);
  EXPECT_EQ(Place(), start) << "it waits for the first tap";
  EXPECT_EQ(play.TextOf("Hint"), Run()->hint);
  Tap();
  EXPECT_NEAR(TheBall()->Get<Body>()->Velocity().y, 5, 0.6f);
  EXPECT_FALSE(play.Find("Hint"));
}

TEST_F(Player, FindsTheRunAsItWasAfterAPause) {
  for (const char* scene : {"Qelt_Game", "Qelt_GameChallenge", "Qelt_GameReserved", "Qelt_GameCave",
                            "Qelt_GameColorFly", "Qelt_GameSplit"}) {
    SCOPED_TRACE(scene);
    Open(scene);
    play.app().SetAway(true);  // another window has the keyboard
    play.app().SetAway(false);
    play.Tap("Pause/Sheet/GoOn");
    play.Run(0.5s);
    EXPECT_FALSE(Time().IsHalted()) << "the ball waits anyway";
    Tap();
    play.Run(0.2s);
    play.app().SetAway(true);
    play.app().SetAway(false);
    const Vec2 place = Place(), speed = TheBall()->Get<Body>()->Velocity();
    play.TapAt({270, 100});
    play.Run(1s);
    play.Tap("Pause/Sheet/GoOn");
    play.Run(1s);
    EXPECT_EQ(Place(), place) << "until the player's hand is back";
    EXPECT_TRUE(play.Find("Hint"));
    Tap();
    EXPECT_LT(Distance(TheBall()->Get<Body>()->Velocity(), speed), 0.6f) << "that was no jump";
    EXPECT_FALSE(play.Find("Hint"));
    play.Run(0.1s);
    EXPECT_NE(Place(), place);

    Ref<Object> window = Object::Create("A window of the hub");
    window->Add<Halt>();
    play.Run(0.3s);
    const Vec2 halted = Place();
    window->Destroy();
    play.Run(1s);
    EXPECT_LT(Distance(Place(), halted), 0.1f) << "as after a pause";
    Tap();
    play.Run(0.1s);
    EXPECT_NE(Place(), halted);
  }
}

TEST_F(Player, GetsAnotherColourIfThereIsOne) {
  Open("Qelt_Game");
  for (int i = 0; i < 20; ++i) {
    TheBall()->SetColor(i % 4);
    TheBall()->RandomColor({0, 1, 2, 3});
    EXPECT_NE(TheBall()->colorIndex, i % 4);
  }
  TheBall()->SetColor(2);
  TheBall()->RandomColor({2});
  EXPECT_EQ(TheBall()->colorIndex, 2);
  TheBall()->SetColor(4);  // none of the palette: no gate lets it pass
  TheBall()->object->SetAngle(30);
  TheBall()->DieForGood();
  play.Frames(1);
  EXPECT_FALSE(TheBall());
  EXPECT_NEAR(play.Find("burst(Clone)")->Angle(), 30, 0.1f) << "it bursts as it flew";
}

// --- The second chance ---

TEST_F(Player, GoesOnAfterAVideoOnce) {
  Open("Qelt_Game");
  Tap();
  TheBall()->object->SetPosition({0, Run()->mainCamera->VisibleWorld().y - 0.2f});  // at the floor
  play.RunUntil([] { return OneMoreChanceController::instance->IsOpen(); });
  const Vec2 there = Place();
  Ref<Object> alone = Stage().Home()->Load<Object>("parts/wall")->CopyAt(there + Vec2{1, 0});
  Tap();
  play.Run(1s);
  EXPECT_EQ(Place(), there) << "a tap does not move it now";
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(2s);
  EXPECT_NEAR(Place().y, Run()->mainCamera->VisibleWorld().y + 2, 0.01f);
  EXPECT_GT(play.Find("Hint")->Position().y, Place().y) << "the banner would cover it";
  for (const Ref<Obstacle>& part : Stage().FindAll<Obstacle>()) {
    EXPECT_TRUE(!part->IsOfCourse() || part->object->Position().y > Place().y + 2.5f);
  }
  EXPECT_FALSE(alone->IsActive()) << "also without a section";
  TheBall()->Die();  // a gate slides by
  EXPECT_EQ(Run()->gameState, GameState::kRunning) << "it waits for a tap";
  Tap();
  play.Run(0.2s);
  ASSERT_EQ(Run()->gameState, GameState::kRunning);

  play.Run(0.5s);
  TheBall()->Die();
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
  EXPECT_EQ(Run()->gameState, GameState::kGameOver);
  play.RunUntil([this] { return play.CanTap("Keys/ButtonReplay"); });
  play.Tap("Keys/ButtonReplay");
  play.Run(0.6s);
  EXPECT_EQ(Run()->gameState, GameState::kGameOver) << "that tap was meant for the ball";
  play.Tap("Keys/ButtonReplay");
  play.Run(0.5s);
  EXPECT_EQ(Run()->gameState, GameState::kRunning);
}

TEST_F(Player, IsPaidWhenTheRunEnds) {
  Open("Qelt_Game");
  for (int points : {3, 1, 1}) Run()->ChangeScore(points);
  EXPECT_EQ(PlayerPrefsManager::GetInt("midgame_rew"), 2)
      << "a report for the first three, and for the next two";
  Tap();
  TheBall()->Die();
  play.Run(1s);
  play.Tap("Revive/Panel/Sheet/No");
  EXPECT_EQ(SaveLoad::GetCoin(), 5) << "at once: nothing is lost by leaving now";
  Run()->ChangeScore(1);  // a star that it has touched together with the gate
  play.Run(2s);
  EXPECT_EQ(play.TextOf("Panel/ScoreText"), "5");
  EXPECT_EQ(play.TextOf("Panel/CoinText"), "005");
  EXPECT_TRUE(play.IsVisible("Panel/NewBest"));
  EXPECT_EQ(SaveLoad::SavedGame().normalLives, 9);
  EXPECT_EQ(SaveLoad::SavedGame().levelLives, 5);
  play.Tap("Keys/ButtonAds");
  play.Run(1s);
  EXPECT_EQ(SaveLoad::GetCoin(), 35);
  Run()->OnVideoAdsWatched(true);
  play.Frames(2);
  EXPECT_GE(play.TextOf("Panel/CoinText"), "035") << "what one had is not counted again";
  play.Tap("Keys/ButtonReplay");
  play.Run(0.5s);
  EXPECT_EQ(Run()->gameState, GameState::kRunning);
  EXPECT_EQ(play.TextOf("Head/Score"), "0");
  EXPECT_EQ(play.TextOf("Head/Best/Label"), "5");
}

TEST_F(Player, IsPaidNothingWhereNoPanelTellsOfIt) {
  Open("Qelt_Game");
  Run()->gameOverCanvas = nullptr;
  Run()->ChangeScore(3);
  TheBall()->DieForGood();
  play.Run(1s);
  EXPECT_EQ(SaveLoad::GetCoin(), 0);
  EXPECT_FALSE(play.Find("Game/Pause")) << "there is nothing to pause";
  play.Key(Key::kEnter);
  play.Run(0.5s);
  EXPECT_EQ(Run()->gameState, GameState::kRunning);
}

TEST_F(Player, IsPaidForARunThatItLeaves) {
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"menu",
       [this] {
         play.Tap("Game/Pause");
         play.Run(0.3s);
         play.Tap("Pause/Sheet/Home");
       }},
      {"all games", [] { framework::hub->onReturnBegins(); }},
      {"closed", [] {}},
      {"closed at the offer of a second chance", [] { TheBall()->Die(); }},
      {"closed while that offer waits behind a pause",
       [] {
         Run()->Pause(true);
         TheBall()->Die();
         EXPECT_TRUE(OneMoreChanceController::instance->IsAsking());
       }},
  };
  int stars = 0;
  for (const auto& [way, leave] : ways) {
    SCOPED_TRACE(way);
    Open("Qelt_Game");
    Tap();
    Run()->ChangeScore(5);
    leave();
    play.Run(0.5s);
    play.Close();
    play.Restart();
    EXPECT_EQ(SaveLoad::GetCoin(), stars += 5);
    EXPECT_EQ(SaveLoad::GetHighcore(), 5);
    EXPECT_EQ(SaveLoad::SavedGame().normalLives, 10);
  }
}

TEST_F(Player, HasASecondChanceAlsoAfterARunThatItLeft) {
  for (int run = 0; run < 2; ++run) {
    Open("Qelt_Game");
    Tap();
    TheBall()->Die();
    play.Run(1s);
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(0.5s);
    play.Tap("Game/Pause");
    play.Run(0.3s);
    play.Tap("Pause/Sheet/Home");
    play.Run(0.5s);
  }
}

TEST_F(Player, CannotDieBehindTheFinish) {
  Open("Qelt_GameChallenge");
  Tap();
  Run()->gameState = GameState::kFinished;
  TheBall()->Die();
  EXPECT_FALSE(OneMoreChanceController::instance->IsOpen());
}

TEST_F(Player, IsPaidAtAFinishWithoutLevels) {
  Open("Qelt_Game");
  Run()->ChangeScore(7);
  Run()->Take(Stage().Home()->Load<Object>("parts/finish"), Place());
  play.Run(1.5s);
  EXPECT_EQ(SaveLoad::GetCoin(), 7);
  EXPECT_EQ(play.TextOf("Panel/GameStateText"), "FINISHED");
  EXPECT_TRUE(play.CanTap("Keys/ButtonReplay"));
  EXPECT_EQ(SaveLoad::GetActiveLevel(), 0);
}

// --- Two balls ---

TEST_F(Player, LosesBothBallsTogether) {
  Open("Qelt_GameSplit");
  const float start = Run()->obstacleBG->Position().y;
  play.Run(0.5s);
  EXPECT_EQ(Run()->obstacleBG->Position().y, start) << "the course waits for the first tap";
  Tap();
  play.Run(0.2s);
  EXPECT_LT(Run()->obstacleBG->Position().y, start);
  EXPECT_NEAR(Place().x, -PlayerController2::instance->object->Position().x, 0.01f);

  Run()->Take(Run()->sections[1].spawnObject, Place() + Vec2{0, 3.8f});  // four doors: it dies at the first
  TheBall()->SetColor(3);
  TheBall()->object->SetPosition(Place() + Vec2{1, 0});
  TheBall()->Die();
  const float offered = Run()->obstacleBG->Position().y;
  PlayerController2::instance->Die();
  play.Run(1s);
  EXPECT_EQ(Run()->obstacleBG->Position().y, offered);
  EXPECT_EQ(Run()->gameState, GameState::kRunning) << "the other one is safe during the offer";
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  EXPECT_EQ(Place().x, 0) << "and not beside the rocks";
  Tap();
  play.Run(1.5s);
  ASSERT_EQ(Run()->gameState, GameState::kRunning) << "they are back before the next door";
  PlayerController2::instance->Die();
  play.Run(0.1s);
  EXPECT_FALSE(TheBall());
  EXPECT_EQ(Run()->gameState, GameState::kGameOver);
  Run()->Restart();
  play.Run(0.5s);
  EXPECT_FALSE(OneMoreChanceController::instance->IsChanceUsed()) << "the next run has its own";
}

// --- The course ---

TEST_F(Player, FliesBetweenRocksThatTheBannerLeavesInView) {
  constexpr float kBanner = 156.0f / 1920;  // of the window's height
  for (Vec2 size : {Vec2{540, 960}, Vec2{1280, 720}}) {
    play.Resize(size);
    Open("Qelt_GameColorFly");
    const Ref<Camera> camera = Run()->mainCamera;
    EXPECT_NEAR(camera->ToScreen(camera->VisibleWorld().Min()).y, kBanner * size.y, 1);
  }
}

TEST_F(Player, FindsAUsedSectionWholeAgain) {
  Open("Qelt_Game");
  const Ref<Object> original = Run()->sections[1].spawnObject;
  const size_t parts = original->GetAllBelow<Component>().size();
  for (int use = 0; use < 2; ++use) {
    Ref<Object> section = Run()->Take(original, {0, 20});
    play.Frames(2);
    EXPECT_EQ(section->GetAllBelow<Component>(false).size(), parts);
    for (const char* thing : {"Changer", "Coin"}) {
      TheBall()->object->SetPosition(section->Child(thing)->Position());
      play.Frames(3);
      EXPECT_FALSE(section->Child(thing)->IsActive()) << thing;
    }
    EXPECT_EQ(Run()->score, use + 1);
    GameController::GiveBack(section->Child("Gate"));
    GameController::GiveBack(section);
    TheBall()->object->SetPosition({0, -4});
  }
}

TEST_F(Player, ReachesTheFinishAlsoWhereEverySectionIsHard) {
  for (const Ref<Object>& section : Stage().Home()->LoadAll<Object>("sections"))
    section->Get<SectionItem>()->difficultLevel = 2;
  Open("Qelt_GameChallenge");
  for (int step = 0; step < 60; ++step, play.Frames(1)) TheBall()->object->Move({0, 1});
  EXPECT_GT(Run()->levelCount, Run()->maxLevel);
}

TEST_F(Player, LeavesSectionsBehind) {
  const std::pair<const char*, bool> scenes[] = {{"Qelt_Game", false}, {"Qelt_GameReserved", true}};
  for (auto [scene, stays] : scenes) {
    Open(scene);
    Ref<Object> section =
        Run()->Take(Run()->sections[0].spawnObject, Run()->mainCamera->object->Position().xy() + Vec2{0, 15});
    play.Run(5.2s);
    EXPECT_EQ(section->IsActive(), stays) << scene;
  }
}

TEST_F(Player, SeesMoversTravelTheirList) {
  Open("Qelt_Game");
  auto make = [](std::vector<Waypoint> waypoints, bool isReverse) {
    Ref<MovingObject> mover = Object::Create("Mover")->Add<MovingObject>();
    mover->waypoints = std::move(waypoints);
    mover->isReverse = isReverse;
    mover->moveSpeed = 1;
    return mover;
  };
  Ref<MovingObject> belt = make({{{0, 0}, 0}, {{2, 0}, 0}}, true);
  Ref<MovingObject> resting = make({{{0, 0}, 1}, {{0, 1}, 1}, {{0, 2}, 1}}, false);
  Ref<MovingObject> alone = make({{{1, 0}, 0}}, false);
  const std::tuple<float, float, float> places[] = {
      {0.5f, 0.5f, 0}, {1.5f, 1.5f, 2}, {2.5f, 0.5f, 1.5f}, {4.5f, 0.5f, 0.5f}};
  const double start = Time().now;
  for (auto [seconds, x, y] : places) {
    play.RunUntil([&, seconds = seconds] { return Time().now >= start + seconds; });
    EXPECT_NEAR(belt->object->Position().x, x, 0.1f) << "after " << seconds;
    EXPECT_NEAR(resting->object->Position().y, y, 0.1f) << "after " << seconds;
  }
  EXPECT_EQ(alone->object->Position().x, 1);
  belt->object->SetActive(false);
  belt->object->SetPosition({10, 0});
  belt->object->SetActive(true);
  play.Run(3s);
  EXPECT_GE(belt->object->Position().x, 10) << "it is used again elsewhere, and travels there";
}

TEST_F(Player, CanSlowDownTime) {
  Open("Qelt_Game");
  TheBall()->object->Send("TimeScaler");
  play.Frames(2);
  EXPECT_LT(Time().scale, 0.1f);
  play.Run(2s);
  EXPECT_EQ(Time().scale, 1);
  TheBall()->object->Send("TimeScaler");
  TheBall()->DieForGood();
  play.Run(0.1s);
  EXPECT_EQ(Time().scale, 1) << "it ends with the ball";
}

}  // namespace
}  // namespace zorvane
