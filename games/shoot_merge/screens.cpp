#include "games/shoot_merge/screens.h"

#include "games/shoot_merge/ads.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/texts.h"
#include "games/shoot_merge/windows.h"

namespace merge2048 {

namespace {

constexpr float kPulseAfter = 10;  // seconds

}  // namespace

// --- Settings ---

Ref<Object> SettingBtns::SoundIcon() const { return Saved()->Audio() ? m_Audio : m_NOAudio; }
Ref<Object> SettingBtns::ShakeIcon() const { return Saved()->PhoneShake() ? m_Shake : m_NOShake; }

void SettingBtns::Setting() {
  constexpr float kTurned = 45, kSeconds = 0.2f;
  if (m_Tweener) return;
  m_Tweener = true;
  m_OpenSetting = !m_OpenSetting;
  if (m_OpenSetting) {
    unfold(ShakeIcon(), 1);
    unfold(SoundIcon(), 2);
  } else {
    fold(SoundIcon());
    fold(ShakeIcon());
  }
  Tween::TurnTo(m_Setting, m_OpenSetting ? kTurned : 0, kSeconds)->Then([this] { m_Tweener = false; });
}

void SettingBtns::unfold(const Ref<Object>& icon, int index) {
  const Vec3 gear = m_Setting->LocalPosition();
  Tween::StopAll(icon);
  icon->SetLocalPosition(gear);
  icon->SetLocalScale(0);
  icon->SetActive(true);
  Tween::ScaleTo(icon, 1, 0.2f);
  Tween::MoveLocalTo(icon, gear + Vec3{0, DistanceY * float(index)}, 0.4f);
}

void SettingBtns::fold(const Ref<Object>& icon) {
  Tween::StopAll(icon);
  Tween::ScaleTo(icon, 0, 0.2f)->After(0.1f);
  Tween::MoveLocalTo(icon, m_Setting->LocalPosition(), 0.4f);
}

void SettingBtns::Refresh(bool reset) {
  const std::array<Ref<Object>, 4> icons{m_Audio, m_NOAudio, m_Shake, m_NOShake};
  if (reset || !m_OpenSetting) {
    m_OpenSetting = false;
    for (const Ref<Object>& icon : icons) icon->SetActive(false);
    return;
  }
  // The one that takes the place of another stands where that one stood.
  const auto change = [](const Ref<Object>& shown, const Ref<Object>& hidden) {
    if (shown->IsActiveSelf()) return;
    shown->SetLocalPosition(hidden->LocalPosition());
    shown->SetLocalScale(hidden->LocalScale());
    shown->SetActive(true);
    hidden->SetActive(false);
  };
  change(SoundIcon(), SoundIcon() == m_Audio ? m_NOAudio : m_Audio);
  change(ShakeIcon(), ShakeIcon() == m_Shake ? m_NOShake : m_Shake);
}

// --- Home and game over ---

void MenuPanel::DrawTheEye(const std::vector<Ref<TextTweener>>& buttons) {
  pulsing_ = buttons;
  const bool canBuy = Saved()->MeetBuyCondition();
  if (canBuy && !m_CloseCondition) m_BuyState = false;
  if (canBuy && !m_BuyState) return m_Red->Play();
  for (const Ref<TextTweener>& button : buttons) {
    if (button->object->IsActiveSelf()) button->Show(-1, kPulseAfter);
  }
}

void MenuPanel::Refresh() {
  m_LevelLock->SetActive(Saved()->LevelUnlock() == 0);
  MoneyText->text = Grouped(Saved()->Money());
  m_Red->object->SetActive(Saved()->MeetBuyCondition());
  m_SettingBtns->Refresh(!UIState());
}

void MenuPanel::Close(Action callBack, float dealy) {
  if (m_SettingBtns->OpenSetting()) m_SettingBtns->Setting();
  for (const Ref<TextTweener>& button : pulsing_) button->Stop();
  GameShow::Close(std::move(callBack), dealy);
  m_CloseCondition = Saved()->MeetBuyCondition();
}

void MenuPanel::UnlockSkin(SkinType type) {
  m_BuyState = true;
  m_Red->Stop();
  GameShow::UnlockSkin(type);
}

void MenuPanel::OnClickWatch() {
  if (!Tweener()) GameManager::instance->OnClickOpenWatch();
}
void MenuPanel::OnClickStore() {
  if (!Tweener()) GameUIManager::instance->OpenStorePanel();
}
void MenuPanel::OnClickPurchase() {
  if (!Tweener()) GameUIManager::instance->OpenPurchasePanel();
}
void MenuPanel::CloseWatchBtn() {
  m_WatchMoneyBtn->SetActive(false);
  m_btn->SetLocalPosition({0, 120});
}

void HomePanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  DrawTheEye({m_Play});
}
void HomePanel::OnClickPlayClassicMode() {
  if (!Tweener()) GameManager::instance->GameStart(kClassicMode);
}
void HomePanel::OnClickPlayHardMode() {
  if (!Tweener()) GameManager::instance->GameStart(kHardMode);
}

