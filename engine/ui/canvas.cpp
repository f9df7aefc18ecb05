#include "engine/ui/canvas.h"

#include "engine/app.h"
#include "engine/draw/screen.h"
#include "engine/ui/layout.h"

namespace engine {

namespace {

PerApp<std::vector<Ref<Canvas>>> activeCanvases;

float Scale(const Canvas& canvas, Vec2 screen) {
  float byWidth = screen.x / canvas.reference.x, byHeight = screen.y / canvas.reference.y;
  switch (canvas.fit) {
    case Canvas::Fit::kExpand:
    case Canvas::Fit::kLetterbox:
      return std::min(byWidth, byHeight);
    case Canvas::Fit::kWidth:
      return byWidth;
    case Canvas::Fit::kHeight:
      return byHeight;
    case Canvas::Fit::kMix:
      return std::exp2(Mix(std::log2(byWidth), std::log2(byHeight), canvas.match));
    case Canvas::Fit::kPixels:
      return 1;
  }
  return 1;
}

}  // namespace

void Canvas::OnEnable() { activeCanvases->push_back(this); }
void Canvas::OnDisable() { std::erase(*activeCanvases, Ref<Canvas>(this)); }

bool Canvas::IsRoot() const {
  Ref<Object> parent = object->Parent();
  return !parent || !parent->GetAbove<Canvas>();
}

void Canvas::Fill() {
  if (!IsRoot()) return;
  const Screen& screen = *App::Current().screen;
  Vec2 pixels = screen.Size();
  if (camera) pixels = pixels * camera->viewport.Size();
  pixelsPerUnit_ = Scale(*this, pixels);
  Vec2 size = fit == Fit::kLetterbox ? reference : pixels / pixelsPerUnit_;
  float scale = pixelsPerUnit_;
  Vec3 middle(pixels / 2);
  if (camera) {
    if (worldUnit > 0) {
      camera->halfHeight = pixels.y / pixelsPerUnit_ * worldUnit / 2;
      camera->minHalfWidth = 0;
    }
    scale = worldUnit > 0 ? worldUnit : 2 * camera->HalfHeight() * pixelsPerUnit_ / pixels.y;
    middle = Vec3(camera->object->Position().xy(), -distance);
  }
  object->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, size});
  object->SetLocalScale({scale, scale, scale});
  object->SetPosition(middle);
}

void LayOutCanvases() {
  // The sizes of inner layouts count outside, outer ones give inner ones their width, and some move cameras.
  for (const bool innerFirst : {true, false, true}) {
    for (const Ref<Canvas>& canvas : std::vector<Ref<Canvas>>(*activeCanvases)) {
      if (canvas) canvas->Fill();
    }
    Layout::ArrangeAll(innerFirst);
  }
}

float Group::AlphaOf(const Object& object) {
  float alpha = 1;
  for (Ref<Object> o(const_cast<Object*>(&object)); o; o = o->Parent()) {
    Ref<Group> group = o->Get<Group>();
    if (!group || !group->IsEnabled()) continue;
    alpha *= group->alpha;
    if (group->ignoresParents) break;
  }
  return alpha;
}
bool Group::IsInteractable(const Object& object) {
  for (Ref<Object> o(const_cast<Object*>(&object)); o; o = o->Parent()) {
    Ref<Group> group = o->Get<Group>();
    if (!group || !group->IsEnabled()) continue;
    if (!group->isInteractable) return false;
    if (group->ignoresParents) break;
  }
  return true;
}

void Mask::Draw(Painter& painter, Color) {
  if (shape) painter.PushMask(*shape, object->WorldMatrix(), object->LocalRect(), inverted);
  else painter.PushClip(object->WorldMatrix(), object->LocalRect());
}
void Mask::DrawAfterChildren(Painter& painter) { painter.Pop(); }

REGISTER_ENUM(Layer, kGame, kBanner, kDialog, kFlight, kToast, kHubWindow, kFader, kAd, kMessage);
REGISTER_ENUM(Canvas::Fit, kExpand, kWidth, kHeight, kMix, kPixels, kLetterbox);
REGISTER(Canvas, camera, reference, fit, match, worldUnit, distance, layer, sortingOrder, overridesSorting,
         takesTouches);
REGISTER(Group, alpha, isInteractable, takesTouches, ignoresParents);
REGISTER(Mask, shape, inverted, color, takesTouches);

}  // namespace engine
