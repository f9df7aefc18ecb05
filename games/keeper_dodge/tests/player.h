// A player of the game in tests.
#pragma once

#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/keeper_dodge/character.h"
#include "games/keeper_dodge/run.h"
#include "games/keeper_dodge/scoring.h"
#include "games/keeper_dodge/spawner.h"
#include "hub_services/ads/scripted_ads.h"

namespace keeper {

using GameState = PendryGameManager::GameState;

// Has videos to watch.
class Player : public testing::Test {
 protected:
  void StartGame() {
    play.Tap("Menu/Play");
    play.Frames(3);
  }
  // The keeper alone on its field.
  void StartQuietly() {
    StartGame();
    ObstacleSpawner::instance->isSpawning = false;
    ObstacleSpawner::instance->StopRoutines();
    play.Get<StarSpawnerManager>()->StopRoutines();
  }
  // An obstacle at rest, as large as its template.
  Ref<Obstacle> Put(ObstacleKind kind, Vec2 place) {
    std::vector<Ref<Obstacle>>& pool = ObstacleSpawner::instance->Pool(kind);
    Ref<Obstacle> one = pool.front();
    pool.erase(pool.begin());
    one->object->SetLocalScale(1);
    one->object->SetLocalAngle(0);
    one->object->SetPosition(place);
    one->Drop();
    return one;
  }
  static int Score() { return ScoreHandler::instance->Score(); }
  static Vec2 Place() { return CharacterManager::instance->object->Position().xy(); }
  static Vec2 OnScreen(Vec2 world) { return Camera::Main()->ToScreen(world); }

  Play play{"keeper_dodge", "", {.beforeScene = kivora::ScriptedAds::Start}};
};

}  // namespace keeper
