#include "framework/effects.h"

namespace framework {

Routine ScaleAnimation::Pulsing() {
  _timer = _time;
  while (_timer > 0 && !isPulsate) {
    object->SetLocalScale(_scale * (_pulse.At(1 - _timer / _time) * _power));
    co_await NextFrame();
    _timer -= Time().step;
  }
  if (!isPulsate) object->SetLocalScale(_scale);
}

void SliderSet::SetColor(Color color) {
  for (const Ref<Image>& image : _setColor) image->color = color;
}

REGISTER(ScaleAnimation, _pulse, _time, _power, isPulsate, Pulse);
REGISTER(SliderSet, _setColor, SetColor, SetValue);

}  // namespace framework
