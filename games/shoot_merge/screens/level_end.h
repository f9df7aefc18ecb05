// Says how a level has ended.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class WinLosePanel : public GameShow {
 public:
  Ref<Text> m_winText, m_loseText;
  void Open(Action callBack = {}, float dealy = 0) override;
};

}  // namespace merge2048
