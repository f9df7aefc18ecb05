#include "kits/arcade/spare/element_effects.h"

namespace arcade {

void FadeOut::OnCreate() {
  if (!Get<Group>()) Add<Group>();
  originalAlpha_ = Get<Group>()->alpha;
}
void FadeOut::EffectUpdate() {
  float& alpha = Get<Group>()->alpha;
  alpha = MoveTowards(alpha, 0, animationVelocity * Time().realStep);
  if (alpha == 0) Finish();
}

void ElasticSpawnFromSide::Begin() {
  object->SetAnchoredPosition(startPoint);
  isReturning_ = false;
  speed_ = 0;
}
void ElasticSpawnFromSide::EffectUpdate() {
  constexpr float kQuick = 25, kResistance = 0.2f;
  const Vec2 place = object->AnchoredPosition(), reach = pointToReachWhenResistanceEqualPower;
  const float left = Distance(place, reach) / std::max(Distance(startPoint, reach), 1e-3f);
  const float speed = left * elasticPower * kQuick;
  isReturning_ = isReturning_ || std::round(speed) <= elasticPower * kResistance;
  if (isReturning_) speed_ += returningPower * Time().realStep;
  const Vec2 aim = isReturning_ ? finalPosition : reach;
  object->SetAnchoredPosition(MoveTowards(place, aim, (isReturning_ ? speed_ : speed) * Time().realStep));
  if (isReturning_ && object->AnchoredPosition() == finalPosition) Finish();
}

void BouncingEffect::Begin() {
  isReturning_ = false;
  part_ = 0;
  speed_ = bouncingOffset;
  Place();
}
void BouncingEffect::Place() {
  object->SetAnchoredPosition({object->AnchoredPosition().x, MixUnclamped(startPos, endPos, part_)});
}
void BouncingEffect::EffectUpdate() {
  constexpr float kTurns = 0.91f;
  part_ += speed_ * Time().realStep;
  speed_ -= (isReturning_ ? returningOffset : bouncingOffset) * Time().realStep;
  Place();
  if (isReturning_ && part_ < targetReachPoint) Finish();
  isReturning_ = isReturning_ || part_ > kTurns || speed_ <= 0;
}

void ShakingEffect::OnDisable() {
  if (isExecuting) object->SetAnchoredPosition(home_);
  LastingEffect::OnDisable();
}
void ShakingEffect::EffectUpdate() {
  time_ += Time().realStep;
  if (time_ < shakingVelocity) return;
  time_ = 0;
  const Vec2 jolt = Vec2{0, shakingPower * std::sqrt(Dice().Float())}.Rotated(Dice().Float(0, 360));
  object->SetAnchoredPosition(home_ + jolt);
}

void IntermittentVisibility::OnCreate() {
  if (!Get<Group>()) Add<Group>();
}
void IntermittentVisibility::EffectUpdate() {
  Get<Group>()->alpha = time_ < visibleDuration ? 1 : 0;
  time_ = Wrap(time_ + Time().realStep, visibleDuration + hiddenDuration);
}

REGISTER(FadeOut, animationVelocity);
REGISTER(ElasticSpawnFromSide, startPoint, pointToReachWhenResistanceEqualPower, finalPosition, elasticPower,
         returningPower);
REGISTER(BouncingEffect, startPos, endPos, bouncingOffset, returningOffset, targetReachPoint);
REGISTER(ShakingEffect, shakingVelocity, shakingPower);
REGISTER(IntermittentVisibility, visibleDuration, hiddenDuration);

}  // namespace arcade
