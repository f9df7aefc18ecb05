// What the level editors of games share. An editor is a tool for developers: ./play GAME --scene Editor.
#pragma once

#include "kits/puzzle/cutils.h"

namespace puzzle {

// Texts of levels. What an editor has written is found before that of the package, and stands in the game's
// own folder, from which the next build packs it.
struct LevelTexts {
  static std::string Read(const std::string& path);  // "Easy/12"; empty when there is no such text
  // Into `content`, the game's folder of sources, where that exists ("Easy.texts"): an installed game keeps
  // it for this run. Throws when it can't be written.
  static void Write(const std::string& content, const std::string& path, const std::string& text);
};

int NumberIn(const Ref<TextField>& field, int otherwise = 0);

}  // namespace puzzle
