#include "kits/puzzle/dialogs.h"

#include "hub_services/ads/ads.h"
#include "kits/puzzle/buttons.h"
#include "kits/puzzle/cutils.h"
#include "kits/puzzle/players.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

// --- Dialog ---

void Dialog::OnCreate() {
  if (!anim) anim = Get<Animator>();
}

void Dialog::Show() {
  constexpr float kUntilAd = 0.3f;
  object->SetActive(true);
  if (anim && !IsIdle()) return;  // it has been open below another all the time
  isShowing_ = true;
  Touches().Cancel();
  if (anim) anim->SetTrigger("show");
  onDialogOpened(this);
  if (GameSettings().dialogsShowBanner) CUtils::ShowBannerAd();
  if (enableAd) Timer::Schedule(this, kUntilAd, [] { kivora::ads::ShowInterstitial(); });
}

void Dialog::Close() {
  if (!isShowing_) return;
  isShowing_ = false;
  if (DialogController::instance) DialogController::instance->Forget(this);
  const Ref<Group> group = Get<Group>();
  if (group) group->isInteractable = false;
  const float seconds = object->IsActive() ? HidingSeconds() : 0;
  if (seconds <= 0) return DoClose();
  anim->SetTrigger("hide");
  if (group) Tween::FadeTo(group, 0, seconds)->InRealTime();  // from where it is: it may not have come yet
  Timer::Schedule(this, seconds, [this] { DoClose(); });
}

float Dialog::HidingSeconds() const {
  if (!anim) return 0;
  if (hidingAnimation) return hidingAnimation->seconds;
  for (const Animator::State& state : anim->states) {
    if (state.name == "Hide" && state.clip) return state.clip->seconds;
  }
  return 0;
}

void Dialog::DoClose() {
  Ref<Dialog> keeper(this);
  object->SetActive(false);
  object->Destroy();
  onDialogClosed(this);
  OnDialogCompleteClosed();
  onDialogCompleteClosed();
}

bool Dialog::OnBackKey() {
  if (enableEscape) Close();
  return true;
}
void Dialog::OnCloseClick() {
  PlayButton();
  onButtonCloseClicked();
  Close();
}
void Dialog::PlayButton() { Sound::Click(); }

// --- DialogController ---

Ref<Dialog> DialogController::GetDialog(int type) {
  Ref<Object> base = type >= 0 && type < int(baseDialogs.size()) ? baseDialogs[size_t(type)] : nullptr;
  Ref<Dialog> dialog = base ? base->Copy()->Get<Dialog>() : nullptr;
  if (!dialog) {
    LogError("there is no dialog number ", type);
    return nullptr;
  }
  dialog->object->SetActive(false);
  dialog->dialogType = type;
  return dialog;
}

void DialogController::ShowDialog(const Ref<Dialog>& dialog, DialogShow mode) {
  if (!dialog) return;
  std::erase_if(dialogs_, [](const Ref<Dialog>& one) { return !one; });
  Ref<Dialog> before = current && current->IsShowing() ? current : nullptr;
  if (before && mode == DialogShow::DONT_SHOW_IF_OTHERS_SHOWING) return dialog->object->Destroy();
  current = dialog;
  if (mode != DialogShow::SHOW_PREVIOUS) {
    dialog->onDialogClosed.Add(this, &DialogController::OnOneDialogClosed);
    dialogs_.push_back(dialog);
  }
  if (before && mode == DialogShow::REPLACE_CURRENT) before->Close();
  if (before && mode == DialogShow::STACK) before->Hide();
  dialog->Show();
  onDialogsOpened();
}

void DialogController::Forget(const Dialog* closing) {
  std::erase_if(dialogs_, [&](const Ref<Dialog>& one) { return one == closing; });
}

void DialogController::OnOneDialogClosed(const Ref<Dialog>& dialog) {
  if (dialog != current) return;
  current = nullptr;
  std::erase_if(dialogs_, [](const Ref<Dialog>& one) { return !one; });
  if (dialogs_.empty()) onDialogsClosed();
  else ShowDialog(Ref<Dialog>(dialogs_.back()), DialogShow::SHOW_PREVIOUS);
}

