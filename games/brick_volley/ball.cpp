#include "games/brick_volley/ball.h"

#include "games/brick_volley/launcher.h"
#include "games/brick_volley/rows_manager.h"
#include "games/brick_volley/skins.h"
#include "games/brick_volley/volley.h"

namespace ballhit {

constexpr float kFastest = 50;  // world units a second; faster ones would skip things between two steps

void Ball::Shoot(float direction) {
  way_ = Way::kFlying;
  speededUp_ = ShootHandler::instance->isSpeedUp;
  Push(Vec2{0, 1}.Rotated(direction) * velocity * ShootHandler::instance->SpeedUpMultiplier());
}

void Ball::Push(Vec2 force) {
  body_ = Get<Body>();
  body_->SetVelocity({});
  body_->AddForce(force);
  speed_ = force.Length() * Body::kPush / body_->mass;
  heading_ = {};
}

void Ball::OnSpeedUp() {
  if (way_ != Way::kFlying) return;
  speededUp_ = true;
  speed_ = std::min(speed_ * 2, kFastest);
}

void Ball::OnLateFrame() {
  WearSkin();
  if (way_ == Way::kFlying) {
    HoldSpeed();
    StayInField();
    ComeHome();
  } else if (way_ == Way::kHome) {
    FlyHome();
  }
}

void Ball::WearSkin() {
  const Ref<ShopItem>& skin = ShopHandler::instance->shopItemToUse;
  if (!skin || skin->object->Name() == currentBallSpriteName) return;
  Ref<Object> old = object->Child("Skin");
  Ref<Object> worn = skin->object->Copy(object);
  worn->SetName("Skin");
  worn->SetLocalPosition({});
  worn->SetLocalScale(skin->OriginalScale());
  worn->SetActive(!old || old->IsActiveSelf());
  if (old) old->DestroyNow();
  currentBallSpriteName = skin->object->Name();
}

// Bumps between balls and thousands of bounces would change it.
void Ball::HoldSpeed() {
  constexpr float kTolerance = 0.001f;
  Vec2 velocity = body_->Velocity();
  float speed = velocity.Length();
  if (speed < 0.01f * speed_) {
    if (heading_ == Vec2{}) return;  // the push works with the next step
    velocity = -heading_;
    speed = 1;
  }
  const Vec2 before = std::exchange(heading_, velocity / speed);
  flightSeconds_ += Time().step;
  if (LeavesFlatWay(before) || Sinks() || std::abs(speed - speed_) > kTolerance * speed_)
    body_->SetVelocity(heading_ * speed_);
}

// One that hardly rises or sinks would fly for minutes. After a while the next brick sends it off steeper;
// the StuckFixer helps one that meets only walls.
bool Ball::LeavesFlatWay(Vec2 before) {
  constexpr float kFlat = 0.12f, kSteeper = 0.25f;  // sines: 7 and 14 degrees
  constexpr float kPatience = 4;                    // seconds
  flatSeconds_ = std::abs(heading_.y) < kFlat ? flatSeconds_ + Time().step : 0;
  const bool hasTurnedAtBrick = before.x * heading_.x < 0 && boundOnlyHits_ == 0;
  if (flatSeconds_ < kPatience || !hasTurnedAtBrick) return false;
  heading_ = {std::copysign(std::sqrt(1 - kSteeper * kSteeper), heading_.x),
              heading_.y > 0 ? kSteeper : -kSteeper};
  return true;
}

// Nobody waits for minutes until the last one finds its way down. It also drifts aside, off the brick that it
// bounces on.
bool Ball::Sinks() {
  constexpr float kDown = 1.5f, kAside = 0.5f;  // of its speed, per second
  if (!IsTired()) return false;
  heading_ = (heading_ + Vec2{std::copysign(kAside, heading_.x), -kDown} * Time().step).Normalized();
  return true;
}

void Ball::StayInField() {
  constexpr int kMostFixes = 100;
  Vec2 place = object->Position().xy();
  if (!GameBounds::instance->Clamp(place)) return;
  object->SetPosition(place);
  if (++fixPosCounter_ <= kMostFixes) return;
  if (isFixedOnce_) return DestroyBall();
  Log("100FIX POS");
  object->SetPosition({});
  body_->SetVelocity({0, -speed_});
  isFixedOnce_ = true;
  fixPosCounter_ = 0;
}

void Ball::ComeHome() {
  const Vec3 place = object->Position(), home = Pointer::instance->object->Position();
  if (!hasLanded_ && (place.y >= home.y || !collidedWithSomething_)) return;
  body_->isSimulated = false;
  Ref<BottomBound> floor = BottomBound::instance;
  if (floor->firstBallReturnedToPointer || ShootHandler::instance->isShooting) {
    way_ = Way::kHome;
    return;
  }
  way_ = Way::kHomeFirst;
  floor->firstBallReturnedToPointer = true;
  object->SetPosition({GameBounds::instance->ClampX(place.x), home.y});
  Pointer::instance->Run(Pointer::instance->MoveToBall(this));
}

void Ball::FlyHome() {
  constexpr float kPatience = 1.5f;
  const Vec3 place = object->Position(), home = Pointer::instance->object->Position();
  if (place == home) return DestroyBall();
  moveToPointerTime_ += Time().step;
  if (moveToPointerTime_ > kPatience) {
    Log("I'M STUCK");
    object->SetPosition(home);
    return;
  }
  float step = pointerReturnVelocity * ShootHandler::instance->SpeedUpMultiplier() * Time().step;
  object->SetPosition(MoveTowards(place, home, step));
}

void Ball::OnContactBegin(const Contact& contact) {
  if (way_ != Way::kFlying) return;
  // A quick one touches the floor and is up again within a step.
  if (collidedWithSomething_ && contact.otherObject && contact.otherObject->Get<BottomBound>())
    hasLanded_ = true;
  collidedWithSomething_ = true;
  if (contact.otherBody && TagManager::GetTag(contact.otherBody) == "Ball") {
    Space().IgnorePair(contact.own, contact.other);
  } else if (!GameBounds::IsWall(contact.otherObject)) {
    boundOnlyHits_ = 0;
  } else if (++boundOnlyHits_ == StuckFixer::instance->maxOnlyBoundHits) {
    StuckFixer::instance->CreateBouncerAtCenterScreen(object->Position().y);
  }
}

void BallsContainer::Reset() {
  for (const Ref<Object>& ball : std::vector<Ref<Object>>(object->Children())) ball->DestroyNow();
}
void BallsContainer::OnFrame() {
  if (ChildCount() == 0) BottomBound::instance->firstBallReturnedToPointer = false;
}

void StuckFixer::CreateBouncerAtCenterScreen(float y) {
  RowsGenerator::instance->SpawnBounceBonusAtCenterX(y);
  for (const Ref<Ball>& ball : BallsContainer::instance->object->GetAllBelow<Ball>()) ball->ForgetWalls();
}

REGISTER(Ball, velocity, pointerReturnVelocity, currentBallSpriteName);
REGISTER(BallsContainer);
REGISTER(BottomBound);
REGISTER(StuckFixer, maxOnlyBoundHits);

}  // namespace ballhit
