// The button that leads from a game to the other games.
#pragma once

#include "engine/motion/animator.h"
#include "framework/hub.h"

namespace framework {
using namespace engine;

// The hub places one at every object of a game whose name contains "#BackToKivoraButton"; a game may also
// have its own. Bind its button to OnClick; without the hub nothing happens. If it has an Animator, that
// draws the player's eye until the way back is known: then it stands in its state "idle".
class BackToKivoraButton : public Component {
 public:
  void OnClick() { hub->onBackPressed(); }

  void OnEnable() override { hub->onBackButtonShown(object); }
  void OnStart() override;
};

}  // namespace framework
