// Further effects for the parts of a window: they go on from frame to frame once their delay is over.
#pragma once

#include "kits/arcade/spare/screen_effects.h"

namespace arcade {

// Shown again, its element is as it was.
class FadeOut : public LastingEffect {
 public:
  float animationVelocity = 1;  // of its opacity, a second
  void OnCreate() override;
  void EffectUpdate() override;
  void Reset() override { Get<Group>()->alpha = originalAlpha_; }

 private:
  float originalAlpha_ = 1;
};

// Comes from outside, slower and slower up to a point, and swings back from there to its place.
class ElasticSpawnFromSide : public LastingEffect {
 public:
  Vec2 startPoint, pointToReachWhenResistanceEqualPower, finalPosition;  // as its object's `at`
  float elasticPower = 100;
  float returningPower = 1000;  // canvas units a second, gained in each second
  void OnEnable() override { Begin(); }
  void EffectUpdate() override;

 protected:
  void Begin() override;

 private:
  bool isReturning_ = false;
  float speed_ = 0;
};

// Falls a little too far, and comes back.
class BouncingEffect : public LastingEffect {
 public:
  float startPos = 390, endPos = -500;                  // its height there
  float bouncingOffset = 1.8f, returningOffset = 1.5f;  // how quickly the fall and the way back change
  float targetReachPoint = 0.85f;                       // of the way from start to end
  void OnEnable() override { Begin(); }
  void EffectUpdate() override;

 protected:
  void Begin() override;

 private:
  void Place();
  bool isReturning_ = false;
  float part_ = 0, speed_ = 0;
};

// Trembles around its place.
class ShakingEffect : public LastingEffect {
 public:
  float shakingVelocity = 0.05f;  // seconds between two jolts
  float shakingPower = 10;        // canvas units, at most
  void OnEnable() override { home_ = object->AnchoredPosition(); }
  void OnDisable() override;
  void EffectUpdate() override;

 private:
  Vec2 home_;
  float time_ = 0;
};

// Comes and goes.
class IntermittentVisibility : public LastingEffect {
 public:
  float visibleDuration = 0.5f, hiddenDuration = 0.5f;  // seconds
  void OnCreate() override;
  void EffectUpdate() override;
  void Reset() override { Get<Group>()->alpha = 1; }

 protected:
  void Begin() override { time_ = 0; }

 private:
  float time_ = 0;
};

}  // namespace arcade
