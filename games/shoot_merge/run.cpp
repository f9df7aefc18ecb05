#include "games/shoot_merge/run.h"

#include "games/shoot_merge/coins.h"
#include "games/shoot_merge/items.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/sounds.h"
#include "games/shoot_merge/texts.h"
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
  m_ScoreText->text = Grouped(round_.score);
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
  if (IsStill() && round_.IsLost()) return onLost();  // left while a second chance was paid for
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
  if (!IsAnyMoving()) ChangeState(GameState::Check);
}

// Nothing sinks until the player has seen the board and shot.
void GamePlayManager::Movement() {
  if (startsWaiting_ || !IsPlaying()) return;
  Saved()->StartItemTimer();
  round_.Sink(Saved()->DownSpeed(), Time().step);
  m_ContentRoot->SetLocalPosition({0, round_.height});
}

TweenRef GamePlayManager::Rise(float delay, float seconds) {
  return engine::Tween::Value(m_ContentRoot, round_.height, 0, seconds,
                              [this](float height) {
                                round_.height = height;
                                m_ContentRoot->SetLocalPosition({0, height});
                              })
      ->After(delay);
}

// --- The player's hand ---

// While bricks still move the next shot can be chosen already; it leaves as soon as the board is still.
void GamePlayManager::Handle(bool mayShoot) {
  if (m_State == GameState::StartWait && Touches().WentDown()) onTouch();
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

void GamePlayManager::TeachShot(int column) {
  if (Touches().WentDown()) onTouch();
  if (m_Aim->Follow(column)) onTaughtAim();
  if (m_Aim->Take()) {
    const bool isFirst = m_State == GameState::CourseHandle;
    Selected(column, m_Next->Value());
    if (isFirst) onFirstShot();
  } else if (!m_Aim->IsAiming()) {
    onTeaching();
  }
}

void GamePlayManager::Selected(int column, int value) {
  const Vec3 start = m_Next->object->Position();
  m_Next->Init(kMiddle, NextValue());
  m_Aim->Hide();
  m_CombineOneTimes = 0;
  Column& target = m_BricksDic[size_t(column)];
  const Ref<Brick> brick = BricksFactoryManager::instance->CreateBrick(column, int(target.size()), value);
  target.push_back(brick);
  brick->object->SetPosition(start);
  brick->MoveTarget();
  brick->Stretch();
  AudioManager::instance->PlayShotAudio();
  round_.Shoot(column, value);
  startsWaiting_ = false;
  ChangeState(GameState::Tween);
}

// --- Merging ---

Vec3 GamePlayManager::GetBrickMapPos(int column, int row) {
  return BrickMapSatrtPos +
         Vec3{float(GameConstant::BrickSize * column), -float(GameConstant::BrickSize * row)};
}

void GamePlayManager::Check() {
  const Happening next = round_.Next();
  if (next.landing) Land(*next.landing);
  switch (next.kind) {
    case Happening::kMerge:
      return Merge(next.fates);
    case Happening::kGrowth:
      return Grow();
    case Happening::kClearing:
      return ToBouns(next.fates);
    case Happening::kRest:
      return Rest();
  }
}

// A shot takes the coin of its column.
void GamePlayManager::Land(int column) {
  AudioManager::instance->PlayHitAudio();
  const Ref<MoneyManager> coin = MoneyManager::instance;
  if (!coin->State() || coin->Array() != column) return;
  coin->Hide();
  AudioManager::instance->PlayMoneyAudio();
  Saved()->CollectMoney(1);
  m_CombineTimes = 0;
  ++GetMoney;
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
  ChangeState(GameState::Tween);
}

void GamePlayManager::BrickCombine(const Ref<Brick>& brick) {
  brick->ShowCombine();
  AudioManager::instance->PlayCombineAudio(m_CombineOneTimes++);
  EffectManager::instance->PlayEffect(brick->object->LocalPosition(), brick->m_Number);
  ++m_CombineTimes;
}

// What has slid into a partner goes, and the partners grow.
void GamePlayManager::Grow() {
  for (int number = 0; number < kColumns; ++number) GrowColumn(number);
  const Ref<MoneyManager> coin = MoneyManager::instance;
  if (coin->State() && !coin->Tween())
    coin->MoveTarget(coin->Array(), int(m_BricksDic[size_t(coin->Array())].size()));
  RefreshScore();
  ChangeState(GameState::Tween);
}

void GamePlayManager::GrowColumn(int number) {
  Column& column = m_BricksDic[size_t(number)];
  for (const Ref<Brick>& brick : column) {
    if (brick->m_Destory) {
      brick->object->Destroy();
    } else if (brick->m_Count > 0) {
      brick->RefreshNumber();
      Reward(*brick);
    }
  }
  if (std::erase_if(column, [](const Ref<Brick>& brick) { return brick->m_Destory; }) > 0) Rearrange(number);
}

void GamePlayManager::Reward(Brick& grown) {
  grown.Pop();
  gaProcessBigNumCount(grown.m_Number);
  ShowScoreTweener(Round::ScoreOf(grown.m_Number),
                   grown.object->LocalPosition() + m_ContentRoot->LocalPosition());
}

// Closes the gaps of a column.
void GamePlayManager::Rearrange(int number) {
  for (int row = 0; const Ref<Brick>& brick : m_BricksDic[size_t(number)]) {
    brick->Init(number, row++, brick->m_Number);
    brick->MoveTarget();
  }
}

// All but the bricks beyond the highest value leave the board.
void GamePlayManager::ToBouns(const Fates& fates) {
  constexpr float kRise = 0.2f, kForRow = 0.1f, kSlide = 0.5f, kRest = 0.2f;
  ChangeState(GameState::Pause);
  Rise(0, kRise);
  float longest = 0;
  for (size_t number = 0; number < fates.size(); ++number) {
    Column staying;
    for (size_t row = 0; row < fates[number].size(); ++row) {
      const Ref<Brick>& brick = m_BricksDic[number][row];
      if (fates[number][row].slides == kNowhere) {
        brick->RefreshNumber(-1);
        staying.push_back(brick);
      } else {
        longest = std::max(longest, float(row) * kForRow);
        brick->MoveToDeep(kRise + float(row) * kForRow);
      }
    }
    m_BricksDic[number] = staying;
  }
  After(kRise + longest + kSlide, [this] {
    for (int number = 0; number < kColumns; ++number) Rearrange(number);
    After(kRest, [this] {
      if (m_State == GameState::Pause) ChangeState(GameState::Tween);
    });
  });
}

void GamePlayManager::Rest() {
  if (checkGameWin() || CheckGameOver() || Teach()) return;
  GiveMoney();
  if (startsWaiting_) Wait();
  else ChangeState(GameState::Handle);
  onRest();
}

// Whether a lesson or the next taught shot takes over.
bool GamePlayManager::Teach() {
  if (!Saved()->IsLevelCourse()) return false;
  const int lesson = GameLevelManger::instance->CourseNumberIsOver();
  ChangeState(lesson < 1 ? GameState::LevelCourse : GameState::Pause);
  if (lesson >= 1) onLesson(lesson);
  return true;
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
  m_ScoreText->text = Grouped(round_.score);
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

REGISTER(GamePlayManager, m_Content, m_ContentRoot, m_ScoreText, m_MaxScoreText, m_Next, m_Aim, pauseKey, m_TextTweener,
         m_LevelUpTweenr, m_LevelUpText, m_levelBg, m_newBest, m_ClassicUI, m_LevelUI, mission);

}  // namespace merge2048
