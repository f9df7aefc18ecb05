// What a scene can put on its objects. No scene of this game does so yet.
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

// Puts an item in its own place, anew when its section is used again.
class ItemSpawner : public Component {
 public:
  Ref<Object> itemToSpawn;  // a template
  void OnStart() override;
  void OnEnable() override;

 private:
  void Spawn() const;
  bool hasStarted_ = false;
};

class RemoveAfterTimeScript : public Component {
 public:
  float removeAfterTime = 10;  // seconds, with the animation
  Ref<AnimationClip> removeAnimation;
  Ref<Object> removeEffect;  // a template
  void OnStart() override { Run(RemoveAfterTime()); }

 private:
  Routine RemoveAfterTime();
};

}  // namespace zorvane
