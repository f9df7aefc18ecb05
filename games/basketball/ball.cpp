#include "games/basketball/ball.h"

#include "games/basketball/run.h"
#include "games/basketball/sounds.h"

namespace Dunk {

void ParticleController::SetRate(float rate) {
  Get<Particles>()->rateFactor = std::clamp((rate - fromRate) / (1 - fromRate), 0.0f, 1.0f) * multiplier;
}

bool Ball::Is(const Ref<Object>& object) {
  return object && object->Name().find("Ball") != std::string::npos;
}

// Between the rim and the board the ball must not sink into either of them.
void Ball::OnCreate() {
  constexpr int kPositionFactor = 8, kVelocityFactor = 4;
  if (!Is(object)) object->SetName(object->Name() + "_Ball");
  body_ = Get<Body>();
  startPosition_ = object->Position();
  Physics::Settings& world = Space().settings;
  positionIterations_ = std::exchange(world.positionIterations, world.positionIterations * kPositionFactor);
  velocityIterations_ = std::exchange(world.velocityIterations, world.velocityIterations * kVelocityFactor);
}

void Ball::OnDestroy() {
  Space().settings.positionIterations = positionIterations_;
  Space().settings.velocityIterations = velocityIterations_;
}

void Ball::OnStart() {
  Ref<GameplayController> game = GameplayController::instance;
  game->onStateChanged.Add(this, &Ball::Follow);
  game->onPointsAdded.Add(this, &Ball::ShowCombo);
}

void Ball::Follow(GameStates state) {
  _isPlaying = state == GameStates::PLAY;
  if (state == GameStates::MENU) return Reset();
  body_->kind = Body::Kind::kDynamic;
  if (state == GameStates::LOSE) body_->SetVelocity({});
}

void Ball::Reset() {
  Log("RESET");
  body_->kind = Body::Kind::kKinematic;
  body_->SetVelocity({});
  body_->SetAngularVelocity(0);
  object->SetPosition(startPosition_);
  object->SetAngle(0);
  ShowCombo();
}

void Ball::OnFrame() {
  if (_isPlaying && Touches().WentDown() && !Touches().IsOverUi()) Jump();
}

void Ball::Jump() {
  constexpr float kStrength = 10;
  Ref<GameplayController> game = GameplayController::instance;
  if (game->IsTimeUp()) return;
  hint->SetActive(false);
  AudioController::instance->PlayJump();
  const float direction = game->isBasketRight() ? 1 : -1;
  body_->SetVelocity({});
  body_->SetAngularVelocity(-direction * spin);
  body_->AddForce(Vec2{direction * sideForce, jumpForce} * kStrength);
}

void Ball::ShowCombo() {
  const float rate = GameplayController::instance->multiplierRate();
  for (const Ref<ParticleController>& one : particles) one->SetRate(rate);
  if (fire) fire->color.a = fireOpacity.At(rate);
}

// --- Beyond the edges ---

void Teleporter::OnTriggerEnter(const Contact& contact) {
  if (Ball::Is(contact.otherObject) && !ignoresBall_) Send(contact.otherObject);
}

// A ball that has just arrived may turn round and leave the court here.
void Teleporter::OnTriggerExit(const Contact& contact) {
  if (!Ball::Is(contact.otherObject)) return;
  ignoresBall_ = false;
  const float x = object->Position().x;
  if (std::copysign(1.0f, x) * (contact.otherObject->Position().x - x) > 0) Send(contact.otherObject);
}

void Teleporter::Send(const Ref<Object>& ball) {
  other->ignoresBall_ = true;
  ball->SetPosition({other->object->Position().x, ball->Position().y});
}

REGISTER(ParticleController, fromRate, multiplier);
REGISTER(Ball, jumpForce, sideForce, spin, particles, fire, fireOpacity, hint);
REGISTER(Teleporter, other);

}  // namespace Dunk
