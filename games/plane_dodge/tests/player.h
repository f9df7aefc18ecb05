// A player of the game in tests.
#pragma once

#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/plane_dodge/items.h"
#include "games/plane_dodge/plane.h"
#include "games/plane_dodge/run.h"
#include "games/plane_dodge/scenery.h"
#include "games/plane_dodge/signs.h"
#include "hub_services/ads/scripted_ads.h"

namespace plane {

using GameState = GameManager::GameState;

// Has videos to watch.
class Player : public testing::Test {
 protected:
  void StartGame() {
    play.Tap("Menu/Play");
    play.Frames(3);
  }
  // The plane alone in the sky.
  void StartQuietly() {
    StartGame();
    for (const Ref<SpawnInPlaneRadius>& one : Stage().FindAll<SpawnInPlaneRadius>()) one->StopRoutines();
    for (const Ref<Object>& item : play.Find("/Items")->Children()) item->Destroy();
    play.Frames(1);
  }
  // Something from the spawner of that name, beside the plane.
  Ref<Object> Put(const std::string& spawner, Vec2 away) {
    Ref<SpawnInPlaneRadius> from = play.Find("/Spawners/" + spawner)->Get<SpawnInPlaneRadius>();
    Ref<Object> item = from->items[0]->CopyAt(Place() + away, from->container);
    FollowIcons::instance->AssignLast(from->objectTypeSpawn, item);
    return item;
  }
  // Holds the stick that way.
  void Steer(Vec2 direction) {
    const Vec2 base = play.ScreenPlace("Stick/Sheet");
    if (!Touches().IsDown()) play.PressAt(base);
    play.MoveTo(base + direction.Normalized() * 50, 0s);
  }
  static int Score() { return ScoreHandler::instance->Score(); }
  static Vec2 Place() { return Plane::instance->object->Position().xy(); }
  static float Angle() { return Plane::instance->object->Angle(); }

  Play play{"plane_dodge", "", {.beforeScene = kivora::ScriptedAds::Start}};
};

}  // namespace plane
