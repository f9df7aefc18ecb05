#include "tools/sounds/samples.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace tools {

float Loudness(const Samples& sound) {
  constexpr float kMemory = 0.05f;  // seconds
  // How fast what is too low to seem loud follows the sound.
  const float followLow = 1 - std::exp(-2 * std::numbers::pi_v<float> * 400 / kRate);  // below 400 Hz
  const float forget = 1 - std::exp(-1 / (kMemory * kRate));
  float low = 0, energy = 0, loudest = 0;
  for (float sample : sound) {
    low += followLow * (sample - low);
    float heard = sample - low;
    energy += forget * (heard * heard - energy);
    loudest = std::max(loudest, energy);
  }
  return std::sqrt(loudest);
}

float Loudness(const Stereo& sound) { return std::max(Loudness(sound.left), Loudness(sound.right)); }

float Peak(const Samples& sound) {
  float peak = 0;
  for (float sample : sound) peak = std::max(peak, std::abs(sample));
  return peak;
}

void Scale(Samples& sound, float factor) {
  for (float& sample : sound) sample *= factor;
}

void Scale(Stereo& sound, float factor) {
  Scale(sound.left, factor);
  Scale(sound.right, factor);
}

void MixIn(Samples& mix, const Samples& part, size_t start) {
  mix.resize(std::max(mix.size(), start + part.size()));
  for (size_t i = 0; i < part.size(); ++i) mix[start + i] += part[i];
}

}  // namespace tools
