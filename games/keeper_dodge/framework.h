// The shared classes as this game knows them. It keeps its values beside those of the plane game and of block
// placement.
#pragma once

#include "framework/player_prefs.h"
#include "framework/tags.h"
#include "framework/vibration.h"
#include "kits/arcade/arcade.h"

namespace keeper {
using namespace arcade;
using framework::HapticTypes;
using framework::PlayerPrefsManager;
using framework::TagManager;
using framework::Vibration;
}  // namespace keeper
