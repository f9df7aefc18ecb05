// The four screens: home, worlds, levels, play; and the dialogs of the last one.
#pragma once

#include "games/sliding_tiles/board.h"
#include "games/sliding_tiles/saved.h"

namespace roll {

// On a text: which of the modes is played.
class ModeName : public Component {
 public:
  void OnStart() override { Get<Text>()->text = Prefs::Current().mode; }
};

class HomeController : public BaseController {
 public:
  enum { CLASSIC = 1, STAR = 2 };  // buttons
  Ref<Object> playButton;
  Ref<Image> playIcon;
  Ref<Sprite> starIcon, classicIcon;

  void OnStart() override;
  void OnClick(int button);
  void OnPlayClick();
};

class WorldController : public BaseController {
 public:
  std::vector<Ref<WorldButton>> worlds;

  void OnStart() override;
  void OnWorldClick(int world);
  void OnBackClick();
};

class SelectLevelControler : public BaseController {
 public:
  Ref<LevelChoice> levels;
  Ref<Text> titleText;

  void OnStart() override;
  void OnBackClick();
};

class MainController : public BaseController {
 public:
  Ref<Board> board;
  Ref<Text> worldNameText, levelNameText;
  Ref<Object> headerStars, targetMove;  // of one mode each
  Ref<TutorialHand> hand;

  bool isComplete = false;  // solved or skipped
  void OnStart() override;
  void OnDestroy() override { CUtils::CloseBannerAd(); }
  void OnPauseClick();
  void SkipLevel();
  void CompleteUnsolved();

 private:
  void OnSolved(int stars);
  void OnBallToGoal();
  void PlaceHand(const Level& level);
  Place place_;
};

class WinDialog : public Dialog {
 public:
  Ref<Stars> stars;
  Ref<Text> nextLabel;
  void Show() override;
  void OnNextClick() { GoOn(1); }
  void OnAgainClick() { GoOn(0); }

 protected:
  void OnDialogCompleteClosed() override;

 private:
  void GoOn(int levels);
  std::optional<int> next_;  // the level to go on with; none: back to the choice
};

class SkipLevelDialog : public YesNoDialog {
 public:
  void Show() override;
  void OnYesClick() override;
};

}  // namespace roll
