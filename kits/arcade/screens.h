// The windows of an arcade game. A scene has those that it needs, each on the object that is switched on and
// off; GUIManager finds them by their class.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// A page is no dialog: a menu, or what stands around a run. It comes and goes softly, leaves the back key to
// the game, and takes no touches any more when it leaves. Dialogs have Popup::Show.
void ShowPage(const Ref<Object>& page, bool isShown, float seconds = 0.22f);
bool IsPageOpen(const Ref<Object>& page);  // and not on its way out
// A page goes while the next dialog darkens the screen anew: together they keep it evenly dark.
void GiveWay(const Ref<Object>& page, float seconds);

// No run is going on while it is open.
class MainMenuGUI : public Component {
 public:
  void OnPlayButtonClick();
  void OnShopButtonClick();
  void OnRateButtonClick();
  void OnEnable() override;
};

// What stands around the board, with the banner below it.
class InGameGUI : public Component {
 public:
  void OnPauseButtonClick();
  void OnTutorialButtonClick();
  void OnEnable() override;
};

// On the key that opens the pause, in games that go on by themselves: presses it when the player turns to
// another window, as soon as a finger could.
class PausesWhenAway : public Component {
 public:
  void OnAway(bool away) override;
  void OnFrame() override;

 private:
  bool CanBePressed() const;
};

class PauseGUI : public Halt {
 public:
  void OnCloseButtonClick() { object->SetActive(false); }
  // The scene begins anew: with the saved run if there is one, else with the menu.
  void OnHomeButtonClick();
};

class TutorialGUI : public Halt {
 public:
  static bool TutorialShown();  // ever
  void ShowIfNeverAppeared();
  void OnCloseButtonClick() { object->SetActive(false); }
  void OnHomeButtonClick();
  void OnEnable() override;
};

class GameOverGUI : public Component {
 public:
  std::string shareMessage = "Download now on the appstore!";
  std::string shareRedirectHost;  // when there is one, a link with the score is shared instead
  Ref<Object> sheet, newBest;
  std::vector<Ref<Object>> best;    // gives way to newBest
  Ref<Object> earned, belowEarned;  // a line that says what the run has paid, and what makes room for it
  Ref<Text> earnedText;
  void OnPlayButtonClick();     // back to the menu
  void OnRestartButtonClick();  // plays again at once
  void OnShopButtonClick();
  void OnShareButtonClick();
  void OnEnable() override;

 private:
  void ShowNewBest();
  void ShowEarned();
};

// On a key of a window that covers the board: while it is held, the window is gone and the game waits.
class ReviewButton : public Component {
 public:
  Ref<Object> objectToHide;  // it has a Group, and this key stands on it
  void OnPress(const Touch&) override;
  void OnRelease(const Touch&) override { LetGo(); }
  void OnDisable() override { LetGo(); }
  void OnLateFrame() override;
  bool OnBackKey() override { return isHeld_; }  // what is not seen answers nothing

 private:
  void LetGo();
  bool isHeld_ = false;
};

// A window that the game does not have is passed over.
class GUIManager : public Latest<GUIManager> {
 public:
  void ShowMainMenuGUI() { Switch<MainMenuGUI>(true); }
  void HideMainMenuGUI() { Switch<MainMenuGUI>(false); }
  void ShowInGameGUI() { Switch<InGameGUI>(true); }
  void HideInGameGUI() { Switch<InGameGUI>(false); }
  void ShowPauseGUI() { Switch<PauseGUI>(true); }
  void HidePauseGUI() { Switch<PauseGUI>(false); }
  void ShowTutorialGUI() { Switch<TutorialGUI>(true); }
  void HideTutorialGUI() { Switch<TutorialGUI>(false); }
  void ShowGameOverGUI() { Switch<GameOverGUI>(true); }
  void HideGameOverGUI() { Switch<GameOverGUI>(false); }
  void ShowShopGUI();
  void HideShopGUI();

 private:
  template <class Window>
  void Switch(bool on) {
    Ref<Window> window = Stage().Find<Window>(true);
    if (!window) return;
    // A dialog that leaves softly would keep the first touch of the next run to itself.
    if (window->object->template Get<Popup>()) window->object->SetActive(on);
    else ShowPage(window->object, on);
  }
};

}  // namespace arcade
