// The pause.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class PausePanel : public GameShow {
 public:
  Ref<Text> m_ScoreText;  // its first child says what it is
  Ref<Object> m_rank, m_LevelSelect;
  Ref<Object> m_NOShake, m_Shake, m_Audio, m_NOAudio;

  void Continue();
  void Restart();
  void Home();
  void Rank();
  void Level();
  void Open(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
};

}  // namespace merge2048
