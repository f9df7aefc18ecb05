// The shared classes as this game knows them.
#pragma once

#include "framework/notes.h"
#include "framework/one_of_scene.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"
#include "framework/tags.h"
#include "kits/arcade/framework.h"
#include "kits/arcade/lip.h"
#include "kits/arcade/one_more_chance.h"
#include "kits/arcade/soft_reload.h"

namespace zorvane {
using namespace arcade;
using framework::OneOfScene;
using framework::Patter;
using framework::PoolManager;
using framework::TagManager;
using PlayerPrefsManager = framework::PlayerPrefsOf<"switch">;
}  // namespace zorvane
