// The game is lost, unless the player takes a second chance.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

// Says on its text why a game was lost.
class WhyText : public Component {
 public:
  void OnEnable() override;
};

class ContinuePanel : public GameShow {
 public:
  static constexpr float BottumPosY = -320;
  Ref<Object> m_ContinueWatch, m_ContinueCoin, m_TimerImage, m_ReturnTimeImage, m_heart1, m_heart2;
  Ref<Text> m_ContinueCoinText, m_NumberText;
  Ref<Text> words;                         // say what the chance gives
  Ref<Button> pay;                         // looks unusable to whoever can't
  float m_WaitTime = 5, m_ReturnTime = 2;  // seconds; below the latter it warns

  void OnclickContinue();
  void OnclickContinueCoin();
  void OnclickNoThanks();
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;
  void OnFrame() override;

 private:
  bool IsBusy() const { return isTaken_ || !Group::IsInteractable(*object); }
  void continueAnim(Action then);
  float m_Timer = 0;
  bool m_play = false;
  bool isTaken_ = false;  // the chance: no key counts until the next offer
};

}  // namespace merge2048
