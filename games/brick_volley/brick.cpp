#include "games/brick_volley/brick.h"

#include "games/brick_volley/bonuses.h"
#include "games/brick_volley/run.h"

namespace ballhit {

void Brick::OnEnable() { Get<Animation>()->Play("brick_spawn"); }

void Brick::OnStart() {
  if (life > 0) SetLife(life, isDoubleLife);
  else SetLife();
  spriteRenderer->color = TargetColor();
}

void Brick::SetLife() {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  bool isDouble = scores->IsScoreMultipleOf(10);
  SetLife(scores->Score() * (isDouble ? 2 : 1), isDouble);
}

void Brick::SetLife(int lifeToSet, bool isDouble) {
  life = lifeToSet;
  isDoubleLife = isDouble;
  doubleMark->SetActive(isDouble);
  UpdateLifeText();
  SetColorBasedOnLife();
}

void Brick::UpdateLifeText() {
  constexpr float kFullSizeDigits = 3;  // more of them share the same width
  lifeText->text = Grouped(life);
  lifeText->object->SetLocalScale(std::min(1.0f, kFullSizeDigits / float(Join(life).size())));
}

Color Brick::TargetColor() const {
  const ColorsManager& colors = *ColorsManager::instance;
  float full = float(ScoreHandler::instance->Score()) * (isDoubleLife ? 2 : 1);
  float left = float(life) < full ? float(life - 1) / full : 1;
  return (isDoubleLife ? colors.clrDouble : colors.clrBlock).At(1 - left);
}

void Brick::SetColorBasedOnLife() {
  target_ = TargetColor();
  recoloring_ = 0;
}

void Brick::OnFrame() {
  constexpr float kSeconds = 0.1f;
  if (recoloring_ >= 1) return;
  recoloring_ += Time().step / kSeconds;
  spriteRenderer->color = Mix(spriteRenderer->color, target_, recoloring_);
}

void Brick::OnContactBegin(const Contact& contact) {
  if (!contact.otherBody || TagManager::GetTag(contact.otherBody) != "Ball") return;
  TakeDamage();
  if (!isDying_) SoundsManager::instance->PlayBrickHitAudio();
}

// A laser may still hit a brick that falls already.
void Brick::TakeDamage() {
  if (isDying_) return;
  --life;
  UpdateLifeText();
  if (life <= 0) return Break();
  SetColorBasedOnLife();
  Get<Animation>()->Play("brick_hit");
}

void Brick::Break() {
  if (!std::exchange(isDying_, true)) Run(Fall());
}

// After the step, so that the ball that broke it still bounces off.
Routine Brick::Fall() {
  constexpr float kSecondsOfFalling = 2, kMostTorque = 100;
  SoundsManager::instance->PlayBrickBreakAudio();
  Get<Animation>()->Play("brick_end");
  Ref<Object> pieces = burst->CopyAt(object->Position(), GraphicEffectsContainer::instance->object);
  pieces->Get<Particles>()->color = spriteRenderer->color;
  co_await FrameEnd();
  co_await PhysicsStep();
  IncreaseSortingOrder(10);
  Get<Collider>()->SetEnabled(false);
  Ref<Body> body = Get<Body>();
  body->kind = Body::Kind::kDynamic;
  body->AddTorque(Dice().Float(-kMostTorque, kMostTorque));
  co_await Seconds(kSecondsOfFalling);
  GetRowObject()->DestroySelf();
}

void Brick::IncreaseSortingOrder(int valueToAdd) {
  for (const Ref<Drawable>& part : object->GetAllBelow<Drawable>()) part->sortingOrder += valueToAdd;
}

REGISTER(Brick, spriteRenderer, lifeText, doubleMark, burst, life, isDoubleLife);

}  // namespace ballhit
