// Easings, curves with key frames, colour gradients.
#pragma once

#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// How a value moves between its ends. kSmooth is the default where nothing else is said: quick, then
// settling. Behind kLinear each family has three: Eased counts on that order.
enum class Ease {
  kLinear,
  kInSine,
  kOutSine,
  kInOutSine,
  kInQuad,
  kOutQuad,
  kInOutQuad,
  kInCubic,
  kOutCubic,
  kInOutCubic,
  kInQuart,
  kOutQuart,
  kInOutQuart,
  kInQuint,
  kOutQuint,
  kInOutQuint,
  kInExpo,
  kOutExpo,
  kInOutExpo,
  kInCirc,
  kOutCirc,
  kInOutCirc,
  kInBack,
  kOutBack,
  kInOutBack,
  kInElastic,
  kOutElastic,
  kInOutElastic,
  kInBounce,
  kOutBounce,
  kInOutBounce,
  kSmooth = kOutQuad,
};
// t in 0..1; back and elastic leave 0..1 on the way. `overshoot` serves the back family.
float Eased(Ease ease, float t, float overshoot = 1.70158f);

// A value over time through key frames. Tangents that are not given are smooth; before the first and after
// the last key the value stands still. In a scene: [[0, 0], [0.4, 1.2], [1, 1]], or an easing's name such as
// outBack.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    float in = kAuto, out = kAuto;  // slopes on both sides
  };
  static constexpr float kAuto = 1e30f;

  Curve() : Curve({{0, 0, 1, 1}, {1, 1, 1, 1}}) {}  // straight from 0 to 1
  Curve(std::vector<Key> keys);
  static Curve FromEase(Ease ease);
  static Curve Constant(float value) { return Curve({{0, value, 0, 0}}); }

  float At(float time) const;
  float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
  const std::vector<Key>& Keys() const { return keys_; }

 private:
  std::vector<Key> keys_;
};

// Colours over 0..1. In a scene: ["#ffffff", "#ff0000"] (evenly spaced) or [[0, "#ffffff"], [0.3,
// "#ff0000"]].
class Gradient {
 public:
  struct Stop {
    float at = 0;
    Color color;
  };
  Gradient() = default;
  Gradient(std::vector<Stop> stops) : stops_(std::move(stops)) {}
  Color At(float t) const;
  const std::vector<Stop>& Stops() const { return stops_; }

 private:
  std::vector<Stop> stops_;
};

}  // namespace engine
