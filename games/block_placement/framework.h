// The shared classes as this game knows them: all of the framework and of the arcade kit. Its preferences stand among those that
// several games share.
#pragma once

#include "framework/coroutines.h"
#include "framework/player_prefs.h"
#include "framework/scene_helpers.h"
#include "framework/singleton_mono.h"
#include "framework/tags.h"
#include "kits/arcade/arcade.h"

namespace blocks {
using namespace framework;
using namespace arcade;

namespace Scripts::QuenloAPI {
using PlayerPrefsManager = PlayerPrefsOf<"blocks">;  // for values of this game alone
}

}  // namespace blocks
