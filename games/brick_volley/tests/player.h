// A player of the game in tests.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/brick_volley/ball.h"
#include "games/brick_volley/brick.h"
#include "games/brick_volley/launcher.h"
#include "games/brick_volley/rows_manager.h"
#include "games/brick_volley/run.h"
#include "games/brick_volley/volley.h"
#include "hub_services/ads/scripted_ads.h"

namespace ballhit {

using GameState = GameManager::GameState;

// Has videos to watch, and knows how to play.
class Player : public testing::Test {
 protected:
  static PlayOptions Options(uint64_t seed = 1) {
    return {.seed = seed, .beforeScene = [](App& app) {
              kivora::ScriptedAds::Start(app);
              if (!Tamrook::Scripts::PlayerPrefsManager::GetInt("TUTORIALSHOWN")) {
                Tamrook::Scripts::PlayerPrefsManager::SetInt("TUTORIALSHOWN", 1);
              }
            }};
  }

  void StartGame() {
    play.Tap("Menu/Play");
    play.Run(1s);
  }
  // Degrees to the left of straight up.
  void Shoot(float angle) {
    const Vec2 launcher = Pointer::instance->object->Position().xy();
    play.PressAt(Camera::Main()->ToScreen(launcher + Vec2{0, 0.4f}.Rotated(angle)));
    play.Frames(2);
    play.Release();
    play.Frames(3);
  }
  void WaitForBalls() {
    play.RunUntil([] { return BallsInFlight() == 0 && !ShootHandler::instance->isShooting; }, 200s);
    play.Run(2.2s);  // the rows have moved, and broken bricks are gone
  }
  static int BallsInFlight() { return BallsContainer::instance->ChildCount(); }
  static std::vector<Ref<Row>>& Rows() { return RowsManager::instance->rows; }
  static std::string Board() {
    std::vector<RowSaveable> rows;
    for (const Ref<Row>& row : Rows()) rows.push_back(row->GetSaveData());
    return ToJson(rows);
  }
  // A field with these rows alone; `height` is the first one's.
  void Lay(const std::vector<std::vector<BlockSaveable>>& rows, float height = 1) {
    RowsManager::instance->DestroyAllRows();
    for (const std::vector<BlockSaveable>& blocks : rows) {
      Rows().push_back(RowsGenerator::instance->GenerateRowParams(blocks, height));
      height -= RowsGenerator::instance->SlotDistance();
    }
    play.Frames(2);
  }
  static Ref<Brick> BrickAt(size_t row, size_t number) {
    return Rows().at(row)->rowObjects.at(number)->Get<Brick>();
  }

  Play play{"brick_volley", "", Options()};
};

}  // namespace ballhit
