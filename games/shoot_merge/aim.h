// Where the next brick stands, and where it will land.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

// Shows the value of the next shot, under the column that is aimed at.
class Next : public Component {
 public:
  Ref<Image> m_Image;

  void Init(int index, int value);
  void NextRefresh();  // in the look that is used now
  int Index() const { return m_Index; }
  int Value() const { return m_Value; }
  void OnCreate() override;

 private:
  int m_Index = kColumns / 2, m_Value = 0;
};

// While the player aims, the column lights up and a pale copy of the brick shows its place.
class Aim : public Component {
 public:
  Ref<Object> light, lane;  // moves under the column; the lit part of it, from below up to the board
  Ref<Image> ghost;         // on the board
  float paleness = 0.35f;

  void Show(int column, int row, int value);
  void Hide();
  void OnCreate() override { Hide(); }
};

// The line that no column may reach. It blinks as soon as one more row would, and stays lit when one has.
class BottomLine : public Component {
 public:
  Color danger;
  void OnCreate() override { calm_ = Get<Image>()->color; }
  void OnFrame() override;

 private:
  Color calm_;
};

}  // namespace merge2048
