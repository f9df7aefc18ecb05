// Whole runs, as a player meets them.
#include "engine/audio/audio.h"
#include "framework/hub.h"
#include "games/tunnel_runner/tests/player.h"

namespace vortex {
namespace {

// Steers towards the freest place of the next wall.
float FreestTurn() {
  Ref<PlayerController> player = PlayerController::instance;
  Ref<Object> space = CameraController::instance->playerSpace;
  const float z = player->object->Position().z;
  float next = 1e9f;
  for (const Ref<ObstacleSection>& one : Stage().FindAll<ObstacleSection>()) {
    const float at = one->object->Position().z;
    if (at > z - 0.5f) next = std::min(next, at);
  }
  if (next > 1e8f) return 0;
  auto isFree = [&](float turn) {
    const Vec3 place(Vec2{0, -1.6f}.Rotated(space->LocalAngle() + turn), next);
    for (const Ref<ObstacleSection>& one : Stage().FindAll<ObstacleSection>()) {
      if (one->IsTouchedBy(place, 0.6f)) return false;
    }
    return true;
  };
  for (float turn = 0; turn <= 180; turn += 5) {
    if (isFree(turn)) return turn;
    if (isFree(-turn)) return -turn;
  }
  return 0;
}

TEST_F(Player, PassesWallsByDraggingAndIsHitWithoutIt) {
  StartGame();
  const Vec2 middle{270, 480};
  play.PressAt(middle);
  Vec2 hand = middle;
  while (State() == states::PLAY && Score() < 40) {
    const float turn = std::clamp(FreestTurn(), -8.0f, 8.0f);
    hand.x += turn / CameraController::instance->sideSpeed / 2;
    if (hand.x < 20 || hand.x > 520) {  // takes the hand back
      play.Release();
      hand = middle;
      play.PressAt(hand);
    }
    play.MoveTo(hand, 0.016s);
  }
  play.Release();
  EXPECT_EQ(Score(), 40) << "each wall can be passed, and counts once";
  EXPECT_EQ(Kept("midgame_rew"), 6);
  play.RunUntil([] { return State() != states::PLAY; }, 30s);
  EXPECT_EQ(State(), states::STOPPED);
}

TEST_F(Player, SteersWithBothThumbs) {
  StartGame();
  Input& hands = *play.app().input;
  auto turn = [] { return CameraController::instance->playerSpace->LocalAngle(); };
  hands.PointerPressed({150, 400}, 1);
  hands.PointerMoved({250, 400}, 1);
  play.Frames(2);
  const float once = turn();
  EXPECT_GT(once, 0);
  hands.PointerPressed({350, 400}, 2);  // the first one still rests
  hands.PointerMoved({400, 400}, 2);
  play.Frames(1);
  hands.PointerReleased({250, 400}, 1);
  play.Frames(1);
  hands.PointerMoved({450, 400}, 2);
  play.Frames(2);
  EXPECT_NEAR(turn(), 2 * once, 0.1f);
}

TEST_F(Player, MissesNoPointHoweverQuicklyItFlies) {
  constexpr int kPoints = 20;
  StartGame();
  play.Run(1.2s);  // it touches things now, and the first wall is far
  for (int i = 1; i <= kPoints; ++i) {
    Ref<Object> trigger = PoolManager::Get(LevelController::instance->prefabTrigger);
    trigger->SetPosition({0, 0, PlayerController::instance->object->Position().z + float(i)});
    trigger->SetActive(true);
  }
  CameraController::instance->speedMove = 50;  // as behind hundreds of walls
  play.Run(0.42s);
  EXPECT_EQ(Score(), kPoints);
}

TEST_F(Player, HasOneChanceInEachRun) {
  StartGame();
  for (int run = 0; run < 2; ++run) {
    PlayerController::instance->radius = -1;  // only this test hits it
    play.Run(1.5s);
    PlayerController::instance->Hit();
    EXPECT_EQ(State(), states::STOPPED);
    play.Run(1.5s);
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(5s);
    EXPECT_EQ(State(), states::STOPPED) << "it waits for the player";
    play.PressAt({270, 480});
    play.Run(0.9s);
    play.Release();
    EXPECT_FALSE(PlayerController::instance->HasCollider());
    play.Run(0.2s);
    EXPECT_TRUE(PlayerController::instance->HasCollider());
    PlayerController::instance->Hit();
    play.Run(1s);
    EXPECT_EQ(State(), states::DEATH);
    play.Tap(run == 0 ? "End/Sheet/Again" : "End/Sheet/Menu");
    play.Run(0.5s);
    EXPECT_EQ(State(), run == 0 ? states::PLAY : states::MENU);
  }
  EXPECT_EQ(Kept("persistent_matches_count"), 2);
}

TEST_F(Player, HasTimeToFindItsWayAfterTheSecondChance) {
  StartGame();
  play.RunUntil([] { return State() == states::STOPPED; });  // it never steers
  const int score = Score();
  play.Run(1.5s);
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  play.TapAt({270, 480});
  play.Run(2.5s);
  EXPECT_EQ(State(), states::PLAY);
  EXPECT_EQ(Score(), score) << "walls that gave way bring nothing";
}

TEST_F(Player, CanEndTheRunInsteadOfGoingOn) {
  StartGame();
  PlayerController::instance->Hit();
  play.Run(1.5s);
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  EXPECT_TRUE(play.IsVisible("Screen/Revived"));
  play.Tap("Game/Pause");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Home");
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Screen/Revived")) << "nothing goes on any more";
  play.Tap("End/Sheet/Menu");
  play.Run(0.5s);
  play.TapAt({270, 480});
  EXPECT_EQ(State(), states::MENU);
}

TEST_F(Player, MayLeaveForTheHubDuringTheVideo) {
  play.Get<kivora::ScriptedAds>()->shows = {{.isRewarded = false, .seconds = 2}};
  StartGame();
  play.Get<UIController>()->OnClickTry(true);
  GameplayController::instance->object->Destroy();
  Stage().Unload();
  play.Run(3s);
  EXPECT_FALSE(play.Get<GameplayController>()) << "the late answer wakes no game";
}

TEST_F(Player, IsPaidForABestScoreAndSeesAnAdAfterALesserOne) {
  int paid = 0;
  framework::hub->onUnlockCurrency.Add([&paid](int amount) { paid += amount; });
  struct Case {
    int score, pays, sinceBest;
  };
  for (const Case& one : {Case{25, 12, 0}, Case{24, 0, 1}, Case{25, 12, 2}, Case{30, 15, 0}}) {
    StartGame();
    ScoreHandler::instance->AddScore(one.score);
    paid = 0;
    GameplayController::instance->Death();
    GameplayController::instance->Death();
    EXPECT_EQ(paid, one.pays) << one.score;
    EXPECT_EQ(Kept("matches_since_last_highscore"), one.sinceBest);
    EXPECT_EQ(*GameplayController::showInter, one.sinceBest > 0);
    EXPECT_EQ(play.TextOf("End/Sheet/Score"), Join("SCORE: ", one.score));
    play.Run(0.5s);
    play.Tap("End/Sheet/Menu");
    play.Run(0.5s);
  }
  EXPECT_EQ(Kept("LIFETIMESCORE"), 104);
  EXPECT_EQ(play.TextOf("Menu/Best"), "HIGHSCORE: 30");
}

TEST_F(Player, IsPaidOnceHoweverTheRunIsLeft) {
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"in flight, to all games", [] { framework::hub->onReturnBegins(); }},
      {"in flight, by closing", [] {}},
      {"at the offer, by closing", [] { PlayerController::instance->Hit(); }},
      {"while the offer waits behind a pause, by closing",
       [&] {
         PlayerController::instance->Hit();
         play.Tap("Game/Pause");
       }},
  };
  int best = 40;
  for (const auto& [name, leave] : ways) {
    int paid = 0;
    framework::hub->onUnlockCurrency.Add([&paid](int amount) { paid += amount; });
    StartGame();
    ScoreHandler::instance->AddScore(best += 2);
    leave();
    play.Run(1.5s);
    play.Close();
    EXPECT_EQ(paid, best / 2) << name;
    play.Restart();
  }
}

