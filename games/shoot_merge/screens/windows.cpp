#include "games/shoot_merge/screens/windows.h"

#include "engine/scene/data.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/skins.h"
#include "games/shoot_merge/sounds.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

namespace {

// The colour of each text that a look paints, in the order of m_textList.
constexpr std::array<std::string ColorData::*, 53> kTextColors{
    &ColorData::AchieveText,    &ColorData::Continue,       &ColorData::GamingCurScore,
    &ColorData::GamingHit,      &ColorData::GamingHitScore, &ColorData::GamingScore,
    &ColorData::GradeText,      &ColorData::WatchMoney,     &ColorData::TotalMoney,
    &ColorData::Default,        &ColorData::OverCurScore,   &ColorData::OverGetMoney,
    &ColorData::TotalMoney,     &ColorData::OverScore,      &ColorData::OverShare,
    &ColorData::PauseContinue,  &ColorData::PauseHead,      &ColorData::PauseText,
    &ColorData::PauseTry,       &ColorData::PopContinue,    &ColorData::PopNew,
    &ColorData::Tips,           &ColorData::Watch,          &ColorData::HomeLevelBtn,
    &ColorData::OverLevelBtn,   &ColorData::PauseScore,     &ColorData::PauseText,
    &ColorData::PauseText,      &ColorData::WatchMoney,     &ColorData::GamingCurScore,
    &ColorData::GamingCurScore, &ColorData::GamingCurScore, &ColorData::GamingScore,
    &ColorData::LevelHead,      &ColorData::AchieveText,    &ColorData::BottonTex,
    &ColorData::BottonTex,      &ColorData::PauseText,      &ColorData::LevelGoal,
    &ColorData::LeveNeed,       &ColorData::LeveNeed,       &ColorData::Time,
    &ColorData::Failed,         &ColorData::Failed,         &ColorData::WatchAdTip,
    &ColorData::WatchAdFree,    &ColorData::WatchAdTip,     &ColorData::WatchAdFree,
    &ColorData::AchieveText,    &ColorData::AchieveText,    &ColorData::AchieveText,
    &ColorData::Time,           &ColorData::StoreBut};

}  // namespace

Action Once(Action action) {
  return [action = std::move(action), isDone = std::make_shared<bool>(false)] {
    if (!std::exchange(*isDone, true)) action();
  };
}

// --- Who shows ---

void GameUIManager::Init() {
  colorMap.clear();
  if (const std::optional<ColorDataJson> file = ReadJson::GetT<ColorDataJson>("ColorData")) {
    for (const ColorData& look : file->Data) colorMap.emplace(look.Key, look);
  }
  for (const Ref<GameShow>& panel : Panels()) {
    if (panel != m_Load && panel != m_Loading) panel->Init();
  }
}

std::array<Ref<GameShow>, 16> GameUIManager::Panels() const {
  return {m_Home, m_Continue,    m_GameOver,    m_Course,       m_Pause,    m_Store,
          m_Load, m_Loading,     m_levelSelect, m_WinLosePanel, m_Purchase, m_Grade,
          m_Pop,  m_Achievement, m_messageBox,  m_gameOverWatch};
}

bool GameUIManager::UIState() const {
  const auto panels = Panels();
  return std::any_of(panels.begin(), panels.end(),
                     [&](const Ref<GameShow>& panel) { return panel != m_Loading && panel->UIState(); });
}

bool GameUIManager::IsUIState(EUIWindow window) const {
  const auto panels = Panels();
  return size_t(window) < panels.size() && panels[size_t(window)]->UIState();
}

void GameUIManager::CloseCurrentPanel(Action callback, float delay) {
  for (const Ref<GameShow>& panel : Panels()) {
    if (panel != m_messageBox && panel->UIState()) panel->Close(callback, delay);
  }
}

void GameUIManager::RefreshCurrentPanel() {
  if (m_Home->UIState()) m_Home->Refresh();
  else if (m_GameOver->UIState()) m_GameOver->Refresh();
  RefreshPurchasePanel();
}
void GameUIManager::RefreshPurchasePanel() {
  if (m_Purchase->UIState()) m_Purchase->Refresh();
}

