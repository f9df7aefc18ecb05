#include "tools/sounds/measures.h"

#include <ebur128.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

namespace tools {

namespace {

using Meter = std::unique_ptr<ebur128_state, void (*)(ebur128_state*)>;

Meter NewMeter(int mode) {
  return {ebur128_init(2, kRate, mode), [](ebur128_state* state) { ebur128_destroy(&state); }};
}

void Feed(const Meter& meter, const Samples& left, const Samples& right, size_t from, size_t to) {
  std::vector<float> both;
  for (size_t i = from; i < to; ++i) {
    both.push_back(i < left.size() ? left[i] : 0);
    both.push_back(i < right.size() ? right[i] : 0);
  }
  ebur128_add_frames_float(meter.get(), both.data(), to - from);
}

}  // namespace

double MeanLufs(const Stereo& sound) {
  Meter meter = NewMeter(EBUR128_MODE_I);
  Feed(meter, sound.left, sound.right, 0, sound.left.size());
  double lufs = 0;
  ebur128_loudness_global(meter.get(), &lufs);
  return lufs;
}

double HighestLufs(const Samples& sound) {
  constexpr size_t kWindow = kRate * 4 / 10, kStep = kRate / 100;
  Meter meter = NewMeter(EBUR128_MODE_M);
  double highest = -HUGE_VAL;
  for (size_t from = 0; from < sound.size() + kWindow; from += kStep) {
    Feed(meter, sound, sound, from, from + kStep);
    double lufs = 0;
    ebur128_loudness_momentary(meter.get(), &lufs);
    highest = std::max(highest, lufs);
  }
  return highest;
}

float Gain(double decibels) { return float(std::pow(10, decibels / 20)); }

double LostOnSmallSpeaker(const Samples& sound) {
  constexpr double kLowest = 450;  // Hz
  const float follow = float(1 - std::exp(-2 * std::numbers::pi * kLowest / kRate));
  Samples rest = sound;
  for (int pass = 0; pass < 2; ++pass) {
    float low = 0;
    for (float& sample : rest) sample -= low += follow * (sample - low);
  }
  return HighestLufs(sound) - HighestLufs(rest);
}

double Onset(const Samples& sound) {
  const float audible = Peak(sound) / 4;
  auto first = std::find_if(sound.begin(), sound.end(), [=](float one) { return std::abs(one) >= audible; });
  return double(first - sound.begin()) / kRate;
}

}  // namespace tools
