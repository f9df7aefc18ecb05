#include "engine/draw/graphics.h"

#include <stdexcept>

#include "engine/core/log.h"

namespace engine {

namespace {

// RGBA bytes become what the card takes without a further copy: a word with alpha in its highest byte.
void Pack(const uint8_t* from, uint32_t* to, size_t count, bool premultiplied) {
  for (size_t i = 0; i < count; ++i) {
    uint32_t r = from[4 * i], g = from[4 * i + 1], b = from[4 * i + 2], a = from[4 * i + 3];
    uint32_t factor = premultiplied ? a : 255;
    r = (r * factor * 257 + 32768) >> 16;
    g = (g * factor * 257 + 32768) >> 16;
    b = (b * factor * 257 + 32768) >> 16;
    to[i] = a << 24 | r << 16 | g << 8 | b;
  }
}

SDL_Texture* NewTexture(SDL_Renderer* renderer, int width, int height, SDL_TextureAccess access) {
  SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, access, width, height);
  if (!texture) throw std::runtime_error(Join("no texture of ", width, " x ", height, ": ", SDL_GetError()));
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  return texture;
}

}  // namespace

Graphics::Graphics(SDL_Window* window, bool waitsForDisplay) {
  Uint32 vsync = waitsForDisplay ? SDL_RENDERER_PRESENTVSYNC : 0;
  renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | vsync);
  if (!renderer) {
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE | SDL_RENDERER_TARGETTEXTURE);
  }
  if (!renderer) throw std::runtime_error(Join("nothing can draw here: ", SDL_GetError()));
  SDL_RendererInfo info;
  // A driver may say so and not do it: then the library waits itself, in whole milliseconds.
  const bool isPretended = SDL_GL_GetCurrentContext() && SDL_GL_GetSwapInterval() == 0;
  waits =
      SDL_GetRendererInfo(renderer, &info) == 0 && (info.flags & SDL_RENDERER_PRESENTVSYNC) && !isPretended;

  auto mode = [](SDL_BlendFactor source, SDL_BlendFactor target) {
    return SDL_ComposeCustomBlendMode(source, target, SDL_BLENDOPERATION_ADD, source, target,
                                      SDL_BLENDOPERATION_ADD);
  };
  SDL_BlendMode wanted = mode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
  isPremultiplied = SDL_SetRenderDrawBlendMode(renderer, wanted) == 0;
  if (isPremultiplied) over = wanted;
  keep = mode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA);
  erase = mode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
}
Graphics::~Graphics() { SDL_DestroyRenderer(renderer); }

SDL_Texture* Graphics::NewTarget(int width, int height) {
  SDL_Texture* target = NewTexture(renderer, width, height, SDL_TEXTUREACCESS_TARGET);
  SDL_SetTextureBlendMode(target, over);
  return target;
}

SDL_Texture* Graphics::On(const Texture& texture, const std::shared_ptr<Graphics>& self) {
  Texture::Native& native = *texture.native;
  if (native.owner.lock() != self) {
    native.Release();
    native.owner = self;
  }
  constexpr float kSmall = 0.65f;  // up to this size the small atlases are sharp
  const float density = scale * texture.enlarged * texture.zoom <= kSmall ? 0.5f : 1;
  bool fits = native.handle && (!native.read || native.density == density);
  if (native.isBroken || (fits && native.changed.w == 0)) return native.handle;

  static uint64_t versions = 0;
  native.version = ++versions;
  native.isBroken = !Guarded("texture", [&] {
    std::vector<uint32_t> words;
    if (!fits) {
      native.Release();
      Picture read = native.read ? Picture::FromPng(native.read(density)) : Picture();
      const Picture& picture = native.read ? read : native.picture;
      native.handle = NewTexture(renderer, picture.width, picture.height, SDL_TEXTUREACCESS_STATIC);
      SDL_SetTextureBlendMode(native.handle, over);
      native.density = density;
      words.resize(size_t(picture.width) * size_t(picture.height));
      Pack(picture.pixels.data(), words.data(), words.size(), isPremultiplied);
      SDL_UpdateTexture(native.handle, nullptr, words.data(), picture.width * 4);
    } else {
      const SDL_Rect& part = native.changed;
      words.resize(size_t(part.w) * size_t(part.h));
      for (int y = 0; y < part.h; ++y) {
        size_t first = size_t(part.y + y) * size_t(native.picture.width) + size_t(part.x);
        Pack(&native.picture.pixels[first * 4], &words[size_t(y) * size_t(part.w)], size_t(part.w),
             isPremultiplied);
      }
      SDL_UpdateTexture(native.handle, &part, words.data(), part.w * 4);
    }
    native.changed = {0, 0, 0, 0};
  });
  return native.handle;
}

Picture Graphics::Read(SDL_Texture* target, SDL_Rect part) {
  Picture picture{part.w, part.h, std::vector<uint8_t>(size_t(part.w) * size_t(part.h) * 4)};
  SDL_Texture* before = SDL_GetRenderTarget(renderer);
  SDL_SetRenderTarget(renderer, target);
  if (SDL_RenderReadPixels(renderer, &part, SDL_PIXELFORMAT_RGBA32, picture.pixels.data(), part.w * 4)) {
    LogError("the picture can't be read back: ", SDL_GetError());
  }
  SDL_SetRenderTarget(renderer, before);
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    int alpha = picture.pixels[i + 3];
    if (alpha == 255 || alpha == 0) continue;
    for (size_t c = i; c < i + 3; ++c) {
      picture.pixels[c] = uint8_t(std::min(255, (picture.pixels[c] * 255 + alpha / 2) / alpha));
    }
  }
  return picture;
}

// --- Textures ---

namespace {
int textureCount = 0;
}
int Texture::Count() { return textureCount; }

Texture::Texture(Picture picture)
    : pixels{float(picture.width), float(picture.height)}, native(std::make_unique<Native>()) {
  ++textureCount;
  native->picture = std::move(picture);
}
Texture::Texture(Vec2 pixels, std::function<std::string(float density)> read)
    : pixels(pixels), native(std::make_unique<Native>()) {
  ++textureCount;
  native->read = std::move(read);
}
Texture::~Texture() {
  native->Release();
  --textureCount;
}

void Texture::Change(int x, int y, const Picture& part) {
  Picture& whole = native->picture;
  int width = std::min(part.width, whole.width - x), height = std::min(part.height, whole.height - y);
  if (x < 0 || y < 0 || width <= 0 || height <= 0) return;
  for (int row = 0; row < height; ++row) {
    std::copy_n(&part.pixels[size_t(row * part.width) * 4], size_t(width) * 4,
                &whole.pixels[size_t((y + row) * whole.width + x) * 4]);
  }
  SDL_Rect rect{x, y, width, height};
  SDL_UnionRect(&native->changed, &rect, &native->changed);
}

}  // namespace engine
