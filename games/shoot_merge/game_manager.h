// The root of the scene: brings up all others, leads from one screen to the next, and answers what a game
// tells.
#pragma once

#include "games/shoot_merge/ads.h"

namespace merge2048 {

class GameManager : public SingletonMono<GameManager> {
 public:
  static constexpr int WatchVideoMoney = 25;
  bool isUnlockLevelMode = true;  // opens one more level at each start
  Ref<Object> m_Root;             // of all pictures that follow the look

  // --- Games ---
  void GameStart(int mode);
  void GameRestart();
  void GameHome();
  void OnclickGamePause();
  void PauseContinue();
  void PuaseHome();
  void PauseRank() { GameRank(); }
  void GameRank();
  void PopGameHome();
  void PopContinueGame();
  void PopNewGame();
  void AchievementContinue();
  void OpenContinuePanel();
  void ContinueGame(int price = 0);
  void ContinueToGameOver();
  void GameOver();
  void CompleteCourse();
  void StopCourse();
  void Save();  // as whoever leaves now shall find it

  // --- Rating, looks, settings ---
  bool Grade();
  void GradeGame(int starCount);
  void UnlockSkin(SkinType type, int price);
  void UseSkin(SkinType type, bool awake);
  void GamePhoneShake() { SetPhoneShake(true); }
  void GameNOPhoneShake() { SetPhoneShake(false); }
  void GameAudio() { SetAudio(true); }
  void GameNoAudio() { SetAudio(false); }
  void GameShare() {}

  // --- Ads ---
  void OnClickOpenWatch();
  bool GameOverWatch();
  void GameOvertoWatch() { ShowVideo(GAEvent::overVideo); }
  void ShowVideo(GAEvent::EAdName type);
  void WatchADtoContinueGame();
  void RewardVideoEnd(bool watched);
  void RewardVideoGetMoney(bool success);
  void BigVideoEnd(int state);
  void OpenPauseAd() { RequestAd(GAEvent::pause); }
  GAEvent::EAdName m_showVideoType = GAEvent::unknow;  // the video that runs
  int m_isCallback = 0;  // of that video: 1 the player is back and its outcome is awaited, 2 it has come

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnFocus(bool focused) override;
  void OnAway(bool away) override;
  void OnPause(bool paused) override;
  void OnQuit() override;

 private:
  void CloseGame();  // the running one is dropped
  void StartFresh();
  void Listen();  // to the running game
  void openAchievement(int max);
  void Win();
  void Lose();
  void RequestAd(GAEvent::EAdName kind);
  void SetAudio(bool isOn);
  void SetPhoneShake(bool isOn);
  void AfterLoad();
  Routine checkCallBack();

  SkinType m_Type = GameConstant::DefType;  // the look that the pictures have
  bool m_Resume = false;                    // the load screen has gone
  bool m_ShowAd = false, m_OpenRank = false;
  Ref<Task> checking_;
};

}  // namespace merge2048
