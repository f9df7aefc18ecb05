// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "framework/audio_controller.h"
#include "framework/data_manager.h"
#include "framework/extensions.h"
#include "framework/hub.h"
#include "framework/localization.h"
#include "framework/player_prefs.h"
#include "kits/arcade/arcade.h"

namespace triviamillion {
using namespace framework;
using arcade::Latest;
using arcade::OneMoreChanceController;

using PlayerPrefsManager = PlayerPrefsOf<"triviamillion">;
using CryptographyManager = CryptographyOf<TextCipher::kAscii>;
using Extensions = ExtensionsOf<ClockStyle::kPlain>;
using DataManager = DataManagerOf<DataSettings{
    .folder = "triviamillion_data", .cipher = TextCipher::kAscii, .setsDamagedAside = true}>;
class ResourcesLoader : public ResourcesLoaderOf<ResourcesLoader> {};
class AudioController : public AudioControllerOf<AudioController, DataManager> {};
inline const LocalizationOf<PlayerPrefsManager, ResourcesLoader> Localization;
class TextUILocalizator : public LocalizedBy<TextLocalizator, Localization> {};
class ImageUILocalizator : public LocalizedBy<ImageLocalizator, Localization> {};
class LanguageChangerDropdown : public LocalizedBy<LanguageChanger, Localization> {};

}  // namespace triviamillion
