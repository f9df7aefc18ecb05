#include "games/shoot_merge/screens/home.h"

#include "games/shoot_merge/game_manager.h"

namespace merge2048 {

void HomePanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  DrawTheEye({m_Play});
}
void HomePanel::OnClickPlayClassicMode() {
  if (!Tweener()) GameManager::instance->GameStart(kClassicMode);
}
void HomePanel::OnClickPlayHardMode() {
  if (!Tweener()) GameManager::instance->GameStart(kHardMode);
}

REGISTER(HomePanel, m_Play, m_coin, OnClickPlayClassicMode, OnClickPlayHardMode);

}  // namespace merge2048
