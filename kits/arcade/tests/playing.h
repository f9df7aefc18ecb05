// What the tests of arcade games do alike.
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "engine/play.h"
#include "hub_services/ads/scripted_ads.h"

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

}  // namespace arcade
