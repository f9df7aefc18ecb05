#include "games/colour_gates/spare/scene_parts.h"

#include "games/colour_gates/run.h"

namespace zorvane {

void CameraFollow::OnPhysicsStep() {
  constexpr float kEachSecond = 5;
  if (!target) return;
  const Vec3 way = target->Position() - object->Position();
  object->SetPosition(object->Position() + Vec3(way.x, way.y) * (kEachSecond * Clock::kPhysicsStep) + offset);
}

Routine ShakeCamera::Begin() {
  if (Ref<Camera> camera = Camera::Main()) mainCamera_ = camera->object;
  if (!playOnAwake) co_return;
  co_await Seconds(delay);
  StartShake();
}

void ShakeCamera::StartShake() {
  if (!std::exchange(isShaking_, true)) cameraOrigin_ = mainCamera_->Position();
  now_ = strength;
  left_ = shakeTime;
}

void ShakeCamera::OnFrame() {
  if (!isShaking_ || !cameraObject) return;
  if (left_ > 0) {
    left_ -= Time().step;
    const Vec3 swing{Dice().Float(-now_.x, now_.x), Dice().Float(-now_.y, now_.y),
                     Dice().Float(-now_.z, now_.z)};
    mainCamera_->SetPosition(cameraOrigin_ + swing);
    now_ *= decay;
  } else {
    mainCamera_->SetPosition(cameraOrigin_);
    isShaking_ = false;
  }
}

void ItemSpawner::OnStart() {
  hasStarted_ = true;
  Spawn();
}
void ItemSpawner::OnEnable() {
  if (hasStarted_) Spawn();
}
void ItemSpawner::Spawn() const {
  Ref<GameController> run = GameController::instance;
  if (itemToSpawn && run) run->Take(itemToSpawn, object->Position().xy());
}

Routine RemoveAfterTimeScript::RemoveAfterTime() {
  const float forAnimation = removeAnimation ? removeAnimation->seconds : 0;
  co_await Seconds(removeAfterTime - forAnimation);
  if (removeAnimation) {
    Ref<Animation> player = Get<Animation>();
    if (!player) player = Add<Animation>();
    player->AddClip(removeAnimation);
    player->Play(removeAnimation->Name());
    co_await Seconds(forAnimation);
  }
  if (removeEffect) removeEffect->CopyAt(object->Position());
  object->Destroy();
}

REGISTER(CameraFollow, target, offset);
REGISTER(ShakeCamera, cameraObject, strength, decay, shakeTime, playOnAwake, delay, StartShake);
REGISTER(RemoveAfterTimeScript, removeAfterTime, removeAnimation, removeEffect);
REGISTER(ItemSpawner, itemToSpawn);

}  // namespace zorvane
