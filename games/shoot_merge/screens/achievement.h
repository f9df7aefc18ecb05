// A high brick was made.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class AchievementPanel : public GameShow {
 public:
  Ref<Text> m_textTip;
  void SetText(const std::string& txt) { m_textTip->text = txt; }
  void Continue();
};

}  // namespace merge2048
