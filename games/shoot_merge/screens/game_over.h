// What a game has come to, and the ways on from there.
#pragma once

#include "games/shoot_merge/effects.h"
#include "games/shoot_merge/screens/menu_panel.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

class GameOverPanel : public MenuPanel {
 public:
  Ref<LocalizationLable> m_Title;
  Ref<Text> m_Score, m_MaxScore, m_GetMoney;
  Ref<Object> m_Why, m_BestImage, m_NewBest,
      m_Reward;  // why it was lost; the last two: a new best score, what the game has paid
  Ref<TextTweener> m_Restart, m_NextLevel;
  Ref<Object> m_DoubleMoney, m_SucceedImage, m_FailImage;

  void OnClickRestart();
  void OnClickHome();
  void OnClickGameOverDoubleMoney();
  void OnClickShare();
  void OnClickLevelSelect() {}
  void OnClickUnlockLevel() {}
  void OnClickNextLevel() {}
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
};

}  // namespace merge2048
