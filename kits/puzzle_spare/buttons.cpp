#include "kits/puzzle_spare/buttons.h"

#include "kits/puzzle/cutils.h"
#include "kits/puzzle/players.h"
#include "kits/puzzle/progress.h"

namespace puzzle {

void ButtonReplay::OnButtonClick() {
  MyButton::OnButtonClick();
  auto replay = [usesFader = useScreenFader] { CUtils::ReloadScene(usesFader); };
  if (!showConfirmDialog) return replay();
  DialogController::instance->ShowYesNoDialog("Replay", "Do you want to replay the game ?", replay);
}

void ButtonOpenDialog::OnButtonClick() {
  MyButton::OnButtonClick();
  DialogController::instance->ShowDialog(dialogType, dialogShow);
}
void ButtonPause::OnButtonClick() {
  MyButton::OnButtonClick();
  Ref<DialogController> dialogs = DialogController::instance;
  dialogs->ShowDialog(dialogs->GetDialog<PauseDialog>());
}
void ButtonRate::OnButtonClick() {
  MyButton::OnButtonClick();
  CUtils::RateGame();
}
void ButtonFacebookPage::OnButtonClick() {
  MyButton::OnButtonClick();
  CUtils::LikeFacebookPage(ConfigHolder::Shared().facebookPageID);
}
void ButtonMoreGames::OnButtonClick() {
  MyButton::OnButtonClick();
  if (!GameSettings().makersLink.empty()) App::Current().device->OpenLink(GameSettings().makersLink);
}

// --- Two states ---

void TButton::OnStart() {
  MyButton::OnStart();
  SetIsOn(isOn);
}
void TButton::SetIsOn(bool isOn) {
  this->isOn = isOn;
  if (!image) image = Get<Image>();
  if (image) image->sprite = isOn ? on : off;
}
void TButton::OnButtonClick() {
  MyButton::OnButtonClick();
  SetIsOn(!isOn);
}
void ButtonMusicToggle::OnStart() {
  TButton::OnStart();
  SetIsOn(Music::IsEnabled());
}
void ButtonMusicToggle::OnButtonClick() {
  TButton::OnButtonClick();
  Music::instance->SetEnabled(isOn);
}
void ButtonSoundToggle::OnStart() {
  TButton::OnStart();
  SetIsOn(Sound::IsEnabled());
}
void ButtonSoundToggle::OnButtonClick() {
  TButton::OnButtonClick();
  Sound::instance->SetEnabled(isOn);
}

void CButton::SetActiveSprite(bool active) {
  isActive = active;
  const std::vector<Ref<Sprite>>& sprites = active ? activeSprites : inactiveSprites;
  for (size_t i = 0; i < std::min(images.size(), sprites.size()); ++i) images[i]->sprite = sprites[i];
  if (buttonText) buttonText->color = active ? activeTextColor : inActiveTextColor;
  if (!button) return;
  button->interactable = active;
  if (button->label == buttonText) button->label = nullptr;  // which it would grey out itself
}

REGISTER_ENUM(DialogShow, DONT_SHOW_IF_OTHERS_SHOWING, REPLACE_CURRENT, STACK, SHOW_PREVIOUS, OVER_CURRENT);
REGISTER(ButtonPlay);
REGISTER(ButtonReplay, showConfirmDialog, useScreenFader);
REGISTER(ButtonOpenDialog, dialogType, dialogShow);
REGISTER(ButtonPause);
REGISTER(ButtonRate);
REGISTER(ButtonFacebookPage);
REGISTER(ButtonMoreGames);
REGISTER(ButtonQuitGame);
REGISTER(TButton, image, on, off, isOn, SetIsOn);
REGISTER(ButtonMusicToggle);
REGISTER(ButtonSoundToggle);
REGISTER(CButton, images, activeSprites, inactiveSprites, activeTextColor, inActiveTextColor, button,
         buttonText, isActive, SetActiveSprite, SetText);

}  // namespace puzzle
