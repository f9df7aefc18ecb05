// All words of the game, by their names.
#pragma once

#include "games/move_lines/framework.h"

namespace line {

struct LanguageManager {
  static std::string GetText(std::string_view key);  // empty when there is none
};

// Puts the text of that name on its object: on its own text or the first one below.
class LanguageText : public Component {
 public:
  std::string key;
  void OnStart() override;
};

}  // namespace line
