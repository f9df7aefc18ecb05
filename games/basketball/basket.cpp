#include "games/basketball/basket.h"

#include "games/basketball/run.h"
#include "games/basketball/screens.h"

namespace Dunk {

constexpr double kNever = -1e9;

// --- What is where ---

Ref<Object> ColliderChecker::FindBall() const {
  auto ball = std::find_if(inside_.begin(), inside_.end(), &Ball::Is);
  return ball == inside_.end() ? nullptr : *ball;
}

void ColliderChecker::OnTriggerEnter(const Contact& contact) {
  inside_.push_back(contact.otherObject);
  onTriggerEnter(contact);
}
void ColliderChecker::OnTriggerExit(const Contact& contact) {
  Leave(contact);
  onTriggerExit(contact);
}
void ColliderChecker::OnContactBegin(const Contact& contact) {
  inside_.push_back(contact.otherObject);
  onCollisionEnter(contact);
}
void ColliderChecker::OnContactEnd(const Contact& contact) {
  Leave(contact);
  onCollisionExit(contact);
}
void ColliderChecker::Leave(const Contact& contact) {
  std::erase_if(inside_, [&](const Ref<Object>& one) { return !one || one == contact.otherObject; });
}

// --- Dunks ---

void Basket::OnCreate() {
  startPosition_ = object->LocalPosition();
  startAngle_ = object->LocalAngle();
}

void Basket::Reset() {
  object->SetLocalPosition(startPosition_);
  object->SetLocalAngle(startAngle_);
  ForgetBall();
}

void Basket::ForgetBall() {
  _stats.assign(_colliders.size(), false);
  _timeLastBallEnter = kNever;
}

void Basket::OnStart() {
  for (size_t zone = 0; zone < _colliders.size(); ++zone) {
    _colliders[zone]->onTriggerEnter.Add(this,
                                         [this, zone](const Contact& contact) { Enter(zone, contact); });
  }
  _colliders.back()->onTriggerExit.Add(this, [this](const Contact& contact) { Leave(contact); });
  GameplayController::instance->onPointsAdded.Add(this, &Basket::ShowPoints);
}

void Basket::Enter(size_t zone, const Contact& contact) {
  if (!Ball::Is(contact.otherObject)) return;
  if (contact.otherObject->Position().y < _colliders[zone]->object->Position().y) return;  // from below
  if (zone == 0) {
    // A ball that dances on the rim is still on the same try.
    if (Time().now - _timeLastBallEnter > _timeResetDetection) {
      ForgetBall();
      _timeBallEnter = Time().now;
    }
    _timeLastBallEnter = Time().now;
  }
  _stats[zone] = true;
}

void Basket::Leave(const Contact& contact) {
  if (!Ball::Is(contact.otherObject)) return;
  if (contact.otherObject->Position().y < _colliders.back()->object->Position().y)
    After(0, [this] { Check(); });
}

void Basket::Check() {
  if (std::find(_stats.begin(), _stats.end(), false) != _stats.end()) return;
  const bool isPerfect = Time().now - _timeBallEnter < _timePerfect;
  Log(isPerfect ? "PERFECT HIT!" : "HIT!");
  if (isPerfect && perfectEffect) {
    constexpr float kSeen = 1;
    Ref<Object> effect = perfectEffect->CopyAt(textPoint->Position());
    effect->Get<Particles>()->After(kSeen, [effect] { effect->Destroy(); });
  }
  _isDunk = true;
  GameplayController::instance->Dunk(isPerfect);
  _isDunk = false;
  ForgetBall();
  GameplayController::instance->ChangeBasket();
}

void Basket::ShowPoints(int points) {
  if (!_isDunk || textMotivators.empty()) return;
  const size_t length = size_t(GameplayController::instance->perfectCounter());
  const std::string& praise = textMotivators[std::min(length, textMotivators.size() - 1)];
  UIController::instance->SpawnTextMoving(Camera::Main()->ToScreen(textPoint->Position()),
                                          Join(praise, "\n+", points));
}

void Basket::OnPhysicsStep() {
  constexpr float kSideways = 0.8f;  // what a step in the net leaves of that speed
  Ref<Object> ball = _checkerNet ? _checkerNet->FindBall() : nullptr;
  if (!ball || !_stats[0]) return;
  Ref<Body> body = ball->Get<Body>();
  const Vec2 velocity = body->Velocity();
  if (velocity.y < 0) body->SetVelocity({velocity.x * kSideways, std::max(velocity.y, -fallInNet)});
}

// --- Coming and going ---

void BasketEnabler::NotePlaces() {
  _posDefault = object->Position().x;
  _posHidden = _posDefault + std::copysign(_hideDistance, object->LocalScale().x);
}

void BasketEnabler::HideAtOnce() {
  object->SetPosition({_posHidden, object->Position().y});
  object->SetActive(false);
}

void BasketEnabler::Show() {
  object->SetActive(true);
  SlideTo(_posDefault, true);
}

void BasketEnabler::SlideTo(float x, bool isShown) {
  from_ = object->Position().x;
  to_ = x;
  passed_ = 0;
  isSliding_ = true;
  staysOn_ = isShown;
  _ring->isSimulated = false;
}

void BasketEnabler::OnPhysicsStep() {
  if (!isSliding_) return;
  if (passed_ > 0 && passed_ >= _hideTime) return Arrive();
  passed_ += Clock::kPhysicsStep;
  const float part = std::min(passed_ / _hideTime, 1.0f);
  Get<Body>()->MoveTo({Mix(from_, to_, part), object->Position().y});
}

void BasketEnabler::Arrive() {
  isSliding_ = false;
  _ring->isSimulated = true;
  if (!staysOn_) object->SetActive(false);
}

REGISTER(ColliderChecker, onTriggerEnter, onTriggerExit, onCollisionEnter, onCollisionExit);
REGISTER(Basket, _colliders, _checkerNet, fallInNet, _timeResetDetection, _timePerfect, textPoint,
         perfectEffect, textMotivators);
REGISTER(BasketEnabler, _hideDistance, _hideTime, _ring);

}  // namespace Dunk
