// What the camera shows, what follows it, and the edges of the picture.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

// Follows the ball up, or to the right in the fly mode; never back.
class MoveCamera : public Component {
 public:
  Ref<Object> playerObject;
  float smoothTime = 2;  // seconds
  void OnStart() override;
  void OnLateFrame() override;

 private:
  float lastX_ = 0, deltaX_ = 0, velocity_ = 0;
};

// Leaves the top of the screen to the score, its foot to the banner where that would cover what counts, and
// the sides of a wide one empty.
class FieldView : public Component {
 public:
  float head = 256, foot = 0, widest = 1080;  // canvas units
  void OnEnable() override { Fit(); }
  void OnFrame() override { Fit(); }

 private:
  void Fit();
};

// Stays beyond an edge of the picture, whatever its size.
class ScreenEdge : public Component {
 public:
  Vec2 side;                           // [0, -1] is the lower one
  float outside = 0.5f;                // units; negative: inside
  void OnCreate() override { Fit(); }  // before anything can touch it elsewhere
  void OnLateFrame() override { Fit(); }

 private:
  void Fit();
};

}  // namespace zorvane
