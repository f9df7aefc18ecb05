#include "games/pie_slices/slot.h"

namespace slices {

void Slot::Receive(const Ref<Slice>& slice) {
  slice->object->SetParent(Inside());
  slice->object->SetAnchoredPosition({0, 0});
  slice->object->SetLocalScale(1);
  slices.push_back(slice);
}

void Slot::AddScoreEffect() {
  if (slices.empty()) return;
  After(0.3, [this, text = Join("+", slices.size())] {
    ShowLabel(addScorePrefab, object->Parent(), Inside()->Position(), 0)->Get<Text>()->text = text;
  });
}

void Slot::Explode(float delay) {
  constexpr float kBeat = 0.025f, kEffectSeconds = 0.5f;
  for (int place = 0, count = 0; place < kSixths; ++place) {
    if (!isFilled[size_t(place)]) continue;
    After(delay + kBeat * float(count++), [this, place] {
      Ref<Object> effect = sliceExplosion->CopyAt(Inside()->Child(place)->Position(), object->Parent());
      Tween::Pause(effect, kEffectSeconds)->Then([effect] { effect->Destroy(); });
    });
  }
  for (size_t i = 0; i < slices.size(); ++i) slices[i]->Burst(delay + kBeat * float(i));
  slices.clear();
  isFilled = {};
}

void Slot::Clear() {
  for (const Ref<Slice>& slice : slices) slice->object->Destroy();
  slices.clear();
  isFilled = {};
}

std::vector<SliceData> Slot::GetData() const {
  std::vector<SliceData> pieces;
  for (const Ref<Slice>& slice : slices) pieces.push_back({slice->type, slice->angle});
  return pieces;
}

void Slot::SetData(const std::vector<SliceData>& pieces, const std::function<Ref<Slice>(const Turn&)>& make) {
  Clear();
  for (const SliceData& piece : pieces) {
    Take(piece, isFilled);
    Receive(make(piece));
  }
}

void Slot::SetSliceSprite(const Ref<Sprite>& skin) {
  for (const Ref<Slice>& slice : slices) slice->SetSprite(skin);
}

REGISTER(Slot, anim, addScorePrefab, sliceExplosion, onChosen);

}  // namespace slices
