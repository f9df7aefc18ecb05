// The player's hand: where the next brick stands, and where it will land.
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

// Turns touches into columns. The one that is aimed at lights up, and a pale copy of the brick shows its
// place. Touches are read in the units of its object, whose middle is that of the board.
class Aim : public Component {
 public:
  Ref<Next> next;
  Ref<Object> light, lane;  // moves under the column; the lit part of it, from below up to the board
  Ref<Image> ghost;         // on the board
  float paleness = 0.35f;

  // Once in each frame in which the player may aim, at one column only if it is given. Whether a touch began
  // to aim just now.
  bool Follow(std::optional<int> only = {});
  std::optional<int> Take() { return std::exchange(chosen_, {}); }  // the column that was let go over, once
  bool IsAiming() const { return isAiming_; }
  void LetGo();  // without a shot
  void Rest();   // for a moment: whoever has just closed a window may have tapped twice
  void Hide();
  void OnCreate() override { Hide(); }

 private:
  bool CanAim(const Touch& touch) const;
  int ColumnUnder(const Touch& touch) const;
  void Show(int column);
  bool isAiming_ = false;
  double restsUntil_ = 0;
  std::optional<int> chosen_;  // it waits while bricks still move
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
