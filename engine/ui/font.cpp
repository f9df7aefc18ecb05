#include "engine/ui/font.h"

#include <SDL_ttf.h>

#include <array>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/data.h"

namespace engine {

namespace {

constexpr int kMeasure = 200;  // pixels at which widths are taken
constexpr int kSheet = 1024;   // pixels of a sheet of letters
constexpr size_t kMostSheets = 6;

struct Face {
  const char* name;
  std::array<const char*, 3> files;  // the first that exists
};
// The named ones, then the fallbacks in their order: Cyrillic, signs and card suits, Chinese.
constexpr Face kFaces[] = {
    {"title", {"quicksand/Quicksand-Bold.ttf"}}, {"text", {"lato/Lato-Bold.ttf"}},
    {"light", {"lato/Lato-Regular.ttf"}},        {"", {"dejavu/DejaVuSans-Bold.ttf"}},
    {"", {"droid/DroidSansFallbackFull.ttf"}},
};
constexpr int kFaceCount = int(std::size(kFaces));
constexpr const char* kFolder = "/usr/share/fonts/truetype/";

}  // namespace

struct Fonts::Data {
  struct Sized {
    TTF_Font* font = nullptr;
    int pixels = kMeasure;
  };
  std::array<Sized, kFaceCount> fonts;
  struct Key {
    int face;
    uint32_t letter;
    int pixels, rim;
    auto operator<=>(const Key&) const = default;
  };
  std::map<Key, Glyph> glyphs;
  struct Sheet {
    Ref<Texture> texture;
    int x = 0, y = 0, rowHeight = 0;
  };
  std::vector<Sheet> sheets;
  std::map<std::pair<int, uint32_t>, int> faceOf;
  std::map<std::pair<int, uint32_t>, float> advances;
  std::set<std::string> unknown;

