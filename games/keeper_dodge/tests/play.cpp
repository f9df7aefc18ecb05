// Whole runs, as a player meets them.
#include "framework/hub.h"
#include "games/keeper_dodge/tests/player.h"

namespace keeper {
namespace {

TEST_F(Player, HasOneChanceInEachRun) {
  StartGame();
  for (int run = 0; run < 2; ++run) {
    play.Run(5s);
    CharacterHitManager::instance->Hit();
    play.Run(3s);
    play.Tap("Revive/Panel/Sheet/Watch");
    const CharacterHitManager& core = *CharacterHitManager::instance;
    play.RunUntil([&] { return core.keeperRing->IsActive(); }, 1s);
    EXPECT_NEAR(core.playerSprite->Angle(), 0, 0.1f) << "upright from the first picture on";
    play.Run(0.5s);
    CharacterHitManager::instance->Hit();
    EXPECT_FALSE(GameEventsCollection::instance->dead) << "it is safe for a moment";
    play.RunUntil([] { return !CharacterHitManager::instance->hasBeenHit; }, 3s);
    play.RunUntil([] { return !Stage().FindAll<Obstacle>().empty(); }, 5s);  // they come again
    if (!GameEventsCollection::instance->dead) CharacterHitManager::instance->Hit();
    EXPECT_EQ(PendryGameManager::instance->gameState, GameState::kGameover);
    play.Run(2s);
    EXPECT_FALSE(play.IsVisible("Revive/Panel/Sheet/Watch"));
    play.Tap("GameOver/Sheet/Again");
    play.Run(0.5s);
    EXPECT_EQ(PendryGameManager::instance->gameState, GameState::kGame) << "it plays at once";
    EXPECT_EQ(Score(), 0);
  }
}

TEST_F(Player, LosesTheRunWithoutAWholeVideo) {
  kivora::ScriptedAds& ads = *play.Get<kivora::ScriptedAds>();
  enum Way { kRefuses, kLeavesEarly, kCannotPlay, kWaits };
  for (const Way way : {kRefuses, kLeavesEarly, kCannotPlay, kWaits}) {
    StartQuietly();
    if (way == kLeavesEarly) ads.shows = {{.isRewarded = false}};
    if (way == kCannotPlay) ads.shows = {{.succeeds = false}};
    CharacterHitManager::instance->Hit();
    play.Run(2.5s);
    if (way != kWaits) play.Tap(way == kRefuses ? "Revive/Panel/Sheet/No" : "Revive/Panel/Sheet/Watch");
    play.Run(way == kWaits ? 9s : 2s);
    EXPECT_EQ(PendryGameManager::instance->gameState, GameState::kGameover) << way;
    play.Tap("GameOver/Sheet/Menu");
    play.Run(0.5s);
  }
}

TEST_F(Player, IsPaidForABestScore) {
  int paid = 0;
  framework::hub->onUnlockCurrency.Add([&paid](int amount) { paid += amount; });
  struct Case {
    int score, pays;
  };
  for (const Case& one : {Case{24, 4}, Case{23, 0}, Case{24, 4}, Case{30, 6}}) {
    StartQuietly();
    GameEventsCollection::instance->IncreaseScore(one.score);
    paid = 0;
    GameEventsCollection::instance->Death();
    GameEventsCollection::instance->Death();
    EXPECT_EQ(paid, one.pays) << one.score;
    play.Run(2s);
    EXPECT_EQ(play.IsVisible("GameOver/Sheet/Earned"), one.pays > 0) << one.score;
    play.Tap("GameOver/Sheet/Menu");
    play.Run(0.5s);
  }
}

TEST_F(Player, IsPromisedNoStarsWithoutAHubThatKeepsThem) {
  StartQuietly();
  GameEventsCollection::instance->IncreaseScore(24);
  GameEventsCollection::instance->Death();
  play.Run(2s);
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/Menu"));
  EXPECT_FALSE(play.IsVisible("GameOver/Sheet/Earned"));
}

TEST_F(Player, LosesNothingByLeaving) {
  int paid = 0;
  framework::hub->onUnlockCurrency.Add([&paid](int amount) { paid += amount; });
  StartQuietly();
  GameEventsCollection::instance->IncreaseScore(40);
  Ref<StarSpawnerManager> stars = play.Get<StarSpawnerManager>();
  Ref<Object> star = stars->starObject->Copy(stars->object);
  star->SetPosition(Place() + Vec2{0, 1});
  play.RunUntil([&] { return star->Get<Star>()->taken; }, 1s);
  framework::hub->onReturnBegins();
  EXPECT_EQ(paid, 8);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 1) << "it was still flying";
  GameEventsCollection::instance->IncreaseScore(1);
  EXPECT_EQ(ScoreHandler::instance->HighScore(), 40) << "no more than was paid for";
  CharacterHitManager::instance->Hit();
  play.Run(12s);
  EXPECT_EQ(paid, 8) << "once";
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 1);
}

