#include "games/colour_gates/tests/pilot.h"

#include "games/colour_gates/ball.h"
#include "games/colour_gates/movers.h"
#include "games/colour_gates/parts.h"
#include "games/colour_gates/run.h"

namespace zorvane {

namespace {

constexpr float kTick = 0.05f, kCell = 0.05f;            // seconds, units
constexpr int kHorizon = 120, kCells = 320, kAges = 50;  // ticks, places, ticks since a tap
constexpr int kBetweenTaps = 4;                          // ticks
constexpr float kCourseSpeed = 2.306f;                   // units per second, in the split mode

// The ball is free along one line only: up and down, or apart in the split mode.
struct Motion {
  Vec2 line, drift;   // its direction; what the ball does besides, in units per second
  float power, pull;  // speed after a tap, and what slows it
  float way;          // where the course goes on: 1 or -1 along the line, 0 when it comes by itself
  bool isSplit = false;

  float After(float tap, float age) const {  // physics moves after it has slowed
    const float at = tap + power * age - pull * age * (age + Clock::kPhysicsStep) / 2;
    return isSplit ? std::max(0.0f, at) : at;
  }
};

Motion MotionOf(const GameController& run, const PlayerController& ball) {
  const float gravity = 9.81f * ball.Get<Body>()->gravityScale;
  switch (run.gameMode) {
    case GameMode::kFlyMode:
      return {{0, 1}, {ball.velocityX, 0}, ball.velocityY, gravity, 0};
    case GameMode::kSplitMode:
      return {{1, 0}, {}, ball.jumpPower, -ball.velocityX, 0, true};
    case GameMode::kReservedMode:
      return {{0, 1}, {}, ball.jumpPower, gravity, -1};
    default:
      return {{0, 1}, {}, ball.jumpPower, gravity, 1};
  }
}

// --- How the course will stand ---

std::vector<Vec2> OutlineOf(const Ref<Collider>& collider) {
  if (Ref<PolygonCollider> polygon = collider.As<PolygonCollider>()) return polygon->points;
  if (Ref<BoxCollider> box = collider.As<BoxCollider>()) {
    const Vec2 half = box->size / 2;
    return {-half, {half.x, -half.y}, half, {-half.x, half.y}};
  }
  return {{0, 0}};
}

Vec2 PlaceAfter(const MovingObject& mover, float seconds) {
  Vec2 here = mover.object->LocalPosition().xy();
  int next = mover.currentWaypoint;
  for (float way = mover.moveSpeed * seconds; !mover.waypoints.empty() && way > 1e-4f;) {
    const Vec2 there = MoveTowards(here, mover.PlaceOf(next), way);
    way -= Distance(here, there) + 1e-5f;
    here = there;
    if (here != mover.PlaceOf(next)) break;
    next += mover.isReverse ? 1 : -1;
    const int count = int(mover.waypoints.size());
    if (next >= 0 && next < count) continue;
    next = (next + count) % count;
    here = mover.PlaceOf(next);
  }
  return here;
}

// A part that the ball may not touch.
class Danger {
 public:
  explicit Danger(const Obstacle& part) : mover_(part.object->GetAbove<MovingObject>()) {
    const Ref<Collider> collider = part.Get<Collider>();
    if (Ref<CircleCollider> circle = collider.As<CircleCollider>()) rim = circle->radius;
    Matrix own = part.object->WorldMatrix();
    if (mover_) own = mover_->object->WorldMatrix().Inverse() * own;
    for (Vec2 point : OutlineOf(collider)) points_.push_back((own * Vec3(point)).xy());
  }
  float rim = 0;

  std::vector<Vec2> After(float seconds, Vec2 courseSpeed) const {
    Matrix place;
    if (mover_) {
      const Object& object = *mover_->object;
      const Vec3 turn{0, 0, object.LocalAngle() + mover_->rotateSpeed * seconds};
      place = object.Parent()->WorldMatrix() *
              Matrix::Of(PlaceAfter(*mover_, seconds), turn, object.LocalScale());
    }
    std::vector<Vec2> points;
    for (Vec2 point : points_) points.push_back((place * Vec3(point)).xy() + courseSpeed * seconds);
    return points;
  }

