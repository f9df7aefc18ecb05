// The panels around a run, their buttons, and the score.
#pragma once

#include "games/hexagon_tower/run.h"

namespace hexagon {

class Screens : public Component {
 public:
  Ref<Popup> startPanel, pausePanel;  // of each status one
  Ref<Object> playPanel;
  Ref<Object> help, newBest;  // one of them stands in the start panel
  Ref<Text> scoreTxt, bestTxt;
  Ref<Toggle> sound1, sound2;

  void OnPlayClick();
  void OnPauseClick();
  void OnResumeClick();
  void OnHomeClick();
  void OnSoundClick();
  void OnBackClick();
  void OnStart() override;

 private:
  void Follow(BrickManager::GameStatus status);
  void ShowScore(int score);
  void ShowBest();
  void ShowSound();
  double lastBackTime_ = -1e9;  // seconds: of the last toast
};

}  // namespace hexagon
