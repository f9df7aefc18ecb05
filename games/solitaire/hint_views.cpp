#include "games/solitaire/hint_views.h"

#include "games/solitaire/card.h"

namespace SolitaireVelisk {

void CardGlow::SetGlow(bool isGlow, float seconds, float reach) {
  if (designedHeight_ == 0) designedHeight_ = object->Size().y;
  object->SetActive(false);  // ends the time of the last glow
  if (!isGlow) return;
  object->SetSize({object->Size().x, designedHeight_ + reach});
  object->SetActive(true);
  After(seconds, [this] { object->SetActive(false); });
}

Image& CardDummyVisual::Slot(int index) {
  if (slots_.empty()) {
    slots_.push_back(_image);
    while (slots_.size() < kMostCards) slots_.push_back(_image->object->Copy(object)->Get<Image>());
  }
  return *slots_.at(size_t(index));
}

void CardDummyVisual::Play(const std::vector<Ref<Card>>& run, Vec2 to) {
  const Vec2 from = run.front()->GetRest().at;
  for (int i = 0; i < kMostCards; ++i) {
    const bool isUsed = i < int(run.size());
    Slot(i).object->SetActive(isUsed);
    if (!isUsed) continue;
    Slot(i).sprite = run[size_t(i)]->sprite();
    Slot(i).object->SetLocalPosition(Vec3(run[size_t(i)]->GetRest().at - from));
  }
  Start(from, to);
}

void CardDummyVisual::Play(const Ref<Sprite>& back, Vec2 from, Vec2 to) {
  for (int i = 0; i < kMostCards; ++i) Slot(i).object->SetActive(i == 0);
  Slot(0).sprite = back;
  Slot(0).object->SetLocalPosition({});
  Start(from, to);
}

// A flight that is under way goes on between the new points.
void CardDummyVisual::Start(Vec2 from, Vec2 to) {
  _v1 = from;
  _v2 = to;
  if (object->IsActive()) return;
  if (!_group) _group = object->GetBelow<Group>();
  _group->alpha = 0;
  object->SetLocalPosition(Vec3(from));
  object->SetActive(true);
  Run(Fly());
}

Routine CardDummyVisual::Fly() {
  for (float passed = 0; passed < _duration; passed += Time().step) {
    _group->alpha = std::min(passed / _fadeTime, 1.0f);
    object->SetLocalPosition(Vec3(MixUnclamped(_v1, _v2, _curve.At(passed / _duration))));
    co_await NextFrame();
  }
  object->SetLocalPosition(Vec3(_v2));
  for (float passed = 0; passed < _fadeTime; passed += Time().step) {
    _group->alpha = 1 - passed / _fadeTime;
    co_await NextFrame();
  }
  object->SetActive(false);
}

REGISTER(CardGlow);
REGISTER(CardDummyVisual, _image, _group, _duration, _fadeTime, _curve);

}  // namespace SolitaireVelisk
