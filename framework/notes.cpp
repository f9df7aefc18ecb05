#include "framework/notes.h"

#include <cmath>

namespace framework {

float StepPitch(int steps) {
  constexpr int kScale[] = {0, 2, 4, 7, 9}, kCount = 5;  // in semitones
  const int octave = int(std::floor(float(steps) / kCount));
  return std::exp2(float(12 * octave + kScale[steps - octave * kCount]) / 12);
}

Ref<Clip> Patter::Next(const std::vector<Ref<Clip>>& notes, double apart) {
  const double now = Time().realNow;
  if (notes.empty() || (last_ >= 0 && now - last_ < apart)) return nullptr;
  last_ = now;
  const int count = int(notes.size());
  if (count > 1) note_ = (note_ + dice_.Int(1, count)) % count;
  return notes[size_t(note_)];
}

}  // namespace framework
