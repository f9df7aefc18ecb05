// What the home and the game-over panel share: coins, settings, and an eye-catcher at the shop as soon as
// some look can be paid; until then the main buttons pulse.
#pragma once

#include "games/shoot_merge/effects.h"
#include "games/shoot_merge/screens/panel.h"
#include "games/shoot_merge/screens/settings.h"

namespace merge2048 {

class MenuPanel : public GameShow {
 public:
  Ref<Text> MoneyText;
  Ref<SettingBtns> m_SettingBtns;
  Ref<RedHit> m_Red;
  Ref<Object> m_LevelLock, m_WatchMoneyBtn;
  Ref<Object> m_btn;  // takes the place of the key for a video where there is none

  void OnClickWatch();
  void OnClickStore();
  void OnClickPurchase();
  void CloseWatchBtn();  // no videos here
  void Close(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
  void UnlockSkin(SkinType type) override;

 protected:
  void DrawTheEye(const std::vector<Ref<TextTweener>>& buttons);

 private:
  std::vector<Ref<TextTweener>> pulsing_;
  bool m_CloseCondition = false;  // a look could be paid when it closed last
  bool m_BuyState = false;        // one has been bought since
};

}  // namespace merge2048
