#include "engine/ui/text.h"

#include <charconv>

#include "engine/app.h"
#include "engine/core/strings.h"
#include "engine/ui/font.h"

namespace engine {

namespace {

PerApp<std::shared_ptr<Fonts>> fonts;
Fonts& AllFonts() {
  if (!*fonts) fonts = std::make_shared<Fonts>();
  return **fonts;
}

constexpr float kSmallest = 0.8f, kShrinkStep = 0.04f;
constexpr float kLargest = 400;  // pixels; higher letters are enlarged
constexpr uint32_t kEllipsis = 0x2026, kThinSpace = 0x2009;

// A letter or an inline picture with its look.
struct Sign {
  uint32_t letter = 0;
  Ref<Sprite> picture;
  float size = 0;  // in canvas units
  std::optional<Color> color;
};

std::optional<Color> NamedColor(std::string_view name) {
  static const std::map<std::string, Color, std::less<>> kNames = {{"red", Color::Hex(0xD6403F)},
                                                                   {"green", Color::Hex(0x1F8F57)},
                                                                   {"blue", Color::Hex(0x2F96EE)},
                                                                   {"yellow", Color::Hex(0xFFCB3D)},
                                                                   {"white", kWhite},
                                                                   {"black", Color::Hex(0x2B3052)},
                                                                   {"grey", Color::Hex(0x5F6686)},
                                                                   {"orange", Color::Hex(0xFF8A3D)}};
  if (auto found = kNames.find(name); found != kNames.end()) return found->second;
  try {
    return Color::Parse(name);
  } catch (const std::invalid_argument&) {
    return std::nullopt;
  }
}

// The shared ones first: the hub writes in games, too, and its star is the same everywhere.
Ref<Sprite> InlinePicture(const std::string& name) {
  const App& app = App::Current();
  for (const Ref<Package>& package : {app.common, app.scenes->Home()}) {
    if (!package) continue;
    for (const char* folder : {"", "pictures/", "icons/", "pictures/icons/"}) {
      if (Ref<Sprite> sprite = package->Load<Sprite>(folder + name)) return sprite;
    }
  }
  return nullptr;
}

// Reads the marks. Those that are not known stay in the text.
std::vector<Sign> ReadSigns(const Text& text) {
  std::vector<Sign> signs;
  std::vector<std::optional<Color>> colors{std::nullopt};
  std::vector<float> sizes{text.size};
  std::string_view all = text.text;
  for (size_t at = 0; at < all.size();) {
    size_t end = text.richText && all[at] == '<' ? all.find('>', at) : all.npos;
    if (end != all.npos) {
      std::string_view mark = all.substr(at + 1, end - at - 1);
      size_t equals = mark.find('=');
      std::string_view name = mark.substr(0, equals),
                       value = equals == mark.npos ? "" : mark.substr(equals + 1);
      if (value.size() >= 2 && value.front() == '"') value = value.substr(1, value.size() - 2);
      bool isMark = true;
      if (name == "color" && NamedColor(value)) colors.push_back(NamedColor(value));
      else if (name == "/color" && colors.size() > 1) colors.pop_back();
      else if (name == "size" && !value.empty()) {
        float size = text.size;
        std::from_chars(value.data(), value.data() + value.size(), size);
        sizes.push_back(value.back() == '%' ? text.size * size / 100 : size);
      } else if (name == "/size" && sizes.size() > 1) sizes.pop_back();
      else if (name == "sprite") {
        if (Ref<Sprite> picture = InlinePicture(std::string(value)))
          signs.push_back({0, picture, sizes.back(), colors.back()});
      } else isMark = name == "b" || name == "/b" || name == "i" || name == "/i";
      if (isMark) {
        at = end + 1;
        continue;
      }
    }
    uint32_t letter = NextLetter(all, at);
    if (letter != '\r') signs.push_back({letter, nullptr, sizes.back(), colors.back()});
  }
  return signs;
}

bool IsDigit(uint32_t letter) { return letter >= '0' && letter <= '9'; }
// Chinese is broken anywhere.
bool BreaksAnywhere(uint32_t letter) { return letter >= 0x2E80 && letter < 0xFE00; }

}  // namespace

struct Text::Setting {
  // What it was made from.
  std::string text, font;
  float size = 0, lineHeight = 0, letterSpacing = 0;
  Vec2 box;
  Align align = Align::kLeft;
  VerticalAlign verticalAlign = VerticalAlign::kTop;
  bool wraps = false, fits = false, richText = false, fixedDigits = false;
  bool operator==(const Setting& o) const {
    return text == o.text && font == o.font && size == o.size && lineHeight == o.lineHeight &&
           letterSpacing == o.letterSpacing && box == o.box && align == o.align &&
           verticalAlign == o.verticalAlign && wraps == o.wraps && fits == o.fits && richText == o.richText &&
           fixedDigits == o.fixedDigits;
  }

