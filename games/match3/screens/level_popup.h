// A level before it is played: what it asks for, and what the player takes along.
#pragma once

#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

// The place of one begin booster.
class BeginBoosterPlace : public Component {
 public:
  Ref<Object> booster, locked, tick, add, count;  // what is seen of it
  Ref<Text> number, lockedText;
  Ref<PopupOpener> popup;  // where it is bought
};

class UILevelPopup : public Popup {
 public:
  Ref<Text> levelText, targetText;
  Ref<Stars> stars;
  Ref<Image> cake;
  std::vector<Ref<BeginBoosterPlace>> beginBoosters;  // five moves, rainbow, bomb
  Ref<SceneTransition> transition;                    // to the board
  Ref<Object> FBLeaderboard;                          // the best score, once there is one
  Ref<Text> bestScore;

  void BeginBoosterClick(int booster);  // 1 to 3
  void PlayButtonClick();
  void OnStart() override;

 private:
  void Show();
};

// The cake of the chosen level; it grows in four stages.
Ref<Sprite> CakePicture(int stage);

}  // namespace duvovorarevuvuvi
