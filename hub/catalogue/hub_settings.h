// What the player can set for all of Kivora.
#pragma once

#include "engine/ui/controls.h"

namespace kivora {
using namespace engine;

class HubSettings : public Component {
 public:
  Ref<Toggle> sound;

  static bool IsSoundOn();
  void SetSound(bool isOn);  // holds in every game, too
  void AskForConsent();      // once more, with the present answers
  void OnStart() override;
};

}  // namespace kivora
