// A box with a present in it.
#pragma once

#include "kits/puzzle/dialogs.h"

namespace puzzle {

// Opens at the first tap, which decides what is inside and gives it: nobody loses a present by leaving. A
// DayAction or RepeatingAction shows it when it is time; the template is puzzle/gift.
class GiftDialog : public Dialog {
 public:
  Ref<Object> before, after;  // the closed box and the open one
  Ref<Text> amountText;
  int least = 1, most = 2;
  std::string unit = "hint";  // "2 hints"
  float openSeconds = 1;
  Event<int> onGift;  // how many

  void OnOpenClick();

 private:
  bool isOpened_ = false;
};

}  // namespace puzzle
