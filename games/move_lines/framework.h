// The shared classes as this game knows them.
#pragma once

#include "engine/engine.h"
#include "framework/hub.h"
#include "framework/one_of_scene.h"
#include "framework/player_prefs.h"

namespace line {
using namespace engine;
using framework::KivoraEvents;
using framework::OneOfScene;
using PlayerPrefsManager = framework::PlayerPrefsOf<"line">;
}  // namespace line
