// What darkens the screen behind a window.
#pragma once

#include "engine/scene/component.h"

namespace engine {

// Marks its object's picture as one: whatever lies over the game's canvases darkens with it.
class Scrim : public Component {
 public:
  static const std::vector<Ref<Scrim>>& AllShown();
  float Alpha() const;  // as it is seen
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
