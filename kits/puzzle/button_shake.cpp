#include "kits/puzzle/button_shake.h"

namespace puzzle {

void ButtonShake::OnEnable() {
  if (!anim) anim = Get<Animator>();
  if (!shakeOnStart) return;
  Run([this]() -> Routine {
    co_await Seconds(inTimeSeconds);
    while (true) {
      anim->SetTrigger("shake");
      co_await Seconds(repeatRateSeconds);
    }
  });
}

REGISTER(ButtonShake, anim, shakeOnStart, repeatRateSeconds, inTimeSeconds);

}  // namespace puzzle
