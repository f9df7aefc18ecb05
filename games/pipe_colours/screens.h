// Home with its packs, the levels of a pack, the reward after a level, and the daily wheel.
#pragma once

#include "games/pipe_colours/framework.h"

namespace harvask {

class HomeScene : public BaseController {
 public:
  std::vector<Ref<WorldButton>> packs;
  Ref<Text> starRanklbl;
  Ref<Image> starRankBar;
  Ref<Toggle> soundToggle, musicToggle;

  void OnStart() override;
  void ShowDetailLevel(int pack);
  void OnSound(bool isOn);
  void OnMusic(bool isOn);
  void ShowDailyWheel();
};

class LevelScene : public BaseController {
 public:
  Ref<LevelChoice> levels;
  Ref<Text> title, completed, averageTime;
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

  void SetInfo(int rankBefore, float progressBefore, int newCoins);
  void Show() override;
  void OnNextClick() { Leave(true); }
  void OnLevelsClick() { Leave(false); }

 protected:
  void OnDialogCompleteClosed() override;

 private:
  void Leave(bool goesOn);
  int rankBefore_ = 1;
  float progressBefore_ = 0;
  bool goesOn_ = false;
};

// Turned once a day, and once more for a video.
class DailyWheel : public Dialog {
 public:
  static inline const PerApp<bool> isOpenOnce{false};  // it has opened by itself
  Ref<Object> spinWheel, rewards;
  Ref<Button> spinBtn, closeBtn;
  Ref<Object> spinAginBtn;
  Ref<Text> spinBtnText, rewardText;
  std::vector<int> rewardAmount;  // slot i stands i * 360 / count degrees clockwise from the top
  float spintime = 4;

  void Show() override;
  void OnSpinBtn();
  void AdsShowComplete(int);
  void OnBackClick();

 private:
  void UpdateUI();
  void Spin();
  bool isAdShow_ = false, isSpinning_ = false;
};

}  // namespace harvask
