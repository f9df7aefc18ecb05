#include "games/brick_volley/bonuses.h"

#include "games/brick_volley/ball.h"
#include "games/brick_volley/brick.h"
#include "games/brick_volley/rows_manager.h"
#include "games/brick_volley/run.h"
#include "games/brick_volley/volley.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace ballhit {

namespace {

void ShowText(const Ref<Object>& text, const Component& bonus) {
  text->CopyAt(bonus.object->Position(), GraphicEffectsContainer::instance->object);
}

void HitBricks(const Row& row, const std::function<bool(const Object&)>& isHit) {
  for (const Ref<RowObject>& one : std::vector<Ref<RowObject>>(row.rowObjects)) {
    if (Ref<Brick> brick = one && isHit(*one->object) ? one->Get<Brick>() : nullptr) brick->TakeDamage();
  }
}

}  // namespace

void GraphicEffectsContainer::Reset() {
  for (const Ref<Object>& effect : object->Children()) effect->Destroy();
}

void Bonus::OnTriggerEnter(const Contact& contact) {
  Ref<Object> passing = contact.otherObject ? contact.otherObject->Parent() : nullptr;
  Ref<Ball> ball = passing && TagManager::GetTag(passing) == "Ball" ? passing->Get<Ball>() : nullptr;
  if (ball && !GetRowObject()->IsGone()) Use(*ball);
}

void PlusBonus::Use(Ball&) {
  ++ShootHandler::instance->ammos;
  ShowText(plusOneText, *this);
  GetRowObject()->DestroySelf();
  SoundsManager::instance->PlayPlusOneAudio();
}

void Coin::Use(Ball&) {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  scores->SetSpecialPoints(scores->SpecialPoints() + 1);
  kivora::NetworkStatsSender::instance->SubmitScore(scores->SpecialPoints(), true);
  ShowText(plusOneText, *this);
  GetRowObject()->DestroySelf();
  SoundsManager::instance->PlayCoinAudio();
}

void BounceBonus::Use(Ball& ball) {
  if (ball.IsTired()) return;
  static constexpr Vec2 kWays[] = {
      {0, 1}, {1 / 1.5f, 1 / 1.5f}, {-1 / 1.5f, 1 / 1.5f}, {-1, -0.1f}, {1, -0.1f}};
  const bool isFast = ball.IsSpeededUp() && ShootHandler::instance->isSpeedUp;
  ServeUntilNextMove();
  ball.Push(kWays[Dice().Below(int(std::size(kWays)))] * ball.velocity * (isFast ? 2 : 1));
  SoundsManager::instance->PlayBounceAudio();
  animator->SetTrigger("Hit");
}

void HorizontalBonus::Use(Ball&) {
  HitBricks(*GetRowObject()->parentRow, [](const Object&) { return true; });
  laserEffect->TriggerLaserEffect();
  ServeUntilNextMove();
  SoundsManager::instance->PlayLaserAudio();
}

// Slots of one column have exactly the same x.
void VerticalBonus::Use(Ball&) {
  const float x = object->LocalPosition().x;
  for (const Ref<Row>& row : std::vector<Ref<Row>>(RowsManager::instance->rows)) {
    HitBricks(*row, [x](const Object& one) { return one.LocalPosition().x == x; });
  }
  laserEffect->TriggerLaserEffect();
  ServeUntilNextMove();
  SoundsManager::instance->PlayLaserAudio();
}

void LaserEffect::OnCreate() {
  originalScale_ = laserSprite->object->LocalScale();
  laserSprite->SetEnabled(false);
}

void LaserEffect::TriggerLaserEffect() {
  if (flash_) flash_->Stop();
  flash_ = Run(Flash());
}

// It lies across the field, wherever its bonus stands.
Routine LaserEffect::Flash() {
  const Ref<Object>& beam = laserSprite->object;
  const Vec2 middle = GameBounds::instance->Inside().Center();
  const Vec3 place = object->Position();
  const bool isUpright = std::abs(beam->LocalAngle()) > 45;
  beam->SetPosition(isUpright ? Vec3(place.x, middle.y, place.z) : Vec3(middle.x, place.y, place.z));
  laserSprite->SetEnabled(true);
  for (float lerper = 0; lerper < 1;) {
    lerper += Time().step / enlargementTime;
    beam->SetLocalScale({Mix(0.0f, originalScale_.x, lerper), originalScale_.y, 1});
    co_await NextFrame();
  }
  laserSprite->SetEnabled(false);
}

void PlusOneText::OnStart() {
  Tween::MoveTo(object, object->Position() + Vec3(0, rises), destroyTime);
  Tween::FadeTo(Get<Text>(), 0, destroyTime)->With(Ease::kInQuad);
  After(destroyTime, [this] { object->Destroy(); });
}

REGISTER(GraphicEffectsContainer);
REGISTER(PlusBonus, plusOneText);
REGISTER(Coin, plusOneText);
REGISTER(BounceBonus, animator);
REGISTER(LaserEffect, laserSprite, enlargementTime);
REGISTER(HorizontalBonus, laserEffect);
REGISTER(VerticalBonus, laserEffect);
REGISTER(PlusOneText, destroyTime, rises);

}  // namespace ballhit
