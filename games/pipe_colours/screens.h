// Home with its packs, the levels of a pack, the reward after a level, and the daily wheel.
#pragma once

#include "games/pipe_colours/custom_outline.h"
#include "games/pipe_colours/run.h"
#include "games/pipe_colours/saved.h"

namespace harvask {

// A pack on the home screen.
class LevelGroupButton : public Component {
 public:
  Ref<Text> TitleLbl, LevelCompletdLbl;
  Ref<Image> emblem;
  Ref<Object> AwardGoldImage;  // of a finished pack
  void Show(const LevelGroup& group);
};

// How far the player is in a pack, wherever a scene wants to say it.
class LevelGroupState : public LevelGroupButton {
 public:
  int levelGroup = 0;  // its place among the packs
  Ref<Text> AvarageTimeLbl;
  void OnStart() override;
};

class HomeScene : public BaseController {
 public:
  Ref<Object> groupList, groupButton;  // the second is a template
  Ref<Text> starRanklbl;
  Ref<Image> starRankBar;
  Ref<Toggle> soundToggle, musicToggle;
  bool isAdShow = false;  // the wheel was turned for a video on this screen

  void OnStart() override;
  void ShowDetailLevel(int pack);
  void OnSound(bool isOn);
  void OnMusic(bool isOn);
  void ShowDailyWheel();
  void OnRateUs();
  void OnSendFeedback();
  void OnFB();

 private:
  Ref<Task> store_;  // about to open
};

class LevelScene : public BaseController {
 public:
  Ref<LevelChoice> levels;
  Ref<Text> title, completed, averageTime;
  Ref<Image> header, emblem;
  Ref<Object> award;  // of a finished pack

  void OnStart() override;
  void OnBackClick();
};

class GameOverDialog : public Dialog {
 public:
  Ref<Text> starLevel, coins;
  Ref<Object> coinRow;
  Ref<Image> fillBar;
  Ref<Text> nextLabel;
  Ref<Particles> goParticle;  // of a new rank
  Ref<Object> rays;

  void SetInfo(int rankBefore, float progressBefore, int newCoins);
  void Show() override;
  void OnNextClick() { Leave(&GamePlayManager::GoOn); }
  void OnLevelsClick() { Leave(&GamePlayManager::GoToLevels); }

 protected:
  void OnDialogCompleteClosed() override;

 private:
  void Leave(void (GamePlayManager::*way)());
  int rankBefore_ = 1;
  float progressBefore_ = 0;
  void (GamePlayManager::*way_)() = &GamePlayManager::OnGameOverCloseBtn;  // unless a button says another
};

// Turned once a day, and once more for a video.
class DailyWheel : public Dialog {
 public:
  static inline const PerApp<bool> isOpenOnce{false};  // it has opened by itself
  Ref<Object> spinWheel, rewards;
  Ref<Button> spinBtn;
  Ref<Object> closeBtn, spinAginBtn;
  Ref<Text> spinBtnText, rewardText;
  Ref<CustomOutline> rewardRim;
  Ref<Particles> rewardParticle;
  std::vector<int> rewardAmount;  // slot i stands i * 360 / count degrees clockwise from the top
  float spintime = 8;

  void Show() override;
  void OnSpinBtn();
  void AdsShowComplete(int);
  void OnBackClick();
  bool OnBackKey() override { return isSpinning_ || Dialog::OnBackKey(); }

 private:
  void UpdateUI();
  void Spin();
  bool isSpinning_ = false;
};

}  // namespace harvask
