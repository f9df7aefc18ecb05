// Buttons that do the usual: change scenes, open dialogs, switch sound and music. Each stands beside a Button
// or Toggle:
//
//   Play: { use: common/button, text: "Play", puzzle.ButtonGotoScene: { sceneIndex: 1 } }
#pragma once

#include "kits/puzzle/dialogs.h"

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
class ButtonPlay : public ButtonGotoScene {};

class ButtonReplay : public MyButton {
 public:
  bool showConfirmDialog = false, useScreenFader = false;
  void OnButtonClick() override;
};

class ButtonOpenDialog : public MyButton {
 public:
  int dialogType = 0;
  DialogShow dialogShow = DialogShow::DONT_SHOW_IF_OTHERS_SHOWING;
  void OnButtonClick() override;
};
class ButtonPause : public MyButton {
 public:
  void OnButtonClick() override;
};
class ButtonRate : public MyButton {
 public:
  void OnButtonClick() override;
};
class ButtonFacebookPage : public MyButton {
 public:
  void OnButtonClick() override;
};
class ButtonMoreGames : public MyButton {
 public:
  void OnButtonClick() override;
};
class ButtonQuitGame : public MyButton {};

// Shows one of two pictures.
class TButton : public MyButton {
 public:
  Ref<Image> image;
  Ref<Sprite> on, off;
  bool IsOn() const { return isOn_; }
  void SetIsOn(bool isOn);
  void OnButtonClick() override;

 private:
  bool isOn_ = true;
};
class ButtonMusicToggle : public TButton {
 public:
  void OnStart() override;
  void OnButtonClick() override;
};
class ButtonSoundToggle : public TButton {
 public:
  void OnStart() override;
  void OnButtonClick() override;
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

// The same switches for a Toggle, such as that of common/setting-row.
class ToggleMusic : public Component {
 public:
  void OnStart() override;
};
class ToggleSound : public Component {
 public:
  void OnStart() override;
};

// A button with two looks: it can be used, or not.
class CButton : public Component {
 public:
  std::vector<Ref<Image>> images;
  std::vector<Ref<Sprite>> activeSprites, inactiveSprites;
  Color activeTextColor, inActiveTextColor;
  Ref<Button> button;
  Ref<Text> buttonText;
  bool isActive = true;
  void SetActiveSprite(bool active);
  void SetText(const std::string& text) { buttonText->text = text; }
};

}  // namespace puzzle
