#include "games/shoot_merge/game_manager.h"

#include "games/shoot_merge/items.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/skins.h"
#include "games/shoot_merge/sounds.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

namespace {

Ref<GamePlayManager> Game() { return GamePlayManager::instance; }
Ref<GameUIManager> Windows() { return GameUIManager::instance; }

}  // namespace

// --- The game opens ---

void GameManager::OnCreate() {
  SingletonMono::OnCreate();
  Touches().multiTouch = false;
  Time().framesPerSecond = GameConstant::LowLevelFrameRate;
  ConfigeManager::instance->Init();
  Saved()->Init();
  App::Current().audio->effectsOn = Saved()->Audio();
  GameLevelManger::instance->Init();
  ItemManager::instance->Initialize();
  Game()->Initialize();
  Windows()->Init();
  if (Saved()->m_ProcessOpen == 0) {
    Saved()->GAOpen();
    if (Saved()->MaxScore() < 1) Saved()->SetNewGamer(true);
  }
  hub->onReturnBegins.Add(this, &GameManager::Save);
  Listen();
}

void GameManager::OnStart() {
  Windows()->UseSkin(Saved()->UseSkinType());
  ConfigeManager::instance->Dress(m_Root);
  Windows()->ShowLoad(
      [] {
        if (Saved()->BrickCount() > 0) Game()->Show();
      },
      [this] { AfterLoad(); });
  if (isUnlockLevelMode) Saved()->UnlockNextLevel();
  Saved()->m_Grade = true;
}

void GameManager::AfterLoad() {
  UseSkin(Saved()->UseSkinType(), true);
  m_Resume = true;
  if (Saved()->BrickCount() > 0) {
    Game()->GamePause();
    return Windows()->OpenPopPanel();
  }
  Game()->Hide();
  Windows()->OpenHomePanel();
}

// --- From screen to screen ---

void GameManager::CloseGame() { Saved()->SaveDataForGameOver(0, 2); }

void GameManager::StartFresh() {
  if (Saved()->GameMode() == kLevelMode) Saved()->InitCurLevelData();
  Game()->Show();
  Game()->RefreshInitInfo();
  if (Saved()->GameMode() == kHardMode) Saved()->SetDownSpeed(kHardSpeed);
}

void GameManager::GameStart(int mode) {
  Saved()->GameModeInit(mode);
  StartFresh();
  Windows()->CloseCurrentPanel(Once([] { Game()->GameStartForWait(); }));
}

void GameManager::GameRestart() {
  CloseGame();
  if (!Saved()->Course()) Saved()->CompleteCourse();
  StartFresh();
  Windows()->CloseCurrentPanel(Once([] { Game()->GameStartForWait(); }));
}

void GameManager::GameHome() {
  Windows()->CloseCurrentPanel(Once([] { Windows()->OpenHomePanel(); }));
  Game()->GameHome();
}

void GameManager::OnclickGamePause() {
  const GameState state = Game()->State();  // a lesson goes on after the pause
  const bool isTaught = state == GameState::CourseHandle || state == GameState::LevelCourse;
  if (isTaught) StopCourse();
  if (Windows()->UIState() || !(isTaught || Game()->IsPlaying())) return;
  Game()->GamePause();
  Windows()->OpenPasuePanel([this] {
    if (!Windows()->IsUIState(EUIWindow::Pause)) return;  // closed again before it had opened
    Game()->Hide();
    OpenPauseAd();
  });
}

void GameManager::PauseContinue() {
  GAEvent::instance->StopFetchAd();  // none comes in the middle of the game
  Game()->Show();
  Windows()->CloseCurrentPanel(Once([] { Game()->GamePlay(); }));
}

void GameManager::PuaseHome() {
  constexpr float kRest = 0.4f;
  Game()->GameHome();
  CloseGame();
  Windows()->CloseCurrentPanel();
  Windows()->OpenHomePanel({}, kRest);
}

void GameManager::GameRank() {
  GAEvent::instance->ShowGameCenter();
  m_OpenRank = true;
}

void GameManager::PopGameHome() {
  CloseGame();
  Game()->GameHome();
  Windows()->CloseCurrentPanel();
  Game()->Hide();
  Windows()->OpenHomePanel([this] { RequestAd(GAEvent::open); });
}

void GameManager::PopContinueGame() {
  Game()->GameStartForWait();
  Windows()->CloseCurrentPanel();
}

void GameManager::PopNewGame() {
  CloseGame();
  StartFresh();
  Game()->GameStartForWait();
  Windows()->CloseCurrentPanel();
}

void GameManager::AchievementContinue() {
  Game()->GameStartForWait();
  Windows()->CloseCurrentPanel(Once([this] { RequestAd(GAEvent::end); }));
}

void GameManager::OpenContinuePanel() {
  Game()->WaitGameContinue();
  ConfigeManager::instance->CaptureScreenshot([] { Windows()->OpenContinuePanel(); });
}