void GameUIManager::OpenHomePanel(Action callback, float delay) {
  m_Home->Open(std::move(callback), delay);
  m_gameOverWatch->Close();
}
void GameUIManager::OpenGameOverPanel(Action callback, float delay) {
  m_GameOver->Open(std::move(callback), delay);
  m_gameOverWatch->Close();
}
void GameUIManager::OpenMessageBox(MessageBox::EMessageType type) {
  m_messageBox->InitMessageType(type);
  m_messageBox->Open();
}

// --- Lessons ---

void GameUIManager::ShowCourseFinger() {
  GamePlayManager::instance->HideHitTextTweener();
  m_Course->Play();
}
void GameUIManager::ShowLevelOneCourse() {
  GamePlayManager::instance->GamePause();
  m_Course->ShowLevelOneCourse();
}

// --- Looks ---

void GameUIManager::UnlockSkin(SkinType type) {
  m_Store->UnlockSkin(type);
  m_Home->UnlockSkin(type);
  m_GameOver->UnlockSkin(type);
}

void GameUIManager::changeColor(SkinType type) {
  const auto look = colorMap.find(NameOf(type));
  if (look == colorMap.end() || m_textList.size() < kTextColors.size() || m_imageList.empty()) return;
  const ColorData& colors = look->second;
  const auto read = [](const std::string& text) { return tool::HexcolorTofloat(text); };
  m_imageList[0]->color = read(colors.Default);
  for (size_t i = 0; i < kTextColors.size(); ++i) {
    if (m_textList[i]) m_textList[i]->color = read(colors.*kTextColors[i]);
  }
  m_Purchase->SetTextColor(read(colors.StoreName), read(colors.StoreBut), read(colors.StoreNum),
                           read(colors.StoreVideo));
  m_levelSelect->SetTextColor(read(colors.LevelChoose), read(colors.LevelPage));
}

// --- Short messages ---

void GameUIManager::SystemTips(ESystemTipType type) {
  struct Tip {
    const char* key;
    float height, size;
    bool hasSign;
  };
  const std::map<ESystemTipType, Tip> tips{
      {ESystemTipType::LevelUnlockNotEnough, {"LEVELNOTENOUGH", 200, 34, true}},
      {ESystemTipType::SkinNotEnough, {"GOLDNOTENOUGH", 150, 45, false}},
      {ESystemTipType::coming, {"COMING", 150, 45, false}}};
  if (const auto tip = tips.find(type); tip != tips.end()) {
    constexpr float kSignInChinese = 27, kSign = 1.3f;
    const auto& [key, height, size, hasSign] = tip->second;
    const Ref<Object> sign = m_PromptText->object->Child(0);
    m_PromptText->text = Label(key);
    m_PromptText->size = size;
    m_systemPrompt->SetSize({m_systemPrompt->Size().x, height});
    sign->SetActive(hasSign);
    if (hasSign) tool::SetLocalPositionX(sign, Localization::IsDeviceChinese() ? kSignInChinese : kSign);
  }
  ShowSystemPrompt();
}

void GameUIManager::ShowSystemPrompt() {
  constexpr float kSeconds = 0.4f, kRest = 1;
  const Ref<Object> prompt = m_systemPrompt;
  prompt->SetActive(true);
  Tween::StopAll(prompt);
  prompt->SetLocalScale(0);
  Tween::ScaleTo(prompt, 1, kSeconds)->Then([prompt] {
    Tween::ScaleTo(prompt, 0, kSeconds)->After(kRest)->Then([prompt] { prompt->SetActive(false); });
  });
}

// --- Coins ---

