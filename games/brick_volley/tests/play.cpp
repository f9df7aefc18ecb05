// Whole runs, as a player meets them.
#include "games/brick_volley/screens.h"
#include "games/brick_volley/tests/player.h"
#include "hub_services/ads/ad_unit.h"
#include "hub_services/analytics/outside.h"

namespace ballhit {
namespace {

TEST_F(Player, ARunGoesFromItsFirstRowToItsEnd) {
  StartGame();
  EXPECT_EQ(ScoreHandler::instance->Score(), 1);
  ASSERT_EQ(Rows().size(), 1u);
  int pluses = 0;
  Vec2 target;
  for (const Ref<RowObject>& one : Rows()[0]->rowObjects) {
    pluses += one->Type() == RowObject::ObjectType::kPlus;
    if (Ref<Brick> brick = one->Get<Brick>()) {
      EXPECT_EQ(brick->life, 1);
      const Vec2 place = one->object->Position().xy();
      if (std::abs(place.x) > std::abs(target.x)) target = place;
    }
  }
  EXPECT_EQ(pluses, 1);

  const Vec2 launcher = Pointer::instance->object->Position().xy();
  Shoot((target - launcher).AngleDegrees() - 90);
  float landing = 0;
  play.RunUntil([&] {
    if (BallsInFlight() == 0) return true;
    landing = BallsContainer::instance->object->Child(0)->Position().x;
    return false;
  });
  EXPECT_EQ(Pointer::instance->object->Position().x, landing);
  EXPECT_NE(landing, launcher.x);
  play.Frames(2);
  EXPECT_EQ(ScoreHandler::instance->Score(), 2) << "the next row comes without a wait";
  play.Run(2.5s);  // the broken brick has fallen

  // The program is put aside in the middle of a volley, and ended there.
  const std::string board = Board();
  Shoot(10);
  play.Pause();
  play.Kill();
  play.Restart();
  play.Run(2s);
  EXPECT_EQ(Board(), board) << "no row more, none less";
  EXPECT_EQ(ScoreHandler::instance->Score(), 2);
  EXPECT_EQ(Pointer::instance->object->Position().x, landing);
  EXPECT_FALSE(play.IsVisible("Menu/Play"));

  for (int turn = 0; turn < 20 && GameManager::instance->gameState == GameState::kGame; ++turn) {
    Shoot(85);
    WaitForBalls();
  }
  ASSERT_EQ(GameManager::instance->gameState, GameState::kGameover);
  play.Run(1s);
  const size_t rows = Rows().size();
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  EXPECT_EQ(GameManager::instance->gameState, GameState::kGame);
  EXPECT_EQ(Rows().size(), rows - 2);

  const std::string revived = Board();
  play.Close();
  play.Restart();
  play.Run(1s);
  EXPECT_EQ(Board(), revived) << "a revived run is kept at once";

  for (int turn = 0; turn < 20 && GameManager::instance->gameState == GameState::kGame; ++turn) {
    Shoot(85);
    WaitForBalls();
  }
  EXPECT_EQ(GameManager::instance->gameState, GameState::kGameover);
}

TEST_F(Player, LeavesARunWithoutAQuestionAndFindsItAgain) {
  StartGame();
  Shoot(20);
  WaitForBalls();
  const std::string board = Board();
  play.Key(Key::kEscape);
  EXPECT_FALSE(play.Get<LeaveQuestion>());
  play.Close();
  play.Restart();
  play.Run(1s);
  EXPECT_EQ(Board(), board);
  Shoot(20);
  WaitForBalls();
  EXPECT_FALSE(ScoreHandler::instance->HasBeatenABest()) << "its own, before the break";
}

TEST_F(Player, LosesBonusesThatSinkToTheFloor) {
  StartGame();
  RowsGenerator::instance->SpawnBounceBonusAtCenterX(-2.6f);
  const Ref<RowObject> bonus = Rows().back()->rowObjects.front();
  play.Frames(3);
  EXPECT_FALSE(bonus);
  EXPECT_EQ(GameManager::instance->gameState, GameState::kGame);
}

TEST_F(Player, HasOneChancePerRun) {
  for (const bool hasVideo : {true, false, true}) {
    kivora::ScriptedAds& ads = *play.Get<kivora::ScriptedAds>();
    if (play.IsVisible("Menu/Play")) StartGame();
    GameManager::instance->GameOver();
    play.Run(1.5s);
    ASSERT_TRUE(play.IsVisible("Revive/Panel/Sheet/Watch")) << "each run has its own";
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(1s);
    ASSERT_EQ(GameManager::instance->gameState, GameState::kGame);
    ads.usualLoad.succeeds = hasVideo;
    GameManager::instance->GameOver();
    play.Run(0.3s);
    EXPECT_FALSE(play.IsVisible("GameOver/Sheet")) << "the bricks on the floor are seen first";
    play.Run(1.2s);
    EXPECT_TRUE(play.IsVisible("GameOver/Sheet"));
    EXPECT_FALSE(play.IsVisible("Revive/Panel/Sheet/Watch"));
    ads.usualLoad.succeeds = true;
    play.Close();
    play.Restart();
    play.Run(1s);
    EXPECT_TRUE(play.IsVisible("Menu/Play")) << "a lost run is not resumed";
  }
}

TEST_F(Player, FindsARevivedRunAlsoWhenNoRowIsLeft) {
  StartGame();
  GameManager::instance->GameOver();
  play.Run(1.5s);
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  ASSERT_EQ(Rows().size(), 0u);
  play.Kill();
  play.Restart();
  play.Run(1s);
  ASSERT_EQ(GameManager::instance->gameState, GameState::kGame);
  Shoot(20);
  WaitForBalls();
  EXPECT_EQ(ScoreHandler::instance->Score(), 2);
}

TEST_F(Player, TheSameTouchesGiveTheSameRun) {
  auto run = [](uint64_t seed) {
    class Again : public Player {
     public:
      using Player::Board;
      void TestBody() override {}
      std::string Go(uint64_t seed) {
        play.app().random = Random(seed);
        StartGame();
        ShootHandler::instance->ammos = 20;
        std::string course;
        for (float angle : {20.f, -35.f, 60.f, 3.f, -80.f}) {
          Shoot(angle);
          WaitForBalls();
          course += Join(Board(), Pointer::instance->object->Position().x, "\n");
        }
        return course;
      }
    };
    return Again().Go(seed);
  };
  const std::string once = run(5);
  EXPECT_EQ(once, run(5));
  EXPECT_NE(once, run(6));
}

TEST_F(Player, CanTakeATurnBack) {
  StartGame();
  EXPECT_FALSE(play.IsVisible("Game/Undo"));
  auto state = [] {
    return Join(Board(), " ", ScoreHandler::instance->Score(), " ", ShootHandler::instance->ammos, " ",
                ScoreHandler::instance->SpecialPoints(), " ", Pointer::instance->object->Position().x);
  };
  ShootHandler::instance->ammos = 5;
  Shoot(20);
  WaitForBalls();
  const std::string before = state();
  Shoot(-30);
  WaitForBalls();
  ASSERT_NE(state(), before);
  play.Get<kivora::ScriptedAds>()->shows = {{.isRewarded = false}};
  const std::string after = state();
  play.Tap("Game/Undo");
  play.Run(1s);
  EXPECT_EQ(state(), after) << "the video was left early";
  play.Tap("Game/Undo");
  play.Run(1s);
  EXPECT_EQ(state(), before);
  EXPECT_FALSE(play.IsVisible("Game/Undo"));
  Shoot(40);
  WaitForBalls();
  EXPECT_EQ(ScoreHandler::instance->Score(), 3);

  Shoot(10);
  WaitForBalls();
  const std::string last = state();
  Shoot(-20);
  play.RunUntil([] { return RowsManager::instance->IsScrollingRows(); }, 200s);
  play.Tap("Game/Undo");
  play.Run(1s);
  EXPECT_EQ(state(), last) << "one turn, also while the new row comes";
}

TEST_F(Player, CanTakeTheLastTurnBackUntilItsBrickIsDownOrAnAdComes) {
  const kivora::ScriptedAds& ads = *play.Get<kivora::ScriptedAds>();
  for (const bool hasAds : {false, true}) {
    play.Get<kivora::InterstitialAdUnit>()->isNotReadyDebug = !hasAds;
    Stage().Reload();
    play.Run(1s);
    StartGame();
    for (int frames = 8;; ++frames) {
      Lay({{{9, false, 0, 0}}}, -1.9f);  // the next row pushes it to the floor
      SaveStateController::instance->ReadCurrentState();
      Shoot(85);
      play.RunUntil([] { return RowsManager::instance->IsScrollingRows(); }, 20s);
      play.Frames(frames);
      const int before = ads.Count("show rewarded");
      play.Press("Game/Undo");
      play.Frames(1);
      play.Release();
      play.Run(1s);
      if (ads.Count("show rewarded") == before) break;
      ASSERT_EQ(GameManager::instance->gameState, GameState::kGame) << hasAds << " " << frames;
    }
  }
}

// A volley counts as soon as the next row comes. Until then a killed run goes on before it, and nothing that
// it has brought comes twice.
TEST_F(Player, FindsTheLatestTurnAfterAKill) {
  StartGame();
  auto state = [] {
    return Join(Board(), " ", ScoreHandler::instance->Score(), " ", ShootHandler::instance->ammos, " ",
                ScoreHandler::instance->SpecialPoints());
  };
  for (const bool hasNextRow : {false, true}) {
    Pointer::instance->PlaceAt(0);
    Lay({{{0, false, 0, int(RowObject::ObjectType::kCoin)}}, {{9, false, 0, 0}}}, 0);
    SaveStateController::instance->ReadCurrentState();
    std::string kept = state();
    Shoot(0);
    play.RunUntil([] { return BrickAt(1, 0)->life < 9 || Rows().size() == 1; });
    ASSERT_NE(state(), kept);
    if (hasNextRow) {
      play.RunUntil([] { return RowsManager::instance->IsScrollingRows(); }, 20s);
      play.Frames(2);
      kept = state();
    }
    play.Kill();
    play.Restart();
    play.Run(0.5s);
    EXPECT_EQ(state(), kept) << hasNextRow;
  }
}

TEST_F(Player, CannotSaveALostRunByAKill) {
  StartGame();
  Lay({{{9, false, 0, 0}}}, -1.9f);  // the next row pushes it to the floor
  Shoot(85);
  play.RunUntil([] { return RowsManager::instance->IsScrollingRows(); }, 20s);
  play.Frames(2);
  ASSERT_EQ(GameManager::instance->gameState, GameState::kGame);
  play.Kill();
  play.Restart();
  play.Run(2s);
  EXPECT_EQ(GameManager::instance->gameState, GameState::kGameover);
  EXPECT_TRUE(play.IsVisible("Revive/Panel/Sheet/Watch"));
}

TEST_F(Player, CannotTakeBackATurnOfAnotherRun) {
  StartGame();
  Shoot(20);
  WaitForBalls();
  EXPECT_TRUE(play.IsVisible("Game/Undo"));
  play.Tap("Game/Pause");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Again");
  play.Run(2s);
  EXPECT_FALSE(play.IsVisible("Game/Undo"));
}

TEST_F(Player, IsInvitedToLogInAndToAPageOnlyWhereThereIsOne) {
  EXPECT_FALSE(play.IsVisible("Menu/More/LogIn"));
  EXPECT_FALSE(play.IsVisible("Menu/More/Page"));

  struct TrialNetwork : kivora::SocialNetwork {
    void LogInWithReadPermissions(const std::vector<std::string>&,
                                  std::function<void(bool)> result) override {
      result(true);
    }
  };
  kivora::Outside().socialNetwork = std::make_shared<TrialNetwork>();
  Stage().Reload();
  play.Run(0.5s);
  Ref<OpenUrlButton> page = Stage().Find<OpenUrlButton>(true);
  page->urlToOpen = "https://page.example/bricks";
  page->object->SetActive(true);
  play.Frames(1);
  play.Shot("brick_volley/menu-links");
  play.Tap("Menu/More/Page");
  EXPECT_THAT(play.device().openedLinks, testing::ElementsAre("https://page.example/bricks"));
  play.Tap("Menu/More/LogIn");
  EXPECT_FALSE(play.IsVisible("Menu/More/LogIn"));
  EXPECT_EQ(PlayerPrefsManager::GetInt("facebook_logins_count"), 1) << "counted for this game";
  EXPECT_EQ(Stored().GetInt("facebook_logins_count"), 0) << "and not for the hub";
  Stage().Reload();
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Menu/More/LogIn")) << "once is enough";
}

TEST_F(Player, IsOnlyOfferedASaveThatCanBeUsed) {
  for (const char* text : {"", "{", "{\"score\":3,\"data\":[]}"}) {
    PlayerPrefsManager::SetString("save", text);
    Stage().Reload();
    play.Run(1s);
    EXPECT_TRUE(play.IsVisible("Menu/Play")) << text;
  }
  // An object that this version does not know is left out.
  PlayerPrefsManager::SetString(
      "save",
      R"({"score":3,"balls":4,"coins":7,"pointerPosX":0.5,"data":[{"blocks":[)"
      R"({"hp":3,"isDouble":false,"posx":0.0,"type":0},{"hp":0,"isDouble":false,"posx":0.725,"type":6}],"posy":1.5}]})");
  Stage().Reload();
  play.Run(1s);
  ASSERT_EQ(Rows().size(), 1u);
  EXPECT_EQ(Rows()[0]->rowObjects.size(), 1u);
  EXPECT_EQ(BrickAt(0, 0)->life, 3);
  EXPECT_EQ(ShootHandler::instance->ammos, 4);
}

}  // namespace
}  // namespace ballhit
