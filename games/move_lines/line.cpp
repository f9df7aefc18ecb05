#include "games/move_lines/line.h"

namespace line {

void Line::Show(Edge newEdge, LineType type) {
  edge = newEdge;
  lineType = type;
  shadow->object->SetActive(type != LineType::goal_line);
  SetMain(true);
  OnLateFrame();
}

void Line::SetLook(Color color, bool isHollow) {
  body->color = color_ = color;
  hollow->object->SetActive(isHollow);
}

void Line::Grow(float delay) {
  grown_ = 0;
  Tween::Value(Ref<Shared>(this), 0, 1, 1, [this](float part) { grown_ = std::max(grown_, part); })
      ->With(Ease::kOutCirc)
      ->After(delay);
  OnLateFrame();
}

void Line::Bend(Vec2 middle) {
  Tween::StopAll(Ref<Shared>(this));
  isSpringing_ = false;
  grown_ = 1;
  middle_ = middle;
}

void Line::SpringBack() {
  if (!middle_ || isSpringing_) return;
  const Vec2 from = *middle_, rest = (PlaceOf(edge.a) + PlaceOf(edge.b)) / 2;
  isSpringing_ = true;
  Tween::Value(Ref<Shared>(this), 0, 1, springSeconds,
               [this, from, rest](float part) { middle_ = from + (rest - from) * part; })
      ->With(Ease::kOutElastic)
      ->Then([this] {
        isSpringing_ = false;
        middle_.reset();
      });
}

void Line::Swing() {
  constexpr float kWidth = 0.8f;
  const Vec2 a = PlaceOf(edge.a), b = PlaceOf(edge.b), way = (b - a) / Distance(a, b);
  Bend((a + b) / 2 + Vec2{-way.y, way.x} * kWidth);
  SpringBack();
}

void Line::SetMain(bool isMain) {
  isMain_ = isMain;
  body->color = isMain ? color_ : Mix(color_, kWhite, 0.4f);
  const int first = isMain ? kMainOrder : kRestOrder;
  shadow->sortingOrder = first;
  body->sortingOrder = first + 1;
  hollow->sortingOrder = gleam->sortingOrder = first + 2;
}

std::vector<Vec2> Line::Points() const {
  constexpr int kCurveSteps = 16;
  if (grown_ == 0) return {};
  const Vec2 a = PlaceOf(edge.a), b = a + (PlaceOf(edge.b) - a) * grown_;
  if (!middle_) return {a, b};
  if (!isSpringing_) return {a, *middle_, b};
  std::vector<Vec2> points;
  for (int i = 0; i <= kCurveSteps; ++i) {
    const float t = float(i) / kCurveSteps;
    const Vec2 first = a + (*middle_ - a) * t, second = *middle_ + (b - *middle_) * t;
    points.push_back(first + (second - first) * t);
  }
  return points;
}

void Line::OnLateFrame() {
  const std::vector<Vec2> points = Points();
  std::vector<Vec2> lower = points;
  for (Vec2& point : lower) point.y += kLowered;
  shadow->points = lower;
  body->points = hollow->points = isMain_ ? points : lower;
  body->width = shadow->width = width;
  hollow->width = width * 0.35f;
}

void Line::ShineAt(float wayOfBeam) {
  constexpr float kHalf = 0.9f;
  const Vec2 a = PlaceOf(edge.a), way = PlaceOf(edge.b) - a;
  const float start = WayOfBeam(a), speed = WayOfBeam(way);  // never 0 between two points of the grid
  const float first = (wayOfBeam - kHalf - start) / speed, last = (wayOfBeam + kHalf - start) / speed;
  const float from = std::max(std::min(first, last), 0.0f), to = std::min(std::max(first, last), 1.0f);
  gleam->object->SetActive(from < to);
  gleam->width = width;
  gleam->points = {a + way * from, a + way * to};
}

REGISTER(Line, body, shadow, hollow, gleam, width, springSeconds);

}  // namespace line
