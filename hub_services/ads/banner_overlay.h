// The place of the banner on the screen.
#pragma once

#include "engine/scene/component.h"

namespace kivora {
using namespace engine;

struct BannerHeightInfo {
  static float BannerHeight();  // pixels: a little less than a third of an inch
};

// A dark translucent strip where the banner stands, over what the app draws.
class BannerOverlay : public Component {
 public:
  bool isShownWithBannerOnly = false;  // then it also follows the default banner to the top of the screen

  void OnEnable() override;
  void OnFrame() override;

 private:
  Routine Build();
  Ref<Object> panel_;
};

}  // namespace kivora
