// How the catalogue writes the names of games.
#pragma once

#include <algorithm>
#include <cctype>
#include <string>

namespace kivora {

inline std::string UpperCase(std::string name) {
  std::transform(name.begin(), name.end(), name.begin(),
                 [](unsigned char c) { return char(std::toupper(c)); });
  return name;
}

}  // namespace kivora
