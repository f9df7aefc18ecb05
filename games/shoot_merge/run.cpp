#include "games/shoot_merge/run.h"

#include "games/shoot_merge/ads.h"
#include "games/shoot_merge/coins.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/items.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/skins.h"
#include "games/shoot_merge/sounds.h"
#include "games/shoot_merge/texts.h"
#include "games/shoot_merge/windows.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace merge2048 {

namespace {

constexpr int kMiddle = kColumns / 2;
constexpr float kFade = 0.2f;
constexpr Vec3 BrickMapSatrtPos{-210, -57, 0};

bool IsLevelMode() { return Saved()->GameMode() == kLevelMode; }
// Of all; a finger teaches it.
bool IsFirstShot() { return Saved()->GameMode() == kClassicMode && !Saved()->Course(); }

}  // namespace

// --- Games begin ---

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
  playLiHua = !IsLevelMode() && m_Score > 0 && m_Score >= m_MaxScore;  // it was left as a record
  m_newBest->SetActive(playLiHua);
  m_ContentRoot->SetLocalPosition({0, -m_DownValue});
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
  m_isOpenLevelUpTip = GameWin = m_Hit = startsWaiting_ = false;
}

void GamePlayManager::LoadData() {
  const Ref<GameDataManager> data = Saved();
  m_MaxScore = data->MaxScore();
  m_Score = data->Score();
  m_HitValue = data->HitValue();
  m_CombineValue = data->CombineValue();
  m_DownValue = data->DownValue();
  m_ContinueGame = data->ContiueGameTime();
  GetMoney = data->GetMoney();
  m_gameTime = data->GamingTime();
  isIntroduced_ = data->BrickCount() > 0;
  if (data->BrickCount() > 0) {
    for (const auto& [number, values] : data->BricksInfo()) {
      Column& column = m_BricksDic[size_t(number)];
      for (int value : values) {
        const int row = int(column.size());
        column.push_back(BricksFactoryManager::instance->CreateBrick(number, row, value));
        column.back()->object->SetLocalPosition(GetBrickMapPos(number, row));
      }
    }
  }
  const std::map<int, int>& stored = data->BrickNumDic();
  m_BrickNumDic.clear();
  for (int value = 2; value <= GameConstant::BrickMaxValue; value *= 2) {
    const auto count = stored.find(value);
    if (stored.empty()) m_BrickNumDic[value] = 0;
    else if (count != stored.end()) m_BrickNumDic[value] = count->second;
  }
}

void GamePlayManager::ShowPanels() {
  m_LevelUI->SetActive(IsLevelMode());
  m_ClassicUI->SetActive(!IsLevelMode());
  m_ScoreText->text = Grouped(m_Score);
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
  const Ref<GameUIManager> windows = GameUIManager::instance;
  if (IsFirstShot()) {
    ChangeState(GameState::CourseHandle);
    windows->ShowCourseFinger();
  } else if (IsLevelMode() || (Saved()->GameMode() == kHardMode && !std::exchange(isIntroduced_, true))) {
    windows->ShowMissionUI([this] {
      if (!Saved()->IsLevelCourse()) return WaitForShot();
      ChangeState(GameState::LevelCourse);
      GameUIManager::instance->ShowCourseFinger();
    });
  } else {
    WaitForShot();
  }
}

// What still moves or merges ends first.
void GamePlayManager::WaitForShot() {
  startsWaiting_ = true;
  if (IsStill()) Wait();
  else ChangeState(GameState::Tween);
}

void GamePlayManager::Wait() {
  startsWaiting_ = false;
  ChangeState(GameState::StartWait);
  m_TextTweener->Show(-1, 0);
}

bool GamePlayManager::IsStill() const {
  for (const Column& column : m_BricksDic) {
    for (const Ref<Brick>& brick : column) {
      if (brick->m_Tween || brick->m_Destory || brick->m_Count > 0) return false;
    }
  }
  return !m_Hit;
}

