/*
 * Holds a table of struck voices and turns one of them plus a note into finished samples. Strike
 * runs sample by sample: it works out the moving frequency, sums the fading sine partials, adds
 * noise filtered around that frequency, and shapes both ends to silence. The levels in the table
 * only matter relative to each other, because the whole sound is rescaled at the end.
 */
#include "tools/sounds/voices.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace tools {

const std::vector<Voice> kVoices = {
    {.name = "marimba",
     .tail = 0.24f,
     .rise = 0.002f,
     .partials = {{1, 1, 1}, {3.93f, 0.16f, 0.4f}, {9.2f, 0.04f, 0.2f}},
     .noise = {.level = 0.12f, .ratio = 3, .narrow = 0.7f, .tail = 0.08f}},
    {.name = "kalimba",
     .tail = 0.25f,
     .rise = 0.002f,
     .partials = {{1, 1, 1}, {2, 0.14f, 0.7f}, {5.42f, 0.12f, 0.3f}},
     .noise = {.level = 0.1f, .ratio = 4, .narrow = 1, .tail = 0.05f}},
    {.name = "glass",
     .tail = 0.25f,
     .rise = 0.003f,
     .partials = {{1, 1, 1}, {2.76f, 0.2f, 0.6f}, {5.4f, 0.05f, 0.35f}},
     .noise = {}},
    {.name = "bell",
     .tail = 0.25f,
     .rise = 0.002f,
     .partials = {{1, 1, 1}, {1.004f, 0.5f, 1}, {2, 0.3f, 0.7f}, {3.01f, 0.14f, 0.5f}},
     .noise = {}},
    {.name = "wood",
     .tail = 0.08f,
     .rise = 0.0015f,
     .bend = 0.1f,
     .partials = {{1, 1, 1}, {2.42f, 0.3f, 0.5f}, {4.1f, 0.08f, 0.3f}},
     .noise = {.level = 0.3f, .ratio = 2, .narrow = 0.8f, .tail = 0.2f}},
    {.name = "felt",
     .tail = 0.11f,
     .rise = 0.004f,
     .bend = 0.5f,
     .partials = {{1, 1, 1}, {2, 0.18f, 0.5f}, {3.1f, 0.05f, 0.3f}},
     .noise = {.level = 0.25f, .ratio = 2, .narrow = 0.6f, .tail = 0.25f}},
    {.name = "drop",
     .tail = 0.1f,
     .rise = 0.004f,
     .bend = -0.9f,
     .partials = {{1, 1, 1}, {2, 0.06f, 0.6f}},
     .noise = {}},
    {.name = "paper",
     .tail = 0.07f,
     .rise = 0.003f,
     .partials = {},
     .noise = {.level = 1, .ratio = 1, .narrow = 0.7f, .tail = 1}},
    {.name = "air",
     .tail = 0.24f,
     .rise = 0.08f,
     .partials = {},
     .noise = {.level = 1, .ratio = 1, .narrow = 2.5f, .tail = 1.6f}},
};

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr float kHighest = 14000;  // Hz; above it partials only hiss

// The same noise at every run.
class Hiss {
 public:
  // Steps the state modulo 2^32 by unsigned wraparound, then reads it as signed so that the result
  // spans -1 to 1.
  float Next() {
    state_ = state_ * 1664525u + 1013904223u;
    return float(int32_t(state_)) / 2147483648.0f;
  }

 private:
  uint32_t state_ = 12345;
};

// Lets a band around a frequency through; the frequency may move.
class Band {
 public:
  // `narrow` must not be zero; a larger value damps less and so narrows the band.
  explicit Band(float narrow) : damping_(1 / narrow) {}
  float Pass(float sample, float frequency) {
    // The cap keeps the tangent from climbing towards its pole at half of kRate.
    float g = std::tan(std::numbers::pi_v<float> * std::min(frequency, kHighest) / kRate);
    float high = (sample - (damping_ + g) * band_ - low_) / (1 + g * (g + damping_));
    float band = band_ + g * high;
    float low = low_ + g * band;
    // band_ and low_ carry the filter's memory between calls, so samples must be passed in order,
    // each exactly once.
    band_ = band + g * high;
    low_ = low + g * band;
    // Multiplying by the damping keeps the middle of the band at the same level however narrow it
    // is.
    return band * damping_;
  }

 private:
  float damping_, band_ = 0, low_ = 0;
};

// Falls by 35 dB within `tail` seconds.
float Fading(float time, float tail) { return std::exp(-4 * time / tail); }

// From 0 to 1 without a corner.
float Eased(float share) {
  return 0.5f - 0.5f * std::cos(std::numbers::pi_v<float> * std::clamp(share, 0.0f, 1.0f));
}

}  // namespace

// Length and attack come from the arguments, not from voice.tail and voice.rise; `rise` must be
// above zero, since the first sample divides by it.
Samples Strike(const Voice& voice, const Note& note, float tail, float rise) {
  constexpr float kBendSeconds = 0.012f;
  constexpr float kLastShare = 0.3f;  // of the tail, in which the rest of the note is led to silence
  Samples sound(size_t(tail * kRate));
  Hiss hiss;
  Band band(voice.noise.narrow);
  float turns = 0;
  for (size_t i = 0; i < sound.size(); ++i) {
    float time = float(i) / kRate, share = time / tail;
    float pitch = std::lerp(float(note.pitch), float(note.slidesTo), share);
    // With a bend of 0.5 the note starts 6 semitones high and is about 2.2 high after 12 ms.
    float frequency = Frequency(pitch + 12 * voice.bend * std::exp(-time / kBendSeconds));
    // Summing the turns keeps the phase continuous while the frequency moves. They are not wrapped
    // at 1, as partials with fractional ratios would jump.
    turns += frequency / kRate;
    float sample = 0;
    for (const auto& partial : voice.partials)
      if (partial.ratio * frequency < kHighest)
        sample += partial.level * Fading(time, tail * partial.tail) * std::sin(kTurn * partial.ratio * turns);
    if (voice.noise.level > 0)
      sample += voice.noise.level * Fading(time, tail * voice.noise.tail) *
                band.Pass(hiss.Next(), voice.noise.ratio * frequency);
    // At a share of 0.85 the closing factor is 0.5. Noise with a tail of 1.6 is still at about 8%
    // by the end and needs this.
    sound[i] = sample * Eased(time / rise) * Eased((1 - share) / kLastShare);
  }
  // The smaller gain wins, so a sound with sharp peaks stays below the common loudness.
  Scale(sound, std::min(kEffectLoudness / Loudness(sound), kHighestPeak / Peak(sound)));
  return sound;
}

}  // namespace tools