void GameManager::ContinueGame(int price) {
  Windows()->CloseCurrentPanel(Once([this, price] {
    if (price > 0) Saved()->BuyContinue(price);
    Game()->ContinueGame();
    Game()->AddGameTime();
    Save();
  }));
}

void GameManager::ContinueToGameOver() {
  Game()->StateToGameOver();
  Windows()->CloseCurrentPanel(Once([this] { GameOver(); }));
}

void GameManager::GameOver() {
  Saved()->SaveDataForGameOver(Game()->Score(), 2);
  Grade();
  Windows()->OpenGameOverPanel([this] {
    if (Windows()->UIState()) Game()->Hide();
    RequestAd(GAEvent::end);
  });
  GAEvent::instance->SubmitScore(Game()->Score());
}

void GameManager::CompleteCourse() {
  if (Saved()->GameMode() != kClassicMode) return;
  if (Saved()->m_ProcessFirstShoot == 0) Saved()->GAFirstShoot();
  Saved()->CompleteCourse();
  StopCourse();
}
void GameManager::StopCourse() { Windows()->StopCourse(); }

// --- What a game tells ---

void GameManager::Listen() {
  const Ref<GamePlayManager> game = Game();
  game->onTouch.Add(this, [] { GAEvent::instance->StopFetchAd(); });
  game->onIntroduction.Add(this, [] { Windows()->ShowMissionUI([] { Game()->Introduced(); }); });
  game->onTeaching.Add(this, [] { Windows()->ShowCourseFinger(); });
  game->onTaughtAim.Add(this, &GameManager::StopCourse);
  game->onFirstShot.Add(this, &GameManager::CompleteCourse);
  game->onLesson.Add(this, [](int lesson) {
    if (lesson == 1) Windows()->ShowLevelOneCourse();
    else Windows()->ShowCourseResult(lesson);
  });
  game->onRest.Add(this, [this] {
    openAchievement(Highest(Game()->Values()));
    Saved()->SaveDataForAppPause(Game()->Score());
  });
  game->onWon.Add(this, &GameManager::Win);
  game->onLost.Add(this, [this] { ConfigeManager::instance->CaptureScreenshot([this] { Lose(); }); });
}

void GameManager::openAchievement(int max) {
  if (Saved()->GameMode() == kLevelMode) return;
  const int stage = Saved()->IsOpenAchieve();
  constexpr float kSeen = 0.8f;  // the new brick, before the window covers it
  const auto open = [](const char* key, int next) {
    Saved()->SetIsOpenAchieve(next);
    Windows()->SetAchievementText(Label(key));
    Game()->GamePause();
    Windows()->OpenAchievementPanel({}, kSeen);
  };
  if (max == 2048 && stage == 0) open("SPEEDLEVELUP", 1);
  else if (max == 4096 && stage <= 1) open("SPEEDLEVELUP2", 2);
  else if (max >= 8192 && stage == 0) open("SPEEDLEVELUP3", 2);
}

void GameManager::Win() {
  Game()->GetMoney += GameLevelManger::instance->CurReward();
  Saved()->CollectMoney(Game()->GetMoney);
  Saved()->UnlockNextLevel();
  Save();
  ConfigeManager::instance->CaptureScreenshot([this] {
    Windows()->OpenWinLosePanel();
    Run(AudioManager::instance->PlayWinAudio([this] {
      EffectManager::instance->PlayFireworksDisplay(
          [this] { Windows()->CloseCurrentPanel(Once([this] { GameOver(); })); });
    }));
  });
}

// The player first sees why. It is stored at once: the last shot can't be taken again.
void GameManager::Lose() {
  constexpr float kLook = 0.7f, kRest = 1;
  const bool hasChance = Game()->ContinueGameTime() < kMostContinues;
  Game()->ShowCulprit();
  Game()->ChangeState(hasChance ? GameState::ContinueWait : GameState::GameOver);
  Save();
  if (hasChance) return Windows()->OpenContinuePanel({}, kLook);
  if (Saved()->GameMode() != kLevelMode) {
    After(kLook, [this] { GameOver(); });
    return;
  }
  Windows()->OpenWinLosePanel([this] { Windows()->CloseCurrentPanel(Once([this] { GameOver(); }), kRest); });
  Run(AudioManager::instance->PlayFailAudio());
}

// --- Rating, looks, settings ---

bool GameManager::Grade() {
  constexpr int kEvery = 5;
  if (!Saved()->m_Grade && Saved()->m_GradeTimer > 0 && Saved()->m_GradeTimer % kEvery == 0)
    Windows()->OpenGradlePanel();
  return false;
}

void GameManager::GradeGame(int starCount) {
  constexpr int kContent = 3;
  Saved()->m_Grade = true;
  Windows()->CloseGradlePanel([starCount] {
    if (starCount > kContent) GAEvent::instance->OpenUrl();
  });
}

void GameManager::UnlockSkin(SkinType type, int price) {
  if (Saved()->UnlockSkin(type, price)) {
    Windows()->UnlockSkin(type);
    return UseSkin(type, false);
  }
  Windows()->OpenPurchasePanel();
  Windows()->ClearSkinState();
}

