// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "engine/engine.h"
#include "framework/extensions.h"
#include "framework/hub.h"
#include "framework/player_prefs.h"
#include "framework/singleton_kinds.h"
#include "framework/singleton_mono.h"
#include "framework/wide_layout.h"
#include "games/shoot_merge/constants.h"

namespace merge2048 {
using namespace framework;

using PlayerPrefsManager = PlayerPrefsOf<"">;  // "MONEY" is stored as "_MONEY"

}  // namespace merge2048
