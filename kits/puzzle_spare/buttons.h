// More buttons that do the usual, each beside a Button.
#pragma once

#include "kits/puzzle/buttons.h"
#include "kits/puzzle/dialogs.h"

namespace puzzle {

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
  bool isOn = true;
  void SetIsOn(bool isOn);
  void OnStart() override;
  void OnButtonClick() override;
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

// A button with two looks: it can be used, or not.
class CButton : public Component {
 public:
  std::vector<Ref<Image>> images;
  std::vector<Ref<Sprite>> activeSprites, inactiveSprites;
  Color activeTextColor, inActiveTextColor;
  Ref<Button> button;
  Ref<Text> buttonText;
  bool isActive = true;
  void OnStart() override { SetActiveSprite(isActive); }
  void SetActiveSprite(bool active);
  void SetText(const std::string& text) { buttonText->text = text; }
};

}  // namespace puzzle
