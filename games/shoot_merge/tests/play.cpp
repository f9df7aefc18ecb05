// Games as a player meets them.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"

namespace merge2048 {
namespace {

TEST(ShootMerge, Opens) {
  Play play("shoot_merge");
  play.Run(4s);
  play.Shot("shoot-merge/home");
  play.Tap("Home/Play");
  play.Run(1s);
  play.TapAt({270, 300});
  play.Run(1.5s);
  EXPECT_EQ(GamePlayManager::instance->Values()[2], std::vector{2});
}

}  // namespace
}  // namespace merge2048
