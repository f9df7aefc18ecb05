// The graphics library behind a screen. Only engine/draw includes this.
#pragma once

#include <SDL.h>

#include <memory>

#include "engine/draw/sprite.h"

namespace engine {

// A renderer with the blend modes that the stage paints with. Pixels and colours are premultiplied by their
// opacity, so that filtered edges show no dark fringes and layers can be laid over each other. A renderer
// that can't do so (SDL's own software) gets plain ones, and masks are worked out by the processor.
struct Graphics {
  Graphics(SDL_Window* window, bool waitsForDisplay);
  ~Graphics();
  Graphics(const Graphics&) = delete;

  // The texture on the card, put there or brought up to date if need be; nullptr when it can't be read.
  SDL_Texture* On(const Texture& texture, const std::shared_ptr<Graphics>& self);
  SDL_Texture* NewTarget(int width, int height);
  Picture Read(SDL_Texture* target, SDL_Rect part);  // plain, not premultiplied

  SDL_Renderer* renderer = nullptr;
  bool isPremultiplied = true;
  bool waits = false;  // presenting waits for the display
  float scale = 1;     // of the screen, measured by the one that atlases are drawn for
  SDL_BlendMode over = SDL_BLENDMODE_BLEND;
  SDL_BlendMode keep = SDL_BLENDMODE_BLEND;   // leaves what is there only where it paints
  SDL_BlendMode erase = SDL_BLENDMODE_BLEND;  // takes away where it paints
};

struct Texture::Native {
  Picture picture;
  std::function<std::string(float density)> read;
  SDL_Texture* handle = nullptr;
  std::weak_ptr<Graphics> owner;
  float density = 0;
  SDL_Rect changed{0, 0, 0, 0};
  uint64_t version = 0;  // another one with every change of what lies on the card
  bool isBroken = false;

  void Release() {
    if (handle && !owner.expired()) SDL_DestroyTexture(handle);
    handle = nullptr;
  }
};

}  // namespace engine
