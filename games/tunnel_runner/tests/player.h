// A player of the game in tests.
#pragma once

#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/tunnel_runner/flight.h"
#include "games/tunnel_runner/pipe.h"
#include "games/tunnel_runner/run.h"
#include "games/tunnel_runner/screens.h"
#include "games/tunnel_runner/skins.h"
#include "hub_services/ads/scripted_ads.h"

namespace vortex {

// Has videos to watch.
class Player : public testing::Test {
 protected:
  void StartGame() {
    play.Tap("Menu/Play");
    play.Frames(2);
  }
  static states State() { return GameplayController::instance->State(); }
  static int Score() { return ScoreHandler::instance->Score(); }
  static int Kept(const char* key) { return PlayerPrefsManager::GetInt(key); }

  Play play{"tunnel_runner", "Play", {.beforeScene = kivora::ScriptedAds::Start}};
};

}  // namespace vortex
