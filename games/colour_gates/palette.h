// The colours of a run. Things hold indices into the palette, which is shuffled for each run; every colour
// has a pattern of its own, so a thing changes its picture with its colour.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

struct Paint {
  Color face, lip;
  int pattern = 0;  // which of a thing's pictures
};

// How a thing looks in each colour.
class ColorLook : public Component {
 public:
  Ref<SpriteView> face;
  std::vector<Ref<Sprite>> patterns;  // in the order of the colours before they are shuffled
  Ref<Drawable> lip;                  // takes the darker tone
  std::vector<Ref<Drawable>> tinted;  // take the colour itself and keep their opacity
  void Wear(int colorIndex);          // stays as it is for one beyond the palette
};

}  // namespace zorvane