  struct Placed {
    Sign sign;
    Vec2 at;  // of the pen on the base line, from the box's upper left corner
  };
  struct Line {
    size_t from = 0, to = 0;
    float width = 0;
  };
  int face = 0;
  std::vector<Placed> letters;
  Vec2 needed;  // how much room the text takes
  bool isCut = false;

  float Width(const std::vector<Sign>& signs, size_t i) const {
    const Sign& sign = signs[i];
    if (sign.picture)
      return sign.size * sign.picture->size.x / std::max(1.0f, sign.picture->size.y) + letterSpacing;
    float em = 0;
    if (fixedDigits && IsDigit(sign.letter)) em = 0.62f;
    else if (fixedDigits && sign.letter == ':') em = 0.35f;
    else if (sign.letter == kThinSpace) em = 0.2f;
    else em = AllFonts().Advance(face, sign.letter);
    bool isKerned = !fixedDigits && i + 1 < signs.size() && signs[i + 1].letter && !signs[i + 1].picture;
    if (isKerned) em += AllFonts().Kerning(face, sign.letter, signs[i + 1].letter);
    return em * sign.size + letterSpacing;
  }

  std::vector<Line> Break(const std::vector<Sign>& signs, float width) const {
    std::vector<Line> lines{{}};
    size_t lastBlank = 0;
    float widthAtBlank = 0;
    for (size_t i = 0; i < signs.size(); ++i) {
      Line& line = lines.back();
      if (signs[i].letter == '\n') {
        const bool endsInBlank = lastBlank > line.from && lastBlank + 1 == i;
        line.to = endsInBlank ? lastBlank : i;
        if (endsInBlank) line.width = widthAtBlank;
        lines.push_back({i + 1, i + 1, 0});
        lastBlank = 0;
        continue;
      }
      float advance = Width(signs, i);
      bool isBlank = signs[i].letter == ' ';
      if (width > 0 && !isBlank && line.width + advance > width + 0.01f && i > line.from) {
        bool atBlank = lastBlank > line.from;
        size_t from = atBlank ? lastBlank + 1 : i;
        float carried = 0;
        for (size_t k = from; k < i; ++k) carried += Width(signs, k);
        line.to = atBlank ? lastBlank : i;
        if (atBlank) line.width = widthAtBlank;
        lines.push_back({from, from, carried});
        lastBlank = 0;
      }
      if (isBlank || BreaksAnywhere(signs[i].letter)) {
        lastBlank = isBlank ? i : lastBlank;
        widthAtBlank = isBlank ? lines.back().width : widthAtBlank;
      }
      lines.back().width += advance;
      lines.back().to = i + 1;
    }
    return lines;
  }

