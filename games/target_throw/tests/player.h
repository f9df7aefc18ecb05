// A player of the game in tests.
#pragma once

#include <gmock/gmock.h>

#include "engine/play.h"
#include "games/target_throw/general.h"
#include "games/target_throw/run.h"
#include "games/target_throw/screens.h"
#include "games/target_throw/skins.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"

namespace arrows {

inline PlayOptions WithAds() {
  return {.beforeScene = [](App& app) {
    kivora::ScriptedAds::Start(app);
    Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
  }};
}

class Thrower : public testing::Test {
 protected:
  Thrower() { play.Run(0.6s); }
  static GamePlayManager& Game() { return *GamePlayManager::instance; }
  static Ref<Circle> Target() { return Game().currentCircle; }
  static int Stuck() { return int(Target()->hitedKnife.size()); }

  // Takes everything off the target and holds it.
  static void ClearTarget() {
    Tween::StopAll(Target()->object);
    Target()->object->SetLocalScale(1);
    TurnTarget(0);
    for (const Ref<Object>& child : std::vector(Target()->object->Children())) child->DestroyNow();
  }
  static void TurnTarget(float degrees) { Target()->object->SetLocalAngle(degrees); }
  void WaitForKnife() {
    play.RunUntil([] { return Game().currentKnife && !Game().currentKnife->isFire; }, 5s);
    play.Run(0.15s);
  }
  void Throw() {
    WaitForKnife();
    play.TapWorld({1, -3.5f});
    play.RunUntil([knife = Game().currentKnife] { return !knife || knife->isHitted; }, 2s);
  }
  // A knife each so many degrees.
  void FillTarget() {
    ClearTarget();
    const int wanted = Target()->totalKnife;
    for (int i = 0; i < wanted; ++i) {
      TurnTarget(30.0f * float(i));
      Throw();
    }
  }
  void Lose() {
    Tween::StopAll(Target()->object);
    if (Stuck() == 0) Throw();
    Throw();
    ASSERT_TRUE(*GameManager::isGameOver);
  }

  Play play{"target_throw", "GameScene", WithAds()};
};

}  // namespace arrows
