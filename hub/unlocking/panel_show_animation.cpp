#include "hub/unlocking/panel_show_animation.h"

#include "engine/app.h"

namespace kivora {

void PanelShowAnimation::OnCreate() {
  if (!_target) _target = object;
}
void PanelShowAnimation::OnEnable() { Play(_showCurve, onShow); }
void PanelShowAnimation::Disable() { Play(_hideCurve, onHide); }

void PanelShowAnimation::Play(const Curve& curve, const Event<>& atEnd) {
  if (playing_) playing_->Stop();
  playing_ = Run(Playing(&curve, &atEnd));
}

// Both are members of this component, which lives as long as its routine.
Routine PanelShowAnimation::Playing(const Curve* curve, const Event<>* atEnd) {
  for (float elapsed = 0; elapsed <= _time; elapsed += Time().step) {
    _target->SetLocalScale(curve->At(_time > 0 ? elapsed / _time : 1));
    co_await NextFrame();
  }
  _target->SetLocalScale(curve->At(1));
  (*atEnd)();
}

REGISTER(PanelShowAnimation, _showCurve, _hideCurve, _time, _target, onShow, onHide, Disable);

}  // namespace kivora
