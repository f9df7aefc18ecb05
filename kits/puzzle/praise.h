// Words of praise.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// "Great!" over the board; never two at a time.
class Compliment : public framework::OneOfScene<Compliment> {
 public:
  Ref<Animator> anim;
  Ref<Drawable> sRenderer;
  std::vector<Ref<Sprite>> sprites;
  int firstType = 0;  // the number of the first picture
  void Show(int type);
  void ShowRandom();
};

}  // namespace puzzle
