#include "games/plane_dodge/signs.h"

#include "games/plane_dodge/run.h"

namespace plane {

void FollowIcons::OnLateFrame() {
  Follow(ObjectTypeSpawn::kMissiles, missileIcon);
  Follow(ObjectTypeSpawn::kPoints, pointIcon);
  Follow(ObjectTypeSpawn::kBonus, bonusIcon);
}

// The canvas follows the camera only when the frame is laid out, so places are taken from the camera.
void FollowIcons::Follow(ObjectTypeSpawn kind, const Ref<Object>& icon) {
  constexpr float kHalfItem = 30;
  std::vector<Ref<Object>>& items = Items(kind);
  std::erase_if(items, [](const Ref<Object>& item) { return !item; });
  const bool isFollowing = !items.empty() && GameManager::IsFlying();
  icon->SetActive(isFollowing);
  if (!isFollowing) return;

  const Vec2 way = (items.front()->Position() - Camera::Main()->object->Position()).xy();
  const Vec2 place = way / field->Scale().x - field->LocalPosition().xy();
  const Rect shown = field->LocalRect();
  const Vec2 overlap{kHalfItem, kHalfItem}, inset{margin, margin};
  const Vec2 low = shown.Min() + inset, high = shown.Max() - inset;
  const Vec2 at{std::clamp(place.x, low.x, high.x), std::clamp(place.y, low.y, high.y)};
  icon->SetActive(!Rect::Around(shown.Center(), shown.Size() + overlap * 2).Contains(place));
  icon->SetLocalPosition(at);
  icon->SetLocalAngle(Heading(place - at));
}

void Plus10Text::OnCreate() {
  Latest::OnCreate();
  color_ = Get<Text>()->color;
  Get<Text>()->SetEnabled(false);
}

void Plus10Text::Show(int value) {
  constexpr float kSwell = 0.25f, kSeconds = 0.3f;
  Ref<Text> text = Get<Text>();
  text->text = Join("+", value);
  text->color = color_;
  text->SetEnabled(true);
  Tween::PunchScale(object, Vec3(kSwell, kSwell), kSeconds, 2);
  if (fading_) fading_->Stop();
  fading_ = Run(Fade());
}

Routine Plus10Text::Fade() {
  constexpr float kShown = 1, kFade = 1;
  Ref<Text> text = Get<Text>();
  co_await Seconds(kShown);
  for (float time = 0; time < kFade; time += Time().step) {
    text->color.a = color_.a * (1 - time / kFade);
    co_await NextFrame();
  }
  text->SetEnabled(false);
}

void Plus10Text::OnDisable() { Get<Text>()->SetEnabled(false); }

REGISTER(FollowIcons, missileIcon, pointIcon, bonusIcon, field, margin);
REGISTER(Plus10Text);

}  // namespace plane
