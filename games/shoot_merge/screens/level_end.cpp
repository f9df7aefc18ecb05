#include "games/shoot_merge/screens/level_end.h"

#include "games/shoot_merge/run.h"

namespace merge2048 {

void WinLosePanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  const bool isWon = GamePlayManager::instance->GameWin;
  m_winText->object->SetActive(isWon);
  m_loseText->object->SetActive(!isWon);
}

REGISTER(WinLosePanel, m_winText, m_loseText);

}  // namespace merge2048
