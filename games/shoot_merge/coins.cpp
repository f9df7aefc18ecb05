#include "games/shoot_merge/coins.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"

namespace merge2048 {

void MoneyManager::OnCreate() {
  SingletonMono::OnCreate();
  Hide();
}

void MoneyManager::Show(int array, int index) {
  m_Array = array;
  m_Index = index;
  m_State = true;
  m_Money->SetLocalPosition(GamePlayManager::GetBrickMapPos(array, index));
  m_Money->SetActive(true);
}

void MoneyManager::Hide() {
  engine::Tween::StopAll(m_Money);
  m_State = m_Tween = false;
  m_Money->SetActive(false);
}

void MoneyManager::MoveTarget(int array, int index) {
  m_Array = array;
  m_Index = index;
  m_Tween = true;
  engine::Tween::MoveLocalTo(m_Money, GamePlayManager::GetBrickMapPos(array, index), m_Time)->Then([this] {
    m_Tween = false;
  });
}

void CoinsText::OnLateFrame() { Get<Text>()->text = Grouped(Saved()->Money()); }

REGISTER(CoinsText);
REGISTER(MoneyManager, m_Money, m_Time);

}  // namespace merge2048
