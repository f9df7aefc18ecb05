// The shared classes as this game knows them: all of the framework and of the arcade kit, with its own
// preferences.
#pragma once

#include "framework/coroutines.h"
#include "framework/player_prefs.h"
#include "framework/scene_helpers.h"
#include "framework/singleton_mono.h"
#include "framework/tags.h"
#include "kits/arcade/arcade.h"

namespace ten {
using namespace framework;
using namespace arcade;
using PlayerPrefsManager = PlayerPrefsOf<"ten">;
}  // namespace ten
