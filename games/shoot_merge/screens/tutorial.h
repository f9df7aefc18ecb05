// First steps: a finger that shows where to shoot, and lessons over a darkened screen.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class Course : public GameShow {
 public:
  Ref<Object> m_Finger, m_Margin, m_Bg;  // the dark sheet carries copies of what is explained
  Ref<Particles> m_effect;
  Ref<Object> trargeRoot;
  Ref<Group> m_HelpArrows, m_TargetArrows, m_TimeArrows;
  Ref<Object> m_Mission, m_Timer, m_Help;  // parts of the game's screen
  std::vector<Ref<Object>> m_Grid;         // hold what lies on the board
  Ref<Text> m_TargetText, m_HelpText, m_TimeText;
  Ref<Button> m_onclick;
  float m_MinValue = 1, m_MaxValue = 1,
        m_ChangeValue = 1;  // of the finger's size; the last one in each frame

  void Init() override;
  void Play();
  void Stop();
  void ShowLevelOneCourse();
  void ShowResult(int id);  // lessons 2 to 5
  void OnclickKnow();
  void OnFrame() override;
  bool OnBackKey() override { return false; }  // the game behind it can be left

 private:
  Routine showHelpTip();
  Routine CompleteCourse(int id);
  void Darken(bool isDark);
  void ShowCopyOf(const Ref<Object>& part);
  void ClearCopies();
  void FadeThereAndBack(const Ref<Group>& group, float seconds);
  bool m_Play = false;
  float m_Value = 1;
  std::vector<Ref<Object>> copies_;
};

}  // namespace merge2048
