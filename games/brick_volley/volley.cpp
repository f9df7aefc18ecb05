#include "games/brick_volley/volley.h"

#include "games/brick_volley/ball.h"
#include "games/brick_volley/launcher.h"
#include "games/brick_volley/run.h"
#include "hub_services/ads/ads.h"

namespace ballhit {

void ShootHandler::OnFrame() {
  if (GameManager::instance->gameState != GameManager::GameState::kGame) return;
  if (BallsContainer::instance->ChildCount() == 0) {
    const bool isLetGo = Touches().WentUp() && !Touches().Pointer().isCancelled;
    if (isLetGo && Pointer::instance->IsShotAllowed()) Run(ShootBalls());
    fastForward->SetActive(false);
  } else if (!fastForward->IsActiveSelf()) {
    timer_ += Time().step;
    if (timer_ < timeToSpeedup) return;
    fastForward->SetActive(true);
    timer_ = 0;
  }
}

Routine ShootHandler::ShootBalls() {
  co_await FrameEnd();
  timer_ = 0;
  if (isShooting) co_return;
  isSpeedUp = false;
  isShooting = true;
  SoundsManager::instance->PlayShotAudio();
  ballsToShoot = ammos;
  const float direction = Pointer::instance->LastRotation();
  Ref<Object> model = MainBall::instance->object->Child("Ball");
  // A ball that is won meanwhile flies with this volley.
  for (int i = 0; i < ammos; ++i) {
    Ref<Object> ball = model->CopyAt(Pointer::instance->object->Position(), BallsContainer::instance->object);
    ball->SetAngle(0);
    ball->Get<Body>()->isSimulated = true;
    ball->Get<Ball>()->Shoot(direction);
    ballsToShoot = ammos - i - 1;
    co_await Seconds(shootRatio / SpeedUpMultiplier());
  }
  Character::instance->HideBallSprite();
  isShooting = false;
}

void ShootHandler::Speedup() {
  isSpeedUp = true;
  for (const Ref<Ball>& ball : BallsContainer::instance->object->GetAllBelow<Ball>()) ball->OnSpeedUp();
  onSpeedUp();
  timer_ = 0;
  fastForward->SetActive(false);
}

void ShootHandler::Reset() {
  StopRoutines();
  isShooting = isSpeedUp = false;
  ammos = 1;
}

void FastForwardButton::OnRelease(const Touch&) {
  if (object->IsActive()) ShootHandler::instance->Speedup();
}

void FastForwardButtonPosSetter::OnLateFrame() {
  constexpr float kAir = 20;
  Ref<Canvas> canvas = object->GetAbove<Canvas>();
  const float unit = canvas->PixelsPerUnit();
  const float low = kivora::ads::BannerHeight() / unit;
  const float high = canvas->camera->ToScreen(posBottom->Position()).y / unit;
  const float y = low + (high - low) * pos;
  if (y == placedAt_) return;
  object->SetSize({object->Size().x, std::min(2 * std::min(high - y, y - low) - kAir, highest)});
  object->SetAnchoredPosition({0, y});
  placedAt_ = y;
  Log("###SET ", y);
}

REGISTER(ShootHandler, ammos, shootRatio, timeToSpeedup, fastForward, onSpeedUp);
REGISTER(FastForwardButton);
REGISTER(FastForwardButtonPosSetter, posBottom, pos, highest);

}  // namespace ballhit
