// A short text that a template can take: PlayerPrefsOf<"duel">.
#pragma once

#include <string_view>

namespace framework {

struct Name {
  char text[32]{};

  consteval Name(const char* from) {
    for (int i = 0; from[i]; ++i) text[i] = from[i];
  }
  constexpr operator std::string_view() const { return text; }
};

}  // namespace framework
