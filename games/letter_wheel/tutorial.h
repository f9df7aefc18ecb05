// The first steps.
#pragma once

#include "games/letter_wheel/framework.h"

namespace words {

// A hand that spells a word on the wheel, again and again, until the player touches the screen.
class SpellingHand : public Component {
 public:
  void Show(const std::string& word);  // in capitals
  void OnLateFrame() override;

 private:
  Routine Spell(std::vector<Ref<Object>> letters);
  bool isSpelling_ = false;
  Ref<Object> from_, to_;  // the letters between which it is now
  float way_ = 0;          // from one to the other, 0..1
};

}  // namespace words
