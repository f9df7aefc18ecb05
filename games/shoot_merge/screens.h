// The panels around a game. They hold no rules: their buttons call GameManager, and they show what the data
// say.
#pragma once

#include "games/shoot_merge/effects.h"
#include "games/shoot_merge/panel.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

// A gear that unfolds the switches for sound and vibration.
class SettingBtns : public Component {
 public:
  static constexpr float DistanceY = 95;
  Ref<Object> m_NOShake, m_Shake, m_Audio, m_NOAudio, m_Setting;

  bool OpenSetting() const { return m_OpenSetting; }
  void Setting();            // unfolds or folds
  void Refresh(bool reset);  // folds at once when `reset`

 private:
  Ref<Object> SoundIcon() const;
  Ref<Object> ShakeIcon() const;
  void unfold(const Ref<Object>& icon, int index);
  void fold(const Ref<Object>& icon);
  bool m_OpenSetting = false, m_Tweener = false;
};

// What the home and the game-over panel share: coins, settings, and an eye-catcher at the shop as soon as
// some look can be paid; until then the main buttons pulse.
class MenuPanel : public GameShow {
 public:
  Ref<Text> MoneyText;
  Ref<SettingBtns> m_SettingBtns;
  Ref<RedHit> m_Red;
  Ref<Object> m_LevelLock, m_WatchMoneyBtn, m_btn;

  void OnClickWatch();
  void OnClickStore();
  void OnClickPurchase();
  void CloseWatchBtn();
  void Close(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
  void UnlockSkin(SkinType type) override;

 protected:
  void DrawTheEye(const std::vector<Ref<TextTweener>>& buttons);

 private:
  std::vector<Ref<TextTweener>> pulsing_;
  bool m_CloseCondition = false;  // a look could be paid when it closed last
  bool m_BuyState = false;        // one has been bought since
};

class HomePanel : public MenuPanel {
 public:
  Ref<TextTweener> m_Play;
  Ref<Object> m_coin;

  void OnClickPlayClassicMode();
  void OnClickPlayHardMode();
  void OnClickLevelSelect() {}
  void OnClickUnlockLevel() {}
  Vec3 GetCoinPos() const { return m_coin->Position(); }
  void Open(Action callBack = {}, float dealy = 0) override;
  bool OnBackKey() override { return false; }  // back to all games
};

class GameOverPanel : public MenuPanel {
 public:
  Ref<LocalizationLable> m_Title;
  Ref<Text> m_Score, m_MaxScore, m_GetMoney;
  Ref<Object> m_Why, m_BestImage, m_NewBest,
      m_Reward;  // why it was lost; the last two: a new best score, what the game has paid
  Ref<TextTweener> m_Restart, m_NextLevel;
  Ref<Object> m_DoubleMoney, m_SucceedImage, m_FailImage;

  void OnClickRestart();
  void OnClickHome();
  void OnClickGameOverDoubleMoney();
  void OnClickShare();
  void OnClickLevelSelect() {}
  void OnClickUnlockLevel() {}
  void OnClickNextLevel() {}
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
};

class PausePanel : public GameShow {
 public:
  Ref<Text> m_ScoreText;  // its first child says what it is
  Ref<Object> m_rank, m_LevelSelect;
  Ref<Object> m_NOShake, m_Shake, m_Audio, m_NOAudio;

  void Continue();
  void Restart();
  void Home();
  void Rank();
  void Level();
  void Open(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
};

// A game was left: go on with it?
class PopPanel : public GameShow {
 public:
  void Continue();
  void NewGame();
  void Home();
};

class GradePanel : public GameShow {
 public:
  std::vector<Ref<Image>> m_Stars;
  Ref<Sprite> m_Enable, m_Disable;
  void Init() override;
  void ChooseStar(int count);
  void GradeLater() { Close(); }

 private:
  int m_StarCount = 5;
};

// Says how a level has ended.
class WinLosePanel : public GameShow {
 public:
  Ref<Text> m_winText, m_loseText;
  void Open(Action callBack = {}, float dealy = 0) override;
};

// Offers the level mode for coins, or explains the missions.
class MessageBox : public GameShow {
 public:
  enum EMessageType { Unkown, Help, UnlockBox };
  Ref<Object> m_Bg, m_CoinImage, m_help;
  Ref<Text> m_Text, m_SureText;
  Ref<Button> m_Sure, m_Close, m_CloseOut;

  void InitMessageType(EMessageType type);
  void OnClickCloseSelf();
  void OnClickSure();
  void Refresh() override;

 private:
  void unLockLevelMode();
  EMessageType m_type = Unkown;
};

// The shop for coins.
class PurchasePanel : public GameShow {
 public:
  Ref<Text> MoneyText, m_HeadText, m_VideoText, m_WatchNum;
  Ref<Object> m_Coin;
  Ref<Button> m_Watch;
  std::vector<Ref<Text>> m_NumList, m_BtnList;

  void OnClickWatchVedio();
  void OnClickClose() { Close(); }
  Vec3 GetCoinPos() const { return m_Coin->Position(); }
  void SetTextColor(Color nameColor, Color btnColor, Color numColor, Color videoColor);
  void Refresh() override;
};

// Covers the game for a moment before an ad. The game stands still meanwhile.
class LoadingPanel : public GameShow {
 public:
  float m_ShowTime = 0.5f;
  void Show(Action callBack, float dealy);
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;

 private:
  using GameShow::Show;
  Routine delayClose(Action callBack);
  Ref<Task> closing_;
};

// Stands before everything else when the game opens.
class LoadPanel : public GameShow {
 public:
  Ref<Text> m_Text;
  static constexpr float ShowTime = 3, ShowIntervale = 0.4f;  // seconds; the latter between two dots

  void Show(Action openCallBack, Action closeCallBack);
  void OnFrame() override;
  bool OnBackKey() override { return false; }

 private:
  using GameShow::Show;
  bool m_Show = false;
  int m_count = 0;
  float m_ShowTimer = 0;
  Action m_closeCall;
  TweenRef time_;
};

// Says on its text why a game was lost.
class WhyText : public Component {
 public:
  void OnEnable() override;
};

// The game is lost, unless the player takes a second chance.
class ContinuePanel : public GameShow {
 public:
  static constexpr float BottumPosY = -320;
  Ref<Object> m_ContinueWatch, m_ContinueCoin, m_TimerImage, m_ReturnTimeImage, m_heart1, m_heart2;
  Ref<Text> m_ContinueCoinText, m_NumberText;
  Ref<Button> pay;  // looks unusable to whoever can't
  float m_WaitTime = 5, m_ReturnTime = 2;  // seconds; below the latter it warns

  void OnclickContinue();
  void OnclickContinueCoin();
  void OnclickNoThanks();
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;
  void OnFrame() override;

 private:
  bool IsBusy() const { return m_HeartTweener || !Group::IsInteractable(*object); }
  void continueAnim(Action then);
  float m_Timer = 0;
  bool m_play = false, m_HeartTweener = false;
};

// A high brick was made.
class AchievementPanel : public GameShow {
 public:
  Ref<Text> m_textTip;
  void SetText(const std::string& txt) { m_textTip->text = txt; }
  void Continue();
};

}  // namespace merge2048
