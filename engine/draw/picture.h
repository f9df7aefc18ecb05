// Pictures in memory: what was drawn, as pixels and as PNG.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/ref.h"

namespace engine {

class Sprite;

struct Picture {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;  // RGBA rows from the top

  Color At(int x, int y) const;  // from the upper left corner
  Picture Cut(int x, int y, int width, int height) const;
  std::string ToPng() const;
  static Picture FromPng(const std::string& bytes);  // throws std::runtime_error
  Ref<Sprite> ToSprite() const;                      // to show it in an Image
};

}  // namespace engine
