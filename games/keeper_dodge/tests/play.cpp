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
    play.Tap("GameOver/Sheet/Menu");
    play.Run(0.5s);
  }
  StartQuietly();
  GameEventsCollection::instance->IncreaseScore(40);
  paid = 0;
  CharacterHitManager::instance->Hit();
  play.Run(2.5s);
  play.Close();
  EXPECT_EQ(paid, 8) << "also when the program is closed at the offer";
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

// The gap in the ring is as wide as that: whoever only watches neither lives long nor is hit at once.
TEST(Balance, StandingStillIsNoPlan) {
  constexpr int kRuns = 20;
  int points = 0;
  for (uint64_t seed = 1; seed <= kRuns; ++seed) {
    Play play("keeper_dodge", "", {.seed = seed});
    play.Tap("Menu/Play");
    play.RunUntil([] { return CharacterHitManager::instance->hasBeenHit; }, 600s);
    points += ScoreHandler::instance->Score();
  }
  EXPECT_GT(points, 15 * kRuns);
  EXPECT_LT(points, 70 * kRuns);
}

}  // namespace
}  // namespace keeper
