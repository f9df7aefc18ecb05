// The shared classes as this game knows them.
#pragma once

#include "framework/coroutines.h"
#include "framework/localization.h"
#include "framework/player_prefs.h"
#include "framework/resources.h"
#include "framework/singleton_kinds.h"

namespace mergeblock {
using namespace framework;

using PlayerPrefsManager = PlayerPrefsOf<"mergeblock">;
class ResourcesLoader : public ResourcesLoaderOf<ResourcesLoader, ResourceRules{.hasExactKinds = true}> {};
inline const LocalizationOf<PlayerPrefsManager, ResourcesLoader> Localization;
class TextUILocalizator : public LocalizedBy<TextLocalizator, Localization> {};
class ImageUILocalizator : public LocalizedBy<ImageLocalizator, Localization> {};
class LanguageChangerDropdown : public LocalizedBy<LanguageChanger, Localization> {};

// A plain object that goes when the player returns to the hub, and a component that stays.
template <class T>
using Singletion = VisitSingleton<T>;
template <class T>
using Singleton = OwnObjectSingleton<T>;

}  // namespace mergeblock