void GameManager::UseSkin(SkinType type, bool awake) {
  if (type != m_Type || awake) {
    m_Type = type;
    if (Saved()->UseSkin(type)) {
      Saved()->SaveBelongings();
      ConfigeManager::instance->Dress(m_Root);
      Windows()->UseSkin(type);
    }
  }
  Windows()->ClearSkinState();
  Windows()->CloseStorePanel();
}

void GameManager::SetAudio(bool isOn) {
  Saved()->AudioState(isOn);
  App::Current().audio->effectsOn = isOn;
  Windows()->RefreshCurrentPanel();
}
void GameManager::SetPhoneShake(bool isOn) {
  Saved()->PhoneShakeState(isOn);
  Windows()->RefreshCurrentPanel();
}

// --- Ads ---

void GameManager::RequestAd(GAEvent::EAdName kind) {
  GAEvent::instance->FetchAndShowBigAD(kind, [this, kind] {
    if (Windows()->m_Loading->object->IsActive()) return;  // a video that was asked for comes
    Windows()->ShowLoading([kind] { GAEvent::instance->ShowBigAd(kind); });
    m_ShowAd = true;
  });
}

void GameManager::BigVideoEnd(int) {
  GAEvent::instance->ResetTimer();
  m_ShowAd = false;
  Saved()->m_process_cover = true;
}

void GameManager::OnClickOpenWatch() {
  if (!GameOverWatch()) Windows()->OpenGameOverWatch(1, {}, 0, {});
}

bool GameManager::GameOverWatch() {
  if (!GAEvent::instance->FetchVideo()) return false;
  ShowVideo(GAEvent::overVideo);
  return true;
}

void GameManager::ShowVideo(GAEvent::EAdName type) {
  Windows()->ShowLoading([this, type] {
    m_ShowAd = true;
    m_showVideoType = type;
    GAEvent::instance->ShowVideo();
  });
}

void GameManager::WatchADtoContinueGame() {
  AdManager::instance->ShowReward([](bool watched) { GameManager::instance->RewardVideoEnd(watched); });
}

void GameManager::RewardVideoEnd(bool watched) {
  if (watched) ContinueGame();
  else ContinueToGameOver();
}

void GameManager::RewardVideoGetMoney(bool success) {
  if (success) {
    ++Saved()->m_WatchCoinVideoTimes;
    Saved()->AddMoney(WatchVideoMoney);
    Saved()->SaveBelongings();
    Windows()->ShowGameOverMoneyAnim(WatchVideoMoney);
  }
  Windows()->CloseGameOverWatch();
}

// The outcome of a video should have come by now.
Routine GameManager::checkCallBack() {
  constexpr float kPatience = 3;
  co_await Seconds(kPatience);
  if (std::exchange(m_isCallback, 0) != 1) {
    Log("GameManager.checkCallBack 调用了回调");
    co_return;
  }
  if (std::exchange(m_showVideoType, GAEvent::unknow) == GAEvent::overVideo) RewardVideoGetMoney(false);
}

// --- The program comes and goes ---

void GameManager::OnFocus(bool focused) {
  if (!focused) return;
  Log("--------------OnApplicationFocus");
  const bool asksForNone = std::exchange(m_OpenRank, false);
  if (m_ShowAd) {
    if (m_showVideoType == GAEvent::unknow) return;
    Log("OnApplicationFocus-----计时判断激励回调是否调用,广告类型:",
        m_showVideoType == GAEvent::overVideo ? "overVideo" : "doubleVideo");
    m_isCallback = 1;
    if (checking_) checking_->Stop();
    checking_ = Run(checkCallBack());
    return;
  }
  if (!m_Resume || asksForNone || Windows()->IsUIState(EUIWindow::Pop)) return;
  RequestAd(GAEvent::resume);
}

// Whoever comes back finds the board waiting for a shot.
void GameManager::OnAway(bool away) {
  if (!away && m_Resume && !Windows()->UIState() && Saved()->GameMode() != kLevelMode && Game()->IsPlaying())
    Game()->GameStartForWait();
}

void GameManager::OnPause(bool) {
  Log("-----------------OnApplicationPause");
  Save();
}
void GameManager::OnQuit() {
  Log("-----------------OnApplicationQuit");
  Save();
}

void GameManager::Save() {
  using enum GameState;
  const GameState state = Game()->State();
  const bool isRunning = state != None && state != ContinueWait && state != GameState::GameOver;
  if (isRunning && !Saved()->IsLevelCourse()) Saved()->SaveDataForAppPause(Game()->Score());
  else if (m_Resume) Saved()->SaveWithoutGame();
}

void GameManager::OnFrame() {
  if (Saved()->m_isFirstTouch == 0 && Touches().WentUp()) Saved()->GAFirstTouch();
}

REGISTER(GameManager, isUnlockLevelMode, m_Root, OnclickGamePause, GameRank, GamePhoneShake, GameNOPhoneShake,
         GameAudio, GameNoAudio, GameShare, OpenContinuePanel, OnClickOpenWatch);

}  // namespace merge2048
