// Invites the player to log in.
#pragma once

#include "hub_services/log_in_button.h"

namespace kivora {

// The catalogue's tile with such a button. It is offered from the fourth start on, while no free game is
// near, and then comes first.
class FacebookGamePanel : public Component {
 public:
  int hideTimeMinutes = 10;                                   // before the next free game
  std::vector<Ref<VeliskFacebookLoginButton>> _otherButtons;  // elsewhere in the menu
  Ref<Object> _hand;                                          // points at it for a while

  void Check();
  void OnStart() override;
  void OnDisable() override {
    if (_hand) _hand->SetActive(false);  // nothing counts its time any more
  }

 private:
  Routine ComeFirst();
};

}  // namespace kivora
