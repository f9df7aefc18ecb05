// Sound in memory, and how loud it seems.
#pragma once

#include <cstddef>
#include <vector>

namespace tools {

constexpr int kRate = 44100;  // samples a second

using Samples = std::vector<float>;  // -1..1

struct Stereo {
  Samples left, right;
};

// How loud the loudest moment seems: hearing sums up about 50 ms and is dull for low notes.
float Loudness(const Samples& sound);
float Loudness(const Stereo& sound);
float Peak(const Samples& sound);

void Scale(Samples& sound, float factor);
void Scale(Stereo& sound, float factor);
// Lays `part` over `mix` from the sample `start` on; the mix grows as needed.
void MixIn(Samples& mix, const Samples& part, size_t start);

// The common level. Effects leave room for a second one at the same time; music stays 4 to 10 dB below them.
constexpr float kEffectLoudness = 0.1f;  // of the loudest moment of a note
constexpr float kHighestPeak = 0.6f;
constexpr double kMusicLufs = -30, kHighestLufs = kMusicLufs + 10;

}  // namespace tools
