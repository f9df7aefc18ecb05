// What the camera shows, what follows it, and the edges of the picture.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

// Closes a part of the distance to its target in each step.
class CameraFollow : public Component {
 public:
  Ref<Object> target;
  Vec3 offset;
  void OnPhysicsStep() override;
};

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

class ShakeCamera : public Component {
 public:
  Ref<Object> cameraObject;        // nothing shakes without it
  Vec3 strength;                   // the widest swing
  float decay = 0.8f;              // what is left of it after each frame
  float shakeTime = 1, delay = 0;  // seconds
  bool playOnAwake = true;
  void StartShake();
  void OnStart() override { Run(Begin()); }
  void OnFrame() override;

 private:
  Routine Begin();
  Ref<Object> mainCamera_;
  Vec3 cameraOrigin_, now_;
  float left_ = 0;
  bool isShaking_ = false;
};

// Leaves the top of the screen to the score, and the sides of a wide one empty.
class FieldView : public Component {
 public:
  float head = 256, widest = 1080;  // canvas units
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