TEST_F(Player, IsToldToDragAndHasTimeToLearnIt) {
  StartGame();
  EXPECT_TRUE(play.IsVisible("Game/Hint"));
  play.Run(3.8s);
  EXPECT_EQ(State(), states::PLAY) << "nothing is in the way yet";
  EXPECT_EQ(Score(), 0) << "and nothing was passed";
  std::map<float, int> walls;  // in sight, the nearest first: how many others come before one of its kind
  for (const Ref<SpawnableObstacle>& one : Stage().FindAll<SpawnableObstacle>()) {
    walls[one->object->Position().z] = one->startPos;
  }
  int before = 0;
  for (const auto& [z, startPos] : walls) EXPECT_LE(startPos, before++) << "the easy ones come first";
  EXPECT_GT(before, 3);
  play.DragAt({270, 480}, {300, 480});
  play.Frames(2);
  EXPECT_FALSE(play.IsVisible("Game/Hint"));

  play.app().SetPaused(true);
  play.app().SetPaused(false);
  play.Run(0.5s);
  EXPECT_TRUE(Time().IsHalted()) << "nobody comes back into a flight at full speed";
}

TEST_F(Player, CanPauseTheFlightAndEndIt) {
  StartGame();
  play.Tap("Game/Pause");
  play.Run(0.3s);
  play.Tap("Pause/Sheet/Rows/Sound/Switch");
  EXPECT_FALSE(play.app().audio->effectsOn);
  const Vec3 held = PlayerController::instance->object->Position();
  play.DragAt({40, 200}, {300, 200});
  EXPECT_EQ(PlayerController::instance->object->Position(), held) << "nobody steers behind the window";
  const float place = PlayerController::instance->object->Position().z;
  play.app().SetPaused(true);  // the window is minimised, too
  play.app().SetPaused(false);
  play.Run(1s);
  EXPECT_EQ(PlayerController::instance->object->Position().z, place);
  play.Tap("Pause/Sheet/GoOn");
  play.Run(0.5s);
  EXPECT_EQ(PlayerController::instance->object->Position().z, place) << "until a finger can steer";
  play.PressAt({270, 480});
  play.Frames(2);
  EXPECT_GT(PlayerController::instance->object->Position().z, place);
  play.Release();

  play.Key(Key::kEscape);
  play.Run(0.3s);
  play.Tap("leave(Clone)/Dialog/Sheet/Stay");
  play.Run(0.5s);
  EXPECT_TRUE(Time().IsHalted()) << "nor does who stays come back at full speed";
  play.PressAt({270, 480});
  play.Frames(2);
  EXPECT_FALSE(Time().IsHalted());
  play.Release();

  for (const std::string answer : {"GoOn", "Home"}) {
    play.Tap("Game/Pause");
    play.Run(0.3s);
    play.Tap("Pause/Sheet/" + answer);
    EXPECT_FALSE(play.IsVisible("Resumed/Hint")) << "not for a moment where nothing goes on";
    play.Run(0.5s);
  }
  EXPECT_EQ(State(), states::DEATH);
  play.Tap("End/Sheet/Again");
  play.Run(0.5s);
  EXPECT_EQ(State(), states::PLAY);
  EXPECT_FALSE(Time().IsHalted());
  EXPECT_FALSE(play.app().audio->effectsOn) << "as the player left the switch";
}

