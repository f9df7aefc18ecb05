// A player of the game in tests.
#pragma once

#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/basketball/run.h"
#include "games/basketball/screens.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"

namespace Dunk {

using enum GameStates;

class Player : public testing::Test {
 protected:
  static PlayOptions Options(uint64_t seed = 1) {
    return {.seed = seed, .beforeScene = [](App& app) {
              kivora::ScriptedAds::Start(app);
              Ref<kivora::FirebaseLogger> logger = kivora::FirebaseLogger::instance;  // looks for its service
            }};
  }
  static Ref<GameplayController> Game() { return GameplayController::instance; }
  static Ref<Ball> TheBall() { return Game()->_ball; }
  static Ref<Basket> Ring() { return Game()->activeBasket()->object->GetBelow<Basket>(); }

  void StartGame() {
    play.Tap("Menu/Play");
    play.Run(0.4s);
  }
  // Puts the ball above the middle of the ring, or at another place seen from there, and lets go of it.
  static void HoldOver(Vec2 place, Vec2 velocity = {}) {
    const Vec3 ring = Ring()->object->Child("High")->Position();
    TheBall()->object->SetPosition(ring + Vec3(place));
    TheBall()->Get<Body>()->SetVelocity(velocity);
  }
  void Score() {
    const int before = Game()->currentScore();
    HoldOver({0, 0.5f});
    play.RunUntil([&] { return Game()->currentScore() > before; }, 2s);
    play.Run(0.5s);  // the next basket has come
  }
  void TapCourt() { play.TapWorld({0, -2}); }
  // What a good player does at a moment: leaves alone a ball that will fall into the ring, and taps when that
  // sends it there, or keeps it in the air.
  void PlayOn() {
    const Ref<Body> body = TheBall()->Get<Body>();
    const float side = Game()->isBasketRight() ? 1 : -1;
    const Vec2 tapped = Vec2{side * TheBall()->sideForce, TheBall()->jumpForce} * 10 * 0.02f / body->mass;
    const float height = TheBall()->object->Position().y - Ring()->object->Position().y;
    if (!FallsIntoRing(body->Velocity()) &&
        (FallsIntoRing(tapped) || (height < -0.9f && body->Velocity().y < 0.5f)))
      TapCourt();
    play.Frames(1);
  }
  static bool FallsIntoRing(Vec2 velocity) {
    constexpr float kGravity = 9.81f, kReach = 0.9f, kAim = 0.12f;
    const Vec2 way = (Ring()->object->Child("High")->Position() - TheBall()->object->Position()).xy();
    const float root = velocity.y * velocity.y - 2 * kGravity * way.y;
    if (root <= 0) return false;
    auto missesBy = [&](float time) { return std::abs(way.x - velocity.x * time); };
    const float up = (velocity.y - std::sqrt(root)) / kGravity,
                down = (velocity.y + std::sqrt(root)) / kGravity;
    return down > 0 && missesBy(down) < kAim && (up < 0 || missesBy(up) > kReach);
  }

  Play play{"basketball", "", Options()};
};

}  // namespace Dunk
