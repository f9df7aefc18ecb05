#include "games/pie_slices/slice.h"

namespace slices {

// What hangs in a sixth's first child hangs down on the screen, whichever way the sixth points: its lip.
void Slice::ApplyAngle(int newAngle) {
  angle = newAngle;
  for (int i = 0; i < object->ChildCount(); ++i) {
    const Ref<Object> sixth = object->Child(i), below = sixth->Child(0);
    const float turn = float(angle + i) * 60;
    sixth->SetLocalAngle(turn);
    below->SetLocalAngle(-turn);
    below->Child(0)->SetLocalAngle(turn);
  }
}

void Slice::SetSprite(const Ref<Sprite>& skin) {
  for (const Ref<Image>& face : faces) face->sprite = skin;
  for (const Ref<Image>& lip : lips) lip->sprite = skin;
}

void Slice::AddScoreEffect(const Ref<Object>& front) {
  for (const Ref<Object>& point : addScoreTrs) ShowLabel(addScorePrefab, front, point->Position(), 80);
}

void Slice::Burst(float delay) { Run(Bursting(delay)); }

Routine Slice::Bursting(float delay) {
  if (delay > 0) co_await Seconds(delay);
  SetSprite(flash);
  for (const Ref<Image>& face : faces) face->color = flashColor;
  for (const Ref<Image>& lip : lips) lip->color = flashLip;
  object->SetLocalScale(1.06f);
  co_await Seconds(0.08);
  Tween::ScaleTo(object, 0, 0.16f)->With(Ease::kInQuad);
  co_await Seconds(0.16);
  object->Destroy();
}

Ref<Object> ShowLabel(const Ref<Object>& label, const Ref<Object>& parent, Vec3 world, float rise) {
  constexpr float kRiseSeconds = 0.3f, kLifeSeconds = 2;
  Ref<Object> copy = label->CopyAt(world, parent);
  Tween::MoveAnchoredTo(copy, copy->AnchoredPosition() + Vec2{0, rise}, kRiseSeconds)->With(Ease::kOutQuad);
  Tween::Pause(copy, kLifeSeconds)->Then([copy] { copy->Destroy(); });
  return copy;
}

REGISTER_ENUM(Slice::Type, Slice1, Slice2, Slice3);
REGISTER(Slice, type, faces, lips, addScoreTrs, addScorePrefab, flash, flashColor, flashLip);

}  // namespace slices
