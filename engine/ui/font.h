// Fonts: how wide letters are, and their pictures at any size.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/draw/sprite.h"

namespace engine {

// A letter's picture in pixels, as it lies to the right of and around the pen's place on the base line.
struct Glyph {
  Ref<Texture> texture;  // none: nothing to see
  Rect uv;
  Rect place;  // y up
};

class Fonts {
 public:
  Fonts();
  ~Fonts();
  // Numbers of fonts: "title", "text"; unknown names are logged once and give "text".
  int Find(const std::string& name);
  // Letters that a font lacks come from the fallback fonts. All lengths in em.
  float Advance(int font, uint32_t letter);
  float Kerning(int font, uint32_t left, uint32_t right);
  float Ascent(int font);
  float Descent(int font);  // below the base line, positive
  float LineHeight(int font);
  // `rim`: an outline so many pixels wide, hollow.
  const Glyph& Picture(int font, uint32_t letter, int pixels, int rim);

 private:
  struct Data;
  std::unique_ptr<Data> data_;
};

}  // namespace engine
