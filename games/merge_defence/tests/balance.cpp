#include "games/merge_defence/tests/bot.h"

namespace cardefender {
namespace {

// MINUTES=30 SEED=4 plays longer and tells how it went.
TEST(Balance, ABotGetsOnEvenly) {
  auto setting = [](const char* name, int usual) { return getenv(name) ? atoi(getenv(name)) : usual; };
  const int minutes = setting("MINUTES", 10);
  Bot bot({.seed = uint64_t(setting("SEED", 1))});
  int lastUnit = 1;
  for (int played = 5; played <= minutes; played += 5) {
    bot.Play(5);
    std::printf("%d min: round %d, unit %d, level %d, %s\n", played, int(player->HighLevelRound),
                int(player->LastLevelUnlocked), int(player->Level),
                EarningManager::GetProfitPerSec().c_str());
    EXPECT_GT(player->LastLevelUnlocked, std::min(lastUnit, 13)) << "nothing new in five minutes";
    lastUnit = player->LastLevelUnlocked;
  }
  EXPECT_GE(player->HighLevelRound, 4);
  EXPECT_GE(player->Level, 7);
}

TEST(Balance, DefendingIsNotThePoorerChoice) {
  struct {
    int round, unit;
  } after[2];
  for (bool defends : {false, true}) {
    Bot bot;
    bot.habits.defends = defends;
    bot.Play(10);
    after[defends] = {player->HighLevelRound, player->LastLevelUnlocked};
  }
  EXPECT_GT(after[true].round, 3 * after[false].round);
  EXPECT_GE(after[true].unit, after[false].unit - 1);
}

}  // namespace
}  // namespace cardefender
