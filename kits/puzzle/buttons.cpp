#include "kits/puzzle/buttons.h"

#include "kits/puzzle/cutils.h"
#include "kits/puzzle/dialogs.h"
#include "kits/puzzle/players.h"

namespace puzzle {

void MyButton::OnStart() {
  if (!button) button = Get<Button>();
  button->onClick.Add(this, [this] { OnButtonClick(); });
}
void MyButton::OnButtonClick() { Sound::Click(); }

void ButtonGotoScene::OnButtonClick() {
  MyButton::OnButtonClick();
  CUtils::LoadScene(sceneIndex, useScreenFader);
}
void ButtonGotoScene::OnFrame() {
  bool hasDialog = DialogController::instance && DialogController::instance->IsDialogShowing();
  if (useKeyCode && keyCode != Key::kEscape && !hasDialog && Touches().Take(keyCode)) OnButtonClick();
}
bool ButtonGotoScene::OnBackKey() {
  const bool isItsKey = useKeyCode && keyCode == Key::kEscape;
  if (isItsKey) OnButtonClick();
  return isItsKey;
}

void ToggleButton::Set(bool isOn) {
  this->isOn = isOn;
  on->SetActive(isOn);
  off->SetActive(!isOn);
}

void ToggleMusic::OnStart() {
  Ref<Toggle> toggle = Get<Toggle>();
  toggle->SetSilently(Music::IsEnabled());
  toggle->onChanged.Add(this, [](bool isOn) { Music::instance->SetEnabled(isOn); });
}
void ToggleSound::OnStart() {
  Ref<Toggle> toggle = Get<Toggle>();
  toggle->SetSilently(Sound::IsEnabled());
  toggle->onChanged.Add(this, [](bool isOn) { Sound::instance->SetEnabled(isOn); });
}

REGISTER(MyButton, button);
REGISTER(ButtonGotoScene, sceneIndex, useScreenFader, useKeyCode, keyCode);
REGISTER(ToggleButton, on, off, isOn, Set, Toggle);
REGISTER(ToggleMusic);
REGISTER(ToggleSound);

}  // namespace puzzle
