#include "games/merge_defence/battle/node.h"

#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/sounds.h"

namespace cardefender {

void Pop(const Ref<Object>& object, float from) {
  Tween::FinishAll(object);
  object->SetLocalScale(from);
  Tween::ScaleTo(object, 1, Durations::DurationTimeScale)->With(Ease::kOutBack);
}

// --- Boxes ---

void BoxBehaviour::SetLook(BoxId id) { _SpriteBox->sprite = Icon("boxes", id); }

void BoxBehaviour::SetPosition(Vec2 position) {
  constexpr float kHeight = 3, kSquash = 0.15f;
  Tween::StopAll(object);
  isReady_ = false;
  object->SetLocalScale(1);
  object->SetPosition(position + Vec2{0, kHeight});
  Tween::MoveTo(object, position, Durations::DurationDrop)->With(Ease::kInQuad)->Then([this] {
    isReady_ = true;
    PlayAudioSound(SoundId::BoxAppear);
    object->SetLocalScale({1 + kSquash, 1 - kSquash, 1});
    Tween::ScaleTo(object, 1, Durations::DurationScale)->With(Ease::kOutBack);
  });
}

// A hint may have opened it under the finger.
void BoxBehaviour::TouchHit() {
  if (isReady_ && IsActive()) GameManager::InstanceAwake()->UnBox(this);
}

// --- Cells ---

void NodeGridComponent::Show(bool isOpen, bool isFront) {
  object->SetActive(isOpen);
  front->SetActive(isFront);
}

void NodeGridComponent::SetAway(int unitLevel) {
  back->SetActive(unitLevel > 0);
  if (unitLevel > 0) ghost->sprite = Picture(Join("units/Item_", unitLevel));
}

REGISTER(BoxBehaviour, _SpriteBox);
REGISTER(NodeGridComponent, back, front, outline, ghost);

}  // namespace cardefender
