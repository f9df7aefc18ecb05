// The shared classes as this game knows them: all of the framework. Its preferences stand among those that
// several games share.
#pragma once

#include "framework/coroutines.h"
#include "framework/player_prefs.h"
#include "framework/scene_helpers.h"
#include "framework/singleton_mono.h"
#include "framework/tags.h"

namespace blocks {
using namespace framework;

namespace Scripts::QuenloAPI {
using PlayerPrefsManager = PlayerPrefsOf<"blocks">;  // for values of this game alone
}

}  // namespace blocks
