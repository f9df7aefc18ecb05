// Puts many pictures on few sheets.
#pragma once

#include <string>
#include <vector>

#include "tools/packer/picture.h"

namespace packer {

struct AtlasPlace {
  int atlas = 0, x = 0, y = 0;  // in pixels at density 1; even
};
struct AtlasSheet {
  int width = 0, height = 0;
};
struct AtlasPlan {
  std::vector<AtlasPlace> places;  // as the pictures were given
  std::vector<AtlasSheet> sheets;
};

inline constexpr int kLargestAtlas = 2048;
inline constexpr int kGutter = 2;  // around each picture, filled with its edges' colours

AtlasPlan PlanAtlases(const std::vector<DrawnPicture>& pictures);
// One sheet as PNG, for one of the densities.
std::string DrawAtlas(const std::vector<DrawnPicture>& pictures, const AtlasPlan& plan, int atlas,
                      size_t density, const Cache& cache);

}  // namespace packer
