// Logging in with an account of a social network.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/controls.h"

namespace kivora {
using namespace engine;

// The network's own part. Without one, nobody is invited to log in.
class SocialNetwork {
 public:
  virtual ~SocialNetwork() = default;
  // Answers whether the player has granted access, once.
  virtual void LogInWithReadPermissions(const std::vector<std::string>& permissions,
                                        std::function<void(bool hasToken)> result) = 0;
};
inline const PerApp<std::shared_ptr<SocialNetwork>> socialNetwork;

// Stands on or above a button. Once the player has logged in, it and all others of its kind are hidden for
// good.
class VeliskFacebookLoginButton : public Component {
 public:
  std::vector<Ref<Object>> _hide;  // together with the button
  std::string statsAddress;        // where logins are counted; empty: nowhere
  std::string packageName;         // of this program, there
  std::string advertisingID;       // empty until it is known

  static int successfullLoginsCount();

  void Login();
  void Hide(bool isHideOthers);
  void RequestAdvertisingID();
  void OnEnable() override { HideIfUseless(); }
  void OnStart() override;

 private:
  void HideIfUseless();
  void OnLoggedIn();
};

// The catalogue's tile with such a button. It is offered from the fourth start on, while no free game is
// near, and then comes first.
class FacebookGamePanel : public Component {
 public:
  int hideTimeMinutes = 10;                                   // before the next free game
  std::vector<Ref<VeliskFacebookLoginButton>> _otherButtons;  // elsewhere in the menu
  Ref<Object> _hand;                                          // points at it for a while

  void Check();
  void OnStart() override;

 private:
  Routine ComeFirst();
};

}  // namespace kivora
