#include "kits/puzzle/levels/gift.h"

namespace puzzle {

void GiftDialog::OnOpenClick() {
  if (std::exchange(isOpened_, true)) return;
  PlayButton();
  const int amount = Dice().Int(least, most + 1);
  amountText->text = Join(amount, " ", unit, amount == 1 ? "" : "s");
  onGift(amount);
  constexpr float kSwell = 0.15f;
  Tween::PunchScale(before, {kSwell, kSwell, 0}, openSeconds, 4);
  After(openSeconds, [this] {
    before->SetActive(false);
    after->SetActive(true);
  });
}

REGISTER(GiftDialog, before, after, amountText, least, most, unit, openSeconds, onGift, OnOpenClick);

}  // namespace puzzle
