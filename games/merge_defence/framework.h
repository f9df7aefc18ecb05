// The shared classes as this game knows them.
#pragma once

#include "engine/engine.h"
#include "framework/coroutines.h"
#include "framework/data_manager.h"
#include "framework/player_prefs.h"
#include "framework/singleton_kinds.h"
#include "framework/tags.h"

namespace cardefender {
using namespace framework;
using PlayerPrefsManager = PlayerPrefsOf<"cardefender">;
using CryptographyManager = CryptographyOf<TextCipher::kAscii>;
using DataManager = DataManagerOf<DataSettings{
    .folder = "cardefender_data", .cipher = TextCipher::kAscii, .setsDamagedAside = true}>;

// A manager that a scene holds: Wallet::InstanceAwake()->Pay(5). There may be none.
template <class T>
class Singleton : public DisposedSingleton<T> {};

}  // namespace cardefender