void GamePlayManager::GamePlay() {
  GAEvent::instance->StopFetchAd();  // none comes in the middle of the game
  if (IsFirstShot()) return GameStartForWait();
  ChangeState(m_TextTweener->object->IsActiveSelf() ? GameState::StartWait : GameState::Tween);
}

void GamePlayManager::ContinueGame() {
  constexpr size_t kRowsLeft = 3;
  constexpr float kRest = 0.2f, kRise = 0.5f;
  m_DownValue = 0;
  ++m_ContinueGame;
  ChangeState(GameState::Pause);
  for (Column& column : m_BricksDic) {
    while (column.size() > kRowsLeft) {
      column.back()->MoveToDeep(kRest);
      column.pop_back();
    }
  }
  engine::Tween::MoveLocalTo(m_ContentRoot, {}, kRise)->After(kRest)->Then([this] {
    if (IsLevelMode()) ChangeState(GameState::Tween);
    else WaitForShot();
  });
}

// --- States ---

void GamePlayManager::ChangeState(GameState state) {
  m_State = state;
  if (state != GameState::Handle && state != GameState::Tween && state != GameState::Check) m_Aim->LetGo();
}

bool GamePlayManager::IsPlaying() const {
  using enum GameState;
  return m_State == StartWait || m_State == Handle || m_State == Check || m_State == Tween;
}

