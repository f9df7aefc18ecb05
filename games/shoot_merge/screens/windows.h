// All windows of the game: who shows, who comes and who goes.
#pragma once

#include "games/shoot_merge/level.h"
#include "games/shoot_merge/screens/achievement.h"
#include "games/shoot_merge/screens/coin_shop.h"
#include "games/shoot_merge/screens/game_over.h"
#include "games/shoot_merge/screens/home.h"
#include "games/shoot_merge/screens/level_end.h"
#include "games/shoot_merge/screens/level_selection.h"
#include "games/shoot_merge/screens/loading.h"
#include "games/shoot_merge/screens/message_box.h"
#include "games/shoot_merge/screens/pause.h"
#include "games/shoot_merge/screens/rating.h"
#include "games/shoot_merge/screens/saved_game.h"
#include "games/shoot_merge/screens/second_chance.h"
#include "games/shoot_merge/screens/skin_shop.h"
#include "games/shoot_merge/screens/tutorial.h"
#include "games/shoot_merge/screens/video_wait.h"

namespace merge2048 {

enum class EUIWindow {
  Home,
  Continue,
  GameOver,
  Course,
  Pause,
  Store,
  Load,
  Loading,
  LevelSelect,
  WinLose,
  Purchase,
  Grade,
  Pop,
  Achievement,
  MessageBox,
  GameOverWatch,
  GamePoster,
};
enum class ESystemTipType { coming, SkinNotEnough, LevelUnlockNotEnough, CallbackFail };

// Runs the action at the first call only: CloseCurrentPanel calls back for each panel that it closes.
Action Once(Action action);

// The colours of a look, by the element that has them; all are texts such as "#2B3052".
struct ColorData {
  std::string Key;  // the look's name
  std::string Default, HomeLevelBtn, TotalMoney, OverCurScore, OverScore, OverShare, OverLevelBtn,
      OverGetMoney, GamingCurScore, GamingScore, GamingHitScore, GamingHit, PauseHead, PauseText, PauseScore,
      PauseTry, PauseContinue, GradeText, AchieveText, Watch, Tips, PopContinue, PopNew, Continue, LevelHead,
      LevelPage, LevelChoose, WatchAdTip, WatchAdFree, WatchMoney, LevelGoal, LeveNeed, Time, BottonTex,
      Failed, StoreName, StoreBut, StoreVideo, StoreNum;
};
using ColorDataJson = DataJsonBase<ColorData>;

class GameUIManager : public SingletonMono<GameUIManager> {
 public:
  Ref<Course> m_Course;
  Ref<HomePanel> m_Home;
  Ref<ContinuePanel> m_Continue;
  Ref<PausePanel> m_Pause;
  Ref<GameOverPanel> m_GameOver;
  Ref<StorePanel> m_Store;
  Ref<GradePanel> m_Grade;
  Ref<LoadingPanel> m_Loading;
  Ref<LoadPanel> m_Load;
  Ref<LevelSelectPanel> m_levelSelect;
  Ref<WinLosePanel> m_WinLosePanel;
  Ref<PurchasePanel> m_Purchase;
  Ref<PopPanel> m_Pop;
  Ref<AchievementPanel> m_Achievement;
  Ref<MessageBox> m_messageBox;
  Ref<GameOverWatch> m_gameOverWatch;

  Ref<Object> m_systemPrompt;
  Ref<Text> m_PromptText;     // its first child is a sign
  Ref<Object> m_CoinImage;    // holds the coins that fly
  Ref<Text> m_gameTime;       // of a level
  Ref<Object> m_MissionRoot;  // the card that introduces a mission, with a sign and words
  Ref<Image> m_MissionSign;
  Ref<Text> m_MissionWords;
  Ref<Sprite> m_MissionPos, m_MissionMerge, m_MissionHave, m_HardSign;
  std::vector<Ref<Text>> m_textList;  // that take the colours of a look, in the order of its table
  std::vector<Ref<Image>> m_imageList;

  void Init();
  bool UIState() const;  // something shows, and the board waits
  bool IsUIState(EUIWindow window) const;
  // Closes all that shows but the message box, and calls back for each of them.
  void CloseCurrentPanel(Action callback = {}, float delay = 0);
  void RefreshCurrentPanel();
  void RefreshPurchasePanel();

