#include "tools/packer/atlas.h"

#include <algorithm>
#include <cstring>
#include <numeric>
#include <optional>

#include "engine/core/log.h"

namespace packer {

namespace {

// Fills a sheet from its top: each piece goes where its lower edge comes highest.
class Skyline {
 public:
  Skyline(int width, int height) : width_(width), height_(height), steps_{{0, 0, width}} {}

  std::optional<std::pair<int, int>> Add(int width, int height) {
    size_t best = steps_.size();
    int bestY = height_;
    for (size_t i = 0; i < steps_.size(); ++i) {
      if (steps_[i].x + width > width_) break;
      int y = 0;
      for (size_t j = i, covered = 0; int(covered) < width; covered += size_t(steps_[j].width), ++j) {
        y = std::max(y, steps_[j].y);
      }
      if (y + height <= height_ && y < bestY) best = i, bestY = y;
    }
    if (best == steps_.size()) return std::nullopt;
    const int x = steps_[best].x;
    Step added{x, bestY + height, width};
    int left = width;
    while (left > 0) {
      Step& step = steps_[best];
      if (step.width > left) {
        step.x += left, step.width -= left;
        left = 0;
      } else {
        left -= step.width;
        steps_.erase(steps_.begin() + long(best));
      }
    }
    steps_.insert(steps_.begin() + long(best), added);
    used_ = std::max(used_, bestY + height);
    return std::pair{x, bestY};
  }
  int Used() const { return used_; }

 private:
  struct Step {
    int x, y, width;
  };
  int width_, height_, used_ = 0;
  std::vector<Step> steps_;
};

AtlasPlan PlanWithWidth(const std::vector<DrawnPicture>& pictures, int width) {
  AtlasPlan plan;
  plan.places.resize(pictures.size());
  std::vector<size_t> order(pictures.size());
  std::iota(order.begin(), order.end(), size_t(0));
  std::stable_sort(order.begin(), order.end(),
                   [&](size_t a, size_t b) { return pictures[a].height > pictures[b].height; });
  std::vector<Skyline> sheets;
  for (size_t index : order) {
    const int w = pictures[index].width + 2 * kGutter, h = pictures[index].height + 2 * kGutter;
    for (size_t sheet = 0;; ++sheet) {
      if (sheet == sheets.size()) sheets.emplace_back(width, kLargestAtlas);
      if (auto place = sheets[sheet].Add(w, h)) {
        plan.places[index] = {int(sheet), place->first + kGutter, place->second + kGutter};
        break;
      }
    }
  }
  for (const Skyline& sheet : sheets) plan.sheets.push_back({width, sheet.Used()});
  return plan;
}

}  // namespace

AtlasPlan PlanAtlases(const std::vector<DrawnPicture>& pictures) {
  if (pictures.empty()) return {};
  int widest = 0;
  for (const DrawnPicture& picture : pictures) widest = std::max(widest, picture.width + 2 * kGutter);
  AtlasPlan best;
  long least = 0;
  for (int width = 128; width <= kLargestAtlas; width += width / 2) {
    int even = std::min(width, kLargestAtlas) / 4 * 4;
    if (even < widest) continue;
    AtlasPlan plan = PlanWithWidth(pictures, even);
    long area = 0;
    for (const AtlasSheet& sheet : plan.sheets) area += long(sheet.width) * sheet.height;
    bool isBetter = best.sheets.empty() || plan.sheets.size() < best.sheets.size() ||
                    (plan.sheets.size() == best.sheets.size() && area < least);
    if (isBetter) best = std::move(plan), least = area;
  }
  AtlasPlan widestPlan = PlanWithWidth(pictures, kLargestAtlas);
  return best.sheets.empty() || widestPlan.sheets.size() < best.sheets.size() ? widestPlan : best;
}

std::string DrawAtlas(const std::vector<DrawnPicture>& pictures, const AtlasPlan& plan, int atlas,
                      size_t density, const Cache& cache) {
  const AtlasSheet& sheet = plan.sheets[size_t(atlas)];
  std::string key = engine::Join("atlas", sheet.width, "x", sheet.height, "@", density);
  for (size_t i = 0; i < pictures.size(); ++i) {
    const AtlasPlace& place = plan.places[i];
    if (place.atlas == atlas) key += engine::Join(" ", place.x, ",", place.y, ":", pictures[i].fingerprint);
  }
  return cache.Get(key, [&] {
    auto scaled = [&](int length) { return int(float(length) * kDensities[density]); };
    Pixels pixels{scaled(sheet.width), scaled(sheet.height), {}};
    pixels.rgba.resize(size_t(pixels.width) * size_t(pixels.height) * 4);
    const int gutter = scaled(kGutter);
    for (size_t i = 0; i < pictures.size(); ++i) {
      const AtlasPlace& place = plan.places[i];
      if (place.atlas != atlas) continue;
      const Pixels& from = pictures[i].pixels[density];
      const int x = scaled(place.x), y = scaled(place.y);
      for (int row = -gutter; row < from.height + gutter; ++row) {
        const int source = std::clamp(row, 0, from.height - 1);
        std::memcpy(pixels.At(x, y + row), from.At(0, source), size_t(from.width) * 4);
        for (int rim = 1; rim <= gutter; ++rim) {
          std::memcpy(pixels.At(x - rim, y + row), from.At(0, source), 4);
          std::memcpy(pixels.At(x + from.width - 1 + rim, y + row), from.At(from.width - 1, source), 4);
        }
      }
    }
    return pixels.ToPng();
  });
}

}  // namespace packer
