#include "framework/wide_layout.h"

#include "engine/draw/screen.h"

namespace framework {

using namespace engine;

bool IsWideWindow() {
  constexpr float kLeastAspect = 1.5f;
  const Vec2 screen = App::Current().screen->Size();
  return screen.x >= kLeastAspect * screen.y;
}

namespace {

// Several may show parts of one texture: in a wide window the largest scale counts.
void KeepSharp(const Ref<Sprite>& sprite, bool isWide, float scale) {
  if (!sprite) return;
  float& zoom = sprite->texture->zoom;
  zoom = isWide ? std::max(zoom, scale) : 1;
}

}  // namespace

void WideLayout::OnCreate() {
  usual_ = {object->AnchoredPosition(), object->LocalScale().x, object->GetAnchors().size};
}

void WideLayout::Arrange() {
  const bool isWide = IsWideWindow();
  if (isWide == isWide_) return;
  isWide_ = isWide;
  const Place place = isWide ? Place{at, scale, size == Vec2() ? usual_.size : size} : usual_;
  object->SetAnchoredPosition(place.at);
  object->SetLocalScale(place.scale);
  if (object->HasRect()) {
    Anchors anchors = object->GetAnchors();
    anchors.size = place.size;
    object->SetAnchors(anchors);
  }
  for (const Ref<Image>& image : object->GetAllBelow<Image>()) KeepSharp(image->sprite, isWide, scale);
}

void WideView::OnCreate() {
  usualPlace_ = object->LocalPosition().xy();
  usualHalfHeight_ = Get<Camera>()->halfHeight;
  Arrange();  // before the canvases look through it
}

void WideView::Arrange() {
  const bool isWide = IsWideWindow();
  if (isWide == isWide_) return;
  isWide_ = isWide;
  const Vec2 place = isWide ? at : usualPlace_;
  object->SetLocalPosition({place.x, place.y, object->LocalPosition().z});
  Get<Camera>()->halfHeight = isWide ? halfHeight : usualHalfHeight_;
  for (const Ref<SpriteView>& view : Stage().FindAll<SpriteView>(true))
    KeepSharp(view->sprite, isWide, usualHalfHeight_ / halfHeight);
}

REGISTER(WideLayout, at, scale, size);
REGISTER(WideView, at, halfHeight);

}  // namespace framework
