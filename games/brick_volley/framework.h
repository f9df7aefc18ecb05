// The shared classes as this game knows them: all of the framework and of the arcade kit, and its own
// settings.
#pragma once

#include "framework/coroutines.h"
#include "framework/extensions.h"
#include "framework/notes.h"
#include "framework/player_prefs.h"
#include "framework/scene_helpers.h"
#include "framework/tags.h"
#include "kits/arcade/arcade.h"

namespace ballhit {
using namespace framework;
using namespace arcade;

using PlayerPrefsManager = PlayerPrefsOf<"ballhit">;
using Extensions = AimExtensions;
class AdNetworksManagerConts : public Component {};  // a mark on an object; it does nothing

// The part of the game that came with its own keys.
namespace Tamrook::Scripts {
using PlayerPrefsManager = PlayerPrefsOf<"tam_rook">;
}

}  // namespace ballhit
