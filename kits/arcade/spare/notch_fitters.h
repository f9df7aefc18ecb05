// How a scene is meant to look on screens with a notch. The program runs on desktops, which have none: the
// values are kept for a device that needs them.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

class IphoneXCameraFitter : public Component {
 public:
  float orthographicSize = 0;
  Ref<Camera> camera;  // none: the one on its object
  Ref<Camera> CameraToHandle() {
    if (!camera) camera = Get<Camera>();
    return camera;
  }
};

class IphoneXGUIFitter : public Component {
 public:
  float widthHeightMatch = 0;
};

}  // namespace arcade
