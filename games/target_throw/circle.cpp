#include "games/target_throw/circle.h"

#include "games/target_throw/general.h"
#include "games/target_throw/run.h"

namespace arrows {

void Circle::OnCreate() {
  if (isBoss) GrowWithStage();
  else Get<SpriteView>()->sprite = GameManager::IsWoodStage() ? woodSprite : blueWoodSprite;
  if (!RandomRotation.empty()) ApplyRotation();
  if (RandomLevels.empty()) return;
  currentLevelndex = Dice().Below(int(RandomLevels.size()));
  if (Dice().Chance(RandomLevels[size_t(currentLevelndex)].applePosibility)) SpawnApple();
  SpawnKnife();
}

void Circle::GrowWithStage() {
  const int beaten = std::clamp(GameManager::Stage() / 5 - 1, 0, 5);
  totalKnife += std::min(beaten, 4);
  pace_ = 1 + 0.1f * float(beaten);
}

void Circle::ApplyRotation() {
  currentRoationIndex = (currentRoationIndex + 1) % int(RandomRotation.size());
  const RotationVariation& step = RandomRotation[size_t(currentRoationIndex)];
  Tween::TurnTo(object, object->LocalAngle() + step.z, step.time / pace_)
      ->With(step.curve)
      ->Then([self = Ref(this)] {
        if (self) self->ApplyRotation();
      });
}

// --- What it carries ---

void Circle::SpawnApple() {
  for (float angle : RandomLevels[size_t(currentLevelndex)].AppleAngles) {
    const Ref<Object> apple = GamePlayManager::instance->ApplePrefab->Copy(object);
    setPosInCircle(apple, angle, 0.28f, -90);
    apple->SetLocalScale(1);
  }
}

void Circle::SpawnKnife() {
  for (float angle : RandomLevels[size_t(currentLevelndex)].KnifeAngles) {
    const Ref<Knife> knife = GamePlayManager::instance->knifePrefab->Copy(object)->Get<Knife>();
    knife->isFire = knife->isHitted = true;
    knife->SetTouchable(true);
    setPosInCircle(knife->object, angle, 0.12f, 90);
    knife->object->SetLocalScale(0.65f);
  }
}

void Circle::setPosInCircle(const Ref<Object>& thing, float angle, float offset, float turn) const {
  const float a = (angle + 90) * kPi / 180, distance = Radius() + offset;
  thing->SetLocalPosition({std::sin(a) * distance, std::cos(a) * distance});
  thing->SetLocalAngle(turn - angle);
}

// --- Hits ---

void Circle::OnKnifeHit(const Ref<Knife>& k) {
  k->rb->SetVelocity({});
  k->rb->SetAngularVelocity(0);
  k->rb->kind = Body::Kind::kKinematic;
  const Vec3 scale = k->object->Scale();
  k->object->SetParent(object);
  k->object->SetLocalScale(scale);  // the target may still be growing
  k->isHitted = true;
  hitedKnife.push_back(k);
  PlayParticle(hitParticle, k->object->Position());
  Bump();

  if (int(hitedKnife.size()) < totalKnife) {
    PlayParticle(splashParticle, GamePlayManager::instance->circleSpawnPoint->Position(), Radius() * 0.1f);
    SoundManager::PlaySingle(woodHitSfx);
  } else {
    Run(RelaseAllKnife());
    SoundManager::PlaySingle(LasthitSfx);
  }
  GameManager::SetScore(GameManager::Score() + 1);
}

void Circle::Bump() {
  Tween::StopAll(object, "bump");
  object->SetLocalPosition({});
  Tween::MoveLocalY(object, 0.1f, 0.05f)->Repeat(2, true)->Named("bump");
}

Routine Circle::RelaseAllKnife() {
  Tween::StopAll(object);
  PlayParticle(isBoss || GameManager::IsWoodStage() ? WoodSplatParticle : BlueWoodSplatParticle,
               object->Position());
  Get<SpriteView>()->SetEnabled(false);
  co_await Seconds(0.02f);

  for (const Ref<Object>& child : std::vector(object->Children())) {
    const Ref<Loose> loose = child->Get<Loose>();
    if (!loose) continue;
    const bool isKnife = bool(loose.As<Knife>());
    const float aside = isKnife ? 10 : 6;
    if (!isKnife) loose->SetEnabled(false);  // nobody collects it any more
    loose->rb->gravityScale = 2.5f;
    loose->Get<SpriteView>()->sortingOrder = Get<SpriteView>()->sortingOrder + 1;
    loose->Fall({Dice().Float(-aside, aside), Dice().Float(3, 10)}, Dice().Float(-20, 20) * 35);
  }
  Get<CircleCollider>()->SetEnabled(false);
  co_await Seconds(1.5f);
  GamePlayManager::instance->NextLevel();
}

void Circle::destroyMeAndAllKnives() {
  for (const Ref<Knife>& knife : hitedKnife) {
    if (knife) knife->object->Destroy();
  }
  object->Destroy();
}

void Circle::PlayParticle(const Ref<Object>& effect, Vec3 position, float scale) {
  if (effect) effect->CopyAt(position)->SetLocalScale(scale);
}

REGISTER_RECORD(RotationVariation, time, z, curve);
REGISTER_RECORD(LevelVariation, applePosibility, AppleAngles, KnifeAngles);
REGISTER(Circle, totalKnife, RandomRotation, RandomLevels, hitParticle, splashParticle, isBoss, woodSprite,
         blueWoodSprite, WoodSplatParticle, BlueWoodSplatParticle, woodHitSfx, LasthitSfx);

}  // namespace arrows