  void Make(std::vector<Sign> signs) {
    face = AllFonts().Find(font);
    std::vector<Sign> full = signs;
    float height = lineHeight > 0 ? lineHeight : size * AllFonts().LineHeight(face);
    float scale = 1;
    std::vector<Line> lines;
    auto width = [&] {
      float widest = 0;
      for (const Line& line : lines) widest = std::max(widest, line.width);
      return widest;
    };
    bool isBoxed = fits && box.x > 0;
    for (;; scale -= kShrinkStep) {
      signs = full;
      for (Sign& sign : signs) sign.size *= scale;
      lines = Break(signs, wraps ? box.x : 0);
      float lineRoom = std::max(1.0f, std::floor(box.y / (height * scale) + 0.25f));
      bool isWordSplit = false;  // a word that is wider than the box
      for (size_t i = 0; i + 1 < lines.size(); ++i) {
        isWordSplit |=
            lines[i].to == lines[i + 1].from && lines[i].to > 0 && !BreaksAnywhere(signs[lines[i].to].letter);
      }
      bool isFine =
          width() <= box.x + 0.5f && (box.y <= 0 || float(lines.size()) <= lineRoom) && !isWordSplit;
      if (!isBoxed || isFine) break;
      if (scale - kShrinkStep >= kSmallest - 0.001f) continue;
      if (box.y > 0 && float(lines.size()) > lineRoom) {
        lines.resize(size_t(lineRoom));
        isCut = true;
      }
      isCut |= width() > box.x + 0.5f;
      break;
    }
    height *= scale;

    float ascent = AllFonts().Ascent(face) * size * scale, descent = AllFonts().Descent(face) * size * scale;
    float glyphs = ascent + descent, total = height * float(lines.size() - 1) + glyphs;
    needed = {width(), lineHeight > 0 ? std::max(total, height * float(lines.size())) : total};
    float top = 0;
    if (verticalAlign == VerticalAlign::kMiddle) top = (box.y - total) / 2;
    if (verticalAlign == VerticalAlign::kBottom) top = box.y - total;
    if (verticalAlign == VerticalAlign::kBaseline) top = box.y - ascent;
    for (size_t l = 0; l < lines.size(); ++l) {
      Line line = lines[l];
      bool endsInDots = isCut && (l + 1 == lines.size() || line.width > box.x);
      float dots = endsInDots ? AllFonts().Advance(face, kEllipsis) * size * scale : 0;
      while (endsInDots && line.to > line.from && line.width + dots > box.x)
        line.width -= Width(signs, --line.to);
      line.width += dots;
      float x = align == Align::kLeft    ? 0
                : align == Align::kRight ? box.x - line.width
                                         : (box.x - line.width) / 2;
      float y = top + ascent + height * float(l);
      for (size_t i = line.from; i < line.to; ++i) {
        float advance = Width(signs, i), shift = 0;
        if (fixedDigits && (IsDigit(signs[i].letter) || signs[i].letter == ':')) {
          shift = (advance - letterSpacing - AllFonts().Advance(face, signs[i].letter) * signs[i].size) / 2;
        }
        if (signs[i].letter != ' ' && signs[i].letter != kThinSpace)
          letters.push_back({signs[i], {x + shift, y}});
        x += advance;
      }
      if (endsInDots) letters.push_back({{kEllipsis, nullptr, size * scale, {}}, {x, y}});
    }
  }
};

Text::Text() = default;
Text::~Text() = default;

const Text::Setting& Text::Set() const {
  Setting wanted;
  wanted.text = text, wanted.font = font, wanted.size = size, wanted.lineHeight = lineHeight;
  wanted.letterSpacing = letterSpacing, wanted.box = object->Size(), wanted.align = align;
  wanted.verticalAlign = verticalAlign, wanted.wraps = wraps, wanted.fits = fits, wanted.richText = richText;
  wanted.fixedDigits = fixedDigits;
  if (setting_ && *setting_ == wanted) return *setting_;
  wanted.Make(ReadSigns(*this));
  setting_ = std::make_unique<Setting>(std::move(wanted));
  return *setting_;
}

Vec2 Text::PreferredSize() const {
  Setting free;
  free.text = text, free.font = font, free.size = size, free.lineHeight = lineHeight,
  free.letterSpacing = letterSpacing;
  free.wraps = wraps, free.richText = richText, free.fixedDigits = fixedDigits;
  free.box = {wraps ? object->Size().x : 0, 0};
  free.Make(ReadSigns(*this));
  return free.needed;
}
bool Text::IsCut() const { return Set().isCut; }
Rect Text::Bounds() const {
  if (object->HasRect()) return object->LocalRect();
  return Rect::Around({}, Set().needed / 100);
}

void Text::Draw(Painter& painter, Color tint) {
  if (text.empty()) return;
  const Setting& setting = Set();
  // In the world, without a rectangle, a hundred units are one world unit, around the object's place.
  bool isFree = !object->HasRect();
  Matrix matrix =
      isFree ? object->WorldMatrix() * Matrix::Of({}, {}, {0.01f, 0.01f, 1}) : object->WorldMatrix();
  Rect rect = object->LocalRect();
  Vec2 corner = isFree ? Vec2{} : Vec2{rect.x, rect.y + rect.height};
  if (isFree && verticalAlign == VerticalAlign::kTop) corner.y = 0;

  float perUnit = painter.PixelsPerUnit(matrix);
  if (perUnit <= 0) return;
  matrix = painter.SnapToPixels(matrix);
  auto round = [&](float units) { return std::round(units * perUnit) / perUnit; };
  auto paint = [&](Vec2 offset, float rim, std::optional<Color> oneColor) {
    for (const Setting::Placed& letter : setting.letters) {
      Color color = oneColor            ? *oneColor
                    : letter.sign.color ? letter.sign.color->WithAlpha(letter.sign.color->a * tint.a)
                                        : tint;
      Vec2 pen = corner + Vec2{letter.at.x, -letter.at.y} + offset;
      if (letter.sign.picture) {
        const Sprite& picture = *letter.sign.picture;
        float height = letter.sign.size, width = height * picture.size.x / std::max(1.0f, picture.size.y);
        Color own = oneColor ? *oneColor : letter.sign.color ? color : kWhite.WithAlpha(tint.a);
        if (rim == 0)
          DrawSprite(painter, picture, matrix, {pen.x, pen.y - height * 0.14f, width, height}, own);
        continue;
      }
      const float unit = std::min(perUnit, kLargest / letter.sign.size);
      int pixels = std::max(int(std::lround(letter.sign.size * unit)), 4);
      int rimPixels = rim > 0 ? std::max(1, int(std::lround(rim * unit))) : 0;
      const Glyph& glyph = AllFonts().Picture(setting.face, letter.sign.letter, pixels, rimPixels);
      if (!glyph.texture) continue;
      Rect place{round(pen.x) + glyph.place.x / unit, round(pen.y) + glyph.place.y / unit,
                 glyph.place.width / unit, glyph.place.height / unit};
      painter.Quad(glyph.texture.Get(), matrix, place, glyph.uv, color);
    }
  };
  if (shadow != Vec2{}) paint(shadow, 0, shadowColor.WithAlpha(shadowColor.a * tint.a));
  if (outline > 0) paint({}, outline, outlineColor.WithAlpha(outlineColor.a * tint.a));
  if (thicken > 0) paint({}, thicken, std::nullopt);
  paint({}, 0, std::nullopt);
}

REGISTER_ENUM(Text::Align, kLeft, kCenter, kRight);
REGISTER_ENUM(Text::VerticalAlign, kTop, kMiddle, kBottom, kBaseline);
REGISTER(Text, text, font, size, align, verticalAlign, wraps, fits, richText, lineHeight, letterSpacing,
         thicken, outline, outlineColor, shadow, shadowColor, fixedDigits, color, takesTouches, sortingLayer,
         sortingOrder);

}  // namespace engine