  void OpenHomePanel(Action callback = {}, float delay = 0);
  void OpenGameOverPanel(Action callback = {}, float delay = 0);
  void OpenContinuePanel(Action callback = {}, float delay = 0) {
    m_Continue->Open(std::move(callback), delay);
  }
  void CloseContinue(Action callback = {}, float delay = 0) { m_Continue->Close(std::move(callback), delay); }
  void OpenPasuePanel(Action callback = {}, float delay = 0) { m_Pause->Open(std::move(callback), delay); }
  void OpenLevelSelectPanel(Action callback = {}, float delay = 0) {
    m_levelSelect->Open(std::move(callback), delay);
  }
  void OpenStorePanel(Action callback = {}, float delay = 0) { m_Store->Open(std::move(callback), delay); }
  void CloseStorePanel(Action callback = {}, float delay = 0) { m_Store->Close(std::move(callback), delay); }
  void OpenPurchasePanel(Action callback = {}, float delay = 0) {
    m_Purchase->Open(std::move(callback), delay);
  }
  void OpenAchievementPanel(Action callback = {}, float delay = 0) {
    m_Achievement->Open(std::move(callback), delay);
  }
  void SetAchievementText(const std::string& text) { m_Achievement->SetText(text); }
  void OpenWinLosePanel(Action callback = {}, float delay = 0) {
    m_WinLosePanel->Open(std::move(callback), delay);
  }
  void OpenPopPanel(Action callback = {}, float delay = 0) { m_Pop->Open(std::move(callback), delay); }
  void OpenGradlePanel(Action callback = {}, float delay = 0) { m_Grade->Open(std::move(callback), delay); }
  void CloseGradlePanel(Action callback = {}, float delay = 0) { m_Grade->Close(std::move(callback), delay); }
  void OpenGameOverWatch(int state, Action callback, float delay, Action closecall) {
    m_gameOverWatch->ShowFetch(state, std::move(callback), delay, std::move(closecall));
  }
  void CloseGameOverWatch(Action callback = {}, float delay = 0) {
    m_gameOverWatch->Close(std::move(callback), delay);
  }
  void ShowLoading(Action callback = {}, float delay = 0) { m_Loading->Show(std::move(callback), delay); }
  void ShowLoad(Action openCallBack, Action closeCallBack) {
    m_Load->Show(std::move(openCallBack), std::move(closeCallBack));
  }
  void OpenMessageBox(MessageBox::EMessageType type);

  // --- Lessons ---
  void ShowCourseFinger();
  void ShowLevelOneCourse();
  void ShowCourseResult(int id) { m_Course->ShowResult(id); }
  void StopCourse() { m_Course->Stop(); }

  // --- Looks ---
  void UnlockSkin(SkinType type);
  void UseSkin(SkinType type) { changeColor(type); }
  bool ChangeSkinState() const { return m_Store->ChangeSkinState(); }
  void ClearSkinState() { m_Store->ClearSkinState(); }
  void changeColor(SkinType type);

  // --- What belongs to no single window ---
  void SystemTips(ESystemTipType type);
  void ShowSystemPrompt();
  void ShowGameOverMoneyAnim(int amount);  // coins fly to the balance, which counts up by so many
  void animCoin();
  void ShowMissionUI(Action callback);

  // --- Buttons ---
  void OnClickNextLevel();
  void OnClickOpenLevelSelect();
  void OnClickOpenMessageBox();
  void OnclickOpenMessionHelp();

  void OnFrame() override;

 private:
  std::array<Ref<GameShow>, 16> Panels() const;  // in the order of EUIWindow
  void ShowMoney();
  Routine MoneyNumAnim(int shown);
  void FlyToBalance(const Ref<Object>& coin, float part);
  void DescribeMission();
  void ShowMission(bool isSeen);
  void EndMissionUI();

  std::map<std::string, ColorData> colorMap;
  Ref<Text> m_CurMoneyUI;
  Ref<Task> counting_;
  TweenRef introduction_;
  Action introduced_;
};

}  // namespace merge2048
