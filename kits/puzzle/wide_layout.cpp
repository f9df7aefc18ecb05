#include "kits/puzzle/wide_layout.h"

#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"

namespace puzzle {

void WideLayout::OnCreate() {
  usual_ = {object->AnchoredPosition(), object->LocalScale().x, object->GetAnchors().size};
}

void WideLayout::Arrange() {
  constexpr float kLeastAspect = 1.5f;
  const Vec2 screen = App::Current().screen->Size();
  const bool isWide = screen.x >= kLeastAspect * screen.y;
  if (isWide == isWide_) return;
  isWide_ = isWide;
  const Place place = isWide ? Place{at, scale, size == Vec2() ? usual_.size : size} : usual_;
  object->SetAnchoredPosition(place.at);
  object->SetLocalScale(place.scale);
  if (object->HasRect()) object->SetSize(place.size);
  for (const Ref<Image>& image : object->GetAllBelow<Image>()) {
    if (!image->sprite) continue;
    float& enlarged = image->sprite->texture->enlarged;  // keeps it sharp
    enlarged = isWide ? std::max(enlarged, scale) : 1;
  }
}

REGISTER(WideLayout, at, scale, size);

}  // namespace puzzle
