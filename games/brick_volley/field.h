// Where the balls fly: four walls, the line that no brick may reach, and the colours of the bricks.
#pragma once

#include "games/brick_volley/framework.h"

namespace ballhit {
class GameBounds : public Latest<GameBounds> {
 public:
  Ref<BoxCollider> leftBound, rightBound, uppderBound, bottomBound;

  Vec2 TopLeftCorner() const;
  float GetWidth() const;
  const Rect& Inside() const;  // between the walls, which stand still
  // Brings back what is outside by more than a little; whether it was.
  bool Clamp(Vec2& point) const;
  float ClampX(float x) const;
  static bool IsWall(const Ref<Object>& object);

 private:
  mutable Rect inside_;
};

// From bricks at their full life to those with one left.
class ColorsManager : public Latest<ColorsManager> {
 public:
  Gradient clrBlock, clrDouble;
};

// A brick that sinks into this area ends the run; anything else of a row vanishes there.
class GameOverBound : public Component {
 public:
  void OnTriggerEnter(const Contact& contact) override;
};

}  // namespace ballhit
