// How many frames of the rules belong between two pictures, so that even motion looks even.
#pragma once

#include <cstddef>
#include <vector>

namespace engine {

// Time passes unevenly for a program, even where the display shows its pictures evenly. So this learns the
// display's beat and counts whole pictures. Where a frame of the rules lasts about a picture (59.94 Hz), or
// some whole number of them (120 Hz), they go hand in hand; elsewhere (75 Hz) the speed stays right, and the
// frames are spread as evenly as can be.
class Pace {
 public:
  // A machine with less than ten pictures a second plays slower instead of falling ever further behind.
  static constexpr int kMostFrames = 6;

  // `passed` since the last picture, `frame`: how long one of the rules lasts; both in seconds. `wasShown`:
  // the display was given that picture.
  int FramesDue(double passed, double frame, bool wasShown = true);

 private:
  double Beat() const;          // seconds from picture to picture
  std::vector<double> lately_;  // the latest times that passed
  size_t next_ = 0;             // of them to be replaced
  double late_ = 0;             // pictures that the clock is ahead of what was counted
  double inHand_ = 0.5;         // of a frame
};

}  // namespace engine
