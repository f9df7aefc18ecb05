// The player's hand: where the next brick goes.
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/sounds.h"

namespace merge2048 {

void GamePlayManager::Handle() {
  if (m_State == GameState::StartWait && Touches().WentDown()) onTouch();
  m_Aim->Follow();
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
  const bool isBeside = Saved()->IsLevelCourse() && Saved()->GameLevel() == kLevel &&
                        GameLevelManger::instance->CourseProcess() == kDraws;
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

}  // namespace merge2048
