// The player's way out of a game, whatever the game is.
#pragma once

#include "framework/back_to_kivora_button.h"

namespace kivora {
using namespace engine;

// What the back key and every back button do.
class KivoraBackButton : public Component {
 public:
  static constexpr int clicksToStopAnimation = 2;
  static int globalClicksCount();  // since the installation
  static bool IsKnown() { return globalClicksCount() >= clicksToStopAnimation; }

  // Does nothing while no game is played, or while one is being left already.
  static void OnClick();

  void OnStart() override { framework::hub->onBackButtonShown(object); }
};

// Puts a back button at every object whose name contains "#BackToKivoraButton", or a small one at
// "#BackToKivoraButtonSmall", in place of what stands below it. It looks after each change of scenes and half
// a second later, and below every back button that appears.
class BackToKivoraButtonSetter : public Component {
 public:
  Ref<Object> _prefabButton, _prefabButtonSmall;  // set in the scene

  void SearchAndSet();
  void OnStart() override;

 private:
  void HandleParent(const Ref<Object>& object);
  static void Spawn(const Ref<Object>& button, const Ref<Object>& parent);
};

}  // namespace kivora
