// What a level ends with.
#pragma once

#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

// Stars, score and bonus; the way on leads to the next level.
class UIWinPopup : public Popup {
 public:
  Ref<Text> levelText, scoreText, bonusText, buttonText;
  Ref<Image> cake;
  Ref<Object> button, bonus;
  Ref<Object> newBest;  // more points than ever on this level
  std::vector<Ref<Object>> stars;
  Ref<Object> burst;     // where a star lands
  Ref<Object> confetti;  // once all are there
  Ref<SceneTransition> toMap;

  void MapAutoPopup();
  void OnStart() override;

 private:
  Routine ShowStars(int earned);
};

// Five more moves, the next level, or another try.
class UILosePopup : public Popup {
 public:
  Ref<SceneTransition> toMap;
  Ref<Object> keepButton, skipButton;
  Ref<Text> keepCost, skipCost;
  Ref<PopupOpener> shopPopup;

  void ExitButtonClick();
  void ReplayButtonClick();
  void KeepButtonClick();
  void SkipButtonClick();
  void OnStart() override;

 private:
  void Leave(int nextLevel);
};

}  // namespace duvovorarevuvuvi
