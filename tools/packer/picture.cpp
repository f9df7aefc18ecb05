#include "tools/packer/picture.h"

#include <librsvg/rsvg.h>
#include <png.h>
#include <zlib.h>

#include <cmath>
#include <cstring>
#include <memory>
#include <set>

#include "engine/core/log.h"
#include "engine/store/files.h"

namespace packer {

namespace fs = std::filesystem;
using engine::Join;
using engine::Vec2;

namespace {

// Pixels around a picture that are drawn too: the rim that keeps turned and scaled edges smooth.
constexpr int kRim = 2;

struct Unref {
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* context) const { cairo_destroy(context); }
  void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
  void operator()(GFile* file) const { g_object_unref(file); }
  void operator()(GError* error) const { g_error_free(error); }
};
template <class T>
using Owned = std::unique_ptr<T, Unref>;

int Even(float length) { return int(std::ceil(length / 2)) * 2; }

std::vector<float> ReadNumbers(const std::string& text) {
  std::vector<float> numbers;
  const char* at = text.c_str();
  while (*at) {
    char* end;
    float number = std::strtof(at, &end);
    if (end == at) ++at;
    else numbers.push_back(number), at = end;
  }
  return numbers;
}

// The text in quotes behind the next `name="` from a place on, which moves behind it.
std::string NextAttribute(std::string_view text, const std::string& name, size_t& at) {
  while ((at = text.find(name, at)) != text.npos) {
    const bool isWhole = at > 0 && (std::isspace(uint8_t(text[at - 1])) || text[at - 1] == ':');
    at += name.size();
    size_t quote = text.find_first_not_of(" \t\r\n=", at);
    if (!isWhole || quote == text.npos || (text[quote] != '"' && text[quote] != '\'')) continue;
    size_t end = text.find(text[quote], quote + 1);
    if (end == text.npos) break;
    at = end;
    return std::string(text.substr(quote + 1, end - quote - 1));
  }
  at = text.npos;
  return {};
}

// An attribute of the outermost <svg>.
std::string Attribute(const std::string& svg, const std::string& name) {
  size_t begin = svg.find("<svg"), at = 0;
  if (begin == svg.npos) return {};
  return NextAttribute(std::string_view(svg).substr(begin, svg.find('>', begin) - begin), name, at);
}

PictureFrame FrameOfSvg(const std::string& svg) {
  PictureFrame frame;
  std::vector<float> box = ReadNumbers(Attribute(svg, "viewBox"));
  if (box.size() == 4) frame.size = {box[2], box[3]};
  for (auto [name, length] : {std::pair{"width", &frame.size.x}, std::pair{"height", &frame.size.y}}) {
    std::string text = Attribute(svg, name);
    if (!text.empty() && text.back() != '%') *length = std::strtof(text.c_str(), nullptr);
  }
  if (frame.size.x <= 0 || frame.size.y <= 0)
    throw std::runtime_error("expected a width and height or a viewBox on <svg>");
  std::vector<float> slices = ReadNumbers(Attribute(svg, "data-slices"));
  if (slices.size() == 4) std::copy_n(slices.begin(), 4, frame.slices.begin());
  else if (!slices.empty()) throw std::runtime_error("expected data-slices=\"left top right bottom\"");
  std::vector<float> pivot = ReadNumbers(Attribute(svg, "data-pivot"));
  if (pivot.size() == 2) frame.pivot = {pivot[0], pivot[1]};
  else if (!pivot.empty()) throw std::runtime_error("expected data-pivot=\"x y\"");
  return frame;
}

PictureFrame FrameOfPng(const std::string& png) {
  if (png.size() < 24 || png.compare(1, 3, "PNG") != 0) throw std::runtime_error("expected a PNG picture");
  auto number = [&](size_t at) {
    int value = 0;
    for (size_t i = at; i < at + 4; ++i) value = value << 8 | uint8_t(png[i]);
    return float(value);
  };
  PictureFrame frame;
  frame.size = {number(16), number(20)};
  return frame;
}

// The source with every file that it takes shapes from.
std::string WithItsSources(const fs::path& file, std::set<fs::path>& seen) {
  if (!seen.insert(file.lexically_normal()).second || !fs::exists(file)) return {};
  std::string text = engine::ReadFile(file.string());
  std::string all = text;
  for (size_t at = 0; at != text.npos;) {
    const std::string reference = NextAttribute(text, "href", at);
    const size_t hash = reference.find(".svg#");
    if (hash != reference.npos)
      all += WithItsSources(file.parent_path() / reference.substr(0, hash + 4), seen);
  }
  return all;
}

// Straight colours. Transparent pixels take the colour of their neighbours, so that filtering between them
// shows no dark fringe.
Pixels Straight(cairo_surface_t* surface) {
  cairo_surface_flush(surface);
  Pixels pixels{cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface), {}};
  pixels.rgba.resize(size_t(pixels.width) * size_t(pixels.height) * 4);
  const uint8_t* data = cairo_image_surface_get_data(surface);
  const int stride = cairo_image_surface_get_stride(surface);
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      uint32_t argb;
      std::memcpy(&argb, data + y * stride + x * 4, 4);
      const uint32_t alpha = argb >> 24;
      uint8_t* to = pixels.At(x, y);
      to[3] = uint8_t(alpha);
      for (int i = 0; alpha > 0 && i < 3; ++i) {
        to[i] = uint8_t(std::min(255u, ((argb >> (16 - 8 * i) & 255) * 255 + alpha / 2) / alpha));
      }
    }
  }
  std::vector<uint8_t> isColored(size_t(pixels.width) * size_t(pixels.height));
  for (size_t i = 0; i < isColored.size(); ++i) isColored[i] = pixels.rgba[i * 4 + 3] > 0;
  for (int pass = 0; pass < 2; ++pass) {
    std::vector<uint8_t> next = isColored;
    for (int y = 0; y < pixels.height; ++y) {
      for (int x = 0; x < pixels.width; ++x) {
        const size_t index = size_t(y) * size_t(pixels.width) + size_t(x);
        if (isColored[index]) continue;
        int sum[3] = {}, count = 0;
        for (int v = std::max(0, y - 1); v <= std::min(pixels.height - 1, y + 1); ++v) {
          for (int u = std::max(0, x - 1); u <= std::min(pixels.width - 1, x + 1); ++u) {
            if (!isColored[size_t(v) * size_t(pixels.width) + size_t(u)]) continue;
            for (int i = 0; i < 3; ++i) sum[i] += pixels.At(u, v)[i];
            ++count;
          }
        }
        if (count == 0) continue;
        for (int i = 0; i < 3; ++i) pixels.At(x, y)[i] = uint8_t(sum[i] / count);
        next[index] = 1;
      }
    }
    isColored = std::move(next);
  }
  return pixels;
}

