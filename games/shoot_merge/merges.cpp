// What the board does after a shot: the bricks follow the rules, until it is still.
#include "games/shoot_merge/coins.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/sounds.h"

namespace merge2048 {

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

Vec3 GamePlayManager::GetBrickMapPos(int column, int row) {
  constexpr Vec3 BrickMapSatrtPos{-210, -57, 0};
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
  MoveCoin();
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

// It hangs just below its column, whatever that has lost.
void GamePlayManager::MoveCoin() {
  const Ref<MoneyManager> coin = MoneyManager::instance;
  const int rows = int(m_BricksDic[size_t(coin->Array())].size());
  if (coin->State() && !coin->Tween() && coin->Index() != rows) coin->MoveTarget(coin->Array(), rows);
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
  MoveCoin();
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

}  // namespace merge2048
