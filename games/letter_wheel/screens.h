// The three screens: home, map, play; and the dialog after a level.
#pragma once

#include "games/letter_wheel/framework.h"
#include "games/letter_wheel/tutorial.h"

namespace words {

class HomeController : public BaseController {
 public:
  enum { PLAY = 0, FACEBOOK = 2 };  // buttons
  void OnStart() override;
  void OnClick(int button);
  void OnVideoWatched(int rubies);
};

class MapController : public BaseController {
 public:
  Ref<LevelChoice> levels;
  void OnStart() override;
  void OnBackClick();
};

class MainController : public BaseController {
 public:
  static Ref<MainController> Current() { return Stage().Find<MainController>(); }
  Ref<Text> levelText, hintCostText, pickBoxCostText;
  Ref<SpellingHand> hand;
  bool isGameComplete = false;

  void OnStart() override;
  void UpdateCost();
  void OnComplete();  // once
  void OnPauseClick();
  void OnShareClick();
};

// Slides in to offer a way out of a crossword that is too hard: its picture, for a friend.
class SocialRegion : public framework::OneOfScene<SocialRegion> {
 public:
  Ref<Object> overlay, panel, panelIn, panelOut;  // the last two are its places
  bool isShowing = false;

  void OnSocialClick();
  void ShowPanel();
  void HidePanel();
  void OnAskFriendClick();
  bool OnBackKey() override;

 private:
  void Slide(const Ref<Object>& to, Ease ease);
};

// In the pause dialog.
class HowToPlayButton : public Component {
 public:
  void OnHowToPlayClick();
};

// Rubies for a video. They are paid when it closes.
class RewardedVideoDialog : public Dialog {
 public:
  Ref<Text> amountText, messageText;
  void SetAmount(int amount);

 protected:
  void OnDialogCompleteClosed() override;

 private:
  int amount_ = 0;
};

class WinDialog : public Dialog {
 public:
  Ref<Text> levelName, nextLabel;
  void Show() override;
  void NextClick() { Leave(true); }
  void MenuClick() { Leave(false); }

 protected:
  void OnDialogCompleteClosed() override;

 private:
  void Leave(bool goesOn);
  bool goesOn_ = false;
};

}  // namespace words
