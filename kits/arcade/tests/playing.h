// What the tests of arcade games do alike.
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "engine/draw/camera.h"
#include "engine/play.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/arcade/blocks/tray.h"

namespace arcade {

// Plays a room in a phone's window and in a wide one. `shot("menu")` writes a picture named by room, size and
// screen.
template <class Act>
void OnBothScreens(const std::string& room, const Act& act) {
  const std::pair<const char*, engine::Vec2> sizes[] = {{"tall", {540, 960}}, {"wide", {1600, 900}}};
  for (const auto& [name, size] : sizes) {
    engine::Play play(room, "", {.screenSize = size, .beforeScene = kivora::ScriptedAds::Start});
    act(play, size, [&, name = name](const std::string& screen) {
      play.Shot(engine::Join(room, "/", name, "-", screen));
    });
  }
}

// Carries a waiting piece of a block puzzle until its first block hangs near a cell.
template <class Grid, class Spawner>
void Carry(engine::Play& play, int slot, Cell first, engine::Vec2 beside) {
  engine::Ref<Tetrimo> piece = Spawner::instance->TetrimoSpawnPoints()[size_t(slot)]->assignedTetrimo;
  ASSERT_TRUE(piece);
  auto onScreen = [](engine::Vec2 world) { return engine::Camera::Main()->ToScreen(engine::Vec3(world)); };
  const engine::Vec2 home = piece->object->Position().xy();
  play.PressAt(onScreen(home));
  play.Run(std::chrono::milliseconds(200));
  play.MoveTo(onScreen(home + Grid::instance->layout.CenterOf(first) + beside - piece->Centers()[0]),
              std::chrono::milliseconds(200));
}

}  // namespace arcade