Pixels Cut(const Pixels& from, int x, int y, int width, int height) {
  Pixels part{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
  for (int row = 0; row < height; ++row) std::memcpy(part.At(0, row), from.At(x, y + row), size_t(width) * 4);
  return part;
}

// Draws a source on a sheet whose upper left corner lies `kRim` outside of the frame.
class Drawer {
 public:
  Drawer(const fs::path& file, const PictureFrame& frame) : size_(frame.size) {
    GError* error = nullptr;
    if (file.extension() == ".png") {
      png_.reset(cairo_image_surface_create_from_png(file.c_str()));
      if (cairo_surface_status(png_.get())) throw std::runtime_error("expected a PNG picture");
      return;
    }
    Owned<GFile> source(g_file_new_for_path(file.c_str()));
    svg_.reset(rsvg_handle_new_from_gfile_sync(source.get(), RSVG_HANDLE_FLAGS_NONE, nullptr, &error));
    Throw(error);
    // Blurred in linear light, dark shadows show rings: eight bits are too few for them.
    constexpr std::string_view kStyle = "* { color-interpolation-filters: sRGB }";
    rsvg_handle_set_stylesheet(svg_.get(), reinterpret_cast<const uint8_t*>(kStyle.data()), kStyle.size(),
                               &error);
    Throw(error);
  }

  Owned<cairo_surface_t> Draw(float density) const {
    const int width = int(float(Even(size_.x) + 2 * kRim) * density);
    const int height = int(float(Even(size_.y) + 2 * kRim) * density);
    Owned<cairo_surface_t> sheet(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    Owned<cairo_t> context(cairo_create(sheet.get()));
    cairo_scale(context.get(), density, density);
    cairo_translate(context.get(), kRim, kRim);
    if (png_) {
      cairo_set_source_surface(context.get(), png_.get(), 0, 0);
      cairo_pattern_set_filter(cairo_get_source(context.get()), CAIRO_FILTER_GOOD);
      cairo_paint(context.get());
    } else {
      GError* error = nullptr;
      RsvgRectangle viewport{0, 0, size_.x, size_.y};
      rsvg_handle_render_document(svg_.get(), context.get(), &viewport, &error);
      Throw(error);
    }
    return sheet;
  }

 private:
  static void Throw(GError* error) {
    if (!error) return;
    Owned<GError> owned(error);
    throw std::runtime_error(error->message);
  }
  Vec2 size_;
  Owned<cairo_surface_t> png_;
  Owned<RsvgHandle> svg_;
};

struct Box {
  int left, top, right, bottom;
};

// Where it is not empty, with a rim around it; even numbers.
Box FindContent(const Pixels& pixels) {
  Box box{pixels.width, pixels.height, 0, 0};
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      if (pixels.At(x, y)[3] == 0) continue;
      box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1),
             std::max(box.bottom, y + 1)};
    }
  }
  if (box.right == 0) return {0, 0, 2, 2};  // an empty picture
  return {std::max(0, box.left - kRim) / 2 * 2, std::max(0, box.top - kRim) / 2 * 2,
          std::min(pixels.width, (box.right + kRim + 1) / 2 * 2),
          std::min(pixels.height, (box.bottom + kRim + 1) / 2 * 2)};
}

