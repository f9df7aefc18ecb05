// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "framework/data_manager.h"
#include "framework/effects.h"
#include "framework/hub.h"
#include "framework/player_prefs.h"
#include "framework/vibration.h"

namespace Dunk {
using namespace framework;

using CryptographyManager = CryptographyOf<TextCipher::kUtf8>;
using DataManager =
    DataManagerOf<DataSettings{.folder = "dunk_data", .cipher = TextCipher::kUtf8, .setsDamagedAside = true}>;

// How the managers of this game live.
inline constexpr SingletonRules kManager{
    .keepsCopies = false, .deactivatesDuplicates = false, .logsEnd = true};

}  // namespace Dunk
