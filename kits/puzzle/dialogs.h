// Pop-ups: one template for each, shown one at a time or stacked.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// A pop-up on a canvas of its own. It ends with its scene, or when it has closed.
class Dialog : public Component {
 public:
  // Opens on "show" out of its state "Idle", and closes on "hide".
  Ref<Animator> anim;
  Ref<AnimationClip> hidingAnimation;  // none: that of the state "Hide"; without either it is gone at once
  Ref<Text> title, message;
  bool enableAd = false;  // asks for an interstitial when it opens
  bool enableEscape = true;
  bool closesByTapBeside = false;  // for those that ask nothing
  int dialogType = 0;

  Event<const Ref<Dialog>&> onDialogOpened, onDialogClosed;  // closed: the closing animation has ended
  Event<> onDialogCompleteClosed, onButtonCloseClicked;

  virtual void Show();
  virtual void Close();  // once; a closing dialog takes no more touches
  void Hide() { object->SetActive(false); }
  bool IsShowing() const { return isShowing_; }  // until its close begins
  bool IsIdle() const { return anim && anim->CurrentState() == "Idle"; }
  void OnCloseClick();
  void PlayButton();

  void OnCreate() override;
  bool OnBackKey() override;

 protected:
  virtual void OnDialogCompleteClosed() {}

 private:
  void DoClose();
  float HidingSeconds() const;
  bool isShowing_ = false;
};

// What becomes of the dialog that shows already.
enum class DialogShow {
  DONT_SHOW_IF_OTHERS_SHOWING,  // it stays, and the new one is dropped
  REPLACE_CURRENT,              // it closes
  STACK,                        // it is hidden until the new one has closed
  SHOW_PREVIOUS,                // for the controller: shows one of the stack again
  OVER_CURRENT,                 // it stays visible below the new one
};

// Dialogs are known by their number in the scene's table. A game names the numbers:
//
//   struct DialogType { enum { QuitGame, Pause, Settings, EndGame }; };
//   auto end = DialogController::instance->GetDialog<EndDialog>(DialogType::EndGame);
//   end->SetInfo(moves);
//   DialogController::instance->ShowDialog(end, DialogShow::REPLACE_CURRENT);
class DialogController : public framework::OneOfScene<DialogController> {
 public:
  std::vector<Ref<Object>> baseDialogs;
  Ref<Dialog> current;  // also while it closes
  Event<> onDialogsOpened, onDialogsClosed;

  // A new one, not shown yet. None when the table has no such dialog.
  Ref<Dialog> GetDialog(int type);
  template <class Kind>
  Ref<Kind> GetDialog(int type) {
    return GetDialog(type).template As<Kind>();
  }
  // The first kind of dialog in the table that is, or derives from, this class.
  template <class Kind>
  Ref<Kind> GetDialog() {
    for (size_t i = 0; i < baseDialogs.size(); ++i) {
      if (baseDialogs[i] && baseDialogs[i]->template Get<Kind>()) return GetDialog<Kind>(int(i));
    }
    LogError("there is no ", detail::ReadableName(typeid(Kind)), " among the dialogs");
    return nullptr;
  }

  void ShowDialog(const Ref<Dialog>& dialog, DialogShow mode = DialogShow::DONT_SHOW_IF_OTHERS_SHOWING);
  void ShowDialog(int type, DialogShow mode = DialogShow::DONT_SHOW_IF_OTHERS_SHOWING) {
    ShowDialog(GetDialog(type), mode);
  }
  void ShowYesNoDialog(const std::string& title, const std::string& content, std::function<void()> onYes,
                       std::function<void()> onNo = {}, DialogShow mode = DialogShow::REPLACE_CURRENT);
  void ShowOkDialog(const std::string& title, const std::string& content, std::function<void()> onOk = {},
                    DialogShow mode = DialogShow::REPLACE_CURRENT);

  void CloseCurrentDialog();
  void CloseDialog(int type);
  bool IsDialogShowing() const { return bool(current); }
  bool IsDialogShowing(int type) const { return current && current->dialogType == type; }

 private:
  friend class Dialog;
  void Forget(const Dialog* closing);  // it is never shown again
  void OnOneDialogClosed(const Ref<Dialog>& dialog);
  std::vector<Ref<Dialog>> dialogs_;  // the top one last
};

class OkDialog : public Dialog {
 public:
  Event<> onOkClick;
  virtual void OnOkClick();
};

class YesNoDialog : public Dialog {
 public:
  Event<> onYesClick, onNoClick;
  virtual void OnYesClick();
  virtual void OnNoClick();
};

class RateDialog : public YesNoDialog {
 public:
  bool closesOnYes = true;
  void OnYesClick() override;
};

class QuitGameDialog : public Dialog {
 public:
  void Show() override;
  void Quit();  // back to all games
};

// Sound and music switches, kept when it closes, and the way to the menu.
class PauseDialog : public Dialog {
 public:
  Ref<Toggle> music, sound;
  int menuScene = 0;
  bool useScreenFader = false;
  Event<> onReplay;  // the game begins the level anew

  void OnContinueClick();
  void OnMenuClick();
  void OnReplayClick();
  void OnStart() override;

 protected:
  void OnDialogCompleteClosed() override;

 private:
  bool toMenu_ = false;
};

// Darkens the scene while dialogs show, and keeps touches from it.
class DialogOverlay : public Component {
 public:
  void OnStart() override;
  void OnTap(const Touch& touch) override;

 private:
  void Switch(bool isOn);
};

}  // namespace puzzle
