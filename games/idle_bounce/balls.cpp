#include "games/idle_bounce/balls.h"

#include "games/idle_bounce/field.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace duzovovav {

// --- What is bought ---

void Upgradeable::OnCreate() {
  level_ = std::max(0, DataManager::instance->GetInt(object->Name() + "_level"));
  spinCount_ = std::max(0, DataManager::instance->GetInt(SpinsKey()));
  boosterSpeed.Load(object->Name() + "_ball_boosterSpeed", boosterSpeedMultiplier);
  boosterSize.Load(object->Name() + "_ball_boosterSize", boosterSizeMultiplier);
  boosterPower.Load(object->Name() + "_ball_boosterPower", boosterPowerMultiplier);
}

bool Upgradeable::isUnlockable() const {
  return level_ > 0 || GameFieldController::instance->levelCurrent() >= requiredLevel;
}

double Upgradeable::damageCurrent() const {
  const double damage = GetGrowed(damageBase, damageGrowRules, level_);
  return isTap ? damage * BallsController::instance->touchBooster.currentMultiplier() : damage;
}

double Upgradeable::dps() const {
  if (level_ == 0) return 0;
  return damageCurrent() * 1.35f * (speed / 10) * (isPrestige ? 1.3f : 1);
}

double Upgradeable::spinPrice() const {
  return GetGrowed(costSpinBase, {{0, priceScalingFactor, false}}, spinCount_);
}

void Upgradeable::AddLevel() {
  ++spinCount_;
  ++level_;
  Changed();
}

void Upgradeable::Upgrade(int up) {
  const bool startsAnew = up > 0 && isNewStart();
  level_ = std::max(0, level_ + up);
  Changed();
  if (startsAnew) GameFieldController::instance->ResetPlay();
}

void Upgradeable::ResetStats() {
  if (isPrestige) return;
  level_ = spinCount_ = 0;
  Changed();
}

void Upgradeable::Boost(TimeBonus& booster, int seconds) {
  if (level_ == 0 && !isTap) return Log("Can't activate booster! Locked!");
  booster.RenewTime(seconds);
}

void Upgradeable::AddBoosters() {
  AddSpeed();
  AddSize();
  AddPower();
}

void Upgradeable::Changed() {
  DataManager::instance->SetInt(object->Name() + "_level", level_);
  DataManager::instance->SetInt(SpinsKey(), spinCount_);
  onStatsChanged();
}

bool SlotsController::Spin(const Ref<Upgradeable>& upgradeable) {
  if (!CurrencyController::instance->credits.Consume(upgradeable->spinPrice())) return false;
  if (!upgradeable->isTap && upgradeable->spinCount() == 0) {
    const int unlocks = DataManager::instance->GetInt("unlocksCount") + 1;
    DataManager::instance->SetInt("unlocksCount", unlocks);
    kivora::NetworkStatsSender::instance->SubmitAmount(unlocks, true);
  }
  const bool isNewStart = upgradeable->isNewStart();
  upgradeable->AddLevel();
  DataManager::instance->SetInt("tutorialCounter", tutorialCounter() + 1);
  if (isNewStart) GameFieldController::instance->ResetPlay();
  return true;
}

// --- A ball ---

void BallView::Init(const Ref<Upgradeable>& ball) {
  constexpr float kPrestige = 0.53f, kFirst = 0.48f, kLast = 0.6f;  // of its picture, in world units
  const auto& all = BallsController::instance->balls;
  const float rank = float(std::ranges::find(all, ball) - all.begin()) / float(all.size());
  const float scale = ball->isPrestige ? kPrestige : kFirst + (kLast - kFirst) * rank;
  ball_ = ball;
  face->sprite = ball->sprite;
  trail->color = ball->trail;
  look->SetLocalScale(scale);
  Get<CircleCollider>()->radius = ball->sprite->WorldSize().x / 2 * scale;
  ball->onStatsChanged.Add(this, &BallView::ReadParameters);
  Hide();
  ReadParameters();
}

void BallView::ReadParameters() {
  const bool isLocked = ball_->level() == 0;
  if (isLocked && !GameFieldController::instance->isResetInProgress()) Hide();
  if (isLocked || object->IsActiveSelf()) return;
  object->SetActive(true);
  Run(Appear());
}

Routine BallView::Appear() {
  isFlying_ = false;
  trail->SetEnabled(false);
  Get<CircleCollider>()->SetEnabled(false);
  object->SetLocalScale(0);
  co_await NextFrame();  // a field that opens has its circles then
  object->SetPosition(GameFieldController::instance->PlaceForBall());
  for (float time = 0; time < timeShow; time += Time().step) {
    object->SetLocalScale(Eased(Ease::kOutBack, time / timeShow));
    co_await NextFrame();
  }
  object->SetLocalScale(1);
  while (GameFieldController::instance->isResetInProgress()) co_await NextFrame();
  Get<CircleCollider>()->SetEnabled(true);
  trail->SetEnabled(true);
  isFlying_ = true;
  Launch();
}

void BallView::Launch() {
  Get<Body>()->SetVelocity(Vec2{Dice().Float(0, 1), Dice().Float(0, 1)}.Normalized() * ball_->speed);
  sinceTurn_ = sinceCheck_ = sinceSeen_ = 0;
  seenAt_ = object->Position().xy();
}

void BallView::Disable() {
  isFlying_ = false;
  trail->SetEnabled(false);
  Get<CircleCollider>()->SetEnabled(false);
  Get<Body>()->SetVelocity({0, 0});
}

float BallView::SpeedCurrent() const {
  return ball_->speed * BallsController::instance->speedBooster.currentMultiplier() *
         ball_->boosterSpeed.currentMultiplier();
}

