// Screen elements made without a scene, for messages that must come through whatever else has failed.
#pragma once

#include <string>

#include "engine/ui/canvas.h"

namespace kivora {
using namespace engine;

class UIHelper : public Component {
 public:
  static void ShowUnhideableWindow(const std::string& message);  // nothing closes it
  static Ref<Canvas> CreateCanvas();                             // over everything that cameras show
  static Ref<Object> CreateRect(const Ref<Object>& parent, int w = -1, int h = -1);  // -1: as the screen
};

}  // namespace kivora
