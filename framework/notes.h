// Sounds that come as notes: in chains, and many times a second.
#pragma once

#include "engine/engine.h"

namespace framework {
using namespace engine;

// The pitch at which a clip that sounds a C is so many steps of the house's scale (C D E G A) higher; fewer
// than none is lower.
float StepPitch(int steps);

// What happens many times a second, such as balls against bricks:
//
//   audio.PlayOnce(patter.Next(notes, 0.1), 0.5f);
class Patter {
 public:
  // For the next hit: one of the notes, never the same twice in a row. None when the last one was heard less
  // than `apart` seconds ago: nobody misses one of many.
  Ref<Clip> Next(const std::vector<Ref<Clip>>& notes, double apart);

 private:
  double last_ = -1;  // real time
  int note_ = 0;
  Random dice_{1};  // the rules' own chance is not spent on sounds
};

}  // namespace framework