TEST_F(Player, IsSpurredOnAfterManyRunsWithoutABest) {
  for (const int runs : {7, 8}) {
    PlayerPrefsManager::SetInt("matches_since_last_highscore", runs);
    Stage().Reload();
    play.Run(0.5s);
    EXPECT_EQ(bool(play.Find("/Toast")), runs == 8);
  }
  EXPECT_EQ(play.TextOf("/Toast/toast(Clone)/Label"), "Try reaching a new high score!");
  play.Run(4s);
  EXPECT_FALSE(play.Find("/Toast"));
}

TEST_F(Player, BuysASkinWithItsLastStarsAndKeepsIt) {
  ScoreHandler::instance->ConsumeStars(-10);
  play.Tap("Menu/Skins");
  play.Run(0.5s);
  play.Tap("Skin2");
  play.Frames(4);
  EXPECT_NE(play.Find("Skin2/Face/Image")->LocalPosition().x, 0) << "it shakes its head";
  play.Run(0.5s);
  EXPECT_NEAR(play.Find("Skin2/Face/Image")->LocalPosition().x, 0, 0.01f);
  EXPECT_EQ(SkinsController::instance->CurrentSkin(), 0) << "too dear";
  play.Tap("Skin1");
  play.Run(0.5s);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 0);
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/unlock"), 1);
  EXPECT_FALSE(play.IsVisible("Skins/Sheet"));
  play.Restart();
  play.Run(0.5s);
  EXPECT_EQ(SkinsController::instance->CurrentSkin(), 1);
  EXPECT_TRUE(SkinsController::instance->skins[1].isOpen);
  EXPECT_FALSE(SkinsController::instance->skins[2].isOpen);
}

TEST_F(Player, TouchesOnlyWhatIsThere) {
  Ref<Object> wall = Object::Create("Wall");
  Ref<Mesh3D> shape = wall->Add<Mesh3D>();
  Ref<ObstacleSection> section = wall->Add<ObstacleSection>();
  shape->shape = Mesh3D::Shape::kSector;
  shape->innerRadius = 0.5f;
  shape->radius = 2;
  shape->from = 315;
  shape->sweep = 270;
  shape->depth = 0.4f;
  struct Case {
    float turn, angle, z;
    bool touches;
  };
  for (const Case& one :
       {Case{0, 270, 0, false}, Case{0, 90, 0, true}, Case{0, 90, 0.6f, false}, Case{0, 310, 0, true},
        Case{0, 300, 0, false}, Case{180, 270, 0, true}, Case{180, 90, 0, false}, Case{-90, 180, 0, false}}) {
    wall->SetLocalAngle(one.turn);
    const Vec3 place(Vec2{1.6f, 0}.Rotated(one.angle), one.z);
    EXPECT_EQ(section->IsTouchedBy(place, 0.3f), one.touches) << one.turn << " " << one.angle << " " << one.z;
  }
  Ref<SpawnableStar> star = Object::Create("Star")->Add<SpawnableStar>();
  EXPECT_TRUE(star->IsTouchedBy({star->radius + 0.2f, 0}, 0.3f)) << "its edge is enough";
  EXPECT_FALSE(star->IsTouchedBy({star->radius + 0.4f, 0}, 0.3f));

  StartGame();
  play.Run(1.1s);
  wall->SetLocalAngle(180);
  wall->SetPosition({0, 0, PlayerController::instance->object->Position().z});
  play.Frames(2);
  EXPECT_EQ(State(), states::STOPPED) << "a wall needs no obstacle around it";
}

}  // namespace
}  // namespace vortex
