#include "games/hexagon_tower/hsb_color.h"

namespace hexagon {

HSBColor HSBColor::FromColor(Color color) {
  const float most = std::max({color.r, color.g, color.b}), least = std::min({color.r, color.g, color.b});
  const float range = most - least;
  if (range <= 0) return {0, 0, most, color.a};
  float sixths = 0;
  if (most == color.r) sixths = (color.g - color.b) / range;
  else if (most == color.g) sixths = 2 + (color.b - color.r) / range;
  else sixths = 4 + (color.r - color.g) / range;
  return {engine::Wrap(sixths / 6, 1), range / most, most, color.a};
}

Color HSBColor::ToColor() const {
  const auto channel = [this](float shift) {
    const float sixths = engine::Wrap(h * 6 + shift, 6);
    const float missing = std::clamp(std::min(sixths, 4 - sixths), 0.0f, 1.0f);
    return std::clamp(b * (1 - s * missing), 0.0f, 1.0f);
  };
  return {channel(5), channel(3), channel(1), std::clamp(a, 0.0f, 1.0f)};
}

HSBColor HSBColor::Lerp(const HSBColor& from, const HSBColor& to, float t) {
  float way = to.h - from.h;
  way -= std::round(way);
  return {engine::Wrap(from.h + way * std::clamp(t, 0.0f, 1.0f), 1), engine::Mix(from.s, to.s, t),
          engine::Mix(from.b, to.b, t), engine::Mix(from.a, to.a, t)};
}

}  // namespace hexagon
