#include "games/shoot_merge/run.h"

#include "games/shoot_merge/coins.h"
#include "games/shoot_merge/items.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/sounds.h"
#include "games/shoot_merge/texts.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace merge2048 {

namespace {
constexpr float kFade = 0.2f;
}  // namespace

// --- Games begin ---

bool GamePlayManager::IsLevelMode() { return Saved()->GameMode() == kLevelMode; }
bool GamePlayManager::IsFirstShot() { return Saved()->GameMode() == kClassicMode && !Saved()->Course(); }

void GamePlayManager::Initialize() {
  RefreshInitInfo();
  m_Content->alpha = 0;
  m_Content->object->SetActive(false);
}

void GamePlayManager::Show() {
  engine::Tween::StopAll(m_Content);
  m_Content->object->SetActive(true);
  engine::Tween::FadeTo(m_Content, 1, kFade);
}

void GamePlayManager::Hide() {
  engine::Tween::StopAll(m_Content);
  engine::Tween::FadeTo(m_Content, 0, kFade)->Then([this] { m_Content->object->SetActive(false); });
}

void GamePlayManager::RefreshInitInfo() {
  ClearData();
  LoadData();
  SiteFactoryManager::instance->Clear();
  ShowPanels();
  playLiHua = !IsLevelMode() && round_.score > 0 && round_.score >= m_MaxScore;  // it was left as a record
  m_newBest->SetActive(playLiHua);
  m_ContentRoot->SetLocalPosition({0, round_.height});
  m_Next->Init(kMiddle, NextValue());
  HideHitTextTweener();
  ChangeState(GameState::None);
  MoneyManager::instance->Hide();
  m_CombineTimes = 0;
}

void GamePlayManager::ClearData() {
  for (Column& column : m_BricksDic) {
    for (const Ref<Brick>& brick : column) brick->object->Destroy();
    column.clear();
  }
  engine::Tween::FinishAll(m_levelBg);
  m_isOpenLevelUpTip = GameWin = startsWaiting_ = false;
}

void GamePlayManager::LoadData() {
  const Ref<GameDataManager> data = Saved();
  m_MaxScore = data->MaxScore();
  m_ContinueGame = data->ContiueGameTime();
  GetMoney = data->GetMoney();
  round_ = Round();
  round_.score = data->Score();
  round_.depth = data->DownValue();
  round_.height = -round_.depth;
  round_.time = data->GamingTime();
  if (!data->BrickNumDic().empty()) round_.merged = data->BrickNumDic();
  const bool isStored = data->BrickCount() > 0;
  isIntroduced_ = isStored;
  if (!isStored) return;
  for (const auto& [number, values] : data->BricksInfo()) {
    round_.board[size_t(number)] = values;
    Column& column = m_BricksDic[size_t(number)];
    for (int value : values) {
      const int row = int(column.size());
      column.push_back(BricksFactoryManager::instance->CreateBrick(number, row, value));
      column.back()->object->SetLocalPosition(GetBrickMapPos(number, row));
    }
  }
}

void GamePlayManager::ShowPanels() {
  m_LevelUI->SetActive(IsLevelMode());
  m_ClassicUI->SetActive(!IsLevelMode());
  m_ScoreText->text = InFull(round_.score);
  m_MaxScoreText->text = BestScore(m_MaxScore);
  if (IsLevelMode()) mission->Refresh();
}

int GamePlayManager::NextValue() {
  const Ref<GameDataManager> data = Saved();
  if (IsFirstShot()) return 2;
  const int taught = GameLevelManger::instance->NextCourseNumber();
  return taught != -1 ? taught : DrawValue(data->ValueList(), Dice());
}

void GamePlayManager::GameStartForWait() {
  if (IsFirstShot()) return ChangeState(GameState::CourseHandle);
  const bool isHard = Saved()->GameMode() == kHardMode;
  if (IsLevelMode() || (isHard && !std::exchange(isIntroduced_, true))) onIntroduction();
  else WaitForShot();
}

void GamePlayManager::Introduced() {
  if (Saved()->IsLevelCourse()) ChangeState(GameState::LevelCourse);
  else WaitForShot();
}

void GamePlayManager::WaitForShot() {
  // The player left a lost game while a second chance was being paid for.
  if (IsStill() && round_.IsLost() && !round_.MayStillMerge()) return onLost();
  startsWaiting_ = true;
  if (IsStill()) Wait();
  else ChangeState(GameState::Tween);
}

void GamePlayManager::GameStateToHandle() { ChangeState(IsStill() ? GameState::Handle : GameState::Tween); }

void GamePlayManager::Wait() {
  startsWaiting_ = false;
  ChangeState(GameState::StartWait);
  m_TextTweener->Show(-1, 0);
}

bool GamePlayManager::IsAnyMoving() const {
  const auto isMoving = [](const Ref<Brick>& brick) { return brick->m_Tween; };
  return std::any_of(m_BricksDic.begin(), m_BricksDic.end(), [&](const Column& column) {
    return std::any_of(column.begin(), column.end(), isMoving);
  });
}

void GamePlayManager::GamePlay() {
  if (IsFirstShot()) return GameStartForWait();
  ChangeState(m_TextTweener->object->IsActiveSelf() ? GameState::StartWait : GameState::Tween);
}

void GamePlayManager::ContinueGame() {
  constexpr float kRest = 0.2f, kRise = 0.5f;
  ++m_ContinueGame;
  ChangeState(GameState::Pause);
  round_.Continue();
  for (size_t number = 0; number < m_BricksDic.size(); ++number) {
    Column& column = m_BricksDic[number];
    for (; column.size() > round_.board[number].size(); column.pop_back()) column.back()->MoveToDeep(kRest);
  }
  Rise(kRest, kRise)->Then([this] {
    MoveCoin();
    if (IsLevelMode()) ChangeState(GameState::Tween);
    else WaitForShot();
  });
}