void GameOverPanel::Open(Action callBack, float dealy) {
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const bool isLevel = Saved()->GameMode() == kLevelMode, isWon = isLevel && game->GameWin;
  const bool isLast = Saved()->GameLevel() == GameLevelManger::instance->LevelCount();
  m_MaxScore->object->SetActive(!isLevel);
  m_Score->object->SetActive(!isLevel);
  m_BestImage->SetActive(!isLevel);
  m_Why->SetActive(!isWon);
  m_SucceedImage->SetActive(isWon);
  m_FailImage->SetActive(isLevel && !isWon);
  m_NextLevel->object->SetActive(isWon && !isLast);
  m_Restart->object->SetActive(!isWon || isLast);
  m_Title->key = !isLevel ? "GAMEOVER" : isWon ? "WON" : "LOST";
  GameShow::Open(std::move(callBack), dealy);
  DrawTheEye({m_Restart, m_NextLevel});
}

void GameOverPanel::Refresh() {
  MenuPanel::Refresh();
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const bool hasEarned = game->GetMoney > 0;
  m_Score->text = Grouped(game->Score());
  m_MaxScore->text = BestScore(Saved()->MaxScore());
  m_GetMoney->text = Join("+", game->GetMoney);
  m_Reward->SetActive(hasEarned);
  m_NewBest->SetActive(Saved()->GameMode() != kLevelMode && game->IsNewBest());
  if (!hasEarned || !GAEvent::instance->FetchVideo()) m_DoubleMoney->SetActive(false);
}

void GameOverPanel::Close(Action callBack, float dealy) {
  MenuPanel::Close(std::move(callBack), dealy);
  m_DoubleMoney->SetActive(false);
}

void GameOverPanel::OnClickRestart() { GameManager::instance->GameRestart(); }
void GameOverPanel::OnClickHome() { GameManager::instance->GameHome(); }
void GameOverPanel::OnClickShare() { GameManager::instance->GameShare(); }
void GameOverPanel::OnClickGameOverDoubleMoney() {
  m_DoubleMoney->SetActive(false);
  GameManager::instance->ShowVideo(GAEvent::doubleVideo);
}

// --- Pause ---

void PausePanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  const bool isLevel = Saved()->GameMode() == kLevelMode;
  m_rank->SetActive(!isLevel);
  m_LevelSelect->SetActive(isLevel);
  m_ScoreText->text = isLevel ? Join(Saved()->GameLevel()) : Grouped(GamePlayManager::instance->Score());
  m_rank->GetBelow<Text>()->text = BestScore(GamePlayManager::instance->MaxSocre());
  m_ScoreText->object->Child(0)->Get<Text>()->text = Label(isLevel ? "LEVEL" : "SCORE");
}

void PausePanel::Refresh() {
  m_Audio->SetActive(Saved()->Audio());
  m_NOAudio->SetActive(!Saved()->Audio());
  m_Shake->SetActive(Saved()->PhoneShake());
  m_NOShake->SetActive(!Saved()->PhoneShake());
}

