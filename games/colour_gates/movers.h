// How things of the course move, and how they go.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

// A step towards a goal that is reached softly after about so many seconds; `velocity` is kept between steps.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float step);

struct Waypoint {
  Vec2 waypoint;  // from where the mover began
  float waitTime = 0;
};

// Turns, and travels along its waypoints: from the end of the list it jumps to the other end, like a belt.
class MovingObject : public Component {
 public:
  std::vector<Waypoint> waypoints;
  int currentWaypoint = 0;
  float moveSpeed = 10;         // units per second
  float rotateSpeed = 0;        // degrees per second
  bool rotatePingPong = false;  // swings half a turn to both sides instead
  bool isReverse = false;       // ascending through the list

  Vec2 PlaceOf(int waypoint) const { return initialPosition_ + waypoints[size_t(waypoint)].waypoint; }
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override { left_ = object->LocalPosition().xy(); }
  void OnLateFrame() override;

 private:
  Vec2 Goal() const { return PlaceOf(currentWaypoint); }
  void Travel(float way);
  void ChangeWaypoint(int changeValue);
  Vec2 initialPosition_, left_;
  float initialRotation_ = 0;
  bool isWaiting_ = false;
  double restsUntil_ = 0;
};

class RorateScript : public Component {
 public:
  float speed = 1;  // degrees per second
  void OnPhysicsStep() override { object->Turn(speed * Clock::kPhysicsStep); }
};

// Gives its object back when the camera is far from it, and at the end of a run.
class DestroyAfterDistance : public Component {
 public:
  float destroyAfterDistance = 12, checkTime = 5;  // units, seconds
  void CheckDistance();
  void OnGameOver() { object->Destroy(); }
  void OnStart() override;
  void OnEnable() override { Run(CheckingDistance()); }

 private:
  Routine CheckingDistance();
};

// Drifts down, at a steady pace.
class BGScroller : public Component {
 public:
  float smoothTime = 0.1f;  // the shorter, the faster
  void OnFrame() override;

 private:
  float velocity_ = 0;
};

}  // namespace zorvane
