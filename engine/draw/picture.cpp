#include "engine/draw/picture.h"

#include <SDL_image.h>

#include <cstring>
#include <memory>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/draw/sprite.h"

namespace engine {

namespace {
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
}

Color Picture::At(int x, int y) const {
  if (x < 0 || y < 0 || x >= width || y >= height) {
    throw std::out_of_range(Join("no pixel ", x, ", ", y, " in ", width, " x ", height));
  }
  const uint8_t* p = &pixels[size_t(y * width + x) * 4];
  return {float(p[0]) / 255, float(p[1]) / 255, float(p[2]) / 255, float(p[3]) / 255};
}

Picture Picture::Cut(int x, int y, int wantedWidth, int wantedHeight) const {
  int left = std::clamp(x, 0, width), top = std::clamp(y, 0, height);
  int right = std::clamp(x + wantedWidth, left, width), bottom = std::clamp(y + wantedHeight, top, height);
  Picture part{right - left, bottom - top, {}};
  part.pixels.reserve(size_t(part.width) * size_t(part.height) * 4);
  for (int row = top; row < bottom; ++row) {
    auto first = pixels.begin() + (long(row) * width + left) * 4;
    part.pixels.insert(part.pixels.end(), first, first + long(part.width) * 4);
  }
  return part;
}

std::string Picture::ToPng() const {
  // Shops refuse pictures that could be transparent.
  bool isOpaque = true;
  for (size_t alpha = 3; alpha < pixels.size(); alpha += 4) isOpaque = isOpaque && pixels[alpha] == 255;
  Surface surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.data()), width, height, 32, width * 4,
                                         isOpaque ? SDL_PIXELFORMAT_XBGR8888 : SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  std::string bytes(size_t(width) * size_t(height) * 4 + 65536, '\0');  // PNG never grows by more
  SDL_RWops* out = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  if (!surface || !out || IMG_SavePNG_RW(surface.get(), out, 0) != 0) {
    if (out) SDL_RWclose(out);
    throw std::runtime_error(Join("the picture can't be written: ", SDL_GetError()));
  }
  bytes.resize(size_t(SDL_RWtell(out)));
  SDL_RWclose(out);
  return bytes;
}

Picture Picture::FromPng(const std::string& bytes) {
  // A few bytes can promise a picture that would fill the memory.
  constexpr uint64_t kMostPixels = 1 << 25;
  uint32_t size[2] = {};  // follows the first 16 bytes
  if (bytes.size() >= 24) std::memcpy(size, bytes.data() + 16, sizeof size);
  if (uint64_t(SDL_SwapBE32(size[0])) * SDL_SwapBE32(size[1]) > kMostPixels)
    throw std::runtime_error("the picture is too large");

  SDL_RWops* in = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  Surface read(in ? IMG_LoadPNG_RW(in) : nullptr, SDL_FreeSurface);
  if (in) SDL_RWclose(in);
  Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                  SDL_FreeSurface);
  if (!surface) throw std::runtime_error(Join("expected a PNG picture: ", SDL_GetError()));
  Picture picture{surface->w, surface->h, {}};
  picture.pixels.reserve(size_t(surface->w) * size_t(surface->h) * 4);
  const auto* row = static_cast<const uint8_t*>(surface->pixels);
  for (int y = 0; y < surface->h; ++y, row += surface->pitch) {
    picture.pixels.insert(picture.pixels.end(), row, row + surface->w * 4);
  }
  return picture;
}

Ref<Sprite> Picture::ToSprite() const {
  auto sprite = New<Sprite>();
  sprite->texture = New<Texture>(*this);
  sprite->uv = {0, 0, 1, 1};
  sprite->size = {float(width), float(height)};
  sprite->trimmed = {0, 0, float(width), float(height)};
  return sprite;
}

}  // namespace engine
