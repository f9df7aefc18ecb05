#include "games/number_merge/decorations.h"

#include <algorithm>
#include <cmath>

#include "engine/device/desktop.h"
#include "engine/device/http.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "games/number_merge/block.h"
#include "games/number_merge/timers.h"

namespace mergeblock {

// --- Bubbles ---

void UIBubblingEffect::OnEnable() { Run(Bubble()); }

void UIBubblingEffect::OnDisable() {
  StopRoutines();
  for (const EffectItem& item : std::exchange(effectItems, {})) {
    item.image->object->SetActive(false);
    imagePool.push_back(item.image);
  }
}

Routine UIBubblingEffect::Bubble() {
  while (true) {
    Create();
    co_await Seconds(Dice().Float(0, intervalTime));
  }
}

void UIBubblingEffect::Create() {
  if (imagePool.empty()) imagePool.push_back(object->Child("Prefabs")->Copy(object)->Get<Image>());
  const Ref<Image> image = imagePool.back();
  imagePool.pop_back();
  image->sprite = Dice().Pick(sprites);
  image->color.a = 1;  // it may have faded before
  image->SetNativeSize();
  const float scale = Dice().Float(minScale, maxScale), duration = Dice().Float(minDuration, maxDuration);
  const float height = image->object->Size().y * scale;
  image->object->SetLocalScale({scale, scale, 1});
  image->object->SetLocalPosition({Dice().Float(-horizontalDeviation, horizontalDeviation), -height});
  image->object->SetActive(true);
  effectItems.push_back(
      {image, duration, (moveDistance + 2 * height) / duration, Dice().Float(minAngle, maxAngle)});
}

void UIBubblingEffect::OnFrame() {
  for (EffectItem& item : effectItems) {
    item.times += Time().step;
    item.image->object->Move({0, item.moveSpeed * Time().step});
    item.image->object->Turn(item.rotateAngle * Time().step);
    item.image->color.a = (item.duration - 0.5f * item.times) / item.duration;
  }
  std::erase_if(effectItems, [this](const EffectItem& item) {
    if (item.times < item.duration) return false;
    item.image->object->SetActive(false);
    imagePool.push_back(item.image);
    return true;
  });
}

// --- Pages ---

void UIPageView::OnCreate() {
  horizontal = true;
  vertical = false;
  if (content) content->SetSize(object->Size() * engine::Vec2{float(Count()), 1});
  onPage.Add(this, [this](int page) { OnPageChanged(page); });
}
void UIPageView::Choose(const std::function<void()>& choice) {
  const int before = Page();
  choice();
  if (Page() == before) OnPageChanged(before);
}
void UIPageView::pageTo(int index) {
  if (index >= 0 && index < Count()) Choose([&] { Show(index, true); });
}
void UIPageView::OnDragBegin(const Touch& touch) {
  dragBegin_ = Normalized().x;
  engine::Pages::OnDragBegin(touch);
}
void UIPageView::OnDragEnd(const Touch& touch) {
  Choose([&] {
    if (sensitivity <= 0) return engine::Pages::OnDragEnd(touch);
    ScrollView::OnDragEnd(touch);
    const float now = Normalized().x, aim = now + (now - dragBegin_) * sensitivity;
    Show(int(std::ceil(aim * float(Count() - 1) - 0.5f)));  // midway, the first of the two
  });
}

// --- The spotlight ---

void PassOn(const Touch& touch, const Ref<Object>& last) {
  if (!touch.hit) return;  // another cover passes it on, also to what is below this one
  const auto hearsTaps = [](const Ref<Component>& one) { return one && one->Has(Component::kTap); };
  // A key hears what its face is told, once.
  const auto hearer = [&](Ref<Object> thing) {
    while (thing && std::ranges::none_of(thing->Components(), hearsTaps)) thing = thing->Parent();
    return thing;
  };
  Touch passed = touch;
  passed.hit = nullptr;
  Ref<Object> told = hearer(touch.hit);
  for (const Screen::Hit& hit : App::Current().screen->HitsAt(touch.position)) {
    if (hit.object == touch.hit) continue;
    const Ref<Object> thing = hearer(hit.object);
    if (thing && std::exchange(told, thing) != thing) {
      for (const Ref<Component>& component : std::vector(thing->Components())) {
        if (hearsTaps(component)) component->OnTap(passed);
      }
    }
    if (last && hit.object->IsInside(last.Get())) return;
  }
}

void TouchIgnore::OnTap(const Touch& touch) { PassOn(touch, _target); }

void UIGuide::OnCreate() {
  const Ref<Object> hand = object->Child("HandImg");
  std::vector<TweenRef> pulse;
  pulse.push_back(Tween::ScaleTo(hand, 1.1f, 0.4f)->With(Ease::kOutSine));
  pulse.push_back(Tween::ScaleTo(hand, 0.9f, 0.4f)->With(Ease::kInSine));
  pulse.push_back(Tween::ScaleTo(hand, 1, 0.1f)->With(Ease::kLinear));
  Tween::Sequence(hand, std::move(pulse))->Repeat(-1);
}

void UIGuide::SetTarget(const Ref<Object>& thing, float scale) {
  thing_ = thing;
  scale_ = scale;
  target->Get<TouchIgnore>()->SetTarget(thing);
  Follow();
}

// Wherever the window puts the thing, and however large it is there.
void UIGuide::Follow() {
  if (thing_) {
    target->SetSize(thing_->Size() * scale_ * (thing_->Scale().x / object->Scale().x));
    target->SetPosition(thing_->Position());
  }
  hole->SetPosition(target->Position());
  diameter = std::hypot(target->Size().x, target->Size().y) / 2;
}

void UIGuide::StartGuide(float delay) {
  cover->color = {0, 0, 0, 0};
  Delay(object, delay, [this] { Open(); });
}

// From a hole as large as the screen.
void UIGuide::Open() {
  object->SetActive(true);
  cover->color = {0, 0, 0, 135 / 255.0f};
  Follow();
  const Vec2 middle = hole->LocalPosition().xy(), half = object->Size() / 2;
  current = std::max(current, std::hypot(half.x + std::abs(middle.x), half.y + std::abs(middle.y)));
  yVelocity = 0;
}

void UIGuide::OnFrame() {
  const Vec3 before = target->LocalPosition();
  Follow();
  object->Child("HandImg")->Move(target->LocalPosition() - before);
  // A critically damped spring.
  constexpr float kSmoothSeconds = 0.3f, kPull = 2 / kSmoothSeconds;
  const float step = Time().step, way = current - diameter, push = (yVelocity + kPull * way) * step;
  const float damping = std::exp(-kPull * step);
  yVelocity = (yVelocity - kPull * push) * damping;
  current = diameter + (way + push) * damping;
  hole->SetSize({2 * current, 2 * current});
}

void UIGuide::Play(float delay) {
  Delay(object, delay, [this] { object->Child("Panel")->SetActive(true); });
}
void UIGuide::ShowHand(float x, float y, float delay) {
  constexpr float kBeside = 0.25f;  // cells: the finger's tip still lies on what it shows
  const Ref<Object> hand = object->Child("HandImg");
  hand->SetPosition({x, y});
  hand->Move(Vec2{kBeside, -kBeside} * MergeItemCtrl::size);
  Delay(hand, delay, [hand] { hand->SetActive(true); });
}
void UIGuide::ResetPlay() {
  for (const char* part : {"Panel", "HandImg"}) object->Child(part)->SetActive(false);
}

// --- Promotion ---

void SmallReferences::OnStart() {
  if (UrlApp.empty()) return object->SetActive(false);
  if (!ImageApp.empty()) LoadImage();
  Get<Button>()->onClick.Add(this, [this] { App::Current().device->OpenLink(UrlApp); });
}

void SmallReferences::LoadImage() { Run(LoadPicture()); }

Routine SmallReferences::LoadPicture() {
  const auto request = App::Current().network->Get(ImageApp);
  while (!request->isFinished) co_await NextFrame();
  if (request->HasFailed()) co_return;
  const Ref<Image> image = Get<Image>();
  image->sprite = Picture::FromPng(request->body).ToSprite();
  image->color = kWhite;
  object->Child(0)->SetActive(true);
}

REGISTER(UIBubblingEffect, sprites, intervalTime, horizontalDeviation, minScale, maxScale, moveDistance,
         minDuration, maxDuration, minAngle, maxAngle);
REGISTER(UIPageView, sensitivity, OnPageChanged, pageTo);
REGISTER(TouchIgnore, _target, SetTarget);
REGISTER(UIGuide, target, hole, cover, StartGuide, Play, ResetPlay);
REGISTER(SmallReferences, UrlApp, ImageApp, LoadImage);
REGISTER(CircleRotate, _speed);

}  // namespace mergeblock
