#include "games/target_throw/knife.h"

#include "games/target_throw/circle.h"
#include "games/target_throw/general.h"
#include "games/target_throw/run.h"

namespace arrows {

void Loose::SetTouchable(bool isOn) {
  for (const Ref<Collider>& collider : object->GetAll<Collider>()) collider->SetEnabled(isOn);
}

void Loose::Fall(Vec2 impulse, float spin) {
  SetTouchable(false);
  rb->kind = Body::Kind::kDynamic;
  rb->fixedRotation = false;
  rb->SetVelocity({});
  rb->SetAngularVelocity(spin);
  rb->AddImpulse(impulse);
  DestroyMe();
}

void Loose::DestroyMe() {
  Tween::FadeTo(Get<SpriteView>(), 0, 2)->Then([object = object] { object->Destroy(); });
}

// --- Knives ---

float Knife::Height() const { return Get<SpriteView>()->Bounds().height; }

void Knife::ThrowKnife() {
  if (isFire || *GameManager::isGameOver) return;
  isFire = true;
  Tween::StopAll(object);  // it may still be on its way to the hand
  SetTouchable(true);
  rb->kind = Body::Kind::kDynamic;
  rb->AddImpulse({0, speed});
  SoundManager::PlaySingle(ThrowKnifeSfx);
}

void Knife::OnContactBegin(const Contact& contact) {
  if (isHitted || !isFire || *GameManager::isGameOver || !contact.otherObject) return;
  if (const Ref<Knife> other = contact.otherObject->Get<Knife>()) {
    if (other->isFire) BounceOff(contact.point);
  } else if (const Ref<Circle> target = contact.otherObject->Get<Circle>()) {
    target->OnKnifeHit(this);
  }
}

void Knife::BounceOff(Vec2 where) {
  isHitted = true;
  GameManager::isGameOver = true;
  SoundManager::PlaySingle(knifeHitsfx);
  SoundManager::playVibrate();
  Circle::PlayParticle(clashParticle, where);
  Fall({Dice().Float(-5, 5), -30}, Dice().Float(20, 50) * 25);
  After(0.5, [] { GamePlayManager::instance->GameOver(); });
}

// --- Apples ---

void Apple::OnTriggerEnter(const Contact& contact) {
  if (!IsEnabled() || !contact.otherObject || !contact.otherObject->Get<Knife>()) return;
  SetEnabled(false);
  SoundManager::PlaySingle(appleHitSfx);
  GameManager::SetApple(GameManager::Apple() + 1);
  Circle::PlayParticle(splatApple, object->Position());
  object->Destroy();
}

REGISTER(Knife, speed, knifeHitsfx, ThrowKnifeSfx, clashParticle);
REGISTER(Apple, splatApple, appleHitSfx);

}  // namespace arrows