void PausePanel::Continue() { GameManager::instance->PauseContinue(); }
void PausePanel::Restart() { GameManager::instance->GameRestart(); }
void PausePanel::Home() { GameManager::instance->PuaseHome(); }
void PausePanel::Rank() { GameManager::instance->PauseRank(); }
void PausePanel::Level() {
  GamePlayManager::instance->GameHome();
  Saved()->SaveDataForGameOver(0, 2);
  GameUIManager::instance->OnClickOpenLevelSelect();
}

void PopPanel::Continue() { GameManager::instance->PopContinueGame(); }
void PopPanel::NewGame() { GameManager::instance->PopNewGame(); }
void PopPanel::Home() { GameManager::instance->PopGameHome(); }

// --- Rating ---

void GradePanel::Init() {
  GameShow::Init();
  m_StarCount = 5;
}
void GradePanel::ChooseStar(int count) {
  m_StarCount = count;
  for (int i = 0; const Ref<Image>& star : m_Stars) star->sprite = i++ < count ? m_Enable : m_Disable;
  GameManager::instance->GradeGame(count);
}

// --- Levels ---

void WinLosePanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  const bool isWon = GamePlayManager::instance->GameWin;
  m_winText->object->SetActive(isWon);
  m_loseText->object->SetActive(!isWon);
}

// The box comes from the corner where the help is asked for.
void MessageBox::InitMessageType(EMessageType type) {
  m_type = type;
  if (!m_ShowList.empty()) m_ShowList[0].m_EndValue = type == Help ? Vec3{270, 500} : Vec3{};
}

void MessageBox::Refresh() {
  const bool isHelp = m_type == Help;
  m_Bg->SetSize(isHelp ? Vec2{580, 700} : Vec2{560, 560});
  m_Text->object->SetActive(!isHelp);
  m_Text->text = Label("UNLOCKLEVELMODE");
  m_Sure->object->SetActive(!isHelp);
  m_SureText->text = Join(GameDataManager::LevelModeUnlockMoney, "  ");
  m_CoinImage->SetActive(!isHelp);
  m_Close->object->SetActive(true);
  m_CloseOut->object->SetActive(false);
  m_help->SetActive(isHelp);
}

void MessageBox::OnClickCloseSelf() {
  if (Tweener()) return;
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  if (m_type == Help) {
    const bool isFirstLevel =
        Saved()->GameMode() == kLevelMode && Saved()->LevelCourse() == 0 && Saved()->GameLevel() == 1;
    if (isFirstLevel) {
      GameUIManager::instance->ShowMissionUI([] { GamePlayManager::instance->Introduced(); });
    } else if (game->State() == GameState::Pause) {
      game->GameStateToHandle();
    }
  }
  Close();
}

void MessageBox::OnClickSure() {
  if (!Tweener() && m_type == UnlockBox) unLockLevelMode();
}

void MessageBox::unLockLevelMode() {
  constexpr int kPrice = GameDataManager::LevelModeUnlockMoney;
  if (Saved()->LevelUnlock() > 0 || Saved()->Money() < kPrice)
    return GameUIManager::instance->OpenPurchasePanel();
  Saved()->AddMoney(-kPrice);
  Saved()->UnlockNextLevel();
  Close();
  GameUIManager::instance->RefreshCurrentPanel();
}

// --- Coins ---

void PurchasePanel::Refresh() {
  constexpr int kVideosADay = 10;
  const int left = kVideosADay - Saved()->WatchCoinVideoTimes();
  m_WatchNum->text = Join("X", std::max(left, 0));
  m_Watch->interactable = left > 0;
  MoneyText->text = Grouped(Saved()->Money());
}

void PurchasePanel::OnClickWatchVedio() { GameManager::instance->OnClickOpenWatch(); }

void PurchasePanel::SetTextColor(Color nameColor, Color btnColor, Color numColor, Color videoColor) {
  m_HeadText->color = nameColor;
  m_VideoText->color = videoColor;
  for (const Ref<Text>& text : m_NumList) text->color = numColor;
  for (const Ref<Text>& text : m_BtnList) text->color = btnColor;
}

// --- Loading ---

