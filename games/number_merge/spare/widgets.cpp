#include "games/number_merge/spare/widgets.h"

#include <cmath>
#include <numbers>

#include "engine/device/desktop.h"
#include "engine/motion/tween.h"
#include "engine/ui/image.h"
#include "games/number_merge/decorations.h"

namespace mergeblock {

// --- Switches ---

void ToggleWitch::SetOn(bool on) {
  isOn = on;
  for (int i = 0; i < object->ChildCount(); ++i) object->Child(i)->SetActive(i == int(isOn));
  onValueChanged(isOn);
}

void UISpritesWitch::ShowSprite() {
  if (Sprites.empty()) return;
  object->Child(0)->Get<Image>()->sprite = Sprites.at(size_t(SpriteState));
}
void UISpritesWitch::OnStart() {
  if (SpriteState >= int(Sprites.size())) SpriteState = 0;
  ShowSprite();
}
void UISpritesWitch::OnTap(const Touch&) {
  if (Sprites.empty()) return;
  SpriteState = (SpriteState + 1) % int(Sprites.size());
  ShowSprite();
  pointerCallback(SpriteState);
}

void UICommonList::OnStart() {
  if (item) item->SetActive(false);
}
Ref<Object> UICommonList::CreateItem(int index) {
  const Ref<Object> copy = item->Copy(parent);
  copy->SetLocalScale(1);
  copy->SetName(Join(copy->Name(), index));
  copy->SetActive(true);
  return copy;
}

// --- Pointers ---

Ref<EventTriggerListener> EventTriggerListener::Get(const Ref<Object>& object) {
  const Ref<EventTriggerListener> known = object->Get<EventTriggerListener>();
  return known ? known : object->Add<EventTriggerListener>();
}
void EventTriggerListener::OnFrame() {
  if (Touches().Selected() == object) onUpdateSelect(object, Touches().Pointer());
}

void UIEventPasser::OnCreate() {
  EventTriggerListener::Get(object)->onClick.Add(
      this, [](const Ref<Object>&, const Touch& touch) { PassOn(touch, nullptr); });
}

void TouchCompoment::OnStart() {
  _mRadius = content->Size().x * Distance;
  content->SetActive(false);
}
void TouchCompoment::Rest() {
  if (!content) return;
  content->SetActive(false);
  icon->SetLocalPosition({0, 0, 0});
}
void TouchCompoment::OnPress(const Touch& touch) {
  content->SetActive(true);
  content->SetLocalPosition(touch.LocalOn(*object));
  icon->SetLocalPosition({0, 0, 0});
}
void TouchCompoment::OnDrag(const Touch& touch) {
  Vec2 knob = touch.LocalOn(*content);
  const float length = std::hypot(knob.x, knob.y);
  if (length > _mRadius) knob = knob * (_mRadius / length);
  icon->SetLocalPosition(knob);
  if (length > 0) OnAngleChangle(std::atan2(knob.x, knob.y) * 180 / std::numbers::pi_v<float>);
}
void TouchCompoment::OnFrame() {
  if (Touches().WentUp()) content->SetActive(false);
}

void DrawCompoment::OnDrag(const Touch& touch) {
  OnAngleChangle(touch.position.x - lastPos.x);
  lastPos = touch.position;
}

void UISamsungTouch::OnTap(const Touch& touch) {
  constexpr float kSamePlace = 0.2f;  // world units
  if (Distance(m_StartDrag.xy(), touch.WorldOn(*object).xy()) < kSamePlace && _cb) _cb();
}

void UIOpenURL::OnTap(const Touch&) { App::Current().device->OpenLink(Url); }

// --- Decorations ---

void UISelfRotate::OnFrame() {
  constexpr Vec3 kSame{1, 1, 1};
  const Matrix turned = Matrix::Of({}, object->LocalAngles(), kSame);
  object->SetLocalAngles((turned * Matrix::Of({}, angle * Time().step, kSame)).Angles());
}

void UIFactoryProductEffect::OnCreate() {
  std::vector<TweenRef> parts;
  for (float y : {145.0f, 175.0f}) {
    parts.push_back(Tween::MoveAnchoredTo(object, {169, y}, 0.8f)->With(Ease::kLinear));
  }
  Tween::Sequence(object, std::move(parts))->After(0.5f)->Repeat(-1);
}

std::vector<Vec2> DrawSquald::Outline() const {
  const float radius = object->GetAnchors().pivot.x * object->Size().x;
  const int count = int(fillAmount * float(segments + 1)) - 1;
  std::vector<Vec2> points;
  for (int i = 0; i <= count && count > 0; ++i) {
    const float turn = 2 * std::numbers::pi_v<float> * float(i) / float(segments);
    points.push_back({-radius * std::cos(turn), -radius * std::sin(turn)});
  }
  return points;
}

void DrawSquald::Draw(Painter& painter, Color tint) {
  const std::vector<Vec2> outer = Outline();
  const float radius = object->GetAnchors().pivot.x * object->Size().x;
  const float inner = fill || radius <= 0 ? 0 : (radius - float(thickness)) / radius;
  const Vec2 size = picture ? picture->size : Vec2();
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  auto add = [&](Vec2 at, Vec2 corner) {
    vertices.push_back({object->ToWorld(at), tint, picture ? picture->UvAt(corner) : Vec2()});
  };
  for (size_t i = 1; i < outer.size(); ++i) {
    const int first = int(vertices.size());
    add(outer[i - 1], {0, size.y});
    add(outer[i], size);
    add(outer[i] * inner, {size.x, 0});
    add(outer[i - 1] * inner, {0, 0});
    for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
  }
  if (!indices.empty()) painter.Triangles(picture ? picture->texture.Get() : nullptr, vertices, indices);
}

Ref<WorldSpaceUIManager> WorldSpaceUIManager::Instance() {
  if (Ref<WorldSpaceUIManager> known = Stage().Find<WorldSpaceUIManager>(true)) return known;
  const Ref<Object> root = Object::Create("WorldSpaceUIRoot");
  root->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}});
  root->SetLocalAngles({90, 0, 0});
  return root->Add<WorldSpaceUIManager>();
}

REGISTER(ToggleWitch, isOn, onValueChanged, SetOn);
REGISTER(UISpritesWitch, Sprites, SpriteState, pointerCallback);
REGISTER(UICommonList, item, parent, CreateItem);
REGISTER(EventTriggerListener);
REGISTER(UIEventPasser);
REGISTER(TouchCompoment, content, icon, Distance, OnAngleChangle);
REGISTER(DrawCompoment, OnAngleChangle);
REGISTER(UISamsungTouch);
REGISTER(UIDownHide);
REGISTER(UIOpenURL, Url);
REGISTER(UISelfRotate, angle);
REGISTER(UIFactoryProductEffect);
REGISTER(DrawSquald, fillAmount, fill, thickness, segments, picture, color, FillAmount);
REGISTER(WorldSpaceUIManager);
REGISTER(UIButtonSound, _soundName, PlaySound);

}  // namespace mergeblock
