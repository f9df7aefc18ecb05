// The shared classes as this game knows them.
#pragma once

#include "engine/engine.h"
#include "framework/data_manager.h"
#include "framework/latest.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"

namespace duzovovav {
using namespace engine;
using framework::Latest;
using framework::PoolManager;
using DataManager = framework::DataManagerOf<framework::DataSettings{
    .folder = "duzovovav_data", .cipher = framework::TextCipher::kAscii, .setsDamagedAside = true}>;
using PlayerPrefsManager = framework::PlayerPrefsOf<"duzoVovav">;
}  // namespace duzovovav
