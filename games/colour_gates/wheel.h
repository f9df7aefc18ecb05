// The prize wheel: a spin every six hours.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

enum class SpinState { kEmpty, kRunning, kFinished };

class WheelManager : public OneOfScene<WheelManager> {
 public:
  float currentSpeed = 10;  // degrees per frame
  Ref<Object> wheelGO, wheelPanel, resultPanel, lockPanel;
  Ref<Object> characterImage;  // shows a character that was won
  Ref<Button> spinButton;
  Ref<Text> prizeText, coinText, hourText, titleText;
  std::string homeSceneName = "HomeScene", soundSourceTag = "GameController";
  Ref<Clip> soundLoad, soundPrize;

  SpinState spinState = SpinState::kEmpty;
  int randomSpeed = 10;  // how much faster it becomes

  void ButtonSpinStart();  // pays at once what the wheel is going to show
  void GoToHomeScene();
  void CountDownTime();
  void OnStart() override;
  bool OnBackKey() override;
  void OnLateFrame() override;

 private:
  bool ChangeSpeed(float& speed, bool& isSlowing) const;  // for the next frame; false: it rests then
  float AngleAtRest() const;
  void Award(float angle);
  void AwardCharacter(const std::string& id);
  void ShowPrize();
  bool isDecVelocity_ = false;
};

}  // namespace zorvane
