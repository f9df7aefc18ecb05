// The stars of a solved level.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Lands the earned stars one after the other, each with its sound.
class StarShow : public Component {
 public:
  std::vector<Ref<Object>> stars;
  std::vector<float> delays{0.5f, 0.8f, 1.1f};  // seconds
  int firstSound = 0;                           // in the game's table of sounds

  void Show(int count);

 private:
  void ShowStar(int index);
};

}  // namespace puzzle
