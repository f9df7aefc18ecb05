// What covers the game for a moment: before an ad, and when the game opens.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

// Covers the game for a moment before an ad. The game stands still meanwhile.
class LoadingPanel : public GameShow {
 public:
  float m_ShowTime = 0.5f;
  void Show(Action callBack, float dealy);
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;

 private:
  using GameShow::Show;
  Routine delayClose(Action callBack);
  Ref<Task> closing_;
};

// Stands before everything else when the game opens.
class LoadPanel : public GameShow {
 public:
  Ref<Text> m_Text;
  static constexpr float ShowTime = 3, ShowIntervale = 0.4f;  // seconds; the latter between two dots

  void Show(Action openCallBack, Action closeCallBack);
  void OnFrame() override;
  bool OnBackKey() override { return false; }

 private:
  using GameShow::Show;
  bool m_Show = false;
  int m_count = 0;
  float m_ShowTimer = 0;
  Action m_closeCall;
  TweenRef time_;
};

}  // namespace merge2048
