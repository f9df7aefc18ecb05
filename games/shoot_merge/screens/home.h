// The menu that a player meets first.
#pragma once

#include "games/shoot_merge/effects.h"
#include "games/shoot_merge/screens/menu_panel.h"

namespace merge2048 {

class HomePanel : public MenuPanel {
 public:
  Ref<TextTweener> m_Play;
  Ref<Object> m_coin;

  void OnClickPlayClassicMode();
  void OnClickPlayHardMode();
  void OnClickLevelSelect() {}
  void OnClickUnlockLevel() {}
  Vec3 GetCoinPos() const { return m_coin->Position(); }
  void Open(Action callBack = {}, float dealy = 0) override;
  bool OnBackKey() override { return false; }  // back to all games
};

}  // namespace merge2048
