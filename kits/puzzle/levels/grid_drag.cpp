#include "kits/puzzle/levels/grid_drag.h"

namespace puzzle {

void GridDrag::OnPress(const Touch& touch) {
  constexpr float kSwell = 0.06f, kSeconds = 0.2f;
  if (glide_) glide_->Finish();  // what is taken on its way has arrived
  home_ = object->AnchoredPosition();
  grip_ = home_ - touch.LocalOn(*object->Parent());
  isHeld_ = CanMove();
  if (isHeld_) Tween::PunchScale(object, object->LocalScale() * kSwell, kSeconds, 1);
  else glide_ = Tween::Refuse(object);
}

bool GridDrag::CanMove() const {
  constexpr float kFar = 1000;
  const Vec2 ways[] = {{kFar, 0}, {-kFar, 0}, {0, kFar}, {0, -kFar}};
  return std::ranges::any_of(ways, [&](Vec2 way) { return Distance(Within(home_ + way), home_) > 1; });
}

void GridDrag::Follow(const Touch& touch) {
  object->SetAnchoredPosition(Within(touch.LocalOn(*object->Parent()) + grip_));
}

void GridDrag::OnFrame() {
  if (isHeld_) Follow(Touches().Pointer());
}

void GridDrag::OnRelease(const Touch& touch) {
  if (!std::exchange(isHeld_, false)) return;
  if (touch.isCancelled) return GlideTo(home_);
  Follow(touch);
  GlideTo(LetGoAt(object->AnchoredPosition()));
}

void GridDrag::OnDisable() {
  if (std::exchange(isHeld_, false)) object->SetAnchoredPosition(home_);
}

void GridDrag::GlideTo(Vec2 place) {
  if (glide_) glide_->Stop();
  glide_ = Tween::MoveAnchoredTo(object, place, glideSeconds)->With(Ease::kOutCubic);
}

REGISTER(GridDrag, glideSeconds);

}  // namespace puzzle
