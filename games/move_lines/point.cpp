#include "games/move_lines/point.h"

namespace line {

void PointCell::ShowEndOf(const Line& line) {
  const float alpha = isEnablePoint_ ? point->color.a : 0;  // it may still fade in
  point->color = ring->color = line.body->color;
  point->color.a = alpha;
  point->sortingOrder = (line.IsMain() ? Line::kMainOrder : Line::kRestOrder) + 3;
  point->object->SetLocalPosition({0, line.IsMain() ? 0 : Line::kLowered, 0});
  if (std::exchange(isEnablePoint_, true)) return;
  point->object->SetActive(true);
  point->object->SetLocalScale(3);
  Tween::ScaleTo(point->object, 1, 0.5f);
  Tween::StopAll(point);
  Tween::FadeTo(point, 1, 1);
}

void PointCell::ShowFree() {
  isEnablePoint_ = false;
  point->object->SetActive(false);
}

void PointCell::ScaleRing(float from, float to, float seconds) {
  Tween::StopAll(ring->object);
  ring->object->SetActive(true);
  ring->object->SetLocalScale(from);
  ring->color.a = 1;
  Tween::ScaleTo(ring->object, to, seconds)->Then([this, to] {
    if (to != 1) HideRing();
  });
}

void PointCell::ScaleRingIn() { ScaleRing(2, 1, 0.2f); }
void PointCell::ScaleRingZero() { ScaleRing(1, 0, 1); }
void PointCell::ScaleRingOut() {
  ScaleRing(1, 2, 0.2f);
  Tween::FadeTo(ring, 0, 0.2f);
}

REGISTER(PointCell, point, ring);

}  // namespace line
