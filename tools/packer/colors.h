// The house's colours by name, and those of a game's theme.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/math.h"
#include "tools/packer/source.h"

namespace packer {

// Names are the same in any case, with blanks, hyphens or without: "ink soft", "inkSoft".
class Colors {
 public:
  // From colors.yaml. `theme` is the accent family that "light", "dark", "tint", "label", "soft" and
  // "softLip" name; without one they are the hub's.
  Colors(const Value& source, const Value* theme, Mistakes& mistakes);

  // "#RRGGBB", "#RRGGBBAA" or a name, each with an opacity behind it if wanted ("ink 50%"); as "#RRGGBBAA".
  std::optional<std::string> Find(std::string_view text) const;
  const Data& ThemeAsData() const { return theme_; }  // {light: "#RRGGBBAA", ...}
  const Data& AllAsData() const { return all_; }

 private:
  void Add(const std::string& name, engine::Color color);
  std::map<std::string, std::string> byName_;  // in lower case without blanks and hyphens
  Data all_ = Data::object();
  Data theme_ = Data::object();
};

}  // namespace packer
