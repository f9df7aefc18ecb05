// The shared classes as this game knows them.
#pragma once

#include "framework/data_manager.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"
#include "kits/arcade/arcade.h"

namespace vortex {
using namespace arcade;
using framework::PoolManager;
using PlayerPrefsManager = framework::PlayerPrefsOf<"vortex">;
using DataManager = framework::DataManagerOf<framework::DataSettings{
    .folder = "vortex_data", .cipher = framework::TextCipher::kAscii, .setsDamagedAside = true}>;
}  // namespace vortex
