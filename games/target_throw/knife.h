// What flies at the target, and what grows on it.
#pragma once

#include "games/target_throw/saved.h"

namespace arrows {

// Common to knives and apples: they fall off a target that bursts.
class Loose : public Component {
 public:
  Ref<Body> rb;

  // Touches nothing any more.
  void Fall(Vec2 impulse, float spin);
  void DestroyMe();  // fades away
  void SetTouchable(bool isOn);
  void OnCreate() override { rb = Get<Body>(); }
};

class Knife : public Loose {
 public:
  float speed = 1;        // the impulse of a throw
  bool isFire = false;    // was thrown, or has always been in its target
  bool isHitted = false;  // sticks, or is out of play
  Ref<Clip> knifeHitsfx, ThrowKnifeSfx;
  Ref<Object> clashParticle;  // where it meets another knife

  void ThrowKnife();
  float Height() const;  // of its picture, at scale 1
  void OnContactBegin(const Contact& contact) override;

 private:
  void BounceOff(Vec2 where);
};

class Apple : public Loose {
 public:
  Ref<Object> splatApple;  // an effect
  Ref<Clip> appleHitSfx;

  void OnTriggerEnter(const Contact& contact) override;
};

}  // namespace arrows
