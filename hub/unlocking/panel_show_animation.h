// Panels that grow when they appear and shrink when they go.
#pragma once

#include "engine/core/curve.h"
#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace kivora {
using namespace engine;

class PanelShowAnimation : public Component {
 public:
  Curve _showCurve, _hideCurve = Curve({{0, 1, -1, -1}, {1, 0, -1, -1}});  // the size over 0..1
  float _time = 0.3f;                                                      // seconds
  Ref<Object> _target;                                                     // none: its own object
  Event<> onShow, onHide;  // at the end; hiding must switch the panel off itself

  void Disable();
  void OnCreate() override;
  void OnEnable() override;

 private:
  void Play(const Curve& curve, const Event<>& atEnd);
  Routine Playing(const Curve* curve, const Event<>* atEnd);
  Ref<Task> playing_;
};

}  // namespace kivora
