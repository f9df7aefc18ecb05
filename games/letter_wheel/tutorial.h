// The first steps.
#pragma once

#include "games/letter_wheel/framework.h"

namespace words {

// A hand that spells a word on the wheel, again and again, until the player touches the screen.
class SpellingHand : public Component {
 public:
  void Show(const std::string& word);  // in capitals
  void OnFrame() override;

 private:
  Routine Spell(std::vector<Ref<Object>> letters);
  bool isSpelling_ = false;
};

}  // namespace words
