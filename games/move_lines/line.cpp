#include "games/move_lines/line.h"

namespace line {
namespace {

constexpr int kCurveSteps = 16;
constexpr Vec2 kLower{0, -0.1f};

}  // namespace

void Line::Show(Edge newEdge, LineType type, Color color) {
  edge = newEdge;
  lineType = type;
  body->color = color;
  OnLateFrame();
}

void Line::Grow(float delay) {
  grown_ = 0;
  After(delay, [this] {
    Tween::Value(Ref<Shared>(this), 0, 1, 0.6f, [this](float part) {
      grown_ = std::max(grown_, part);
    })->With(Ease::kOutCirc);
  });
  OnLateFrame();
}

void Line::Bend(Vec2 middle) {
  grown_ = 1;
  middle_ = middle;
}

void Line::SpringBack(Vec2 from) {
  const Vec2 rest = (PlaceOf(edge.a) + PlaceOf(edge.b)) / 2;
  isSpringing_ = true;
  middle_ = from;
  Tween::Value(Ref<Shared>(this), 0, 1, springSeconds,
               [this, from, rest](float part) { middle_ = from + (rest - from) * part; })
      ->With(Ease::kOutElastic)
      ->Then([this] {
        isSpringing_ = false;
        middle_.reset();
      });
}

void Line::SetMain(bool isMain) {
  isMain_ = isMain;
  body->sortingOrder = isMain ? 10 : 8;
  shadow->sortingOrder = isMain ? 9 : 7;
}

void Line::OnLateFrame() {
  const Vec2 a = PlaceOf(edge.a), end = PlaceOf(edge.b), b = a + (end - a) * grown_;
  std::vector<Vec2> points{a};
  if (middle_ && isSpringing_) {
    for (int i = 1; i < kCurveSteps; ++i) {
      const float t = float(i) / kCurveSteps;
      const Vec2 first = a + (*middle_ - a) * t, second = *middle_ + (b - *middle_) * t;
      points.push_back(first + (second - first) * t);
    }
  } else if (middle_) {
    points.push_back(*middle_);
  }
  points.push_back(b);
  std::vector<Vec2> lower = points;
  for (Vec2& point : lower) point = point + kLower;
  body->width = shadow->width = width;
  body->points = isMain_ ? points : lower;
  shadow->points = lower;
}

REGISTER(Line, body, shadow, width, springSeconds);

}  // namespace line
