// The flight through the pipe: the hand, the camera, and the player in front of it.
#pragma once

#include "games/tunnel_runner/framework.h"

namespace vortex {

enum class states;

class InputController : public Latest<InputController> {
 public:
  Ref<Canvas> screen;  // drags are measured in its units
  Event<float> onMoved;
  Vec2 delta;        // of this frame
  Ref<Object> hint;  // shown until the first drag
  void OnFrame() override;
};

// Flies along the pipe and carries the player.
class CameraController : public Latest<CameraController> {
 public:
  float speedMove = 9, speedPerObstacle = 0.05f;  // units a second
  Ref<Object> playerSpace;                        // turns around the pipe's axis
  float sideSpeed = 0.35f;                        // degrees for each unit of a drag
  Color colorLight, colorDark;

  float FarthestZ() const { return object->Position().z + Get<Camera>()->farDistance + 1; }
  void SetBackground(bool isNight) { Get<Camera>()->background = isNight ? colorDark : colorLight; }
  void OnStart() override;
  void OnFrame() override;

 private:
  void Steer(float drag);
};

class PlayerController : public Latest<PlayerController> {
 public:
  float speedRotate = 420;  // degrees a second
  float radius = 0.27f;     // in which it touches things
  Ref<Object> model;        // holds the skin
  Ref<Particles> running, death, collecting;
  Ref<Object> pointText;
  std::vector<Ref<Clip>> pointSounds;  // up and down again
  Ref<Clip> starSound, hitSound, bestSound;

  bool HasCollider() const { return hasCollider_; }
  void Hit();
  void OnStart() override;
  void OnLateFrame() override;

 private:
  void OnState(states state);
  void OnScore(int score);
  void UseSkin();
  void Burst();
  void TouchThings(Vec3 place);
  Ref<Task> colliderComes_;
  bool hasCollider_ = false, isRotate_ = false;
  float lastZ_ = 0;  // in the frame before
};

}  // namespace vortex
