// The shared classes as a game names them: what stands in its framework.h.
#pragma once

#include "framework/audio_controller.h"
#include "framework/data_manager.h"
#include "framework/localization.h"
#include "framework/player_prefs.h"

namespace duel {
using namespace framework;

using PlayerPrefsManager = PlayerPrefsOf<"duel">;
using DataManager = DataManagerOf<DataSettings{.folder = "duel_data", .cipher = TextCipher::kUtf8}>;
class ResourcesLoader : public ResourcesLoaderOf<ResourcesLoader, ResourceRules{.hasExactKinds = true}> {};
class AudioController : public AudioControllerOf<AudioController, DataManager> {};

inline const LocalizationOf<PlayerPrefsManager, ResourcesLoader> Localization;
class TextUILocalizator : public LocalizedBy<TextLocalizator, Localization> {};
class ImageUILocalizator : public LocalizedBy<ImageLocalizator, Localization> {};
class LanguageChangerDropdown : public LocalizedBy<LanguageChanger, Localization> {};

}  // namespace duel
