// A player that looks ahead: it knows how every part of the course will move, and where each tap would lead.
#pragma once

namespace zorvane {

class Pilot {
 public:
  bool WantsTap();  // in this frame

 private:
  double nextTap_ = -1;    // game time; negative: none is planned
  double planUntil_ = -1;  // then it thinks again
  int color_ = -1;         // of the ball when it planned
};

}  // namespace zorvane
