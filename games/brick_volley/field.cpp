#include "games/brick_volley/field.h"

#include "games/brick_volley/row.h"
#include "games/brick_volley/run.h"

namespace ballhit {

Vec2 GameBounds::TopLeftCorner() const {
  return {leftBound->WorldBounds().Max().x, uppderBound->WorldBounds().Min().y};
}
float GameBounds::GetWidth() const {
  return rightBound->WorldBounds().Min().x - leftBound->WorldBounds().Max().x;
}

const Rect& GameBounds::Inside() const {
  if (inside_.width <= 0) {
    float floor = bottomBound->WorldBounds().Max().y;
    inside_ = {TopLeftCorner().x, floor, GetWidth(), TopLeftCorner().y - floor};
  }
  return inside_;
}

bool GameBounds::Clamp(Vec2& point) const {
  constexpr float kTolerance = 0.1f;
  auto clamp = [](float& value, float low, float high) {
    if (value >= low - kTolerance && value <= high + kTolerance) return false;
    value = std::clamp(value, low, high);
    return true;
  };
  Vec2 low = Inside().Min(), high = Inside().Max();
  bool isMovedX = clamp(point.x, low.x, high.x), isMovedY = clamp(point.y, low.y, high.y);
  return isMovedX || isMovedY;
}

float GameBounds::ClampX(float x) const { return std::clamp(x, Inside().Min().x, Inside().Max().x); }

bool GameBounds::IsWall(const Ref<Object>& object) {
  return object && object->Parent() && TagManager::GetTag(object->Parent()) == "GameBounds";
}

void GameOverBound::OnTriggerEnter(const Contact& contact) {
  const Ref<Object>& other = contact.otherObject;
  if (!other || (other->Parent() && TagManager::GetTag(other->Parent()) == "Ball")) return;
  if (TagManager::GetTag(other) == "Brick") GameManager::instance->GameOver();
  else if (Ref<RowObject> bonus = other->Get<RowObject>()) bonus->DestroySelf();
}

REGISTER(GameBounds, leftBound, rightBound, uppderBound, bottomBound);
REGISTER(ColorsManager, clrBlock, clrDouble);
REGISTER(GameOverBound);

}  // namespace ballhit
