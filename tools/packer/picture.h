// Pictures: SVG and PNG sources as pixels for both densities.
#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "tools/packer/cache.h"

namespace packer {

inline constexpr std::array<float, 2> kDensities{1, 0.5f};
inline constexpr int kLargestPicture = 2036;  // so that it fits on a sheet with its rim

struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;  // rows from the top, colours not multiplied by their opacity

  uint8_t* At(int x, int y) { return &rgba[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
  const uint8_t* At(int x, int y) const { return const_cast<Pixels*>(this)->At(x, y); }
  std::string ToPng() const;
};

// What a source says about its picture without being drawn.
struct PictureFrame {
  engine::Vec2 size;              // in canvas units, which are pixels at density 1
  std::array<float, 4> slices{};  // left, top, right, bottom
  engine::Vec2 pivot{0.5f, 0.5f};
};
PictureFrame ReadPictureFrame(const std::filesystem::path& file);

// The part of a picture that is not empty.
struct DrawnPicture {
  PictureFrame frame;
  int x = 0, y = 0, width = 0, height = 0;  // from the frame's upper left corner; all are even
  std::array<Pixels, 2> pixels;             // of that part, one for each density
  std::string fingerprint;
};
// Throws std::runtime_error that says what is wrong with the file.
DrawnPicture DrawPicture(const std::filesystem::path& file, const Cache& cache);

}  // namespace packer
