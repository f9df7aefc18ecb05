// The numbered bricks.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

// While m_Tween is set it moves or pulses, and the board waits for it.
class Brick : public Component {
 public:
  Ref<Image> m_Image, ring;  // the latter round a brick that has just grown
  float m_Time = 0.5f;       // seconds of a flight, a slide or a pulse

  int m_Array = 0, m_Index = 0;  // its column, and its row from the top
  int m_Number = 0;              // -1: left over from a merge beyond the highest value
  int m_Count = 0;               // doublings that wait for the partners to arrive
  bool m_Tween = false;
  bool m_Destory = false;  // has slid into its partner

  void Init(int array, int index, int number);
  void RefreshNumber(int number);
  void RefreshNumber();  // carries out the waiting doublings
  void SetCount(int count) { m_Count = count; }
  void MoveTarget();                  // to its place on the board
  void ShowCombine();                 // swells until it has grown
  void MoveToCombine(int direction);  // a Direction
  void MoveToDeep(float delay);       // down and away

  // For the eye only: the board does not wait for these.
  void Stretch();  // while it flies up as a shot
  void Pop();      // it has grown

 private:
  void SetMoving(const TweenRef& tween, std::function<void()> then = {});
};

class BricksFactoryManager : public SingletonMono<BricksFactoryManager> {
 public:
  Ref<Object> m_brick;                                      // template
  Ref<Brick> CreateBrick(int array, int index, int value);  // below the board, under its column
};

}  // namespace merge2048
