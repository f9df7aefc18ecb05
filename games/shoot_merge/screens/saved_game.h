// A game was left: go on with it?
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class PopPanel : public GameShow {
 public:
  void Continue();
  void NewGame();
  void Home();
};

}  // namespace merge2048
