// A player that looks ahead: it knows how every part of the course will move, and where each tap would lead.
#pragma once

#include "engine/core/random.h"

namespace zorvane {

class Pilot {
 public:
  float error = 0;  // seconds by which its taps come early or late
  bool WantsTap();  // in this frame

 private:
  double nextTap_ = -1;    // game time; negative: none is planned
  double planUntil_ = -1;  // then it thinks again
  int color_ = -1;         // of the ball when it planned
  engine::Random hand_;
};

}  // namespace zorvane
