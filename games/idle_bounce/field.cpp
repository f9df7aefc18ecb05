#include "games/idle_bounce/field.h"

#include "framework/hub.h"
#include "games/idle_bounce/balls.h"
#include "games/idle_bounce/screens.h"
#include "games/idle_bounce/sounds.h"
#include "hub_services/ads/ads.h"

namespace duzovovav {

// --- A circle ---

void Circle::OnEnable() {
  age_ = 0;
  delay_ = Dice().Float(0, 1);
  sinceHit_ = sinceTap_ = pulse_ = 10;
  body->SetLocalScale(0);
  textHealth->SetEnabled(false);
  ring->color.a = 0;
  Get<CircleCollider>()->SetEnabled(false);
}

void Circle::SetHealth(double current, double most) {
  healthCurrent_ = current;
  healthMax_ = most;
  ShowHealth();
}

void Circle::ShowHealth() {
  const std::string text = NumsExt::Shorten(healthCurrent_);
  textHealth->text = text.empty() ? "1" : text;
  textHealth->size = text.size() > 4 ? 38 : 50;
  SetColor();
}

// What lights up fades again: under many hits the field glows, and doesn't flicker.
void Circle::SetColor() {
  constexpr double kLight = 0.6;
  constexpr float kFades = 0.3f, kStillDark = 0.25f;  // seconds; a part of them
  const double part = healthMax_ > 0 ? healthCurrent_ / healthMax_ : 0;
  const float faded = std::clamp((sinceHit_ - timeColorDamaged) / kFades, 0.0f, 1.0f);
  face->color = Mix(colorImageDamaged, gradient.At(float(1 - part)), faded);
  textHealth->color = faded < kStillDark ? colorTextDamaged : part > kLight ? colorTextFull : colorTextNormal;
}

void Circle::GetDamage(double damage) {
  constexpr float kGoesOn = 0.33f;  // else one that is hit all the time would always stand at the beginning
  const Ref<GameFieldController> field = GameFieldController::instance;
  if (!IsActive() || field->isResetInProgress()) return;
  damage = std::clamp(damage, 0.0, healthCurrent_);
  healthCurrent_ -= damage;
  sinceHit_ = 0;
  pulse_ = pulse_ <= 1 ? kGoesOn : 0;
  ShowHealth();
  if (healthCurrent_ <= 0) {
    field->SpawnParticle(true, *this);
    object->SetActive(false);
  }
  SoundController::instance->PlayHit(healthCurrent_ <= 0);
  BallsController::instance->HandleDamage(damage);
  field->HandleDamage(damage);
}

void Circle::TapDamage(double damage, bool isFresh) {
  const float delay = InputController::instance->touchDelay /
                      BallsController::instance->tap->boosterSpeed.currentMultiplier();
  if (!isFresh && sinceTap_ < delay) return;
  sinceTap_ = 0;
  GameFieldController::instance->SpawnParticle(false, *this);
  GetDamage(damage);
}

// Grows into its place; a hit squashes it, lights it up, and sends a ring out.
void Circle::OnFrame() {
  constexpr float kSquash = 0.08f, kSquashSeconds = 0.12f, kRingSeconds = 0.3f;
  const float step = Time().step;
  age_ += step;
  sinceHit_ += step;
  sinceTap_ += step;
  pulse_ += step;
  const float grown = std::clamp((age_ - delay_) / showAnimationTime, 0.0f, 1.0f);
  Get<CircleCollider>()->SetEnabled(grown > 0.5f);
  const float squashed = sinceHit_ < kSquashSeconds ? std::sin(sinceHit_ / kSquashSeconds * kPi) : 0;
  const float pulsed = !sizeDamageCurve ? 1 - kSquash * squashed
                       : pulse_ <= 1    ? sizeDamageCurve->At(pulse_)
                                        : 1;
  const bool hasCurve = showAnimationCurve && grown < 1;
  body->SetLocalScale((hasCurve ? showAnimationCurve->At(grown) : Eased(Ease::kOutBack, grown)) * pulsed);
  textHealth->SetEnabled(grown > 0.5f);
  SetColor();
  const float part = std::min(1.0f, sinceHit_ / kRingSeconds);
  ring->color.a = (1 - part) * grown;
  ring->object->SetLocalScale(0.9f + 0.25f * part);
}

// --- The level ---

void GameFieldController::OnCreate() {
  constexpr int kBalls = 5;  // a layer
  Latest::OnCreate();
  Space().settings.gravity = {0, 0};
  Space().settings.bounceThreshold = 0;
  Space().SetLayersMeet(kBalls, kBalls, false);
  levelCurrent_ = std::max(0, DataManager::instance->GetInt("levelCurrent"));
  KeepBestLevel();
}

void GameFieldController::OnStart() {
  constexpr double kBetweenSaves = 3;
  kivora::ads::ShowBanner();
  framework::hub->onReturnBegins.Add(this, &GameFieldController::Save);
  LoadLevel();
  CheckLastVisit();
  Every(kBetweenSaves, [this] { Save(); });
}

void GameFieldController::OnDestroy() {
  framework::hub->onReturnBegins.Remove(this, &GameFieldController::Save);
  PoolManager::DisposeAll();
}

std::vector<Ref<Circle>> GameFieldController::Alive() const {
  std::vector<Ref<Circle>> alive = circlesList_;
  std::erase_if(alive, [](const Ref<Circle>& one) { return !one || !one->IsActive(); });
  return alive;
}

Vec2 GameFieldController::PlaceForBall() const {
  constexpr float kEnough = 0.7f, kStep = 0.2f;
  const std::vector<Ref<Circle>> alive = Alive();
  const float radius = CircleRadius();
  const auto roomAt = [&](Vec2 place) {
    const Vec2 aside = place - center;
    float room = std::min(size.x / 2 - std::abs(aside.x), size.y / 2 - std::abs(aside.y));
    for (const Ref<Circle>& one : alive) room = std::min(room, (one->Place() - place).Length() - radius);
    return room;
  };
  Vec2 best = center;
  float most = roomAt(best);
  if (most >= kEnough) return best;
  for (float x = kStep - size.x / 2; x < size.x / 2; x += kStep) {
    for (float y = kStep - size.y / 2; y < size.y / 2; y += kStep) {
      const Vec2 place = center + Vec2{x, y};
      if (const float room = roomAt(place); room > most) most = room, best = place;
    }
  }
  return best;
}

float GameFieldController::CircleRadius() const {
  return circleTemplate->Get<CircleCollider>()->radius * circleTemplate->LocalScale().x;
}

float GameFieldController::levelProgress() const {
  return hpTotal_ > 0 ? float(std::clamp(hpCurrent_ / hpTotal_, 0.0, 1.0)) : 0;
}

Ref<Circle> GameFieldController::SpawnCircle(Vec2 point) {
  Ref<Circle> circle = PoolManager::Get<Circle>(circleTemplate);
  circle->object->SetParent(circles, false);
  circle->object->SetLocalPosition(point);
  const double health = GetGrowed(circleHealthBase, circleGrowRules, levelCurrent_);
  hpTotal_ += health;
  hpCurrent_ += health;
  circle->object->SetActive(true);
  circle->SetHealth(health, health);
  circlesList_.push_back(circle);
  return circle;
}

void GameFieldController::CheckFirstStart() {
  if (DataManager::instance->GetBool("firstStarted")) return;
  DataManager::instance->SetBool("firstStarted", true);
  SpawnCircle(handPoint);
}

void GameFieldController::GenerateCircles() {
  const int count = Dice().Int(minBalls, maxBalls + 1);
  if (isSquare && circlesList_.empty()) GenerateCirclesSquare(count);
  else GenerateCirclesRadial(count);  // which leaves room for those that are there
  onLevelProgressChanged(levelProgress());
  SaveLevel();  // else a kill brings back what was left of the level before
}

// Rings around the middle, a little out of line, as far as the walls leave room. Each is walked in wide
// steps, so that circles stand all over the field. Sometimes that leaves too little room for the last: then
// all are laid out anew.
void GameFieldController::GenerateCirclesRadial(int count) {
  constexpr float kAtBottom = 0.3f, kFarthest = 10;
  constexpr int kTurn = 142;  // degrees: reaches every second one
  constexpr int kMostTries = 30;
  std::vector<Vec2> places;
  for (const Ref<Circle>& one : circlesList_) places.push_back(one->Place());
  const size_t first = places.size(), all = first + size_t(count);
  const float apart = CircleRadius() + circleOffset, border = CircleRadius() + borderOffset;
  const Vec2 most = size / 2 - Vec2{border, border};
  const auto jitter = [this] { return Dice().Float(-circleSpawnRandomOffset, circleSpawnRandomOffset); };
  for (int tries = 0; tries < kMostTries && places.size() < all; ++tries) {
    places.resize(first);
    for (float radius = 0.5f; radius < kFarthest; radius += apart) {
      for (int step = 0; step < 180 && places.size() < all; ++step) {
        const Vec2 offset{jitter(), jitter()};
        const float turn = Radians(float(step * kTurn % 360));
        const Vec2 aside = Vec2{std::cos(turn), std::sin(turn)} * radius + offset, place = center + aside;
        if (std::abs(aside.x) > most.x || aside.y > most.y || aside.y < kAtBottom - most.y) continue;
        if (std::ranges::any_of(places, [&](Vec2 other) { return (other - place).Length() < apart; }))
          continue;
        places.push_back(place);
      }
    }
  }
  if (places.empty()) places.push_back(center);
  for (size_t i = first; i < places.size(); ++i) SpawnCircle(places[i]);
}

// Rows from the top, the longer ones first. Each circle stands somewhere in a cell of its own.
void GameFieldController::GenerateCirclesSquare(int count) {
  const int rows = int(std::lround(std::sqrt(count)));
  for (int row = 0; row < rows; ++row) {
    const int inRow = count / rows + (row < count % rows);
    const Vec2 cell{size.x / float(inRow), size.y / float(rows)},
        room = cell / 2 - Vec2{CircleRadius(), CircleRadius()};
    for (int column = 0; column < inRow; ++column) {
      const Vec2 middle{cell.x * (float(column) + 0.5f) - size.x / 2,
                        size.y / 2 - cell.y * (float(row) + 0.5f)};
      SpawnCircle(center + middle + Vec2{Dice().Float(-room.x, room.x), Dice().Float(-room.y, room.y)});
    }
  }
}

void GameFieldController::LoadLevel() {
  for (const CircleData& one : DataManager::instance->LoadArray<CircleData>("levelCirclesMap")) {
    const Ref<Circle> circle = SpawnCircle({one.pos.x, one.pos.y});
    const double full = circle->healthCurrent();
    circle->SetHealth(std::clamp(ParseNumber(one.hp).value_or(1), 1.0, full), full);
  }
  if (circlesList_.empty()) {
    CheckFirstStart();
    return GenerateCircles();
  }
  hpCurrent_ = 0;
  for (const Ref<Circle>& one : circlesList_) hpCurrent_ += one->healthCurrent();
  hpTotal_ = std::max(hpCurrent_, DataManager::instance->LoadDouble("level_total_hp"));
  onLevelProgressChanged(levelProgress());
}

void GameFieldController::SaveLevel() {
  std::vector<CircleData> data;
  for (const Ref<Circle>& one : Alive()) {
    const Vec3 place = one->object->LocalPosition();
    data.push_back({{place.x, place.y, 0}, NumberText(one->healthCurrent())});
  }
  if (isResetInProgress_) data.clear();
  DataManager::instance->SaveArray(data, "levelCirclesMap");
  DataManager::instance->Save(hpTotal_, "level_total_hp");
}

void GameFieldController::HandleDamage(double damage) {
  hpCurrent_ -= damage;
  onLevelProgressChanged(levelProgress());
  if (!isResetInProgress_ && Alive().empty()) NewLevel();
}

void GameFieldController::AddLevel(int value) {
  constexpr int kLevelsForGem = 5;
  for (const Ref<Circle>& one : std::exchange(circlesList_, {})) one->object->SetActive(false);
  hpTotal_ = hpCurrent_ = 0;
  const int before = levelCurrent_;
  levelCurrent_ += value;
  DataManager::instance->SetInt("levelCurrent", levelCurrent_);
  KeepBestLevel();
  if (const int won = levelCurrent_ / kLevelsForGem - before / kLevelsForGem; won > 0)
    CurrencyController::instance->gems.Add(won);
  CurrencyController::instance->SaveCurrency();  // its circles don't come back, so their pay must stay
  onLevelUp(levelCurrent_);
  GenerateCircles();
}

// The hub's tile shows it. A new start doesn't lower it.
void GameFieldController::KeepBestLevel() {
  constexpr std::string_view kBest = "bestLevel";
  PlayerPrefsManager::SetInt(kBest, std::max(levelCurrent_ + 1, PlayerPrefsManager::GetInt(kBest)));
}

std::vector<Hit> GameFieldController::HitsAround(const Ref<Circle>& circle, Vec2 point, float range,
                                                 double damage) const {
  constexpr double kPart = 0.75, kLeast = 1;
  std::vector<Hit> hits{{circle, damage}};
  for (const Ref<Circle>& other : Alive()) {
    const float distance = (other->Place() - point).Length();
    if (other == circle || distance > range + CircleRadius()) continue;
    hits.push_back({other, std::max(kLeast, damage * kPart * double(1 - distance / range))});
  }
  return hits;
}

void GameFieldController::SpawnParticle(bool isDestroy, const Circle& circle) {
  const Ref<Particles> sparks = PoolManager::Get<Particles>(isDestroy ? particleDestroy : particleTap);
  sparks->color = circle.face->color;
  sparks->object->SetPosition(circle.object->Position());
  sparks->object->SetActive(true);
}

// --- Time away ---

void GameFieldController::SaveDateCurrent() {
  DataManager::instance->SetBool("wasShowingAdLastVisit", kivora::ads::IsShowingAd());
  DataManager::instance->Save(Date::At(App::Current().wallClock->UtcNow()), "datetimeLastVisited");
}

// What waits to be collected is counted anew when the player comes back without having taken it. The balls
// earn on meanwhile, so that time isn't.
void GameFieldController::Save() {
  SaveLevel();
  if (!UIController::instance || !UIController::instance->IsReturnWaiting()) return SaveDateCurrent();
  DataManager::instance->Save(Date::At(App::Current().wallClock->UtcNow() - away_), "datetimeLastVisited");
}

// At once: the next save would take this moment for the last visit.
void GameFieldController::OnPause(bool paused) { paused ? Save() : CheckLastVisit(); }

void GameFieldController::CheckLastVisit() {
  constexpr double kLeast = 5, kLeastAfterAd = 90;  // seconds: who only watched an ad wasn't away
  if (UIController::instance->IsTutorialPanelActive()) return;
  const Date last = DataManager::instance->LoadDateTime("datetimeLastVisited");
  const double away = App::Current().wallClock->UtcNow() - last.Seconds();
  const bool wasShowingAd = DataManager::instance->GetBool("wasShowingAdLastVisit");
  if (last.year <= 1 || away <= (wasShowingAd ? kLeastAfterAd : kLeast)) return;
  away_ = away;
  const Ref<BallsController> balls = BallsController::instance;
  UIController::instance->ShowPanelReturn(
      std::floor(std::min(away * balls->dpsTotal() * balls->multiplierGlobal.value(), kMost)));
}

void GameFieldController::TimeWarp(int hours) {
  const Ref<BallsController> balls = BallsController::instance;
  CurrencyController::instance->credits.Add(
      std::floor(balls->dpsTotal() * hours * 3600 * balls->multiplierGlobal.value()));
  CurrencyController::instance->credits.Save();
}

void GameFieldController::CountCollection() {
  constexpr int kForAd = 3;
  if (++collectCounter_ % kForAd == 0) kivora::ads::ShowInterstitial();
}

// --- A new start ---

void GameFieldController::ResetPlay() {
  if (std::exchange(isResetInProgress_, true)) return;
  onReset(true);
  const Ref<CurrencyController> money = CurrencyController::instance;
  money->income.Consume(money->income.count());
  money->credits.Consume(money->credits.count());
  BallsController::instance->ResetBalls();
  levelCurrent_ = 1;
  DataManager::instance->SetInt("levelCurrent", levelCurrent_);
  Save();
  onLevelUp(levelCurrent_);
  Run(SpinAway());
}

Routine GameFieldController::SpinAway() {
  constexpr float kSeconds = 5, kTurn = -30;  // degrees per second
  SoundController::instance->PlayReset();
  swirl->SetActive(true);
  for (float time = 0; time < kSeconds; time += Time().step) {
    for (const Ref<Object>& one : {circles, swirl}) {
      one->SetLocalScale(1 - time / kSeconds);
      one->SetLocalAngle(kTurn * time);
    }
    co_await NextFrame();
  }
  swirl->SetActive(false);
  circles->SetLocalScale(1);
  circles->SetLocalAngle(0);
  BallsController::instance->EndReset();
  isResetInProgress_ = false;
  onReset(false);
  levelCurrent_ = 0;
  NewLevel();
}

// --- Taps ---

// A finger hits as it comes down, and again while it rests; the mouse may move.
void InputController::OnFrame() {
  constexpr float kTrembles = 1.5f;  // pixels in a frame, also at rest
  for (const Finger& finger : Touches().Fingers()) {
    const bool hits = finger.wentDown || finger.moved.Length() < kTrembles || finger.id == Finger::kMouse;
    if (hits && !Touches().IsOverUi(finger.position)) Tap(finger);
  }
}

void InputController::Tap(const Finger& finger) {
  const Ref<Collider> touched = Space().At(finger.World().xy());
  const Ref<Circle> circle = touched ? touched->Get<Circle>() : nullptr;
  if (!circle) return;
  UIController::instance->EndTutorialPanel();
  const Ref<Upgradeable> tap = BallsController::instance->tap;
  const double damage = tap->damageCurrentBoosted();
  if (!tap->boosterSize.isActiveNow()) return circle->TapDamage(damage, finger.wentDown);
  const std::vector<Hit> hits = GameFieldController::instance->HitsAround(
      circle, circle->Place(), tap->boosterSize.currentMultiplier(), damage);
  for (const Hit& hit : hits) hit.circle->TapDamage(hit.damage, finger.wentDown);
}

REGISTER_RECORD(CirclePlace, x, y, z);
REGISTER_RECORD(CircleData, pos, hp);
REGISTER(Circle, body, face, ring, textHealth, gradient, colorTextFull, colorTextNormal, showAnimationTime,
         showAnimationCurve, sizeDamageCurve, colorImageDamaged, colorTextDamaged, timeColorDamaged);
REGISTER(GameFieldController, circleTemplate, particleTap, particleDestroy, circles, swirl, center, size,
         handPoint, circleHealthBase, circleGrowRules, minBalls, maxBalls, isSquare, borderOffset,
         circleOffset, circleSpawnRandomOffset, onLevelUp, onLevelProgressChanged, onReset, AddLevel);
REGISTER(InputController, touchDelay);

}  // namespace duzovovav