void DialogController::ShowYesNoDialog(const std::string& title, const std::string& content,
                                       std::function<void()> onYes, std::function<void()> onNo,
                                       DialogShow mode) {
  Ref<YesNoDialog> dialog = GetDialog<YesNoDialog>();
  if (!dialog) return;
  if (dialog->title) dialog->title->text = title;
  if (dialog->message) dialog->message->text = content;
  if (onYes) dialog->onYesClick.Add(std::move(onYes));
  if (onNo) dialog->onNoClick.Add(std::move(onNo));
  ShowDialog(dialog, mode);
}

void DialogController::ShowOkDialog(const std::string& title, const std::string& content,
                                    std::function<void()> onOk, DialogShow mode) {
  Ref<OkDialog> dialog = GetDialog<OkDialog>();
  if (!dialog) return;
  if (dialog->title) dialog->title->text = title;
  if (dialog->message) dialog->message->text = content;
  if (onOk) dialog->onOkClick.Add(std::move(onOk));
  ShowDialog(dialog, mode);
}

void DialogController::CloseCurrentDialog() {
  if (current) current->Close();
}
void DialogController::CloseDialog(int type) {
  if (IsDialogShowing(type)) current->Close();
}

// --- Common dialogs ---

void OkDialog::OnOkClick() {
  PlayButton();
  onOkClick();
  Close();
}

void YesNoDialog::OnYesClick() {
  onYesClick();
  PlayButton();
  Close();
}
void YesNoDialog::OnNoClick() {
  onNoClick();
  PlayButton();
  Close();
}

void RateDialog::OnYesClick() {
  CUtils::RateGame();
  if (closesOnYes) YesNoDialog::OnYesClick();
}

void QuitGameDialog::Show() {
  if (message && !Stored().Save())
    message->text = "Your disk is full: your progress is kept only until you close the program.";
  Dialog::Show();
}
void QuitGameDialog::Quit() { App::Current().RequestQuit(); }

void PauseDialog::OnStart() {
  if (music) music->object->Add<ToggleMusic>();
  if (sound) sound->object->Add<ToggleSound>();
}
void PauseDialog::OnContinueClick() { OnCloseClick(); }
void PauseDialog::OnMenuClick() {
  toMenu_ = true;
  OnCloseClick();
}
void PauseDialog::OnReplayClick() {
  OnCloseClick();
  onReplay();
}
void PauseDialog::OnDialogCompleteClosed() {
  if (toMenu_) CUtils::LoadLevel(menuScene, useScreenFader);
}

// --- Overlay ---

void DialogOverlay::OnStart() {
  Get<Group>()->alpha = 0;
  Get<Image>()->SetEnabled(false);
  Ref<DialogController> dialogs = DialogController::instance;
  dialogs->onDialogsOpened.Add(this, [this] { Switch(true); });
  dialogs->onDialogsClosed.Add(this, [this] { Switch(false); });
  Stage().onLoaded.Add(this, [this](const std::string&) {
    if (!DialogController::instance->IsDialogShowing()) Switch(false);
  });
  if (dialogs->IsDialogShowing()) Switch(true);
}

void DialogOverlay::OnTap(const Touch& touch) {
  if (touch.taps > 1) return;  // a double click on the key that has opened it
  const Ref<Dialog> shown = DialogController::instance->current;
  if (shown && shown->closesByTapBeside) shown->Close();
}

void DialogOverlay::Switch(bool isOn) {
  constexpr float kSeconds = 0.15f;
  Ref<Image> image = Get<Image>();
  Ref<Group> group = Get<Group>();
  Tween::StopAll(group);
  if (isOn) image->SetEnabled(true);
  Tween::FadeTo(group, isOn ? 1 : 0, kSeconds)->InRealTime()->Then([=] {
    if (!isOn) image->SetEnabled(false);
  });
}

REGISTER(Dialog, anim, hidingAnimation, title, message, enableAd, enableEscape, closesByTapBeside,
         onDialogCompleteClosed, onButtonCloseClicked, Close, OnCloseClick, onDialogOpened, onDialogClosed);
REGISTER(DialogController, baseDialogs, onDialogsOpened, onDialogsClosed, CloseCurrentDialog);
REGISTER(OkDialog, onOkClick, OnOkClick);
REGISTER(YesNoDialog, onYesClick, onNoClick, OnYesClick, OnNoClick);
REGISTER(RateDialog, closesOnYes);
REGISTER(QuitGameDialog, Quit);
REGISTER(PauseDialog, music, sound, menuScene, useScreenFader, onReplay, OnContinueClick, OnMenuClick,
         OnReplayClick);
REGISTER(DialogOverlay);

}  // namespace puzzle
