// What lies over the board and around it: the home screen, the pause and their switches, banners, the level.
#pragma once

#include "games/pie_slices/framework.h"
#include "kits/arcade/screens.h"

namespace slices {

class SliceCollection;

constexpr float kScreenFade = 0.3f;  // seconds

// The way from screen to screen, and the switches for sound and vibration.
class Screens : public Component {
 public:
  Ref<Object> homeScreenObj;
  Ref<Popup> pauseScreenObj;
  Ref<SliceCollection> skins;
  Ref<ToggleButton> soundIconHome, vibrateIconHome;
  Ref<Toggle> soundIcon, vibrateIcon;

  void OnPlayHomeClick();
  void OnPauseClick();
  void OnPauseClose() { pauseScreenObj->Close(); }
  void OnHomeClick();
  void OnReplayClick();
  void OnRateClick() { CUtils::OpenStore(); }
  void OnToggleSound();
  void OnToggleVibrate();
  void OnBack();
  void OnStart() override;

 private:
  void ShowSettings();
};

// Says for a moment how a run has ended.
class Banner : public Component {
 public:
  Ref<Object> text;
  Curve textEase;
  void Show();
  void Hide() { arcade::ShowPage(object, false); }
};

// The score, the level with the one after it, and the way between the two.
class LevelHead : public Component {
 public:
  Ref<Text> scoreText, currentLevelText, nextLevelText;
  Ref<Image> progressImage, circle1, circle2;
  Color progressColor;

  void ShowLevel(int level);
  void ShowScore(int score, int fullScore);
  void ShowComplete() { circle2->color = progressColor; }
  void OnCreate() override;

 private:
  Color circleColor_;  // of a level that is not reached yet
};

// Changes the colour of its text while the clock of the offer to go on runs out.
class ContinueText : public Component {
 public:
  Ref<Image> clockImage;
  Color continueTextFrom, continueTextTo;
  void OnLateFrame() override;
};

}  // namespace slices
