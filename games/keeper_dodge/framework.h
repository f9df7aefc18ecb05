// The shared classes as this game knows them.
#pragma once

#include "framework/notes.h"
#include "framework/player_prefs.h"
#include "framework/tags.h"
#include "framework/vibration.h"
#include "kits/arcade/arcade.h"

namespace keeper {
using namespace arcade;
using framework::HapticTypes;
using framework::Patter;
using framework::TagManager;
using framework::Vibration;
using PlayerPrefsManager = framework::PlayerPrefsOf<"keeper">;
}  // namespace keeper
