// How the field looks, and what flashes up on it.
#pragma once

#include "games/keeper_dodge/framework.h"

namespace keeper {

struct BgColorTemplate {
  Color colorBottom, colorTop;
};

// Lets the field drift from one pair of colours to another, and shows short effects.
class GraphicsManager : public Latest<GraphicsManager> {
 public:
  Ref<Object> hitParticle, specialHitRing, specialArrowParticle, plusOneEffect;  // templates
  std::vector<BgColorTemplate> colorTemplates;
  Ref<Drawable> AlphaFade;  // the lower colour, which fades towards the top
  float changeBGTimer = 5;  // seconds that a pair stays
  float bgLerperTime = 10;  // seconds on the way to the next
  Ref<Camera> cam;

  // For 3 seconds.
  void ShowEffect(const Ref<Object>& effect, Vec3 position, float angle = 0);
  void SpawnPlusOneEffect(Vec3 position) { ShowEffect(plusOneEffect, position); }
  void OnStart() override;

 private:
  Routine ChangeColors(int current);
  void Paint(const BgColorTemplate& from, const BgColorTemplate& to, float part);
};

// Lets a text jump a little whenever it changes.
class TextBumperEffect : public Component {
 public:
  float bumpvalue = 0.15f;
  bool onEnableTrigger = false;
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

 private:
  std::string savedText_;
  Vec3 normalTextScale_;
  float time_ = 0;  // of the present jump
};

// Shows how to drag, until the player does.
class SliderController : public Component {
 public:
  Ref<Slider> slider;
  void OnEnable() override { time_ = 0; }
  void OnFrame() override;

 private:
  float time_ = 0;
};
class DragHint : public Component {
 public:
  void OnFrame() override;
};

// Blinks now and then.
class EyeCloseManager : public Component {
 public:
  Ref<Animation> blink;
  void OnEnable() override { Run(Blink()); }

 private:
  Routine Blink();
};

}  // namespace keeper
