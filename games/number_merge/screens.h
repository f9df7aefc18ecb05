// All pages but the board's: title and settings, tokens, the end of a round, and small windows.
#pragma once

#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "games/number_merge/pages.h"

namespace mergeblock {

float LevelShare();    // how much of the player's level is done, 0..1
void WatchForToken();  // a video, a token

// --- Title and settings ---

class UIGameStart : public BaseUIPage {
 public:
  UIGameStart() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) { restSeconds = 0.25f; }
  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  void Refresh() override;
  void Hide() override;

 private:
  Ref<Text> tokenText;
};

class UIGameSetting : public BaseUIPage {
 public:
  UIGameSetting() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) {}
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;
};

// --- Tokens ---

class UIGameShop : public BaseUIPage {
 public:
  UIGameShop() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  bool OnBack() override;
};

// Flies diamonds to the balance. They have been paid by then; `onOver` is called when the page closes.
class UIGameReward : public BaseUIPage {
 public:
  static void Pay(int tokens, std::function<void()> onOver = {});
  UIGameReward() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnOpen() override;
  void OnTick() override;
  bool OnBack() override { return true; }

 private:
  void CoverBalance();
  Routine FlyDiamonds(int count);
  std::function<void()> onOver_;
};

// A video doubles what the diamonds of a round have brought.
class UIGameMoreGems : public BaseUIPage {
 public:
  UIGameMoreGems() : BaseUIPage(UIPageType::kPopUp, UIPageMode::kNeedBack) { restSeconds = 0.4f; }
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;

 private:
  void Refuse();
};

// --- The end of a round ---

class UIGameResurrection : public BaseUIPage {
 public:
  UIGameResurrection() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void ReviveCallback();
  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  bool OnBack() override;

 private:
  void WatchVideo();
  void PayForRevive(int price);
  void Refuse();
  float curTime = 0;  // seconds on the screen
};

class UIGameResult : public BaseUIPage {
 public:
  UIGameResult() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) { restSeconds = 0.4f; }
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;

 private:
  Routine TakeSharePhoto();
  static void AskForRating();
  void Leave(int state);
};

// Never seen: showing it hides it.
class UIGameEvaluate : public BaseUIPage {
 public:
  UIGameEvaluate() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void Show() override;
};

// --- Good news that goes by itself, or at a touch ---

class Celebration : public BaseUIPage {
 public:
  Celebration() : BaseUIPage(UIPageType::kPopUp, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override { return isSeen = true; }

 protected:
  virtual void Fill() = 0;
  virtual void OnSeen() {}
  virtual void OnOver() {}

 private:
  Routine Celebrate();
  bool isSeen = false;
};

class UIGameNewRecord : public Celebration {
  void Fill() override;
  void OnOver() override;
};
class UIGameLevelUp : public Celebration {
  void Fill() override;
  void OnSeen() override;
};
class UIGameMaxBox : public Celebration {
 public:
  // Higher than ever before, and a round number.
  static bool Celebrates(int number);

 private:
  void Fill() override;
};

// --- Small windows ---

class UIGamePause : public BaseUIPage {
 public:
  UIGamePause() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  bool OnBack() override;

 private:
  void StartAgain();
};

// A message, or one of the table of texts by its key, until it is touched.
class UIGameTips : public BaseUIPage {
 public:
  UIGameTips() : BaseUIPage(UIPageType::kPopUp, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;
};

// Darkens everything but what stands above it.
class UIGameMask : public BaseUIPage {
 public:
  UIGameMask() : BaseUIPage(UIPageType::kFixed, UIPageMode::kNeedBack) {}
};

class UIGameLoading : public BaseUIPage {
 public:
  UIGameLoading() : BaseUIPage(UIPageType::kNormal, UIPageMode::kDoNothing) {}
  void SetSliderValue(float value);  // 0..1
};

}  // namespace mergeblock
