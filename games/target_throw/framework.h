// The puzzle kit as this game knows it, with its own preferences and files.
#pragma once

#include "framework/data_manager.h"
#include "kits/puzzle/puzzle.h"

namespace arrows {
using namespace puzzle;
using PlayerPrefsManager = framework::PlayerPrefsOf<"arrows">;
using DataManager = framework::DataManagerOf<framework::DataSettings{
    .folder = "arrows_data", .cipher = framework::TextCipher::kAscii, .setsDamagedAside = true}>;
}  // namespace arrows