TEST_F(Player, FindsHalfTheGravityInEveryRun) {
  const float usual = Space().settings.gravity.y;
  for (int run = 0; run < 2; ++run) {
    StartGame();
    EXPECT_EQ(Space().settings.gravity.y, usual / 2);
    Stage().Reload();
    play.Run(0.5s);
  }
}

TEST_F(Player, FeelsTheHitUnlessVibrationIsOff) {
  for (const bool isOn : {true, false}) {
    if (!isOn) {
      play.Tap("Menu/More");
      play.Run(0.5s);
      play.Tap("Menu/Vibration");
    }
    play.Restart();
    play.Run(0.5s);
    StartQuietly();
    play.device().vibrations.clear();
    CharacterHitManager::instance->Hit();
    EXPECT_EQ(play.device().vibrations.size(), size_t(isOn));
    Stage().Reload();
    play.Run(0.5s);
  }
}

// --- Balance ---

// Of the run in the middle: a few lucky ones would count for more than all others.
struct Middle {
  double seconds = 0;
  int points = 0;
};

// Where the gap looks into free air for the next second.
Vec2 WhereAPlayerGoes() {
  constexpr float kFar = 2.5f, kWay = 0.15f, kTurn = 90;  // degrees a second
  const Ref<Object> keeper = CharacterManager::instance->object;
  const Vec2 here = keeper->Position().xy();
  struct Meeting {
    Vec2 place, gap;
  };
  std::vector<Meeting> meetings;
  for (const Ref<ObstacleHitManager>& part : Stage().FindAll<ObstacleHitManager>()) {
    const Ref<Body> body = part->object->GetAbove<Body>();
    const Vec2 velocity = body ? body->Velocity() : Vec2{};
    for (const float ahead : {0.2f, 0.6f, 1.0f})
      meetings.push_back({part->object->Position().xy() + velocity * ahead,
                          Vec2{0, 1}.Rotated(keeper->Angle() + kTurn * ahead)});
  }
  auto freeAt = [&](Vec2 place) {
    float free = kFar;
    for (const Meeting& one : meetings) {
      const Vec2 way = one.place - place;
      if (Dot(way.Normalized(), one.gap) > 0.5f) free = std::min(free, way.Length());
    }
    return free - kWay * Distance(place, here);
  };
  Vec2 best = here;
  for (const float height : {-3.f, -2.f, -1.f}) {
    for (float x = -2; x <= 2; x += 0.5f) {
      if (freeAt({x, height}) > freeAt(best)) best = {x, height};
    }
  }
  return best;
}

enum class Who { kTouchesNothing, kStandsAtAPost, kPlays };

Middle PlayedBy(Who who) {
  constexpr int kRuns = 21;
  constexpr float kFingerSpeed = 8, kLongEnough = 180;
  std::vector<double> seconds;
  std::vector<int> points;
  for (uint64_t seed = 1; seed <= kRuns; ++seed) {
    Play play("keeper_dodge", "", {.seed = seed});
    play.Tap("Menu/Play");
    Vec2 finger = CharacterManager::instance->object->Position().xy(), aim = finger;
    if (who != Who::kTouchesNothing) play.PressAt(Camera::Main()->ToScreen(finger));
    if (who == Who::kStandsAtAPost) aim.x = 2;
    const double start = Time().now;
    auto goesOn = [&] {
      return !CharacterHitManager::instance->hasBeenHit && Time().now < start + kLongEnough;
    };
    for (int frame = 0; goesOn(); ++frame) {
      play.Frames(1);
      if (who == Who::kTouchesNothing) continue;
      if (who == Who::kPlays && frame % 15 == 0) aim = WhereAPlayerGoes();  // it takes a moment to see it
      finger = MoveTowards(finger, aim, kFingerSpeed * Time().step);
      play.MoveTo(Camera::Main()->ToScreen(finger), 0s);
    }
    seconds.push_back(Time().now - start);
    points.push_back(ScoreHandler::instance->Score());
  }
  std::sort(seconds.begin(), seconds.end());
  std::sort(points.begin(), points.end());
  return {seconds[kRuns / 2], points[kRuns / 2]};
}

TEST(Balance, WhoPlaysLastsLongerAndEarnsMoreThanWhoStandsStill) {
  const Middle played = PlayedBy(Who::kPlays);
  for (const Who idler : {Who::kTouchesNothing, Who::kStandsAtAPost}) {
    const Middle watched = PlayedBy(idler);
    EXPECT_GT(played.seconds, 1.25 * watched.seconds);
    EXPECT_GT(played.points, 2 * watched.points);
  }
}

}  // namespace
}  // namespace keeper