// A picture that is solid up to an edge of its frame ends there without a rim: set side by side, such
// pictures show no gap.
Box WithoutSolidSides(Box box, const Pixels& pixels, Vec2 size) {
  const int left = kRim, top = kRim, right = kRim + int(size.x) - 1, bottom = kRim + int(size.y) - 1;
  auto isSolid = [&](int x0, int y0, int x1, int y1) {
    for (int y = y0; y <= y1; ++y) {
      for (int x = x0; x <= x1; ++x) {
        if (pixels.At(x, y)[3] != 255) return false;
      }
    }
    return true;
  };
  if (isSolid(left, top, left, bottom)) box.left = kRim;
  if (isSolid(left, top, right, top)) box.top = kRim;
  if (isSolid(right, top, right, bottom)) box.right = std::min(box.right, kRim + Even(size.x));
  if (isSolid(left, bottom, right, bottom)) box.bottom = std::min(box.bottom, kRim + Even(size.y));
  return box;
}

// The frame's last pixels once more where a solid side ends on an odd one.
void FillOddEdge(Pixels& pixels, const Box& box, Vec2 size) {
  const int right = kRim + int(size.x), bottom = kRim + int(size.y);
  if (box.right == right + 1) {
    for (int y = 0; y < pixels.height; ++y) std::memcpy(pixels.At(right, y), pixels.At(right - 1, y), 4);
  }
  if (box.bottom == bottom + 1)
    std::memcpy(pixels.At(0, bottom), pixels.At(0, bottom - 1), size_t(pixels.width) * 4);
}

// --- Drawn pictures as bytes, for the cache ---

std::string Pack(const DrawnPicture& picture) {
  std::string raw;
  for (int number : {picture.x, picture.y, picture.width, picture.height}) {
    raw.append(reinterpret_cast<const char*>(&number), sizeof number);
  }
  for (const Pixels& pixels : picture.pixels) {
    raw.append(reinterpret_cast<const char*>(pixels.rgba.data()), pixels.rgba.size());
  }
  uLongf length = compressBound(raw.size());
  std::string packed(length, 0);
  compress2(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(raw.data()),
            raw.size(), 1);
  packed.resize(length);
  uint64_t size = raw.size();
  return packed.append(reinterpret_cast<const char*>(&size), sizeof size);
}

