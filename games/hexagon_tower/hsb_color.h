// Colours by hue, saturation and brightness: pale and strong tones of one hue.
#pragma once

#include "engine/core/math.h"

namespace hexagon {
using engine::Color;

// All of it 0..1; a hue of 1 is red again.
struct HSBColor {
  float h = 0, s = 0, b = 0, a = 1;

  static HSBColor FromColor(Color color);
  Color ToColor() const;
  static HSBColor Lerp(const HSBColor& from, const HSBColor& to, float t);  // the shorter way round
  HSBColor With(float saturation, float brightness) const { return {h, saturation, brightness, a}; }
};

}  // namespace hexagon
