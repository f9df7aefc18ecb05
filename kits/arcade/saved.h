// What the running game keeps over restarts: small values by name.
//
// Keeper, plane and block placement share one set, and with it their best score and their points. Any other
// game has its own: its package.yaml says `preferences: ten`, the prefix of its PlayerPrefsManager.
#pragma once

#include <string>
#include <string_view>

namespace arcade {

int SavedInt(std::string_view key);  // 0 when there is none
void SaveInt(std::string_view key, int value);
std::string SavedText(std::string_view key, std::string_view fallback = {});
void SaveText(std::string_view key, std::string_view value);

}  // namespace arcade