void GameUIManager::ShowGameOverMoneyAnim(int amount) {
  constexpr float kSeconds = 1, kBetween = 0.1f, kSmall = 0.5f;
  m_CurMoneyUI = m_Purchase->UIState() ? m_Purchase->MoneyText
                 : m_Home->UIState()   ? m_Home->MoneyText
                                       : m_GameOver->MoneyText;
  if (counting_) counting_->Stop();
  counting_ = Run(MoneyNumAnim(Saved()->Money() - amount));
  for (float delay = 0; const Ref<Object>& coin : m_CoinImage->Children()) {
    Tween::StopAll(coin);
    coin->SetActive(true);
    coin->SetLocalPosition({});
    coin->SetLocalScale(1);
    Tween::ScaleTo(coin, kSmall, kSeconds)->With(Ease::kInOutCubic)->After(delay);
    Tween::Value(coin, 0, 1, kSeconds, [this, coin](float part) { FlyToBalance(coin, part); })
        ->With(Ease::kInOutCubic)
        ->After(delay)
        ->Then([coin] {
          AudioManager::instance->PlayMoneyAudio();
          coin->SetActive(false);
        });
    delay += kBetween;
  }
}

// Both ends of the way move when the window changes its shape.
void GameUIManager::FlyToBalance(const Ref<Object>& coin, float part) {
  const Vec3 balance = m_Purchase->UIState() ? m_Purchase->GetCoinPos() : m_Home->GetCoinPos();
  coin->SetPosition(Mix(m_CoinImage->Position(), balance, part));
}

Routine GameUIManager::MoneyNumAnim(int shown) {
  constexpr int kParts = 20, kMostSteps = 100, kLargestStep = 1000;
  constexpr double kBetween = 0.02;
  const Ref<GameDataManager> data = Saved();
  const int step = std::clamp((data->Money() - shown) / kParts, 1, kLargestStep);
  for (int steps = 0; shown < data->Money() && steps < kMostSteps; ++steps) {
    shown = std::min(shown + step, data->Money());
    m_CurMoneyUI->text = Grouped(shown);
    co_await Seconds(kBetween);
  }
  ShowMoney();
}

void GameUIManager::ShowMoney() {
  m_CurMoneyUI->text = Grouped(Saved()->Money());
  RefreshCurrentPanel();
}

void GameUIManager::animCoin() {
  Saved()->AddMoney(GameManager::WatchVideoMoney);
  ShowGameOverMoneyAnim(GameManager::WatchVideoMoney);
}

// --- Levels ---

// The sign of the mission grows out of its place into the middle of the screen, where words say what it asks
// for, and goes back.
void GameUIManager::ShowMissionUI(Action callback) {
  constexpr float kMove = 0.5f, kRest = 1.5f, kLarge = 5;
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  EndMissionUI();
  game->GameStateToLevelAnim();
  introduced_ = std::move(callback);
  DescribeMission();
  ShowMission(true);
  const bool isLevel = Saved()->GameMode() == kLevelMode;
  const Ref<Object> sign = m_MissionSign->object;
  const Ref<Object> home = isLevel ? game->mission->m_NumberImage->object : game->m_ScoreText->object;
  sign->SetPosition(home->Position());
  sign->SetLocalScale(1);
  Tween::MoveLocalTo(sign, {}, kMove);
  Tween::ScaleTo(sign, kLarge, kMove);
  introduction_ = Tween::Pause(this, kMove + kRest)->Then([this, sign, home] {
    Tween::MoveTo(sign, home->Position(), kMove);
    Tween::ScaleTo(sign, 1, kMove);
    introduction_ = Tween::Pause(this, kMove)->Then([this] { EndMissionUI(); });
  });
}

void GameUIManager::DescribeMission() {
  const std::map<Missiontype, std::pair<Ref<Sprite>, const char*>> missions{
      {Missiontype::Position, {m_MissionPos, "MISSIONPOS"}},
      {Missiontype::Mergenum, {m_MissionMerge, "MISSIONMERGE"}},
      {Missiontype::Existnum, {m_MissionHave, "MISSIONHAVE"}}};
  const Ref<GameLevelManger> levels = GameLevelManger::instance;
  const auto mission = missions.find(levels->CurMission());
  if (Saved()->GameMode() != kLevelMode || mission == missions.end()) {
    m_MissionSign->sprite = m_HardSign;
    m_MissionWords->text = Label("HARDMODE");
    return;
  }
  const auto& [sign, key] = mission->second;
  const Goal goal = levels->CurGoal();
  m_MissionSign->sprite = sign;
  m_MissionWords->text = Label(
      key, mission->first == Missiontype::Position ? Join(goal.value) : Join(goal.count, " × ", goal.value));
}

