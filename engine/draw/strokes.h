// A picture as the graphics library is told to paint it. Only engine/draw includes this.
#pragma once

#include <memory>
#include <vector>

#include "engine/draw/graphics.h"

namespace engine {

// Collected before the first of them is painted: so what the window shows already is painted no second time.
// The first one is the ground: it fills the whole picture.
struct Strokes {
  // Triangles that share a texture and a clip. Without any, the whole clip: with what lies there on a texture
  // of the same size, or in one colour.
  struct Stroke {
    SDL_Texture *target, *texture;  // none: the window, and plain colours
    SDL_Rect clip;
    SDL_BlendMode blend;
    SDL_Color color;
    int vertices = 0, indices = 0;  // how many
    uint64_t version = 0;           // of the texture's pixels
  };
  std::vector<Stroke> strokes;
  std::vector<SDL_Vertex> vertices;  // of one stroke after the other, and room for more
  std::vector<int> indices;          // count from the stroke's first vertex

  bool operator==(const Strokes& other) const;
  void Paint(const std::shared_ptr<Graphics>& graphics) const;
};

}  // namespace engine
