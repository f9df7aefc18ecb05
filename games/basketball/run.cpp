#include "games/basketball/run.h"

#include "engine/core/numbers.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace Dunk {

namespace ads = kivora::ads;
using enum GameStates;

namespace {

std::string_view NameOf(GameStates state) {
  constexpr std::string_view kNames[] = {"MENU", "PLAY", "LOSE", "PAUSE"};
  return state == NONE ? "NONE" : kNames[int(state)];
}

void Shake(HapticTypes type) {
  if (DataManager::instance->GetBool("isVibration", true)) Vibration::instance->Haptic(type);
}

}  // namespace

// --- The court ---

void GameplayController::AwakeSingleton() {
  const Ref<Object>& right = _basketRight->object;
  posXRight_ = right->Position().x;
  Ref<Object> left = right->Copy(right->Parent());
  left->SetName("BasketLeft");
  const Vec3 scale = left->LocalScale();
  left->SetLocalScale({-scale.x, scale.y, scale.z});
  left->SetPosition({-posXRight_, ChanceHeight()});
  right->SetPosition({posXRight_, ChanceHeight()});

  _basketLeft = left->Get<BasketEnabler>();
  _basketLeft->NotePlaces();
  _basketRight->NotePlaces();
  _basketLeft->HideAtOnce();
}

void GameplayController::OnStart() {
  constexpr float kUntilTheViewFits = 0.1f;
  After(kUntilTheViewFits, [this] { PlaceTeleporters(); });
  _floor->onCollisionEnter.Add(this, [this](const Contact& contact) {
    if (Ball::Is(contact.otherObject) && IsTimeUp() && _state == PLAY) Death();
  });
  KeepBest();
  ads::ShowBanner();
  ChangeState(MENU);
}

// Where a ball that arrives there can't be seen any more.
void GameplayController::PlaceTeleporters() {
  const float outside = Camera::Main()->VisibleWorld().x - 2 * _ball->Radius();
  for (const Ref<Teleporter>& one : {_teleporterLeft, _teleporterRight}) {
    const float x = one == _teleporterLeft ? outside : -outside;
    one->object->SetPosition({x, one->object->Position().y});
  }
}

float GameplayController::ChanceHeight() const {
  return Dice().Float(_basketPosMin->Position().y, _basketPosMax->Position().y);
}

void GameplayController::ChangeBasket() {
  Ref<BasketEnabler> old = activeBasket();
  _isBasketRight = !_isBasketRight;
  Ref<BasketEnabler> next = activeBasket();
  next->object->SetPosition({next->object->Position().x, ChanceHeight()});
  next->Show();
  old->Hide();
}

// --- Points ---

float GameplayController::comboCurrent() const {
  return std::clamp(_multiplierForPerfectDunk * float(_perfectCounter) + 1, 0.0f,
                    _multiplierForPerfectDunkMax);
}
int GameplayController::maxPointsForDunk() const {
  return RoundToInt(_multiplierForPerfectDunkMax * float(_scorePerDunk));
}
float GameplayController::multiplierRate() const {
  return (comboCurrent() - 1) / (_multiplierForPerfectDunkMax - 1);
}

// A pause may open in the very moment in which the ball has left the net.
void GameplayController::Dunk(bool isPerfect) {
  if (_state != PLAY && _state != PAUSE) return;
  _perfectCounter = isPerfect ? _perfectCounter + 1 : 0;
  onDunk(isPerfect);
  const int points = std::clamp(RoundToInt(comboCurrent() * float(_scorePerDunk)), 0, maxPointsForDunk());
  _currentScore += points;
  KeepBest();
  ReportRounded();
  RestartCountdown();
  onPointsAdded(points);
}

void GameplayController::ReportRounded() {
  _scoreRounded = (_currentScore + _scoreRounding / 2) / _scoreRounding * _scoreRounding;
  if (_scoreRounded >= 1 && _scoreRounded != _scoreRoundedPrev)
    kivora::NetworkStatsSender::instance->SubmitAmount(_scoreRounded, true);
  _scoreRoundedPrev = _scoreRounded;
  Log("Rounded ", _scoreRounded);
}

// --- The countdown ---

float GameplayController::GetTimeForDunk() const {
  float time = -1;
  for (const TimeForDunk& entry : _timeForDunks) {
    if (entry.points > _currentScore) break;
    time = entry.time;
  }
  return time;
}

void GameplayController::OnFrame() {
  if (_state != PLAY) return;
  if (_timer > 0) CountDown();
  else if (IsTimeUp()) WatchRestingBall();
}

void GameplayController::CountDown() {
  restedFor_ = 0;
  _timer -= Time().step;
  if (_timer > 0) return;
  _timer = 0;
  Shake(HapticTypes::MediumImpact);
  if (_floor->HasBall()) Death();
}

// It may have come to rest on a basket, from where it would never reach the floor.
void GameplayController::WatchRestingBall() {
  constexpr float kStill = 0.05f, kPatience = 1;
  restedFor_ = _ball->Speed() < kStill ? restedFor_ + Time().step : 0;
  if (restedFor_ > kPatience) Death();
}

void GameplayController::Death() {
  Log("Death!");
  Shake(HapticTypes::Failure);
  ChangeState(LOSE);
}

// --- From the menu to the end of a run ---

void GameplayController::ChangeState(GameStates next) {
  switch (_state) {
    case MENU:
      if (next != PLAY) return;
      bestBefore_ = DataManager::instance->GetInt("highScore");
      RestartCountdown();
      break;
    case LOSE:
      if (next == MENU) {
        EndRun();
      } else if (next == PLAY) {
        ChangeBasket();
        RestartCountdown();
      } else {
        return;
      }
      break;
    case PAUSE:
      if (next == MENU) _perfectCounter = _currentScore = 0;
      else if (next != PLAY) return;
      break;
    case PLAY:
    case NONE:
      break;
  }
  Log("SET = ", NameOf(next));
  const bool hasEnded = _state == LOSE && next == MENU;
  _state = next;
  onStateChanged(next);
  if (hasEnded) ads::ShowInterstitial();
}

void GameplayController::EndRun() {
  ChangeBasket();
  kivora::NetworkStatsSender::instance->SubmitScore(_currentScore, true);
  _perfectCounter = _currentScore = 0;
  RestartCountdown();
}

// At once: the player may leave at any moment. Also where the catalogue finds it.
void GameplayController::KeepBest() {
  const int best = DataManager::instance->GetInt("highScore");
  if (_currentScore > best) DataManager::instance->SetInt("highScore", _currentScore);
  Saved::SetInt("highScore", std::max(best, _currentScore));
}

REGISTER_RECORD(TimeForDunk, points, time);
REGISTER(GameplayController, _ball, _floor, _basketRight, _basketPosMin, _basketPosMax, _teleporterLeft,
         _teleporterRight, _scorePerDunk, _timeForDunks, _multiplierForPerfectDunk,
         _multiplierForPerfectDunkMax, onPointsAdded, onDunk, onStateChanged);

}  // namespace Dunk