void Unpack(const std::string& packed, DrawnPicture& picture) {
  uint64_t size;
  std::memcpy(&size, packed.data() + packed.size() - sizeof size, sizeof size);
  std::string raw(size, 0);
  uLongf length = size;
  if (uncompress(reinterpret_cast<Bytef*>(raw.data()), &length, reinterpret_cast<const Bytef*>(packed.data()),
                 packed.size() - sizeof size) != Z_OK) {
    throw std::runtime_error("the cache of drawn pictures is broken: delete it");
  }
  const char* at = raw.data();
  for (int* number : {&picture.x, &picture.y, &picture.width, &picture.height}) {
    std::memcpy(number, at, sizeof *number);
    at += sizeof *number;
  }
  for (size_t i = 0; i < kDensities.size(); ++i) {
    Pixels& pixels = picture.pixels[i];
    pixels.width = int(float(picture.width) * kDensities[i]);
    pixels.height = int(float(picture.height) * kDensities[i]);
    pixels.rgba.resize(size_t(pixels.width) * size_t(pixels.height) * 4);
    std::memcpy(pixels.rgba.data(), at, pixels.rgba.size());
    at += pixels.rgba.size();
  }
}

std::string DrawAndPack(const fs::path& file, const PictureFrame& frame) {
  Drawer drawer(file, frame);
  std::array<Pixels, 2> sheets;
  for (size_t i = 0; i < sheets.size(); ++i) sheets[i] = Straight(drawer.Draw(kDensities[i]).get());
  Box box = WithoutSolidSides(FindContent(sheets[0]), sheets[0], frame.size);
  FillOddEdge(sheets[0], box, frame.size);
  DrawnPicture drawn;
  drawn.x = box.left - kRim, drawn.y = box.top - kRim;
  drawn.width = box.right - box.left, drawn.height = box.bottom - box.top;
  for (size_t i = 0; i < sheets.size(); ++i) {
    auto scaled = [&](int length) { return int(float(length) * kDensities[i]); };
    drawn.pixels[i] =
        Cut(sheets[i], scaled(box.left), scaled(box.top), scaled(drawn.width), scaled(drawn.height));
  }
  return Pack(drawn);
}

}  // namespace

PictureFrame ReadPictureFrame(const fs::path& file) {
  std::string bytes = engine::ReadFile(file.string());
  return file.extension() == ".png" ? FrameOfPng(bytes) : FrameOfSvg(bytes);
}

DrawnPicture DrawPicture(const fs::path& file, const Cache& cache) {
  DrawnPicture picture;
  picture.frame = ReadPictureFrame(file);
  if (std::max(picture.frame.size.x, picture.frame.size.y) > kLargestPicture) {
    throw std::runtime_error(Join("expected a picture of at most ", kLargestPicture, " pixels, found ",
                                  picture.frame.size.x, " x ", picture.frame.size.y));
  }
  std::set<fs::path> seen;
  std::string source = WithItsSources(file, seen);
  picture.fingerprint = Fingerprint(source);
  Unpack(cache.Get("picture" + source, [&] { return DrawAndPack(file, picture.frame); }), picture);
  return picture;
}

std::string Pixels::ToPng() const {
  std::string bytes;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  png_set_write_fn(
      png, &bytes,
      [](png_structp writer, png_bytep data, size_t length) {
        static_cast<std::string*>(png_get_io_ptr(writer))->append(reinterpret_cast<char*>(data), length);
      },
      nullptr);
  png_set_IHDR(png, info, uint32_t(width), uint32_t(height), 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  // Flat colours pack best without much searching.
  png_set_compression_level(png, 5);
  png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE | PNG_FILTER_UP);
  png_write_info(png, info);
  for (int y = 0; y < height; ++y) png_write_row(png, At(0, y));
  png_write_end(png, nullptr);
  png_destroy_write_struct(&png, &info);
  return bytes;
}

}  // namespace packer
