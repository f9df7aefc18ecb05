// Asks how the player likes the game.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class GradePanel : public GameShow {
 public:
  std::vector<Ref<Image>> m_Stars;
  Ref<Sprite> m_Enable, m_Disable;
  void Init() override;
  void ChooseStar(int count);
  void GradeLater() { Close(); }

 private:
  int m_StarCount = 5;
};

}  // namespace merge2048
