// The clocks of the running app.
#pragma once

#include <cstdint>

namespace engine {

struct Clock {
  uint64_t frame = 0;  // tells whether two things happened in the same frame
  double now = 0;      // game time: stands still while scale is 0
  float step = 0;      // how far it moved in this frame
  float scale = 1;     // 0 halts game time, physics and all that follows them
  int halts = 0;       // so do these, whatever the scale: windows behind which the game waits (Halt)
  double realNow = 0;  // since the start, whatever the scale
  float realStep = 0;
  int framesPerSecond = 60;  // of the rules, whatever the display does; a game may ask for 30

  static constexpr float kPhysicsStep = 1 / 60.0f;  // one in each frame: what physics moves, moves evenly
  bool IsHalted() const { return halts > 0 || scale == 0; }
};

}  // namespace engine
