#include "games/basketball/scenery.h"

#include "engine/draw/screen.h"
#include "games/basketball/run.h"

namespace Dunk {

void CourtView::Fit() {
  const Vec2 screen = App::Current().screen->Size();
  // Whole pixels, or the court would stand out beside what frames it.
  const float beside =
      std::max(0.0f, std::ceil((screen.x - widest * screen.y) / 2)) / std::max(screen.x, 1.0f);
  Ref<Camera> camera = Get<Camera>();
  camera->viewport = {beside, 0, 1 - 2 * beside, 1};
  if (ceiling) ceiling->SetPosition({0, camera->HalfHeight() - headHeight});
}

void BackgroundFit::OnLateFrame() {
  const Vec2 view = Camera::Main()->VisibleWorld().Size(), own = Get<SpriteView>()->sprite->WorldSize();
  object->SetLocalScale({view.x / own.x, view.y / own.y, 1});
}

void Blinker::OnStart() {
  Ref<GameplayController> game = GameplayController::instance;
  game->onDunk.Add(this, [this](bool isPerfect) { isPerf = isPerfect; });
  game->onPointsAdded.Add(this, &Blinker::Blink);
}

void Blinker::Blink(int points) {
  if (!isPerf) return;
  Ref<SpriteView> view = Get<SpriteView>();
  const float part = float(points) / float(GameplayController::instance->maxPointsForDunk());
  Tween::StopAll(view);
  view->color = Mix(_defaultColor, _blinkColor, part);
  Tween::ColorTo(view, _defaultColor, _blinkTime)->With(Ease::kLinear);
}

void Shadow::OnLateFrame() {
  const Vec3 place = followed->Position(), own = object->Position();
  object->SetPosition({place.x, own.y});
  object->SetLocalScale(scale_ * std::clamp(1 - (place.y - own.y) / maxHeight, 0.0f, 1.0f));
}

// --- The net ---

void Net::OnEnable() {
  for (int i = 0; i < kRounds; ++i) {
    const Vec2 edge = Mix(top, bottom, float(i) / (kRounds - 1));
    rounds_[i].rest = rounds_[i].now = {0, edge.y, edge.x};
    rounds_[i].speed = {};
  }
  Draw();
}

void Net::OnLateFrame() {
  if (Time().step == 0) return;
  Ref<Object> ball = checker->FindBall();
  for (int i = 1; i < kRounds; ++i) Pull(rounds_[i], ball);
  Draw();
}

void Net::Pull(Round& round, const Ref<Object>& ball) {
  Vec3 aim = round.rest;
  if (ball) {
    constexpr float kSlack = 0.04f, kDrawnDown = 0.22f;
    const float radius = ball->Get<Ball>()->Radius() + kSlack;
    const Vec3 place = object->ToLocal(ball->Position());
    const float above = round.now.y - place.y;
    if (std::abs(above) < radius) {
      aim.x = place.x;
      aim.z = std::max(aim.z, std::sqrt(radius * radius - above * above));
      round.now.z = std::max(round.now.z, aim.z);  // cords are not passed through
    }
    if (above < 0) aim.y -= kDrawnDown;
  }
  const float step = Time().step;
  round.speed = round.speed + ((aim - round.now) * stiffness - round.speed * damping) * step;
  round.now = round.now + round.speed * step;
}

// One cord that runs down and up in zigzags, so that its ways cross in the knots.
void Net::Draw() {
  std::vector<Vec2> points;
  auto knot = [&](int round, int column) {  // half meshes from the left
    const Vec3& at = rounds_[round].now;
    points.push_back({at.x + at.z * (float(column) / float(meshes) - 1), at.y});
  };
  for (int mesh = 0; mesh < meshes; ++mesh) {
    for (int round = 0; round < kRounds; ++round) knot(round, 2 * mesh + round % 2);
    for (int round = kRounds - 1; round >= 0; --round) knot(round, 2 * mesh + 2 - round % 2);
  }
  for (const Ref<Line>& line : cords) line->points = points;
}

REGISTER(CourtView, widest, ceiling, headHeight);
REGISTER(BackgroundFit);
REGISTER(Blinker, _blinkColor, _blinkTime);
REGISTER(Shadow, maxHeight, followed);
REGISTER(Upright);
REGISTER(Net, checker, cords, meshes, top, bottom, stiffness, damping);

}  // namespace Dunk
