// Small movements and looks that scenes of the hub and of games carry.
#pragma once

#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "engine/ui/image.h"

namespace framework {
using namespace engine;

// One beat of an object's size.
class ScaleAnimation : public Component {
 public:
  Curve _pulse = Curve({{0, 1}, {0.5f, 1.15f}, {1, 1}});  // over the beat, times the object's own size
  float _time = 0.3f, _power = 1;
  bool isPulsate = false;  // true: it keeps still

  // Once more during a beat begins it anew; the rest then passes at double speed.
  void Pulse() { Run(Pulsing()); }
  void OnCreate() override { _scale = object->LocalScale(); }
  void OnDisable() override {
    if (std::exchange(_timer, 0) > 0) object->SetLocalScale(_scale);  // the beat ends with it
  }

 private:
  Routine Pulsing();
  float _timer = 0;
  Vec3 _scale;
};

// A slider whose parts share one colour.
class SliderSet : public Component {
 public:
  std::vector<Ref<Image>> _setColor;

  Color color() const { return _setColor.at(0)->color; }
  void SetColor(Color color);
  float value() const { return Get<Slider>()->value; }
  void SetValue(float value) { Get<Slider>()->Set(value); }
};

}  // namespace framework
