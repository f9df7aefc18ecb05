// Lives: a level costs one, and missing ones come back by and by, also while nobody plays.
#pragma once

#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

// Shows the lives that Configure keeps, and counts down to the next one.
class Life : public Component {
 public:
  float oneLifeRecoveryTime = 0;  // seconds
  bool runTimer = false;          // false: the time spent elsewhere is to be caught up first
  Ref<Text> lifeText, timerText;

  void ReduceLife() { AddLife(-1); }
  void AddLife(int count);
  bool CheckRecoveryTime();  // catches up; whether lives are still missing
  void CalculateTimer(float seconds);

  void OnStart() override;
  void OnFrame() override;

 private:
  double lastFrame_ = 0;  // real time: none comes while an ad lies over the map
};

// Fills them up for coins.
class LifePopup : public Popup {
 public:
  Ref<Text> lifeRemain, nextLife, recoveryCost;
  Ref<Object> recoveryButton;
  int cost = 0;

  void RecoveryButtonClick();
  void OnStart() override { OnFrame(); }
  void OnFrame() override;
};

}  // namespace duvovorarevuvuvi
