// The shared classes as this game knows them: all of the framework and of the puzzle kit, its own
// settings, and its scenes, dialogs, tracks and sounds in their order.
#pragma once

#include "framework/coroutines.h"
#include "framework/cryptography.h"
#include "framework/player_prefs.h"
#include "framework/resources.h"
#include "framework/scene_helpers.h"
#include "kits/puzzle/puzzle.h"

namespace unblockbar {
using namespace framework;
using namespace puzzle;

using PlayerPrefsManager = PlayerPrefsOf<"unblockbar">;
using CryptographyManager = CryptographyOf<TextCipher::kAscii>;

struct SceneNumber {
  enum { kHome, kWorlds, kLevels, kPlay };
};
struct DialogType {
  enum { QuitGame, Pause, EndGame = 3, YesNo };
};
struct Music : puzzle::Music {
  enum Type { MainMusic };
};
struct Sound : puzzle::Sound {
  enum Others { Slide };
};

}  // namespace unblockbar