void LoadingPanel::Show(Action callBack, float) {
  Open();
  if (closing_) closing_->Stop();
  closing_ = Run(delayClose(std::move(callBack)));
}

void LoadingPanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  GamePlayManager::instance->SetEnabled(false);
}

Routine LoadingPanel::delayClose(Action callBack) {
  co_await Seconds(m_ShowTime);
  Close(callBack);
}

void LoadingPanel::Close(Action callBack, float dealy) {
  GameShow::Close(std::move(callBack), dealy);
  GamePlayManager::instance->SetEnabled(true);
}

void LoadPanel::Show(Action openCallBack, Action closeCallBack) {
  m_Show = true;
  m_ShowTimer = ShowIntervale;
  m_closeCall = std::move(closeCallBack);
  GameShow::Show();
  time_ = Tween::Pause(this, ShowTime)->Then([this, openCallBack = std::move(openCallBack)] {
    m_Show = false;
    if (openCallBack) openCallBack();
  });
}

void LoadPanel::OnFrame() {
  if (time_ && time_->IsRunning() && Touches().WentDown()) time_->Finish();  // nobody has to wait
  if (!m_Show && m_closeCall) {
    GamePlayManager::instance->RefreshMap();
    m_Show = true;
    return Close(std::exchange(m_closeCall, {}));
  }
  m_ShowTimer += Time().step;
  if (m_ShowTimer < ShowIntervale) return;
  m_Text->text = Label("LOAD") + std::string(size_t(m_count++ % 3 + 1), '.');
  m_ShowTimer = 0;
}

// --- The second chance ---

void WhyText::OnEnable() {
  Get<Text>()->text = Label(GamePlayManager::instance->IsTimeUp() ? "TIMEUP" : "LINEREACHED");
}

void ContinuePanel::Open(Action callBack, float dealy) {
  constexpr float kWave = 80, kWaveSeconds = 10;
  constexpr int kFirstPrice = 100, kNextPrice = 150;
  GameShow::Open(std::move(callBack), dealy);
  const bool isFirst = GamePlayManager::instance->ContinueGameTime() == 0;
  const bool isForVideo = isFirst && GAEvent::instance->FetchVideo();
  m_heart1->SetActive(isFirst);
  m_heart2->SetActive(true);
  m_ContinueWatch->SetActive(isForVideo);
  m_ContinueCoin->SetActive(!isForVideo);
  const int price = Saved()->CoinTime() == 0 ? kFirstPrice : kNextPrice;
  m_ContinueCoinText->text = Join(price);
  pay->interactable = Saved()->Money() >= price;
  m_NumberText->object->SetActive(true);
  Tween::StopAll(m_TimerImage);
  m_TimerImage->SetLocalPosition({-kWave, 0});
  Tween::MoveLocalX(m_TimerImage, kWave, kWaveSeconds)->With(Ease::kLinear);
  m_ReturnTimeImage->SetActive(false);
  m_Timer = m_WaitTime + dealy;
  m_play = true;
}

void ContinuePanel::Close(Action callBack, float dealy) {
  m_ReturnTimeImage->SetActive(false);
  m_play = false;
  GameShow::Close(std::move(callBack), dealy);
}

void ContinuePanel::OnFrame() {
  if (!m_play || !GamePlayManager::instance->IsEnabled() || App::Current().IsAway()) return;
  if (m_Timer > 0) {
    m_Timer -= Time().step;
    tool::SetLocalPositionY(m_TimerImage, std::max(1 - m_Timer / m_WaitTime, 0.f) * BottumPosY);
    if (m_Timer < m_ReturnTime) m_ReturnTimeImage->SetActive(true);
    m_NumberText->text = Join(std::max(0, int(m_Timer)));
    return;
  }
  m_play = false;
  m_Timer = 0;
  tool::SetLocalPositionY(m_TimerImage, BottumPosY);
  GameManager::instance->ContinueToGameOver();
}

void ContinuePanel::OnclickContinue() {
  continueAnim([] { GameManager::instance->WatchADtoContinueGame(); });
}