 private:
  Ref<MovingObject> mover_;
  std::vector<Vec2> points_;  // as the mover sees them, or the world
};

bool Touches(const std::vector<Vec2>& outline, Vec2 at, float radius) {
  bool isInside = false;
  for (size_t i = 0, before = outline.size() - 1; i < outline.size(); before = i++) {
    const Vec2 a = outline[before], b = outline[i], side = b - a;
    const float part = std::clamp(Dot(at - a, side) / std::max(side.LengthSquared(), 1e-9f), 0.0f, 1.0f);
    if (Distance(at, a + side * part) < radius) return true;
    if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + side.x * (at.y - a.y) / side.y) isInside = !isInside;
  }
  return isInside;
}

// Which places along the line are free in each tick.
class Forecast {
 public:
  Forecast(const GameController& run, const PlayerController& ball, const Motion& motion, float margin)
      : low_(Dot(ball.object->Position().xy(), motion.line) - kCells / 2 * kCell),
        free_(size_t(kHorizon + 1) * kCells, 1) {
    const Vec2 place = ball.object->Position().xy(), across = place - motion.line * Dot(place, motion.line);
    const Vec2 courseSpeed = motion.isSplit ? Vec2{0, -kCourseSpeed} : Vec2();
    for (const Ref<Obstacle>& part : Stage().FindAll<Obstacle>()) {
      const Ref<Block> block = part.As<Block>();
      if (!part->IsOfCourse() || (block && block->colorIndex == ball.colorIndex)) continue;
      const Danger danger(*part);
      const float reach = ball.Get<CircleCollider>()->radius + margin + danger.rim;
      for (int tick = 0; tick <= kHorizon; ++tick) {
        const std::vector<Vec2> outline = danger.After(float(tick) * kTick, courseSpeed);
        const Vec2 base = across + motion.drift * (float(tick) * kTick);
        Close(tick, outline, base, motion.line, reach);
        if (motion.isSplit) Close(tick, outline, base, -motion.line, reach);
      }
    }
    const Rect view = run.mainCamera->VisibleWorld();
    const float rocks = run.gameMode == GameMode::kFlyMode ? 1.4f : 0.5f, far = 1000;
    if (motion.isSplit) Keep(0, 2.2f);
    else
      Keep(view.Min().y + rocks - (motion.way < 0 ? far : 0),
           view.Max().y - rocks + (motion.way > 0 ? far : 0));
  }

  int CellOf(float at) const { return std::clamp(int(std::lround((at - low_) / kCell)), 0, kCells - 1); }
  float PlaceOf(int cell) const { return low_ + float(cell) * kCell; }
  bool IsFree(int tick, float at) const { return free_[size_t(tick) * kCells + size_t(CellOf(at))]; }

