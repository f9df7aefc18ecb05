#include "kits/puzzle/levels/tutorial_hand.h"

namespace puzzle {

void TutorialHand::OnEnable() {
  Tween::StopAll(object);  // an earlier pull
  Run(Pull());
}

void TutorialHand::OnFrame() {
  if (endsWithTouch && Touches().WentDown()) object->SetActive(false);
}

Routine TutorialHand::Pull() {
  constexpr float kRest = 0.4f, kFade = 0.2f;
  Ref<Drawable> hand = Get<Drawable>();
  App::Current().LayOut();  // the screen may have opened just now
  while (from && to) {
    object->SetPosition(from->Position());
    Tween::FadeTo(hand, 1, kFade);
    co_await Seconds(kRest);
    if (!from || !to) break;
    Tween::Value(object, 0, 1, seconds, [this](float way) {
      if (from && to) object->SetPosition(Mix(from->Position(), to->Position(), way));
    })->With(Ease::kInOutCubic);
    co_await Seconds(seconds + kRest);
    Tween::FadeTo(hand, 0, kFade);
    co_await Seconds(kRest);
  }
  object->SetActive(false);
}

REGISTER(TutorialHand, from, to, seconds, endsWithTouch);

}  // namespace puzzle
