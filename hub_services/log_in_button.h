// Logging in with an account of a social network (Outside().socialNetwork).
#pragma once

#include "engine/ui/controls.h"

namespace kivora {
using namespace engine;

// Stands on or above a button. Once the player has logged in, it and all others of its kind are hidden for
// good; without a network, too.
class VeliskFacebookLoginButton : public Component {
 public:
  std::vector<Ref<Object>> _hide;                   // together with the button
  std::string countedAs = "facebook_logins_count";  // where the player's log-ins are stored
  std::string statsAddress;                         // where they are reported; empty: nowhere
  std::string packageName;                          // of this program, there
  std::string advertisingID;                        // empty until it is known

  int successfullLoginsCount() const;

  void Login();
  void Hide(bool isHideOthers);
  void RequestAdvertisingID();
  void OnEnable() override { HideIfUseless(); }
  void OnStart() override;

 private:
  void HideIfUseless();
  void OnLoggedIn();
};

}  // namespace kivora
