#include "games/tunnel_runner/flight.h"

#include "games/tunnel_runner/pipe.h"
#include "games/tunnel_runner/run.h"
#include "games/tunnel_runner/skins.h"

namespace vortex {

// --- Steering and speed ---

void InputController::OnFrame() {
  constexpr float kLeast = 0.0001f;
  delta = Touches().MovedByAll() / std::max(screen->PixelsPerUnit(), kLeast);
  if (delta.Length() <= kLeast || Time().IsHalted()) return;
  onMoved(delta.x);
  if (GameplayController::instance->State() == states::PLAY) hint->SetActive(false);
}

void CameraController::OnStart() { InputController::instance->onMoved.Add(this, &CameraController::Steer); }

void CameraController::Steer(float drag) {
  if (GameplayController::instance->State() == states::PLAY) playerSpace->Turn(sideSpeed * drag);
}

void CameraController::OnFrame() {
  if (GameplayController::instance->State() != states::PLAY) return;
  const float speed = speedMove + speedPerObstacle * float(LevelController::instance->ObstacleCounter());
  object->Move({0, 0, speed * Time().step});
}

// --- The player ---

void PlayerController::OnStart() {
  GameplayController::instance->onSatateChanged.Add(this, &PlayerController::OnState);
  ScoreHandler::instance->onScoreChanged.Add(this, &PlayerController::OnScore);
  ScoreHandler::instance->onScoredHighscore.Add(this, [this](int) {
    constexpr double kAfterThePoint = 0.15;
    After(kAfterThePoint, [this] { Play(bestSound); });
  });
  SkinsController::instance->onSkinChanged.Add(this, &PlayerController::UseSkin);
  UseSkin();
}

void PlayerController::UseSkin() {
  for (const Ref<Object>& old : std::vector(model->Children())) old->DestroyNow();
  Ref<Object> skin = SkinsController::instance->CurrentSkinPrefab()->Copy(model);
  skin->SetLocalPosition({});
  skin->SetLocalScale(1);
  running->color = death->color = skin->GetBelow<Drawable>()->color;
}

void PlayerController::OnState(states state) {
  constexpr float kSafe = 1;
  if (colliderComes_) colliderComes_->Stop();
  colliderComes_ = nullptr;
  isRotate_ = state == states::PLAY;
  if (state != states::PLAY) hasCollider_ = false;
  if (state == states::PLAY) {
    model->SetActive(true);
    running->Play();
    death->Stop();
    colliderComes_ = After(kSafe, [this] {
      Log("_EnableCollider! ");
      hasCollider_ = true;
    });
  } else {
    running->Stop();
  }
  if (state == states::DEATH) Burst();
}

void PlayerController::Burst() {
  if (!model->IsActive()) return;
  model->SetActive(false);
  After(0, [this] { death->Play(); });
}

void PlayerController::OnScore(int score) {
  if (score == 0) return;
  // Up the scale and down again.
  const int last = int(pointSounds.size()) - 1, step = last > 0 ? (score - 1) % (2 * last) : 0;
  Play(pointSounds.at(size_t(step <= last ? step : 2 * last - step)), 0.6f);
  Ref<Object> text = PoolManager::Get(pointText, CameraController::instance->object);
  text->SetPosition(object->Position());
  text->SetLocalAngles({});
  text->SetActive(true);
}

void PlayerController::OnLateFrame() {
  if (isRotate_) {
    const Vec3 angles = model->LocalAngles();
    model->SetLocalAngles({Wrap(angles.x + speedRotate * Time().step, 360), angles.y, angles.z});
  }
  // A quick flight skips nothing.
  const Vec3 place = object->Position();
  const float before = std::exchange(lastZ_, place.z), way = place.z - before;
  const int parts = std::max(1, int(std::ceil(way / radius)));
  for (int part = 1; part <= parts && hasCollider_; ++part)
    TouchThings({place.x, place.y, before + way * float(part) / float(parts)});
}

void PlayerController::TouchThings(Vec3 place) {
  constexpr int kSparks = 30;
  for (const Ref<ObstacleSection>& section : Stage().FindAll<ObstacleSection>()) {
    const auto obstacle = section->object->GetAbove<SpawnableObstacle>();  // none: it stands by itself
    if (obstacle && obstacle->IsHiding()) continue;
    if (section->IsTouchedBy(place, radius)) return Hit();
  }
  for (const Ref<SpawnableStar>& star : Stage().FindAll<SpawnableStar>()) {
    if (!star->IsTouchedBy(place, radius)) continue;
    star->object->SetActive(false);
    ScoreHandler::instance->CollectStar(1);
    collecting->Emit(kSparks);
    Play(starSound);
  }
  for (const Ref<SpawnableTrigger>& trigger : Stage().FindAll<SpawnableTrigger>()) {
    if (trigger->IsTouchedBy(place, radius)) trigger->Pass();
  }
}

void PlayerController::Hit() {
  Log("_DeathDamage ");
  hasCollider_ = false;
  Play(hitSound);
  Burst();
  GameplayController::instance->OnHit();
}

REGISTER(InputController, screen, hint, onMoved);
REGISTER(CameraController, speedMove, speedPerObstacle, playerSpace, sideSpeed, colorLight, colorDark);
REGISTER(PlayerController, speedRotate, radius, model, running, death, collecting, pointText, pointSounds,
         starSound, hitSound, bestSound);

}  // namespace vortex
