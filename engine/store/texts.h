// Many small texts in one file, such as the levels of a game. Each begins with its name:
//
//   # Level_1
//   brake
//   ear|break|bar
//   # Level_2
//
// In a content folder, Levels.texts becomes the text assets Levels/Level_1, Levels/Level_2 …
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct NamedText {
  std::string name, text;  // whole lines
};

std::vector<NamedText> ReadTexts(std::string_view file);
std::string WriteTexts(const std::vector<NamedText>& texts);

}  // namespace engine
