#include "engine/core/pace.h"

#include <algorithm>
#include <cmath>

namespace engine {

// The mean of ordinary times: hitches don't count.
double Pace::Beat() const {
  constexpr double kOrdinary = 0.4;  // of the middle one
  std::vector<double> sorted = lately_;
  auto middle = sorted.begin() + long(sorted.size() / 2);
  std::nth_element(sorted.begin(), middle, sorted.end());
  double sum = 0;
  int count = 0;
  for (double time : lately_) {
    if (std::abs(time - *middle) > kOrdinary * *middle) continue;
    sum += time;
    ++count;
  }
  return sum / count;
}

int Pace::FramesDue(double passed, double frame, bool wasShown) {
  constexpr size_t kLately = 60;
  constexpr double kNear = 0.03;       // a display that differs less from the rules' pace sets it
  constexpr double kForgotten = 0.02;  // of the lateness, with each picture
  constexpr double kAhead = 3;         // pictures that a display takes before their time; slow ones, fewer
  passed = std::max(passed, 1e-4);
  if (lately_.size() < kLately) lately_.push_back(passed);
  else lately_[next_++ % kLately] = passed;

  const double beat = Beat();
  late_ += passed / beat;
  // What the display was given counts as a picture, however soon it took that; the time is made up for while
  // nothing moves. One that takes still more gives no beat.
  const bool counts = wasShown && late_ > -kAhead * std::min(1.0, frame / beat);
  const double pictures = std::max(counts ? 1.0 : 0.0, std::round(late_));
  late_ -= pictures;
  late_ -= kForgotten * (late_ - std::round(late_));

  double framesEach = beat / frame;
  const double perFrame = std::max(1.0, std::round(1 / framesEach)),
               whole = framesEach > 1 ? std::round(framesEach) : 1 / perFrame;
  if (std::abs(framesEach / whole - 1) < kNear) {
    framesEach = whole;
    inHand_ = (std::floor(inHand_ * perFrame) + 0.5) / perFrame;  // as far from a change as can be
  }
  inHand_ += pictures * framesEach;
  const double due = std::floor(inHand_);
  inHand_ -= due;
  return int(std::min<double>(due, kMostFrames));
}

}  // namespace engine
