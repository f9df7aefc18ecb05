// Lists as single texts, which is how the preferences keep them: PlayerPrefsManager::SetStringArray(...).
// What can't be written or read is logged with the key.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace framework {

struct StringListText {
  // None when an item is longer than 255 UTF-16 units.
  static std::optional<std::string> Of(const std::vector<std::string>& items, std::string_view key);
  static std::vector<std::string> Read(std::string_view text, std::string_view key);  // damaged: empty
};
struct BoolListText {
  static std::string Of(const std::vector<bool>& items);
  static std::vector<bool> Read(std::string_view text, std::string_view key);
};

}  // namespace framework
