#include "games/move_lines/point.h"

namespace line {

void PointCell::ShowEndOf(const Line& line) {
  point->color = ring->color = line.body->color;
  point->hole = line.lineType == LineType::init_line_2 ? point->radius * 0.45f : 0;
  point->sortingOrder = (line.IsMain() ? Line::kMainOrder : Line::kRestOrder) + 3;
  point->object->SetLocalPosition({0, line.IsMain() ? 0 : Line::kLowered, 0});
  if (std::exchange(isEnablePoint_, true)) return;
  point->object->SetActive(true);
  point->object->SetLocalScale(2);
  Tween::ScaleTo(point->object, 1, 0.3f);
}

void PointCell::ShowFree() {
  isEnablePoint_ = false;
  point->object->SetActive(false);
}

void PointCell::RingIn() {
  Tween::StopAll(ring->object);
  ring->object->SetActive(true);
  ring->object->SetLocalScale(2);
  Tween::ScaleTo(ring->object, 1, 0.2f);
}

void PointCell::RingOut() {
  Tween::StopAll(ring->object);
  Tween::ScaleTo(ring->object, 0, 0.2f)->Then([this] { HideRing(); });
}

REGISTER(PointCell, point, ring);

}  // namespace line
