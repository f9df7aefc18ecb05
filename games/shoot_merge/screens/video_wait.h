// Waits for a video that brings coins.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class GameOverWatch : public GameShow {
 public:
  Ref<Object> m_close, m_loading, m_chrysanthemum;  // the last one turns while it waits
  Ref<Text> m_fetchTip;                             // its first child is a sign
  Ref<Button> watch;                                // looks unusable while there is no video
  Ease ease = Ease::kLinear;

  void ShowFetch(int state, Action callBack, float dealy, Action closeCall);
  void OnClickFetchVideo();
  void OnClickCloseWatch();
  void Close(Action callBack = {}, float dealy = 0) override;

 private:
  void Wait();
  Routine showCloseBtn();
  Routine fetchVideo();
  bool m_bfetch = false;
  Action m_CloseCall;
};

}  // namespace merge2048
