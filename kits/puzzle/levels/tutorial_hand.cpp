#include "kits/puzzle/levels/tutorial_hand.h"

namespace puzzle {

void TutorialHand::OnEnable() {
  Tween::StopAll(object);  // an earlier pull
  Get<Drawable>()->color.a = 0;
  if (from) home_ = from->AnchoredPosition();
  Run(from ? Pull() : Tap());
}

void TutorialHand::OnLateFrame() {
  if (endsWithTouch && (from ? from->AnchoredPosition() != home_ : Touches().WentDown()))
    return object->SetActive(false);
  if (to) object->SetPosition(from ? Mix(from->Position(), to->Position(), way_) : to->Position());
}

Routine TutorialHand::Pull() {
  constexpr float kRest = 0.4f, kFade = 0.2f;
  Ref<Drawable> hand = Get<Drawable>();
  while (from && to) {
    way_ = 0;
    Tween::FadeTo(hand, 1, kFade);
    co_await Seconds(kRest);
    Tween::Value(object, 0, 1, seconds, [this](float way) { way_ = way; })->With(Ease::kInOutCubic);
    co_await Seconds(seconds + kRest);
    Tween::FadeTo(hand, 0, kFade);
    co_await Seconds(kRest);
  }
  object->SetActive(false);
}

Routine TutorialHand::Tap() {
  constexpr float kDown = 0.12f, kRest = 0.6f, kPressed = 0.85f;
  object->SetLocalScale(1);  // it may have gone while it pressed
  Tween::FadeTo(Get<Drawable>(), 1, kDown);
  while (to) {
    co_await Seconds(kRest);
    Tween::ScaleTo(object, kPressed, kDown);
    co_await Seconds(2 * kDown);
    Tween::ScaleTo(object, 1, kDown);
  }
  object->SetActive(false);
}

REGISTER(TutorialHand, from, to, seconds, endsWithTouch);

}  // namespace puzzle
