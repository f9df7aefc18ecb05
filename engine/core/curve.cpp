#include "engine/core/curve.h"

namespace engine {

namespace {

float Bounced(float t) {
  if (t < 1 / 2.75f) return 7.5625f * t * t;
  if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, 7.5625f * t * t + 0.75f;
  if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, 7.5625f * t * t + 0.9375f;
  return t -= 2.625f / 2.75f, 7.5625f * t * t + 0.984375f;
}

// Each family as its slow beginning; the other forms are this one mirrored.
float EasedIn(int family, float t, float overshoot) {
  switch (family) {
    case 0:
      return 1 - std::cos(t * kPi / 2);  // sine
    case 1:
      return t * t;  // quad
    case 2:
      return t * t * t;  // cubic
    case 3:
      return t * t * t * t;  // quart
    case 4:
      return t * t * t * t * t;  // quint
    case 5:
      return t <= 0 ? 0 : std::exp2(10 * (t - 1));  // expo
    case 6:
      return 1 - std::sqrt(std::max(0.0f, 1 - t * t));  // circ
    case 7:
      return t * t * ((overshoot + 1) * t - overshoot);  // back
    case 8:                                              // elastic
      if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * kPi / 0.3f);
    default:
      return 1 - Bounced(1 - t);
  }
}

}  // namespace

float Eased(Ease ease, float t, float overshoot) {
  t = std::clamp(t, 0.0f, 1.0f);
  if (ease == Ease::kLinear) return t;
  int index = int(ease) - int(Ease::kInSine);
  int family = index / 3, form = index % 3;
  if (form == 0) return EasedIn(family, t, overshoot);
  if (form == 1) return 1 - EasedIn(family, 1 - t, overshoot);
  if (family == 7) overshoot *= 1.525f;
  return t < 0.5f ? EasedIn(family, 2 * t, overshoot) / 2 : 1 - EasedIn(family, 2 - 2 * t, overshoot) / 2;
}

Curve::Curve(std::vector<Key> keys) : keys_(std::move(keys)) {
  std::stable_sort(keys_.begin(), keys_.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
  for (size_t i = 0; i < keys_.size(); ++i) {
    const Key& before = keys_[i > 0 ? i - 1 : i];
    const Key& after = keys_[i + 1 < keys_.size() ? i + 1 : i];
    float span = after.time - before.time;
    // Between two keys of the same value it rests: a swing would be hard to see, and yet have to be drawn.
    const bool rests =
        (i > 0 && before.value == keys_[i].value) || (i + 1 < keys_.size() && after.value == keys_[i].value);
    float slope = span > 0 && !rests ? (after.value - before.value) / span : 0;
    if (keys_[i].in == kAuto) keys_[i].in = slope;
    if (keys_[i].out == kAuto) keys_[i].out = slope;
  }
}

Curve Curve::FromEase(Ease ease) {
  std::vector<Key> keys;
  constexpr int kParts = 32;
  for (int i = 0; i <= kParts; ++i) keys.push_back({float(i) / kParts, Eased(ease, float(i) / kParts)});
  return Curve(std::move(keys));
}

float Curve::At(float time) const {
  if (keys_.empty()) return 0;
  if (time <= keys_.front().time) return keys_.front().value;
  if (time >= keys_.back().time) return keys_.back().value;
  auto next = std::upper_bound(keys_.begin(), keys_.end(), time,
                               [](float t, const Key& key) { return t < key.time; });
  const Key &a = *std::prev(next), &b = *next;
  float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * span * b.in;
}

Color Gradient::At(float t) const {
  if (stops_.empty()) return kWhite;
  if (t <= stops_.front().at) return stops_.front().color;
  for (size_t i = 1; i < stops_.size(); ++i) {
    if (t > stops_[i].at) continue;
    float span = stops_[i].at - stops_[i - 1].at;
    return Mix(stops_[i - 1].color, stops_[i].color, span > 0 ? (t - stops_[i - 1].at) / span : 1);
  }
  return stops_.back().color;
}

}  // namespace engine
