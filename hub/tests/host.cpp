#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/play.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"
#include "tests/lantern/lantern.h"

namespace kivora {
namespace {

using namespace engine;

TEST(Host, Smoke) {
  Play play("hub", "HostTrial");
  play.Shot("host/shelf");
  play.Tap("Screen/Bell");
  play.Run(0.2s);
  play.Shot("host/bell");
  EXPECT_TRUE(Loader::instance->isPlayingGame());
  play.Key(Key::kEscape);
  play.Run(3s);
  play.Shot("host/back");
  EXPECT_FALSE(Loader::instance->isPlayingGame());
  play.Tap("Screen/Lantern");
  play.Run(0.2s);
  play.Shot("host/lantern");
  play.Run(1s);
  play.Shot("host/lantern2");
}

}  // namespace
}  // namespace kivora
