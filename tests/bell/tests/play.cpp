#include "engine/play.h"

#include <gtest/gtest.h>

#include "engine/audio/audio.h"

namespace {

using namespace engine;

TEST(Bell, ABallRingsItAndTheProgramRemembers) {
  Play play("bell");
  play.Shot("bell/start");
  play.Tap("Play");
  play.Run(0.2s);
  play.Tap("Drop");
  play.RunUntil([&] { return play.TextOf("Screen/Head/Score") == "1"; }, 4s);
  play.Shot("bell/rung");
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/hit"), 1);

  play.Tap("Pause");
  play.Run(0.5s);
  play.Shot("bell/pause");
  EXPECT_FALSE(play.CanTap("Drop")) << "the dialog keeps touches from what is behind it";
  play.Tap("Leave");
  play.Run(0.2s);
  EXPECT_TRUE(play.IsVisible("Play"));

  play.Restart();
  play.Tap("Play");
  play.Run(0.2s);
  EXPECT_EQ(play.TextOf("Screen/Head/Score"), "1");
}

}  // namespace
