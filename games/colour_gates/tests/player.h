// A player of the game in tests.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/colour_gates/ball.h"
#include "games/colour_gates/levels.h"
#include "games/colour_gates/run.h"
#include "games/colour_gates/saved.h"
#include "games/colour_gates/tests/pilot.h"
#include "hub_services/ads/scripted_ads.h"

namespace zorvane {

// Has videos to watch.
class Player : public testing::Test {
 protected:
  void Open(const std::string& scene) {
    Stage().Load(scene);
    play.Frames(3);
  }
  void Tap() {  // on the field
    play.PressAt({270, 300});
    play.Frames(1);
    play.Release();
  }
  static Ref<GameController> Run() { return GameController::instance; }
  static Ref<PlayerController> TheBall() { return PlayerController::instance; }
  static Vec2 Place() { return TheBall()->object->Position().xy(); }

  // The pilot plays until the condition holds.
  template <class Condition>
  bool Fly(Condition condition, float seconds, float error = 0) {
    Pilot pilot;
    pilot.error = error;
    for (const double end = Time().now + seconds; Time().now < end && !condition();) {
      if (pilot.WantsTap()) Tap();
      else play.Frames(1);
    }
    return condition();
  }

  Play play{"colour_gates", "", {.beforeScene = kivora::ScriptedAds::Start}};
};

}  // namespace zorvane
