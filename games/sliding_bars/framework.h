// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "framework/coroutines.h"
#include "framework/cryptography.h"
#include "framework/player_prefs.h"
#include "framework/resources.h"
#include "framework/scene_helpers.h"

namespace unblockbar {
using namespace framework;

inline constexpr SingletonRules kSingletons{
    .copiesLoaded = false, .deactivatesDuplicates = false, .logsEnd = true};
template <class T>
using SingletonMono = framework::SingletonMono<T, kSingletons>;

using PlayerPrefsManager = PlayerPrefsOf<"unblockbar">;
using CryptographyManager = CryptographyOf<TextCipher::kAscii>;
class ResourcesLoader : public ResourcesLoaderOf<ResourcesLoader, ResourceRules{}, kSingletons> {};

}  // namespace unblockbar
