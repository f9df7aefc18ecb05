#include "games/shoot_merge/screens/rating.h"

#include "games/shoot_merge/game_manager.h"

namespace merge2048 {

void GradePanel::Init() {
  GameShow::Init();
  m_StarCount = 5;
}
void GradePanel::ChooseStar(int count) {
  m_StarCount = count;
  for (int i = 0; const Ref<Image>& star : m_Stars) star->sprite = i++ < count ? m_Enable : m_Disable;
  GameManager::instance->GradeGame(count);
}

REGISTER(GradePanel, m_Stars, m_Enable, m_Disable, ChooseStar, GradeLater);

}  // namespace merge2048
