// The coin that can be shot off the board, and the texts that tell of coins.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

// At most one coin lies on the board, just below the last brick of its column.
class MoneyManager : public SingletonMono<MoneyManager> {
 public:
  Ref<Object> m_Money;
  float m_Time = 1;  // seconds of its way to another row

  void Show(int array, int index);
  void Hide();
  void ShowTweener() { Hide(); }
  void MoveTarget(int array, int index);
  int Array() const { return m_Array; }
  int Index() const { return m_Index; }
  bool State() const { return m_State; }
  bool Tween() const { return m_Tween; }
  void OnCreate() override;

 private:
  int m_Array = 0, m_Index = 0;
  bool m_State = false, m_Tween = false;
};

// The player's coins, always up to date.
class CoinsText : public Component {
 public:
  void OnLateFrame() override;
};

}  // namespace merge2048
