#include "games/shoot_merge/coins.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/windows.h"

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

void MoneyAnimManager::OnCreate() {
  SingletonMono::OnCreate();
  m_Money->object->SetActive(false);
  m_GetMoney->object->SetActive(false);
}

void MoneyAnimManager::OnDisable() {
  for (const Ref<Text>& text : {m_Money, m_GetMoney}) {
    if (!text) continue;
    Tween::FinishAll(text->object);
    text->object->SetActive(false);
  }
}

void MoneyAnimManager::ShowAddMoney(int num) {
  if (GameUIManager::instance->IsUIState(EUIWindow::Home)) Float(m_HomeMoney, num, homeStartPos, homeEndPos);
  else Float(m_Money, num, allStartPos, allEndPos);
}

void MoneyAnimManager::ShowDoubleMoney(int num) {
  Float(m_GetMoney, num, startPos, endPos);
  Float(m_Money, num, allStartPos, allEndPos);
}

void MoneyAnimManager::Float(const Ref<Text>& text, int num, Vec3 from, Vec3 to) {
  text->text = Join("+", num);
  text->object->SetLocalPosition(from);
  text->object->SetActive(true);
  if (const Ref<Object> above = text->object->Parent(); above && above->Get<Text>())
    text->color = above->Get<Text>()->color;
  text->color = text->color.WithAlpha(0);
  Tween::MoveLocalTo(text->object, to, Duration)->After(DelayShowTime);
  Tween::FadeTo(text, 1, Duration)->With(inEase)->After(DelayShowTime)->Then([this, text] {
    Tween::FadeTo(text, 0, Duration)->With(outEase)->Then([text] { text->object->SetActive(false); });
  });
}

void CoinsText::OnLateFrame() { Get<Text>()->text = Grouped(Saved()->Money()); }

REGISTER(CoinsText);
REGISTER(MoneyManager, m_Money, m_Time);
REGISTER(MoneyAnimManager, Duration, m_GetMoney, m_Money, m_HomeMoney, startPos, endPos, allStartPos,
         allEndPos, homeStartPos, homeEndPos, inEase, outEase, ShowAddMoney, ShowDoubleMoney);

}  // namespace merge2048
