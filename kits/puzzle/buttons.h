// Buttons that do the usual: change scenes, switch sound and music. Each stands beside a Button or Toggle:
//
//   Play: { use: common/button, text: "Play", puzzle.ButtonGotoScene: { sceneIndex: 1 } }
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Gives the game's click to the button of its object. Whoever overrides OnStart or OnButtonClick calls the
// base first.
class MyButton : public Component {
 public:
  Ref<Button> button;
  void OnStart() override;
  virtual void OnButtonClick();
};

class ButtonGotoScene : public MyButton {
 public:
  int sceneIndex = 0;
  bool useScreenFader = false;
  bool useKeyCode = false;  // the key is a click, too, while no dialog shows
  Key keyCode = Key::kEscape;
  void OnButtonClick() override;
  void OnFrame() override;
  bool OnBackKey() override;
};

// Shows one of two buttons.
class ToggleButton : public Component {
 public:
  Ref<Object> on, off;
  bool isOn = true;
  void Set(bool isOn);
  void Toggle() { Set(!isOn); }
  void OnStart() override { Set(isOn); }
};

// What a Toggle switches, such as that of common/setting-row.
class ToggleMusic : public Component {
 public:
  void OnStart() override;
};
class ToggleSound : public Component {
 public:
  void OnStart() override;
};

}  // namespace puzzle
