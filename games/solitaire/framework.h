// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "framework/ads_on_resume.h"
#include "framework/coroutines.h"
#include "framework/data_manager.h"
#include "framework/extensions.h"
#include "framework/input_controller.h"
#include "framework/observable.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"
#include "framework/resources.h"
#include "framework/vibration.h"

namespace SolitaireVelisk {
using namespace framework;

using PlayerPrefsManager = PlayerPrefsOf<"SolitaireVelisk">;
using CryptographyManager = CryptographyOf<TextCipher::kUtf8>;
using DataManager = DataManagerOf<DataSettings{.folder = "SolitaireVelisk_data",
                                               .cipher = TextCipher::kUtf8,
                                               .hasPlainLists = true,
                                               .setsDamagedAside = true}>;
using ValueInt = ValueIntIn<DataManager>;

}  // namespace SolitaireVelisk