  // Each file is opened once, and takes on the size that is asked for.
  TTF_Font* Open(int face, int pixels) {
    auto& [font, size] = fonts[size_t(face)];
    if (!font) {
      for (const char* file : kFaces[face].files) {
        if (file && (font = TTF_OpenFont((std::string(kFolder) + file).c_str(), kMeasure))) break;
      }
      if (!font)
        throw std::runtime_error(Join("the font ", kFolder, kFaces[face].files[0], " can't be opened"));
      TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    }
    if (pixels != size) TTF_SetFontSize(font, size = pixels);
    return font;
  }
  // The font's own face if it has the letter, else the first fallback that does.
  int FaceFor(int font, uint32_t letter) {
    auto [found, isNew] = faceOf.try_emplace({font, letter}, font);
    if (!isNew) return found->second;
    for (int face : {font, 1, 3, 4}) {
      if (TTF_GlyphIsProvided32(Open(face, kMeasure), letter)) return found->second = face;
    }
    return font;
  }
  Glyph Make(const Key& key);
};

Fonts::Fonts() : data_(std::make_unique<Data>()) {
  if (!TTF_WasInit() && TTF_Init() != 0) throw std::runtime_error(Join("no fonts: ", TTF_GetError()));
}
Fonts::~Fonts() {
  for (const Data::Sized& sized : data_->fonts) {
    if (sized.font) TTF_CloseFont(sized.font);
  }
}

int Fonts::Find(const std::string& name) {
  for (int i = 0; i < kFaceCount; ++i) {
    if (name == kFaces[i].name) return i;
  }
  if (data_->unknown.insert(name).second) LogWarning("there is no font \"", name, "\"");
  return 1;
}

float Fonts::Advance(int font, uint32_t letter) {
  auto [found, isNew] = data_->advances.try_emplace({font, letter}, 0.0f);
  if (isNew) {
    int advance = 0;
    TTF_GlyphMetrics32(data_->Open(data_->FaceFor(font, letter), kMeasure), letter, nullptr, nullptr, nullptr,
                       nullptr, &advance);
    found->second = float(advance) / kMeasure;
  }
  return found->second;
}
float Fonts::Kerning(int font, uint32_t left, uint32_t right) {
  int face = data_->FaceFor(font, left);
  if (face != data_->FaceFor(font, right)) return 0;
  return float(TTF_GetFontKerningSizeGlyphs32(data_->Open(face, kMeasure), left, right)) / kMeasure;
}
float Fonts::Ascent(int font) { return float(TTF_FontAscent(data_->Open(font, kMeasure))) / kMeasure; }
float Fonts::Descent(int font) { return float(-TTF_FontDescent(data_->Open(font, kMeasure))) / kMeasure; }
float Fonts::LineHeight(int font) { return float(TTF_FontLineSkip(data_->Open(font, kMeasure))) / kMeasure; }

const Glyph& Fonts::Picture(int font, uint32_t letter, int pixels, int rim) {
  Data::Key key{data_->FaceFor(font, letter), letter, pixels, rim};
  auto found = data_->glyphs.find(key);
  if (found != data_->glyphs.end()) return found->second;
  if (data_->sheets.size() > kMostSheets) {  // sizes that passed in a motion: begin anew
    data_->sheets.clear();
    data_->glyphs.clear();
  }
  return data_->glyphs[key] = data_->Make(key);
}

Glyph Fonts::Data::Make(const Key& key) {
  TTF_Font* font = Open(key.face, key.pixels);
  TTF_SetFontOutline(font, key.rim);
  SDL_Surface* drawn = TTF_RenderGlyph32_Blended(font, key.letter, {255, 255, 255, 255});
  TTF_SetFontOutline(font, 0);
  SDL_Surface* surface = drawn ? SDL_ConvertSurfaceFormat(drawn, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(drawn);
  if (!surface) return {};

  // Only the rows and columns that hold something.
  auto alpha = [&](int x, int y) {
    return static_cast<const uint8_t*>(surface->pixels)[y * surface->pitch + x * 4 + 3];
  };
  int left = surface->w, right = -1, top = surface->h, bottom = -1;
  for (int y = 0; y < surface->h; ++y) {
    for (int x = 0; x < surface->w; ++x) {
      if (!alpha(x, y)) continue;
      left = std::min(left, x), right = std::max(right, x), top = std::min(top, y),
      bottom = std::max(bottom, y);
    }
  }
  Glyph glyph;
  if (right >= left) {
    engine::Picture picture{right - left + 1, bottom - top + 1, {}};
    picture.pixels.resize(size_t(picture.width * picture.height * 4), 255);
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x)
        picture.pixels[size_t(y * picture.width + x) * 4 + 3] = alpha(left + x, top + y);
    }
    if (sheets.empty() || sheets.back().x + picture.width + 1 > kSheet) {
      if (!sheets.empty())
        sheets.back().x = 0, sheets.back().y += sheets.back().rowHeight + 1, sheets.back().rowHeight = 0;
    }
    if (sheets.empty() || sheets.back().y + picture.height > kSheet) {
      engine::Picture empty{kSheet, kSheet, std::vector<uint8_t>(size_t(kSheet) * kSheet * 4, 0)};
      sheets.push_back({New<Texture>(std::move(empty))});
    }
    Sheet& sheet = sheets.back();
    sheet.texture->Change(sheet.x, sheet.y, picture);
    int minX = 0;
    TTF_GlyphMetrics32(font, key.letter, &minX, nullptr, nullptr, nullptr, nullptr);
    glyph.texture = sheet.texture;
    glyph.uv = {float(sheet.x) / kSheet, float(sheet.y) / kSheet, float(picture.width) / kSheet,
                float(picture.height) / kSheet};
    float ascent = float(TTF_FontAscent(font) + key.rim);
    glyph.place = {float(std::min(minX, 0) - key.rim + left), ascent - float(bottom + 1),
                   float(picture.width), float(picture.height)};
    sheet.x += picture.width + 1;
    sheet.rowHeight = std::max(sheet.rowHeight, picture.height);
  }
  SDL_FreeSurface(surface);
  return glyph;
}

}  // namespace engine
