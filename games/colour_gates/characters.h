// The faces that the ball can wear.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

class CharacterManager : public OneOfScene<CharacterManager> {
 public:
  std::vector<Ref<Sprite>> characterSprites;  // in the order of the roster

  static int Count() { return instance ? int(instance->characterSprites.size()) : 0; }
  static Ref<Sprite> PictureOf(int character) {  // none when there is none
    return character >= 0 && character < Count() ? instance->characterSprites[size_t(character)] : nullptr;
  }
};

}  // namespace zorvane
