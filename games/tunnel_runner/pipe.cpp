#include "games/tunnel_runner/pipe.h"

#include "games/tunnel_runner/flight.h"
#include "games/tunnel_runner/run.h"

namespace vortex {

// --- Pieces ---

float SpawnableObject::PositionEnd() const {
  constexpr float kShort = 0.5f;
  return end ? end->Position().z : object->Position().z + kShort;
}

void SpawnableObject::OnEnable() {
  for (const Ref<SpawnableStar>& star : object->GetAllBelow<SpawnableStar>()) star->object->SetActive(true);
  Every(checkDelay, [this] {
    Ref<CameraController> camera = CameraController::instance;
    if (camera && PositionEnd() < camera->object->Position().z) object->SetActive(false);
  });
}

bool SpawnableTrigger::IsTouchedBy(Vec3 place, float radius) const {
  return std::abs(place.z - object->Position().z) <= radius;
}

void SpawnableTrigger::Pass() {
  ScoreHandler::instance->AddScore(1);
  onTriggered();
  object->SetActive(false);
}

bool ObstacleSection::IsTouchedBy(Vec3 place, float radius) const {
  Ref<Mesh3D> shape = Get<Mesh3D>();
  const Vec3 at = object->ToLocal(place);
  if (shape->shape == Mesh3D::Shape::kBox) {
    const Vec3 half = shape->size / 2;
    const Vec3 nearest(std::clamp(at.x, -half.x, half.x), std::clamp(at.y, -half.y, half.y),
                       std::clamp(at.z, -half.z, half.z));
    return Distance(at, nearest) < radius;
  }
  // Across the pipe, the nearest point of a sector lies at the same angle, or on one of its two edges.
  const float angle = Wrap(at.xy().AngleDegrees() - shape->from, 360);
  const float length = at.xy().Length();
  float aside = 1e9f;
  if (angle <= shape->sweep) {
    aside = std::max({0.0f, shape->innerRadius - length, length - shape->radius});
  } else {
    for (const float edge : {shape->from, shape->from + shape->sweep}) {
      const Vec2 way = Vec2{1, 0}.Rotated(edge);
      const float along = std::clamp(Dot(at.xy(), way), shape->innerRadius, shape->radius);
      aside = std::min(aside, Distance(at.xy(), way * along));
    }
  }
  const float ahead = std::max(0.0f, std::abs(at.z) - shape->depth / 2);
  return Vec2{aside, ahead}.Length() < radius;
}

bool SpawnableStar::IsTouchedBy(Vec3 place, float other) const {
  return Distance(place, object->Position()) < radius + other;
}

// --- Obstacles ---

void SpawnableObstacle::OnCreate() {
  createdAngles_ = object->LocalAngles();
  for (const Ref<Object>& child : object->Children()) {
    if (child->Get<ObstacleSection>()) sections_.push_back({child, child->LocalScale()});
  }
}

void SpawnableObstacle::OnEnable() {
  SpawnableObject::OnEnable();
  object->SetLocalAngles(createdAngles_);
  if (isRandomizeAngle) object->SetLocalAngle(Dice().Float(minAngle, maxAngle));
  if (isRandomizeDirection && Dice().Chance(0.5)) speedRotation = -speedRotation;
  for (const auto& [section, scale] : sections_) section->SetLocalScale(scale);
  turned_ = 0;
  hiding_ = -1;
  trigger_ = PoolManager::Get<SpawnableTrigger>(LevelController::instance->prefabTrigger);
  trigger_->object->SetPosition(object->Position());
  trigger_->object->SetActive(true);
  trigger_->onTriggered.Add(this, &SpawnableObstacle::OnPassed);
}

// Its trigger may still wait for the player, or serve another one soon.
void SpawnableObstacle::OnDisable() { LeaveTrigger(); }

void SpawnableObstacle::LeaveTrigger() {
  if (trigger_) trigger_->onTriggered.Remove(this, &SpawnableObstacle::OnPassed);
  trigger_ = nullptr;
}

void SpawnableObstacle::OnPassed() {
  LeaveTrigger();
  Hide();
}

void SpawnableObstacle::Hide() {
  if (isHideAnimation && !IsHiding()) hiding_ = 0;
}

void SpawnableObstacle::Paint(Color color) {
  for (const Ref<Object>& child : object->Children()) {
    if (Ref<Drawable> shape = child->Get<Drawable>()) shape->color = color;
  }
}

void SpawnableObstacle::GiveWay() {
  if (trigger_) trigger_->object->SetActive(false);
  Hide();
}

void SpawnableObstacle::OnFrame() {
  if (IsHiding()) Shrink();
  if (speedRotation == 0) return;
  if (timeRotation > 0 && (turned_ += Time().step) >= timeRotation) {
    turned_ = 0;
    speedRotation = isDirectionChange ? -speedRotation : 0;
  }
  object->Turn(speedRotation * Time().step);
}

void SpawnableObstacle::Shrink() {
  hiding_ += Time().step;
  const float part = (hiding_ - hideDelay) / std::max(hideTime, 1e-3f);
  if (part >= 1) return object->SetActive(false);
  if (part <= 0) return;
  for (const auto& [section, scale] : sections_) {
    section->SetLocalScale({scale.x, scale.y * (1 - part), scale.z});
  }
}

// --- The level ---

void LevelController::OnCreate() {
  Latest::OnCreate();
  if (patterns.empty()) isUsePatterns = false;
  pos_.z = nextObstacle_ = firstObstacle;
  auto add = [this](int point) {
    if (point != 0) recalcPoints_.push_back(point);
  };
  for (const Ref<Object>& prefab : prefabsObstacles) {
    Ref<SpawnableObstacle> obstacle = prefab->Get<SpawnableObstacle>();
    add(obstacle->startPos);
    add(obstacle->endPos);
  }
  for (const ObstaclesPattern& pattern : patterns) {
    add(pattern.startPos);
    add(pattern.endPos);
  }
  CalculateRates();
}

void LevelController::CalculateRates() {
  auto fill = [this](std::vector<int>& rates, int index, const auto& one) {
    const bool isNow = obstacleCounter_ >= one.startPos && (one.endPos == 0 || obstacleCounter_ < one.endPos);
    if (isNow) rates.insert(rates.end(), size_t(std::max(one.spawnRate, 0)), index);
  };
  obstacleRates_.clear();
  patternsRates_.clear();
  for (size_t i = 0; i < prefabsObstacles.size(); ++i) {
    fill(obstacleRates_, int(i), *prefabsObstacles[i]->Get<SpawnableObstacle>());
  }
  for (size_t i = 0; i < patterns.size(); ++i) fill(patternsRates_, int(i), patterns[i]);
}

void LevelController::OnFrame() {
  PlacePipes();
  if (CameraController::instance->FarthestZ() >= nextObstacle_) PlaceObstacle();
}

void LevelController::SetNight(bool isNight) {
  const PipeMaterial& material = isNight ? materialPipeDark : materialPipeLight;
  Ref<Mesh3D> pipe = prefabPipe->Get<Mesh3D>();
  pipe->color = material.color;
  pipe->second = material.second;
  Ref<CameraController> camera = CameraController::instance;
  camera->SetBackground(isNight);
  PoolManager::Dispose(prefabPipe);
  nextPipe_ = camera->object->Position().z;
  PlacePipes();
}

void LevelController::ClearTheWay(float z) {
  constexpr float kBehind = 5, kAhead = 24;
  for (const Ref<SpawnableObstacle>& obstacle : Stage().FindAll<SpawnableObstacle>()) {
    const float away = obstacle->object->Position().z - z;
    if (away > -kBehind && away < kAhead) obstacle->GiveWay();
  }
}

void LevelController::PlacePipes() {
  while (CameraController::instance->FarthestZ() >= nextPipe_) {
    Ref<SpawnableObject> pipe = PoolManager::Get<SpawnableObject>(prefabPipe);
    pipe->object->SetPosition({0, 0, nextPipe_});
    pipe->object->SetActive(true);
    nextPipe_ = pipe->PositionEnd();
  }
}

void LevelController::PlaceObstacle() {
  if (!isUseSingleObstacles && !isUsePatterns) return;
  const int singles = int(obstacleRates_.size()), sets = int(patternsRates_.size());
  if (isUseSingleObstacles && isUsePatterns && !isPatternNow_) {
    isPatternNow_ = Dice().Below(sets + singles) >= singles;
  }
  if (isUsePatterns && (isPatternNow_ || !isUseSingleObstacles)) {
    if (sets > 0) {
      Spawn(NextOfPattern());
    } else {
      PlaceTriggerAlone();
      isPatternNow_ = false;  // there may be single ones
    }
  } else if (singles > 0) {
    Spawn(prefabsObstacles[size_t(Dice().Pick(obstacleRates_))]);
  } else {
    PlaceTriggerAlone();
  }
  nextObstacle_ = pos_.z;
  ++obstacleCounter_;
  if (std::erase(recalcPoints_, obstacleCounter_) > 0) CalculateRates();
}

void LevelController::PlaceTriggerAlone() {
  Ref<Object> trigger = PoolManager::Get(prefabTrigger);
  trigger->SetPosition(pos_);
  trigger->SetActive(true);
  pos_.z += spaceBetweenObstacles;
}

Ref<Object> LevelController::NextOfPattern() {
  const std::vector<Ref<Object>>& list = patterns[size_t(patternCurrent_)].obstacles;
  Ref<Object> next = list[size_t(patternItemCurrent_++)];
  if (patternItemCurrent_ < int(list.size())) return next;
  patternCurrent_ = Dice().Pick(patternsRates_);
  patternItemCurrent_ = 0;
  isPatternNow_ = false;
  AdvanceColor();
  return next;
}

void LevelController::Spawn(const Ref<Object>& prefab) {
  Ref<SpawnableObstacle> obstacle = PoolManager::Get<SpawnableObstacle>(prefab);
  obstacle->object->SetPosition(pos_);
  obstacle->object->SetActive(true);
  obstacle->Paint(colors[size_t(colorCurrent_)]);
  if (++colorCounter_ >= colorLength && !isUsePatterns) AdvanceColor();
  pos_.z = obstacle->PositionEnd() + spaceBetweenObstacles;
}

void LevelController::AdvanceColor() {
  colorCurrent_ = (colorCurrent_ + 1) % int(colors.size());
  colorCounter_ = 0;
}

REGISTER(SpawnableObject, end, checkDelay);
REGISTER(SpawnableTrigger, end, checkDelay, onTriggered);
REGISTER(ObstacleSection);
REGISTER(SpawnableStar, radius);
REGISTER(SpawnableObstacle, end, checkDelay, spawnRate, startPos, endPos, speedRotation, isRandomizeDirection,
         timeRotation, isDirectionChange, isRandomizeAngle, minAngle, maxAngle, isHideAnimation, hideDelay,
         hideTime);
REGISTER_RECORD(ObstaclesPattern, startPos, endPos, spawnRate, obstacles);
REGISTER_RECORD(PipeMaterial, color, second);
REGISTER(LevelController, prefabPipe, prefabTrigger, isUseSingleObstacles, isUsePatterns, prefabsObstacles,
         firstObstacle, spaceBetweenObstacles, patterns, materialPipeLight, materialPipeDark, colors,
         colorLength);

}  // namespace vortex
