// Ways out of a game: its page in the store, the web, a letter to its makers.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

class RateManager : public Latest<RateManager> {
 public:
  std::string androidAppStoreUrl;         // the game's page
  bool askIfLikedBeforeRedirect = false;  // then the page is not opened directly
  const std::string& GetCurrentPlatformStoreURL() const { return androidAppStoreUrl; }
  void RateGame();
};

// What a button opens: a web page, or "mailto:" and an address.
class LinkButton : public Component {
 public:
  std::string address;
  void Open();
};

}  // namespace arcade