void GameUIManager::ShowMission(bool isSeen) {
  constexpr float kFade = 0.2f;
  const Ref<Group> card = m_MissionRoot->Get<Group>();
  Tween::StopAll(card);
  m_MissionRoot->SetActive(true);
  Tween::FadeTo(card, isSeen ? 1 : 0, kFade)->Then([this, isSeen] { m_MissionRoot->SetActive(isSeen); });
}

void GameUIManager::EndMissionUI() {
  if (!introduction_) return;
  std::exchange(introduction_, nullptr)->Stop();
  Tween::StopAll(m_MissionSign->object);
  ShowMission(false);
  if (const Action callback = std::exchange(introduced_, {})) callback();
}

void GameUIManager::OnClickNextLevel() {
  const Ref<GameDataManager> data = Saved();
  data->ComingNextLevel();
  GameLevelManger::instance->RefreshLevelData(data->GameLevel());
  data->InitCurLevelData();
  GamePlayManager::instance->Show();
  GamePlayManager::instance->RefreshInitInfo();
  CloseCurrentPanel(Once([] { GamePlayManager::instance->GameStartForWait(); }));
}

void GameUIManager::OnClickOpenLevelSelect() {
  CloseCurrentPanel(Once([this] {
    OpenLevelSelectPanel();
    GAEvent::instance->StopFetchAd();
  }));
}

void GameUIManager::OnClickOpenMessageBox() {
  if (Saved()->LevelUnlock() == 0) OpenMessageBox(MessageBox::UnlockBox);
}

void GameUIManager::OnclickOpenMessionHelp() {
  if (Saved()->IsLevelCourse() || !GamePlayManager::instance->IsPlaying()) return;
  GamePlayManager::instance->GamePause();
  GamePlayManager::instance->HideHitTextTweener();
  OpenMessageBox(MessageBox::Help);
}

// --- Each frame ---

void GameUIManager::OnFrame() {
  if (Saved()->GameMode() == kLevelMode) m_gameTime->text = Join(int(GamePlayManager::instance->GameTime()));
  if (!Touches().WentDown()) return;
  if (counting_ && counting_->IsRunning()) {
    counting_->Stop();
    ShowMoney();
  }
  if (introduction_) EndMissionUI();
}

REGISTER_RECORD(ColorData, Key, Default, HomeLevelBtn, TotalMoney, OverCurScore, OverScore, OverShare,
                OverLevelBtn, OverGetMoney, GamingCurScore, GamingScore, GamingHitScore, GamingHit, PauseHead,
                PauseText, PauseScore, PauseTry, PauseContinue, GradeText, AchieveText, Watch, Tips,
                PopContinue, PopNew, Continue, LevelHead, LevelPage, LevelChoose, WatchAdTip, WatchAdFree,
                WatchMoney, LevelGoal, LeveNeed, Time, BottonTex, Failed, StoreName, StoreBut, StoreVideo,
                StoreNum);
REGISTER_RECORD(ColorDataJson, Data);
REGISTER_ENUM(ESystemTipType, coming, SkinNotEnough, LevelUnlockNotEnough, CallbackFail);
REGISTER(GameUIManager, m_Course, m_Home, m_Continue, m_Pause, m_GameOver, m_Store, m_Grade, m_Loading,
         m_Load, m_levelSelect, m_WinLosePanel, m_Purchase, m_Pop, m_Achievement, m_messageBox,
         m_gameOverWatch, m_systemPrompt, m_PromptText, m_CoinImage, m_gameTime, m_MissionRoot, m_MissionSign,
         m_MissionWords, m_MissionPos, m_MissionMerge, m_MissionHave, m_HardSign, m_textList, m_imageList,
         SystemTips, animCoin, RefreshPurchasePanel, OnClickNextLevel, OnClickOpenLevelSelect,
         OnClickOpenMessageBox, OnclickOpenMessionHelp);

}  // namespace merge2048
