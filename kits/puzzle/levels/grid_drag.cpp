#include "kits/puzzle/levels/grid_drag.h"

namespace puzzle {

void GridDrag::OnPress(const Touch& touch) {
  if (glide_) glide_->Finish();  // what is taken on its way has arrived
  home_ = object->AnchoredPosition();
  grip_ = home_ - touch.LocalOn(*object->Parent());
  isHeld_ = true;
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