void ContinuePanel::OnclickContinueCoin() {
  const std::optional<int> price = ParseInt(m_ContinueCoinText->text);
  if (IsBusy() || !price) return;
  if (Saved()->Money() < *price) {
    m_play = false;
    GameManager::instance->ContinueToGameOver();
    return GameUIManager::instance->SystemTips(ESystemTipType::SkinNotEnough);
  }
  // Paid when the game goes on: whoever leaves during the animation has lost nothing.
  continueAnim([price = *price] {
    Saved()->BuyContinue(price);
    GameManager::instance->ContinueGame();
  });
}

void ContinuePanel::OnclickNoThanks() {
  if (!IsBusy()) GameManager::instance->ContinueToGameOver();
}

// The heart that is spent rises and bursts, and the time fills up again.
void ContinuePanel::continueAnim(Action then) {
  constexpr float kRise = 1.5f, kFill = 0.4f;
  constexpr Vec3 kAbove{0, 150};
  if (IsBusy()) return;
  GamePlayManager::instance->GamePause();
  GameManager::instance->Save();
  m_play = false;
  m_HeartTweener = true;
  m_NumberText->object->SetActive(false);
  const Ref<Object> heart = GamePlayManager::instance->ContinueGameTime() == 1 ? m_heart2 : m_heart1;
  const Vec3 home = heart->LocalPosition();
  Tween::MoveLocalTo(heart, kAbove, kRise)
      ->With(Ease::kOutCirc)
      ->Then([this, heart, home, then = std::move(then)] {
        heart->SetLocalPosition(home);
        heart->SetActive(false);
        EffectManager::instance->PlayHeartDisplay([this, then] {
          Tween::MoveLocalY(m_TimerImage, 0, kFill)->With(Ease::kLinear)->Then([this, then] {
            m_HeartTweener = false;
            then();
          });
        });
      });
}

void AchievementPanel::Continue() { GameManager::instance->AchievementContinue(); }

REGISTER(SettingBtns, m_NOShake, m_Shake, m_Audio, m_NOAudio, m_Setting, Setting);
REGISTER(MenuPanel, MoneyText, m_SettingBtns, m_Red, m_LevelLock, m_WatchMoneyBtn, m_btn, OnClickWatch,
         OnClickStore, OnClickPurchase);
REGISTER(HomePanel, m_Play, m_coin, OnClickPlayClassicMode, OnClickPlayHardMode);
REGISTER(GameOverPanel, m_Title, m_Score, m_MaxScore, m_GetMoney, m_Why, m_BestImage, m_NewBest, m_Reward,
         m_Restart, m_NextLevel, m_DoubleMoney, m_SucceedImage, m_FailImage, OnClickRestart, OnClickHome,
         OnClickGameOverDoubleMoney, OnClickShare);
REGISTER(PausePanel, m_ScoreText, m_rank, m_LevelSelect, m_NOShake, m_Shake, m_Audio, m_NOAudio, Continue,
         Restart, Home, Rank, Level, Refresh);
REGISTER(PopPanel, Continue, NewGame, Home);
REGISTER(GradePanel, m_Stars, m_Enable, m_Disable, ChooseStar, GradeLater);
REGISTER(WinLosePanel, m_winText, m_loseText);
REGISTER(MessageBox, m_Bg, m_CoinImage, m_help, m_Text, m_SureText, m_Sure, m_Close, m_CloseOut,
         OnClickCloseSelf, OnClickSure);
REGISTER(PurchasePanel, MoneyText, m_HeadText, m_VideoText, m_WatchNum, m_Coin, m_Watch, m_NumList, m_BtnList,
         OnClickWatchVedio, OnClickClose);
REGISTER(LoadingPanel, m_ShowTime);
REGISTER(LoadPanel, m_Text);
REGISTER(WhyText);
REGISTER(ContinuePanel, m_ContinueWatch, m_ContinueCoin, m_TimerImage, m_ReturnTimeImage, m_heart1, m_heart2,
         m_ContinueCoinText, m_NumberText, pay, m_WaitTime, m_ReturnTime, OnclickContinue, OnclickContinueCoin,
         OnclickNoThanks);
REGISTER(AchievementPanel, m_textTip, Continue);

}  // namespace merge2048