// Its course bends a little at each contact and never stays level or upright, so that it reaches everything.
void BallView::OnContactBegin(const Contact& contact) {
  constexpr float kFlat = 1, kPush = 0.5f, kTolerance = 0.2f;
  if (!isFlying_) return;
  const float speed = SpeedCurrent();
  Vec2 velocity = Get<Body>()->Velocity();
  for (float* way : {&velocity.x, &velocity.y}) {
    if (std::abs(*way) < kFlat) *way += (Dice().Chance(0.5) ? 1 : -1) * speed * kPush;
  }
  if (std::abs(velocity.Length() / speed - 1) > kTolerance) velocity = velocity.Normalized() * speed;
  const float turn = Radians(Dice().Float(-angleChangingDelta, angleChangingDelta));
  velocity = {velocity.x * std::cos(turn) - velocity.y * std::sin(turn),
              velocity.x * std::sin(turn) + velocity.y * std::cos(turn)};
  Get<Body>()->SetVelocity(velocity);
  sinceTurn_ = 0;

  const Ref<Circle> circle = contact.otherObject ? contact.otherObject->Get<Circle>() : nullptr;
  if (!circle) return;
  if (ball_->isPrestige) DealDamageAOE(circle, contact.point);
  else circle->GetDamage(ball_->damageCurrentBoosted());
}

void BallView::DealDamageAOE(const Ref<Circle>& circle, Vec2 point) {
  const std::vector<Hit> hits =
      GameFieldController::instance->HitsAround(circle, point, aoeRange, ball_->damageCurrentBoosted());
  for (const auto& [hit, damage] : hits) hit->GetDamage(damage);
}

void BallView::OnFrame() {
  constexpr float kCheck = 1, kTrailGrows = 0.12f, kSlow = 1, kCage = 0.7f, kLongest = 3;
  if (!isFlying_) return;
  sinceTurn_ += Time().step;
  sinceCheck_ += Time().step;
  sinceSeen_ += Time().step;
  const float size = ball_->boosterSize.currentMultiplier();
  if (object->LocalScale().x != size) object->SetLocalScale(size);
  const Vec2 velocity = Get<Body>()->Velocity();
  const float length = std::min(1.0f, sinceTurn_ / kTrailGrows);
  trail->object->SetLocalAngle(Degrees(std::atan2(velocity.y, velocity.x)));
  trail->object->SetLocalScale({length, 1, 1});
  const Ref<GameFieldController> field = GameFieldController::instance;
  const Vec2 place = object->Position().xy(), aside = place - field->center;
  if ((place - seenAt_).Length() > kCage) seenAt_ = place, sinceSeen_ = 0;
  if (sinceCheck_ < kCheck) return;
  sinceCheck_ = 0;
  const bool isOutside = std::abs(aside.x) > field->size.x / 2 || std::abs(aside.y) > field->size.y / 2;
  if (!isOutside && velocity.Length() >= kSlow && sinceSeen_ < kLongest) return;
  Log("Unstuck ball!");
  Disable();
  Run(Appear());
}

// --- All of them ---

void BallsController::OnCreate() {
  Latest::OnCreate();
  touchBooster.Load("_touchBoosterGlobal", touchMultiplier);
  speedBooster.Load("_speedBoosterGlobal", speedMultiplier);
  incomeBooster.Load("_incomeBoosterGlobal", incomeMultiplier);
  multiplierGlobal.Load("multiplierGlobal");
}

void BallsController::OnStart() {
  for (const Ref<Upgradeable>& ball : balls) {
    const Ref<Object>& view = ball->viewTemplate ? ball->viewTemplate : viewTemplate;
    views_.push_back(view->Copy(object)->Get<BallView>());
    views_.back()->Init(ball);
  }
}

double BallsController::dpsTotal() const {
  double total = 0;
  for (const Ref<Upgradeable>& ball : balls) total += ball->dps();
  return total;
}

void BallsController::HandleDamage(double damage) {
  CurrencyController::instance->income.Add(double(incomeBooster.currentMultiplier()) * damage *
                                           multiplierGlobal.value());
}

int BallsController::GetBallIdLastUnlocked(bool countsPrestige) const {
  int last = 0, id = -1;
  for (const Ref<Upgradeable>& ball : balls) {
    if (ball->isPrestige && !countsPrestige) continue;
    ++id;
    if (ball->level() > 0) last = id;
  }
  return last;
}

void BallsController::ResetBalls() {
  for (const Ref<BallView>& one : views_) {
    if (!one->IsOfNormalBall() || !one->object->IsActive()) continue;
    one->Disable();
    one->object->SetParent(GameFieldController::instance->circles);
  }
  for (const Ref<Upgradeable>& ball : balls) ball->ResetStats();
  tap->ResetStats();
}

void BallsController::EndReset() {
  for (const Ref<BallView>& one : views_) {
    if (!one->IsOfNormalBall()) continue;
    one->object->SetParent(object, false);
    one->Hide();
    one->ReadParameters();  // bought meanwhile
  }
}

REGISTER(Upgradeable, damageBase, costSpinBase, priceScalingFactor, speed, damageGrowRules, requiredLevel,
         isPrestige, isTap, sprite, trail, viewTemplate, boosterSpeedMultiplier, boosterSizeMultiplier,
         boosterPowerMultiplier, boosterSpeedTime, boosterSizeTime, boosterPowerTime, onStatsChanged, Upgrade,
         AddSpeed, AddSize, AddPower);
REGISTER(BallView, look, face, trail, angleChangingDelta, aoeRange, timeShow);
REGISTER(BallsController, viewTemplate, tap, balls, touchMultiplier, speedMultiplier, incomeMultiplier);

}  // namespace duzovovav
