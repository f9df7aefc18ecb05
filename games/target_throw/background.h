// Backgrounds that change from stage to stage, where a scene asks for it.
#pragma once

#include "games/target_throw/saved.h"

namespace arrows {

class BackgroundSwitcherController : public framework::OneOfScene<BackgroundSwitcherController> {
 public:
  std::vector<Ref<Sprite>> _backgrounds;
  bool isChangeBackgrounds = false;
  Event<> onChange;

  void OnLevelChange();
  Ref<Sprite> spriteBackground();
  void OnStart() override { OnLevelChange(); }

 private:
  Ref<Sprite> _spriteBackground;
};

// On a background image: the old picture fades away over the new one.
class BackgroundSwitcher : public Component {
 public:
  Ref<Image> _img;
  float _fadeSpeed = 2;  // of the opacity, per second

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void Change();
  Ref<Image> _imgFader;
  bool isStarted = false;
};

}  // namespace arrows
