#include "games/colour_gates/movers.h"

#include "games/colour_gates/run.h"

namespace zorvane {

// A spring that is damped just enough not to swing.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float step) {
  if (step <= 0) return from;
  const float omega = 2 / std::max(0.0001f, smoothTime), x = omega * step;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const float distance = from - to, push = (velocity + omega * distance) * step;
  velocity = (velocity - omega * push) * decay;
  const float reached = to + (distance + push) * decay;
  if ((to > from) != (reached > to)) return reached;
  velocity = 0;
  return to;
}

void MovingObject::OnStart() {
  initialPosition_ = object->LocalPosition().xy();
  initialRotation_ = object->LocalAngle();
}

// One that the pool hands out at another place travels there.
void MovingObject::OnEnable() {
  if (const Vec2 here = object->LocalPosition().xy(); here != left_) initialPosition_ = here;
}

void MovingObject::OnLateFrame() {
  constexpr float kSwing = 180, kPace = 0.01f;
  if (rotatePingPong && rotateSpeed != 0) {
    object->SetLocalAngle(initialRotation_ + kSwing * float(std::sin(Time().now * rotateSpeed * kPace)));
  } else if (rotateSpeed != 0) {
    object->Turn(rotateSpeed * Time().step);
  }
  if (!waypoints.empty()) Travel(moveSpeed * Time().step);
}

// A waypoint without a rest costs no time: belts run evenly.
void MovingObject::Travel(float way) {
  for (size_t passed = 0; passed <= waypoints.size(); ++passed) {
    const Vec2 here = object->LocalPosition().xy(), next = MoveTowards(here, Goal(), way);
    object->SetLocalPosition(next);
    way -= Distance(here, next);
    if (next != Goal()) return;
    if (!std::exchange(isWaiting_, true))
      restsUntil_ = Time().now + waypoints[size_t(currentWaypoint)].waitTime;
    if (Time().now < restsUntil_) return;
    ChangeWaypoint(isReverse ? 1 : -1);
  }
}

void MovingObject::ChangeWaypoint(int changeValue) {
  const int last = int(waypoints.size()) - 1;
  currentWaypoint += changeValue;
  isWaiting_ = false;
  if (currentWaypoint >= 0 && currentWaypoint <= last) return;
  currentWaypoint = currentWaypoint < 0 ? last : 0;
  object->SetLocalPosition(Goal());
}

void DestroyAfterDistance::OnStart() {
  if (Ref<GameController> run = GameController::instance)
    run->onGameOver.Add(this, &DestroyAfterDistance::OnGameOver);
}

Routine DestroyAfterDistance::CheckingDistance() {
  for (;;) {
    co_await Seconds(checkTime);
    CheckDistance();
  }
}

void DestroyAfterDistance::CheckDistance() {
  constexpr float kMoreWhenDown = 10;
  Ref<GameController> run = GameController::instance;
  if (!run) {
    Log("DestroyAfterDistance: There is no GameController.Instance! Returning.");
    return;
  }
  const bool isDown = run->gameMode == GameMode::kReservedMode;
  const float away = Distance(run->mainCamera->object->Position().xy(), object->Position().xy());
  if (away > destroyAfterDistance + (isDown ? kMoreWhenDown : 0)) GameController::GiveBack(object);
}

void BGScroller::OnFrame() {
  constexpr float kAhead = 0.25f;
  const Vec3 here = object->Position();
  object->SetPosition(
      {here.x, SmoothDamp(here.y, here.y - kAhead, velocity_, smoothTime, Time().step), here.z});
}

REGISTER_RECORD(Waypoint, waypoint, waitTime);
REGISTER(MovingObject, waypoints, currentWaypoint, moveSpeed, rotateSpeed, rotatePingPong, isReverse);
REGISTER(RorateScript, speed);
REGISTER(DestroyAfterDistance, destroyAfterDistance, checkTime, CheckDistance);
REGISTER(BGScroller, smoothTime);

}  // namespace zorvane