// --- States ---

void GamePlayManager::ChangeState(GameState state) {
  const auto takesShots = [this] {
    return IsPlaying() || m_State == GameState::CourseHandle || m_State == GameState::LevelCourse;
  };
  const bool tookShots = takesShots();
  m_State = state;
  if (!tookShots && takesShots()) m_Aim->Rest();
  pauseKey->interactable = state != GameState::ContinueWait && state != GameState::GameOver;
  if (state != GameState::Handle && state != GameState::Tween && state != GameState::Check) m_Aim->LetGo();
}

bool GamePlayManager::IsPlaying() const {
  using enum GameState;
  return m_State == StartWait || m_State == Handle || m_State == Check || m_State == Tween;
}

void GamePlayManager::OnFrame() {
  if (App::Current().IsAway()) return;  // nothing sinks behind another window
  switch (m_State) {
    case GameState::CourseHandle:
      TeachShot(kMiddle);
      break;
    case GameState::LevelCourse:
      TeachShot(TaughtColumn());
      break;
    case GameState::StartWait:
      Handle();
      break;
    case GameState::Handle:
      if (checkGameWin() || CheckGameOver()) break;
      Handle();
      Movement();
      break;
    case GameState::Check:
      m_Aim->Follow();  // the next shot can be chosen already; it leaves as soon as the board is still
      Check();
      Movement();
      break;
    case GameState::Tween:
      m_Aim->Follow();
      Tween();
      Movement();
      break;
    case GameState::UseItem:
      ItemManager::instance->UseItemUpdate();
      break;
    case GameState::GameOver:
      if (Touches().WentDown()) EffectManager::instance->EndFireworks();
      break;
    default:
      break;
  }
}

// --- The end ---

bool GamePlayManager::CheckGameOver() {
  if (IsLevelMode()) round_.time -= Time().step;
  if (!round_.IsLost()) return false;
  onLost();
  return true;
}

void GamePlayManager::ShowCulprit() {
  constexpr float kSeconds = 0.6f;
  constexpr Vec3 kStrength{9, 0};
  if (IsTimeUp()) return;
  const auto longest = std::max_element(m_BricksDic.begin(), m_BricksDic.end(),
                                        [](const Column& a, const Column& b) { return a.size() < b.size(); });
  if (!longest->empty()) engine::Tween::ShakePosition(longest->back()->m_Image->object, kStrength, kSeconds);
}

bool GamePlayManager::checkGameWin() {
  if (GameWin || !GameLevelManger::instance->CheckGameWin()) return GameWin;
  StateToGameOver();
  GameWin = true;
  onWon();
  return true;
}

// --- What is told ---

void GamePlayManager::RefreshScore() {
  if (IsLevelMode()) return;
  m_ScoreText->text = InFull(round_.score);
  if (round_.score <= m_MaxScore) return;
  m_MaxScore = round_.score;
  m_MaxScoreText->text = BestScore(m_MaxScore);
  if (std::exchange(playLiHua, true)) return;
  m_newBest->SetActive(true);
  EffectManager::instance->PlayFireworksDisplay();
  AudioManager::instance->PlayCaidaiAudio();
}

void GamePlayManager::ShowScoreTweener(int score, Vec3 position) {
  if (!IsLevelMode()) ScoreHitManager::instance->ShowScore(score, position);
}

void GamePlayManager::SetLevelUpContent(bool skipsStep) {
  m_isOpenLevelUpTip = true;
  m_LevelUpText->text = Label(skipsStep ? "SPEEDLEVELUPTIP2" : "SPEEDLEVELUPTIP");
  if (Saved()->IsOpenAchieve() == 2) LevelUpTween();
}

void GamePlayManager::LevelUpTween() {
  constexpr float kSeconds = 2;
  if (Saved()->GameMode() != kHardMode || !std::exchange(m_isOpenLevelUpTip, false)) return;
  m_levelBg->object->SetLocalScale(1);
  m_levelBg->object->SetActive(true);
  m_LevelUpTweenr->Show(kSeconds, 0);
  engine::Tween::FadeTo(m_levelBg, 0, kSeconds)
      ->After(kSeconds)
      ->OnStart([this] { m_LevelUpTweenr->Stop(); })
      ->Then([this] {
        m_levelBg->alpha = 1;
        m_levelBg->object->SetActive(false);
      });
}

void GamePlayManager::gaProcessBigNumCount(int value) {
  const Ref<GameDataManager> data = Saved();
  if (value == 2048) ++data->m_process2048;
  if (value == 4096) ++data->m_process4096;
  if (value == 8192) ++data->m_process8192;
}

void GamePlayManager::Report() {
  constexpr int kEvery = 5;
  constexpr const char* kCounter = "_fivecount";
  if (++_mergeCounter % kEvery != 0) return;
  const int count = Stored().GetInt(kCounter) + 1;
  Stored().SetInt(kCounter, count);
  kivora::NetworkStatsSender::instance->SubmitScoreAmount(Saved()->LevelUnlock(), count, true);
}

void GamePlayManager::RefreshMap() {
  for (const Column& column : m_BricksDic) {
    for (const Ref<Brick>& brick : column) brick->RefreshNumber(brick->m_Number);
  }
  m_Next->NextRefresh();
  if (IsLevelMode()) mission->Refresh();
}

REGISTER(GamePlayManager, m_Content, m_ContentRoot, m_ScoreText, m_MaxScoreText, m_Next, m_Aim, pauseKey,
         m_TextTweener, m_LevelUpTweenr, m_LevelUpText, m_levelBg, m_newBest, m_ClassicUI, m_LevelUI,
         mission);

}  // namespace merge2048
