// The shared classes as this game knows them.
#pragma once

#include "framework/player_prefs.h"
#include "framework/tags.h"
#include "kits/arcade/arcade.h"

namespace plane {
using namespace arcade;
using framework::TagManager;
using PlayerPrefsManager = framework::PlayerPrefsOf<"plane">;

// Where something looks that is turned by so many degrees: unturned things look up.
inline Vec2 Forward(float degrees) { return Vec2{0, 1}.Rotated(degrees); }
// The same the other way round.
inline float Heading(Vec2 direction) { return direction.AngleDegrees() - 90; }
}  // namespace plane