 private:
  void Close(int tick, const std::vector<Vec2>& outline, Vec2 base, Vec2 line, float reach) {
    const Vec2 across{line.y, line.x};
    float from = 1e9f, to = -1e9f, near = 1e9f, far = -1e9f;
    for (Vec2 point : outline) {
      from = std::min(from, Dot(point, line)), to = std::max(to, Dot(point, line));
      near = std::min(near, Dot(point - base, across)), far = std::max(far, Dot(point - base, across));
    }
    if (near > reach || far < -reach) return;
    for (int cell = CellOf(from - reach); cell <= CellOf(to + reach); ++cell) {
      char& isFree = free_[size_t(tick) * kCells + size_t(cell)];
      if (isFree && Touches(outline, base + line * PlaceOf(cell), reach)) isFree = 0;
    }
  }
  void Keep(float from, float to) {
    for (size_t i = 0; i < free_.size(); ++i) {
      const float at = PlaceOf(int(i % kCells));
      if (at < from - kCell || at > to) free_[i] = 0;
    }
  }
  float low_;
  std::vector<char> free_;
};

// --- What can be reached ---

struct Step {
  int before = -1;  // in the tick before
  int age = 0;      // ticks since the last tap
  int tap = -1;     // the cell of that tap; -1: the one before the plan
  bool isTap = false;
  float gain = 0;  // of all steps until now: it pays to come early
};

struct Way {
  bool isSafe = false;
  int firstTap = -1;  // tick
};

Way FindWay(const GameController& run, const PlayerController& ball, float margin) {
  const Motion motion = MotionOf(run, ball);
  const Forecast forecast(run, ball, motion, margin);
  const Vec2 place = ball.object->Position().xy();
  const float start = Dot(place, motion.line), speed = Dot(ball.Get<Body>()->Velocity(), motion.line);
  const float firstAge = std::max(0.0f, (motion.power - speed) / motion.pull);
  const float firstTap =
      start - (motion.power * firstAge - motion.pull * firstAge * (firstAge + Clock::kPhysicsStep) / 2);

  // Behind the next changer nobody knows the colour.
  float changer = 1e9f;
  for (const Ref<ColorBall>& one : Stage().FindAll<ColorBall>()) {
    const float away = (one->object->Position().y - place.y) * (motion.way < 0 ? -1.0f : 1.0f);
    if (away > 0) changer = std::min(changer, away);
  }
  const int last = motion.isSplit
                       ? int(std::clamp((changer - 0.4f) / kCourseSpeed / kTick, 1.0f, float(kHorizon)))
                       : kHorizon;

  auto placeOf = [&](const Step& step, int tick) {
    if (step.tap < 0) return motion.After(firstTap, firstAge + float(tick) * kTick);
    return motion.After(forecast.PlaceOf(step.tap), float(step.age) * kTick);
  };
  const float middle = motion.isSplit ? 0 : run.mainCamera->object->Position().y;
  auto gainOf = [&](float at) {
    return motion.way == 0 ? -std::abs(at - middle) : motion.way * (at - start);
  };
  auto isThere = [&](const Step& step, int tick) {
    return motion.way != 0 && gainOf(placeOf(step, tick)) > changer - 0.25f;
  };

  std::vector<std::vector<Step>> steps(size_t(last) + 1);
  steps[0].push_back({});
  int end = 0, best = 0;
  for (int tick = 0; tick <= last && !steps[size_t(tick)].empty(); ++tick) {
    end = tick;
    const auto there =
        std::ranges::find_if(steps[size_t(tick)], [&](const Step& step) { return isThere(step, tick); });
    best = int(there - steps[size_t(tick)].begin());
    if (there != steps[size_t(tick)].end() || tick == last) break;
    std::vector<int> known(size_t(kAges + 1) * kCells, -1);
    std::vector<Step>& next = steps[size_t(tick) + 1];
    auto add = [&](Step step) {
      const float at = placeOf(step, tick + 1);
      if (!forecast.IsFree(tick + 1, at)) return;
      step.gain += gainOf(at);
      if (step.tap < 0) return next.push_back(step);
      int& same = known[size_t(std::min(step.age, kAges)) * kCells + size_t(step.tap)];
      if (same < 0) same = int(next.size()), next.push_back(step);
      else if (next[size_t(same)].gain < step.gain) next[size_t(same)] = step;
    };
    for (int i = 0; i < int(steps[size_t(tick)].size()); ++i) {
      const Step step = steps[size_t(tick)][size_t(i)];
      add({i, step.age + 1, step.tap, false, step.gain});
      const float age = step.tap < 0 ? firstAge / kTick + float(tick) : float(step.age);
      if (age >= kBetweenTaps) add({i, 1, forecast.CellOf(placeOf(step, tick)), true, step.gain});
    }
  }
  const std::vector<Step>& ends = steps[size_t(end)];
  Way way{end == last || best < int(ends.size())};
  if (best == int(ends.size())) best = int(std::ranges::max_element(ends, {}, &Step::gain) - ends.begin());
  for (int tick = end; tick > 0; --tick) {
    const Step& step = steps[size_t(tick)][size_t(best)];
    if (step.isTap) way.firstTap = tick - 1;
    best = step.before;
  }
  return way;
}

}  // namespace

bool Pilot::WantsTap() {
  constexpr double kThinksAgain = 0.6;
  Ref<PlayerController> ball = PlayerController::instance;
  Ref<GameController> run = GameController::instance;
  if (!ball || !run || run->gameState != GameState::kRunning) return false;
  if (ball->IsWaiting()) return true;
  const double now = Time().now;
  if (now >= planUntil_ || ball->colorIndex != color_) {
    Way way;
    for (float margin : {0.2f, 0.12f, 0.05f}) {
      if (!way.isSafe) way = FindWay(*run, *ball, margin);
    }
    nextTap_ = way.firstTap < 0 ? -1 : now + way.firstTap * kTick + hand_.Float(-error, error);
    planUntil_ = now + kThinksAgain;
    color_ = ball->colorIndex;
  }
  constexpr double kHand = 1.5 / 60;  // a press counts in the next frame
  if (nextTap_ < 0 || now + kHand < nextTap_) return false;
  planUntil_ = now;  // from where this tap really leads
  return true;
}

}  // namespace zorvane
