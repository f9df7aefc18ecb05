// The keys of the menu: one folds out the others, and two of them are switches.
#pragma once

#include "games/keeper_dodge/framework.h"

namespace keeper {

// Stands on a button. Its other buttons come out of it, and go back into it.
class ChainMenu : public Component {
 public:
  std::vector<Ref<Object>> chainRectTransforms;  // each with a Group
  Ref<Object> turned;                            // what turns when it opens
  void PressMenu();
  void OnStart() override;
  void OnEnable() override;

 private:
  Routine Move();
  void Place(float part);  // 0: closed, 1: open
  std::vector<Vec2> open_;
  float currentEuler_ = 0, part_ = 0;
  bool opened_ = false;
  Ref<Task> moving_;
};

// A switch with two pictures, or on a toggle.
class SwitchButton : public Component {
 public:
  Ref<Image> image;
  Ref<Sprite> on, off;
  Ref<Toggle> toggle;
  void OnFrame() override;

 protected:
  virtual bool IsOn() const = 0;
};

class VibrationButton : public SwitchButton {
 public:
  static bool VibrationEnabled();
  void ToggleVibrationMode();

 protected:
  bool IsOn() const override { return VibrationEnabled(); }
};

class SoundButton : public SwitchButton {
 public:
  void ToggleSound() { SoundsManager::SetAudioEnabled(!SoundsManager::AudioEnabled()); }

 protected:
  bool IsOn() const override { return SoundsManager::AudioEnabled(); }
};

}  // namespace keeper