void GamePlayManager::OnFrame() {
  switch (m_State) {
    case GameState::CourseHandle:
      TeachShot(kMiddle);
      break;
    case GameState::LevelCourse:
      TeachShot(TaughtColumn());
      break;
    case GameState::StartWait:
      Handle(true);
      break;
    case GameState::Handle:
      if (checkGameWin() || CheckGameOver()) break;
      Handle(true);
      Movement();
      break;
    case GameState::Check:
      Check();
      Movement();
      break;
    case GameState::Tween:
      Handle(false);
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

void GamePlayManager::Tween() {
  for (const Column& column : m_BricksDic) {
    for (const Ref<Brick>& brick : column) {
      if (brick->m_Tween) return;
    }
  }
  ChangeState(GameState::Check);
}

// Nothing sinks until the player has seen the board and shot.
void GamePlayManager::Movement() {
  constexpr float kUnitsForSpeed = 6, kPart = 0.3f;
  if (startsWaiting_ || !IsPlaying()) return;
  const Ref<GameDataManager> data = Saved();
  data->StartItemTimer();
  m_DownValue += data->DownSpeed() * Time().step * kUnitsForSpeed;
  m_ContentRoot->SetLocalPosition(
      Mix(m_ContentRoot->LocalPosition(), Vec3{0, -std::floor(m_DownValue)}, kPart));
}

// --- The player's hand ---

// While bricks still move the next shot can be chosen already; it leaves as soon as the board is still.
void GamePlayManager::Handle(bool mayShoot) {
  if (GameUIManager::instance->UIState()) return m_Aim->LetGo();
  if (m_State == GameState::StartWait && Touches().WentDown()) GAEvent::instance->StopFetchAd();
  m_Aim->Follow();
  if (!mayShoot) return;
  if (const std::optional<int> column = m_Aim->Take()) Shoot(*column);
}

void GamePlayManager::Shoot(int column) {
  if (m_State == GameState::StartWait) {
    m_TextTweener->Stop();
    m_TextTweener->Hide();
    LevelUpTween();
  }
  Selected(column, m_Next->Value());
}

int GamePlayManager::TaughtColumn() const {
  constexpr int kLevel = 5, kDraws = 3;
  const bool isBeside =
      Saved()->GameLevel() == kLevel && GameLevelManger::instance->CourseProcess() == kDraws;
  return isBeside ? kMiddle + 1 : kMiddle;
}

// A finger shows the column, until the player aims there.
void GamePlayManager::TeachShot(int column) {
  if (GameUIManager::instance->m_messageBox->UIState()) return;
  if (Touches().WentDown()) GAEvent::instance->StopFetchAd();
  if (m_Aim->Follow(column)) GameManager::instance->StopCourse();
  if (m_Aim->Take()) {
    const bool isFirst = m_State == GameState::CourseHandle;
    Selected(column, m_Next->Value());
    if (isFirst) GameManager::instance->CompleteCourse();
  } else if (!m_Aim->IsAiming()) {
    GameUIManager::instance->ShowCourseFinger();
  }
}

void GamePlayManager::Selected(int column, int value) {
  const Vec3 start = m_Next->object->Position();
  m_Next->Init(kMiddle, NextValue());
  m_Aim->Hide();
  m_Hit = true;
  m_CombineOneTimes = 0;
  Column& target = m_BricksDic[size_t(column)];
  const Ref<Brick> brick = BricksFactoryManager::instance->CreateBrick(column, int(target.size()), value);
  target.push_back(brick);
  brick->object->SetPosition(start);
  brick->MoveTarget();
  brick->Stretch();
  AudioManager::instance->PlayShotAudio();
  m_LasetSelect = column;
  startsWaiting_ = false;
  ChangeState(GameState::Tween);
}

// --- Merging ---

Vec3 GamePlayManager::GetBrickMapPos(int column, int row) {
  return BrickMapSatrtPos +
         Vec3{float(GameConstant::BrickSize * column), -float(GameConstant::BrickSize * row)};
}

Board GamePlayManager::Values() const {
  Board board;
  for (size_t i = 0; i < board.size(); ++i) {
    for (const Ref<Brick>& brick : m_BricksDic[i]) board[i].push_back(brick->m_Number);
  }
  return board;
}

void GamePlayManager::Check() {
  SettleShot();
  if (SettleMerges()) {
    RefreshScore();
    return ChangeState(GameState::Tween);
  }
  if (TakeOverTheTop()) return ToBouns();
  if (const std::optional<Fates> fates = FindMerges(Values(), m_LasetSelect)) {
    Merge(*fates);
    return ChangeState(GameState::Tween);
  }
  if (checkGameWin() || CheckGameOver() || Teach()) return;
  GiveMoney();
  if (startsWaiting_) Wait();
  else ChangeState(GameState::Handle);
  Saved()->SaveDataForAppPause(m_Score);
  openAchievement(HighestValue());
}

// A shot pushes the board up, and takes the coin of its column.
void GamePlayManager::SettleShot() {
  if (!std::exchange(m_Hit, false)) return;
  m_DownValue = std::max(m_DownValue - m_HitValue, 0.f);
  AudioManager::instance->PlayHitAudio();
  const Ref<MoneyManager> coin = MoneyManager::instance;
  if (!coin->State() || coin->Array() != m_LasetSelect) return;
  coin->Hide();
  AudioManager::instance->PlayMoneyAudio();
  Saved()->CollectMoney(1);
  m_CombineTimes = 0;
  ++GetMoney;
}

// Takes out what has slid into a partner and lets the partners grow; whether anything was taken out.
bool GamePlayManager::SettleMerges() {
  bool isAnyGone = false;
  for (int number = 0; number < kColumns; ++number) isAnyGone |= SettleColumn(number);
  const Ref<MoneyManager> coin = MoneyManager::instance;
  if (isAnyGone && coin->State() && !coin->Tween())
    coin->MoveTarget(coin->Array(), int(m_BricksDic[size_t(coin->Array())].size()));
  return isAnyGone;
}

bool GamePlayManager::SettleColumn(int number) {
  Column& column = m_BricksDic[size_t(number)];
  const size_t before = column.size();
  for (size_t row = before; row-- > 0;) {
    const Ref<Brick> brick = column[row];
    if (brick->m_Destory) {
      brick->object->Destroy();
      column.erase(column.begin() + long(row));
    } else if (brick->m_Count > 0) {
      brick->RefreshNumber();
      Reward(*brick);
    }
  }
  if (column.size() == before) return false;
  Rearrange(number);
  return true;
}

void GamePlayManager::Reward(Brick& grown) {
  const int value = grown.m_Number;
  const int score = value > GameConstant::BrickMaxValue ? MaxValueScore : value;
  grown.Pop();
  gaProcessBigNumCount(value);
  m_Score += score;
  ShowScoreTweener(score, grown.object->LocalPosition() + m_ContentRoot->LocalPosition());
  m_DownValue = std::max(m_DownValue - float(Log2(value)) * m_CombineValue, 0.f);
}

// Closes the gaps of a column.
void GamePlayManager::Rearrange(int number) {
  for (int row = 0; const Ref<Brick>& brick : m_BricksDic[size_t(number)]) {
    brick->Init(number, row++, brick->m_Number);
    brick->MoveTarget();
  }
}

bool GamePlayManager::TakeOverTheTop() {
  bool isAny = false;
  for (const Column& column : m_BricksDic) {
    const auto over = std::find_if(column.begin(), column.end(), [](const Ref<Brick>& brick) {
      return brick->m_Number > GameConstant::BrickMaxValue;
    });
    if (over == column.end()) continue;
    (*over)->RefreshNumber(-1);
    isAny = true;
  }
  return isAny;
}

void GamePlayManager::Merge(const Fates& fates) {
  for (size_t number = 0; number < fates.size(); ++number) {
    for (size_t row = 0; row < fates[number].size(); ++row) {
      const Ref<Brick>& brick = m_BricksDic[number][row];
      const Fate& fate = fates[number][row];
      if (fate.slides != kNowhere) brick->MoveToCombine(fate.slides);
      else if (fate.doublings > 0) {
        brick->SetCount(fate.doublings);
        BrickCombine(brick);
      }
    }
  }
  ShakeManager::instance->DoShake();
  Log("MERGE");
  Report();
}

void GamePlayManager::BrickCombine(const Ref<Brick>& brick) {
  brick->ShowCombine();
  AudioManager::instance->PlayCombineAudio(m_CombineOneTimes++);
  EffectManager::instance->PlayEffect(brick->object->LocalPosition(), brick->m_Number);
  ++m_CombineTimes;
}

// The board is still in a level that teaches: whether a lesson or the next taught shot takes over.
bool GamePlayManager::Teach() {
  if (!Saved()->IsLevelCourse()) return false;
  const Ref<GameUIManager> windows = GameUIManager::instance;
  const int lesson = GameLevelManger::instance->CourseNumberIsOver();
  if (lesson < 1) {
    ChangeState(GameState::LevelCourse);
    windows->ShowCourseFinger();
    return true;
  }
  ChangeState(GameState::Pause);
  if (lesson == 1) windows->ShowLevelOneCourse();
  else windows->ShowCourseResult(lesson);
  return true;
}

// All but the bricks beyond the highest value leave the board.
void GamePlayManager::ToBouns() {
  constexpr float kRise = 0.2f, kForRow = 0.1f, kSlide = 0.5f, kRest = 0.2f;
  m_DownValue = 0;
  ChangeState(GameState::Pause);
  engine::Tween::MoveLocalTo(m_ContentRoot, {}, kRise);
  float longest = 0;
  for (Column& column : m_BricksDic) {
    for (size_t row = column.size(); row-- > 0;) {
      if (column[row]->m_Number < 1) continue;
      longest = std::max(longest, float(row) * kForRow);
      column[row]->MoveToDeep(kRise + float(row) * kForRow);
      column.erase(column.begin() + long(row));
    }
  }
  After(kRise + longest + kSlide, [this] {
    for (int number = 0; number < kColumns; ++number) Rearrange(number);
    After(kRest, [this] {
      if (m_State == GameState::Pause) ChangeState(GameState::Tween);
    });
  });
}

void GamePlayManager::GiveMoney() {
  constexpr size_t kMostRows = 6;
  if (IsLevelMode() || m_CombineTimes < GiveMoneyForCombineTimes || MoneyManager::instance->State()) return;
  std::vector<int> columns;  // with room for a coin
  for (int number = 0; number < kColumns; ++number) {
    if (m_BricksDic[size_t(number)].size() <= kMostRows) columns.push_back(number);
  }
  if (columns.empty()) return;
  const int chosen = Dice().Pick(columns);
  MoneyManager::instance->Show(chosen, int(m_BricksDic[size_t(chosen)].size()));
}

// --- The end ---

float GamePlayManager::RoomBelow() const {
  size_t longest = 0;
  for (const Column& column : m_BricksDic) longest = std::max(longest, column.size());
  return m_ContentRoot->LocalPosition().y - float(GameConstant::BrickSize * int(longest)) -
         float(GameConstant::GameOverHeight);
}

bool GamePlayManager::CheckGameOver() {
  if (IsLevelMode()) m_gameTime -= Time().step;
  if (RoomBelow() > 0 && m_gameTime >= 0) return false;
  ConfigeManager::instance->CaptureScreenshot([this] { Lose(); });
  return true;
}

// The player first sees why.
void GamePlayManager::Lose() {
  constexpr float kLook = 0.7f;
  const Ref<GameUIManager> windows = GameUIManager::instance;
  ShowCulprit();
  if (m_ContinueGame < kMostContinues) {
    WaitGameContinue();
    return windows->OpenContinuePanel({}, kLook);
  }
  StateToGameOver();
  if (!IsLevelMode()) {
    After(kLook, [] { GameManager::instance->GameOver(); });
    return;
  }
  windows->OpenWinLosePanel([] {
    constexpr float kRest = 1;
    GameUIManager::instance->CloseCurrentPanel(Once([] { GameManager::instance->GameOver(); }), kRest);
  });
  Run(AudioManager::instance->PlayFailAudio());
}

// The brick that has reached the line trembles.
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
  GetMoney += GameLevelManger::instance->CurReward();
  Saved()->CollectMoney(GetMoney);
  GameWin = true;
  Saved()->UnlockNextLevel();
  ConfigeManager::instance->CaptureScreenshot([this] { Celebrate(); });
  return true;
}

void GamePlayManager::Celebrate() {
  GameUIManager::instance->OpenWinLosePanel();
  Run(AudioManager::instance->PlayWinAudio([] {
    EffectManager::instance->PlayFireworksDisplay(
        [] { GameUIManager::instance->CloseCurrentPanel(Once([] { GameManager::instance->GameOver(); })); });
  }));
}

void GamePlayManager::openAchievement(int max) {
  if (IsLevelMode()) return;
  const Ref<GameDataManager> data = Saved();
  const int stage = data->IsOpenAchieve();
  const auto open = [&](const char* key, int next) {
    data->SetIsOpenAchieve(next);
    GameUIManager::instance->SetAchievementText(Label(key));
    GamePause();
    GameUIManager::instance->OpenAchievementPanel();
  };
  if (max == 2048 && stage == 0) open("SPEEDLEVELUP", 1);
  else if (max == 4096 && stage <= 1) open("SPEEDLEVELUP2", 2);
  else if (max >= 8192 && stage == 0) open("SPEEDLEVELUP3", 2);
}

// --- What is told ---

void GamePlayManager::RefreshScore() {
  if (IsLevelMode()) return;
  m_ScoreText->text = Grouped(m_Score);
  if (m_Score <= m_MaxScore) return;
  m_MaxScore = m_Score;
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

void GamePlayManager::AddBrickNumDic(int value) {
  if (const auto count = m_BrickNumDic.find(value); count != m_BrickNumDic.end()) ++count->second;
}

int GamePlayManager::GetMapNumCount(int value) const {
  int count = 0;
  for (const std::vector<int>& column : Values())
    count += int(std::count(column.begin(), column.end(), value));
  return count;
}

int GamePlayManager::HighestValue() const {
  int highest = 0;
  for (const std::vector<int>& column : Values()) {
    for (int value : column) highest = std::max(highest, value);
  }
  return highest;
}

REGISTER(GamePlayManager, m_Content, m_ContentRoot, m_ScoreText, m_MaxScoreText, m_Next, m_Aim, m_TextTweener,
         m_LevelUpTweenr, m_LevelUpText, m_levelBg, m_newBest, m_ClassicUI, m_LevelUI, mission);

}  // namespace merge2048
